/*
 * Fills a container with what screens need: view files, view settings, managers and the factories
 * for models, view-models and their sub-parts. Load makes the registrations, and a catch-all
 * source lets the container build concrete models and view-models that nobody registered. A second
 * hook appends a logger parameter whenever a component is resolved. The nested factories are thin
 * wrappers that resolve from the scope they were created in; only the one for sub-view-models
 * keeps state, a cache of classes it has looked up.
 */
using Autofac;
using Autofac.Core;
using Autofac.Core.Registration;
using Autofac.Core.Resolving.Pipeline;
using Autofac.Features.ResolveAnything;
using Core.Client.UI;
using Core.Client.Vellum.UI.Binding;
using Core.Logging;
using Core.Reflection;
using Core.Rx.IoC;
using Engine.Views;
using Microsoft.Extensions.Logging;
using Screens.Widgets.Tooltips;

namespace Core.Client.Vellum.UI;

/// <summary>
/// Registers the services of screens. Models and view-models need no registration: the container creates them, each with a logger of its own
/// class.
/// </summary>
public sealed class ScreensModule(ViewLibrary views, IEnumerable<ViewSettings> settings, IRxFacade rxFacade) : Module
{
    /// <summary>
    /// Matches constructor parameters of exactly the type ILogger. The declaring type of the
    /// parameter's member is the class under construction, so ViewFactory, for example, gets a
    /// logger named after ViewFactory.
    /// </summary>
    private static readonly ResolvedParameter OwnLogger = new(
        static (parameter, _) => parameter.ParameterType == typeof(ILogger),
        static (parameter, _) => LogManager.GetLogger(parameter.Member.DeclaringType!));

    protected override void Load(ContainerBuilder builder)
    {
        // Only this assembly and those that reference it can contain adapters.
        var screensAssembly = typeof(BindingAdapterAttribute).Assembly;
        // References are compared by simple name, which needs no loading of the referenced
        // assemblies. An assembly isn't in its own reference list, so the first half of the
        // condition is needed to include this one.
        foreach (var adapter in BindingAdapterAttribute.GetAllAdapters(assembly =>
            assembly == screensAssembly || Array.Exists(assembly.GetReferencedAssemblies(), name => name.Name == screensAssembly.GetName().Name)))
        {
            BindingConverters.AddAdapter(adapter);
        }

        // Models and view-models are disposed with their screens, not with the container.
        builder.RegisterSource(new AnyConcreteTypeNotAlreadyRegisteredSource(
            static type => type.IsAssignableTo<IModel>() || type.IsAssignableTo<IViewModel>())
            .WithRegistrationsAs(static registration => registration.ExternallyOwned()));
        builder.RegisterInstance(views);
        builder.RegisterInstance(rxFacade);
        // Each setting is a registration of its own, and Autofac collects them all into the
        // IEnumerable that ViewFactory asks for.
        foreach (var view in settings)
            builder.RegisterInstance(view);
        builder.RegisterType<TankoInjector>().SingleInstance();
        // Both interfaces lead to the same instance. Clearing the cache therefore affects the very
        // singletons that the factory has created.
        builder.RegisterType<ViewFactory>().As<IViewFactory>().As<IViewCache>().SingleInstance();
        builder.RegisterType<UIManager>().As<IUIManager>().SingleInstance();
        builder.RegisterType<TooltipManager>().As<ITooltipManager>().SingleInstance();
        builder.RegisterGeneric(typeof(ModelFactory<>)).As(typeof(IModelFactory<>));
        builder.RegisterGeneric(typeof(ModelCollection<>));
        builder.RegisterGeneric(typeof(ViewModelCollection<,>));
        builder.RegisterType<SubModelFactory>().As<ISubModelFactory>().SingleInstance();
        builder.RegisterType<SubViewModelFactory>().As<ISubViewModelFactory>().SingleInstance();
    }

    /// <summary>
    /// Autofac also calls this for components that were registered outside this module, so those
    /// get their own loggers as well.
    /// </summary>
    protected override void AttachToComponentRegistration(IComponentRegistryBuilder registry, IComponentRegistration registration) =>
        registration.PipelineBuilding += static (_, pipeline) => pipeline.Use(PipelinePhase.ParameterSelection, static (context, next) =>
        {
            // Appended at the end because the first matching parameter wins: a logger that the
            // caller passes explicitly takes precedence over this one, and this one over the
            // container's own lookup.
            context.ChangeParameters(context.Parameters.Append(OwnLogger));
            next(context);
        });

    private sealed class ModelFactory<TModel>(ILifetimeScope container) : IModelFactory<TModel>
        where TModel : class, IModel
    {
        public TModel Create() => container.Resolve<TModel>();
    }

    private sealed class SubModelFactory(ILifetimeScope container) : ISubModelFactory
    {
        public TSubModel CreateSubModel<TSubModel>()
            where TSubModel : ISubModel => container.Resolve<TSubModel>();
    }

    /// <summary>Creates sub-view-models. If the caller doesn't name their class, it is found by the class of the sub-model.</summary>
    private sealed class SubViewModelFactory(ILifetimeScope container) : ISubViewModelFactory
    {
        /// <summary>
        /// Maps the class of a sub-model to that of its sub-view-model, so that the assembly is
        /// scanned once per sub-model class.
        /// </summary>
        private readonly Dictionary<Type, Type> _classes = [];

        public TSubViewModel CreateSubViewModel<TSubViewModel>(ISubModel subModel)
            where TSubViewModel : ISubViewModel => (TSubViewModel)Create(typeof(TSubViewModel), subModel);

        public ISubViewModel CreateSubViewModel(ISubModel subModel)
        {
            var model = subModel.GetType();
            if (!_classes.TryGetValue(model, out var viewModelType))
            {
                // Single throws unless exactly one concrete class fits, so a sub-model needs one
                // sub-view-model, in its own assembly. Nothing is cached after a failure.
                viewModelType = model.Assembly.TypesOf().Single(type => !type.IsAbstract && IsFor(type, model));
                _classes[model] = viewModelType;
            }
            return (ISubViewModel)Create(viewModelType, subModel);
        }

        /// <summary>Checks all base classes, because some sub-view-models have an intermediate one.</summary>
        private static bool IsFor(Type type, Type model)
        {
            // For A : B and B : SubViewModelBase<M, V>, the first pass sees B and goes on, the
            // second finds the generic base and compares M with the model. The match is exact: a
            // class derived from M doesn't count.
            for (var baseType = type.BaseType; baseType is not null; baseType = baseType.BaseType)
            {
                if (baseType.IsGenericType && baseType.GetGenericTypeDefinition() == typeof(SubViewModelBase<,>))
                    return baseType.GenericTypeArguments[0] == model;
            }
            return false;
        }

        /// <summary>
        /// The parameter is typed with the runtime class of the sub-model, and Autofac compares
        /// such types exactly. The constructor has to declare that class, not an interface or a
        /// base class.
        /// </summary>
        private object Create(Type type, ISubModel subModel) => container.Resolve(type, new TypedParameter(subModel.GetType(), subModel));
    }
}
