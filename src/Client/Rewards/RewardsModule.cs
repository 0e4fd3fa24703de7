/*
 * Wires up the reward services in the container, with one shared instance of each. Fixed services
 * are registered by hand, while extractors and property converters are collected from the assembly
 * and keyed by the type in their attribute. The two nested factories look a key up when a caller
 * asks for it, so StuffExtractorService reaches an extractor without depending on it directly.
 */
using System.Reflection;
using Autofac;
using Client.Platform;
using Core.Reflection;
using Engine.Views;
using Game.Common.Definitions.Derived;
using Module = Autofac.Module;

namespace Client.Rewards;

/// <summary>Registers the services that describe and display rewards. Extractors and converters are found by their attributes.</summary>
public sealed class RewardsModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<StuffExtractorService>().As<IStuffExtractorService>().SingleInstance();
        builder.RegisterType<StuffTemplateProcessor>().As<IStuffTemplateProcessor>().SingleInstance();
        builder.Register(static context => StuffTemplateFiles.Read(context.Resolve<ViewLibrary>())).SingleInstance();
        builder.RegisterType<StuffExtractorFactory>().As<IStuffExtractorFactory>().SingleInstance();
        builder.RegisterType<StuffPropertyConverterFactory>().As<IStuffPropertyConverterFactory>().SingleInstance();
        builder.RegisterType<RewardsAnalyticHelper>().As<IRewardsAnalyticHelper>().SingleInstance();
        builder.Register(static context => new StuffTemplateConfigs(context.Resolve<IScriptableConfigFactory>().GetConfig<IRewardDelayConfig>()))
            .As<IStuffTemplateConfigs>().SingleInstance();
        // A new extractor or converter needs only its attribute and a concrete class. Abstract
        // bases such as StuffExtractorBase are left out because the container couldn't create
        // them.
        foreach (var type in typeof(RewardsModule).Assembly.TypesOf().Where(static type => !type.IsAbstract))
        {
            if (type.GetCustomAttribute<StuffExtractorAttribute>() is { } extractor)
                builder.RegisterType(type).Keyed<IStuffExtractor>(extractor.Type).SingleInstance();
            if (type.GetCustomAttribute<StuffPropertyConverterAttribute>() is { } converter)
                builder.RegisterType(type).Keyed<IStuffPropertyConverter>(converter.Type).SingleInstance();
        }
    }

    /// <summary>
    /// Resolving on demand avoids a cycle: StuffExtractorStuffSet needs IStuffExtractorService,
    /// which needs this factory. A type code without an extractor gives null, which the service
    /// logs.
    /// </summary>
    private sealed class StuffExtractorFactory(ILifetimeScope container) : IStuffExtractorFactory
    {
        public IStuffExtractor? GetExtractor(StuffTypeCode stuffType) => container.ResolveOptionalKeyed<IStuffExtractor>(stuffType);
    }

    private sealed class StuffPropertyConverterFactory(ILifetimeScope container) : IStuffPropertyConverterFactory
    {
        public IStuffPropertyConverter? GetConverter(StuffPropertyConverterType type) =>
            container.ResolveOptionalKeyed<IStuffPropertyConverter>(type);
    }
}
