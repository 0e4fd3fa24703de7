/*
 * Tells the Autofac container how to build the asset loading services, from downloads and bundles
 * to skeletons. Load only records registrations; the container creates a service when it is first
 * resolved. Choices that depend on the configuration are made while Load runs, so later changes to
 * those settings don't alter them. Three of the services also enter the Registry once they are
 * created, which lets them be reset with the others.
 */
using Autofac;
using Core.Client.Utilities;
using Screens.Resources;
using Screens.Skeletons;

namespace Core.Client.Vellum.UI;

/// <summary>Registers the services that load assets.</summary>
public sealed class ResourcesModule(ContentConfig config) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(config);
        // The nested configurations are registered separately, so that services can ask for just
        // their own part.
        builder.RegisterInstance(config.ResourcesSystemConfig);
        builder.RegisterInstance(config.DownloadManagerConfig);
        // Notifiers are pooled, so the container must not keep and dispose them.
        builder.RegisterType<BinaryNotifier>().As<IBinaryNotifier>().ExternallyOwned();
        // The factories are shared, whereas each resolve of a notifier gives a new object.
        builder.RegisterType<BinaryNotifierFactory>().As<IBinaryNotifierFactory>().SingleInstance();
        builder.RegisterType<ResourceNotifier>().As<IResourceNotifier>().ExternallyOwned();
        builder.RegisterType<ResourceNotifierFactory>().As<IResourceNotifierFactory>().SingleInstance();
        builder.RegisterType<SkeltaNotifier>().As<ISkeltaNotifier>().ExternallyOwned();
        builder.RegisterType<SkeltaNotifierFactory>().As<ISkeltaNotifierFactory>().SingleInstance();
        builder.RegisterType<DownloadManager>().As<IDownloadManager>().SingleInstance();
        builder.RegisterType<ResourcesLocator>().As<IResourcesLocator>().SingleInstance();
        builder.RegisterType<AtlasProvider>().As<IAtlasProvider>().SingleInstance();
        builder.RegisterType<BundlePackProvider>().As<IBundlePackProvider>().SingleInstance();
        // Exactly one branch registers IEmbeddedResources: the stub without a folder, otherwise
        // the installed or the embedded variant, depending on IsLocal.
        if (config.TestPacksDirPath is not { } folder)
            builder.RegisterType<EmbeddedResourcesControllerStub>().As<IEmbeddedResources>().SingleInstance();
        else if (config.IsLocal)
        {
            // Typed parameters are matched by the type of the constructor parameter, not by its
            // name.
            builder.RegisterType<InstalledResources>().As<IEmbeddedResources>().SingleInstance()
                .WithParameter(TypedParameter.From(folder)).WithParameter(TypedParameter.From(config.RestoreBundle));
        }
        else
            builder.RegisterType<EmbeddedResourcesController>().As<IEmbeddedResources>().SingleInstance().WithParameter(TypedParameter.From(folder));
        builder.RegisterType<TestDataFacade>().As<IResourceDataFacade>().SingleInstance();
        // The platform is fixed here: the configured one if overriding is on, else the current
        // one.
        builder.RegisterType<ResourceResolver>().As<IResourceResolver>().SingleInstance().WithParameter(TypedParameter.From(
            config.ResourcesSystemConfig.IsOverridePlatform ? config.ResourcesSystemConfig.OverridenPlatform : ResourceResolver.CurrentPlatform));
        // Passes null explicitly for the string parameter, since no string is registered that the
        // container could supply.
        builder.RegisterType<BundleCache>().SingleInstance().WithParameter(TypedParameter.From<string?>(null));
        builder.RegisterType<SkeltaMaterialsConfig>().As<ISkeltaMaterialsConfig>().SingleInstance();
        builder.RegisterType<SkeltaSkeletonBuilder>().As<ISkeltaSkeletonBuilder>().SingleInstance();
        // Activation happens once for a single instance, at its first resolve; until then the
        // Registry doesn't know the service. The explicit type argument matters, because the
        // Registry keeps a separate set for each type and would otherwise file the object under
        // its concrete class.
        builder.RegisterType<SkeltaSkeletonPacker>().As<ISkeltaSkeletonPacker>().SingleInstance()
            .OnActivated(static activated => Registry.RegistryAdd<IService>(activated.Instance));
        builder.RegisterType<SkeltaSkeletonManager>().As<ISkeltaSkeletonManager>().SingleInstance()
            .OnActivated(static activated => Registry.RegistryAdd<IService>(activated.Instance));
        // Resolving the class or the interface gives the same instance.
        builder.RegisterType<ResourceManager>().AsSelf().As<IResourceManager>().SingleInstance()
            .OnActivated(static activated => Registry.RegistryAdd<IService>(activated.Instance));
    }
}
