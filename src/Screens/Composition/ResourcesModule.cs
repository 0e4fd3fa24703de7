using Autofac;
using Core.Client.Utilities;
using Screens.Resources;
using Screens.Skeletons;

namespace Core.Client.Vellum.UI;

/// <summary>Everything that loads assets.</summary>
/// <param name="config">Settings.</param>
/// <param name="installedFolder">Where the bundles lie that came with the game, loose or in packs; without it all are downloaded.</param>
public sealed class ResourcesModule(ContentConfig config, string? installedFolder) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(config);
        builder.RegisterInstance(config.ResourcesSystemConfig);
        builder.RegisterInstance(config.DownloadManagerConfig);
        builder.RegisterType<DownloadManager>().As<IDownloadManager>().SingleInstance();
        builder.RegisterType<ResourcesLocator>().As<IResourcesLocator>().SingleInstance();
        builder.RegisterType<AtlasProvider>().As<IAtlasProvider>().SingleInstance();
        builder.RegisterType<BundlePackProvider>().As<IBundlePackProvider>().SingleInstance();
        if (installedFolder is null)
            builder.RegisterType<EmbeddedResourcesControllerStub>().As<IEmbeddedResources>().SingleInstance();
        else if (File.Exists(EmbeddedResourcesController.GetArchive(installedFolder, EmbeddedResourcesController.VersionPackName)))
            builder.RegisterType<EmbeddedResourcesController>().As<IEmbeddedResources>().SingleInstance().WithParameter(TypedParameter.From(installedFolder));
        else
            builder.RegisterType<InstalledResources>().As<IEmbeddedResources>().SingleInstance().WithParameter(TypedParameter.From(installedFolder));
        builder.RegisterType<TestDataFacade>().As<IResourceDataFacade>().SingleInstance();
        builder.RegisterType<ResourceResolver>().As<IResourceResolver>().SingleInstance().WithParameter(TypedParameter.From(
            config.ResourcesSystemConfig.IsOverridePlatform ? config.ResourcesSystemConfig.OverridenPlatform : ResourceResolver.CurrentPlatform));
        builder.RegisterType<BundleCache>().SingleInstance().WithParameter(TypedParameter.From<string?>(null));
        builder.RegisterType<SkeltaSkeletonBuilder>().As<ISkeltaSkeletonBuilder>().SingleInstance();
        builder.RegisterType<SkeltaSkeletonPacker>().As<ISkeltaSkeletonPacker>().SingleInstance()
            .OnActivated(static activated => Registry.RegistryAdd<IService>(activated.Instance));
        builder.RegisterType<SkeltaSkeletonManager>().As<ISkeltaSkeletonManager>().SingleInstance()
            .OnActivated(static activated => Registry.RegistryAdd<IService>(activated.Instance));
        builder.RegisterType<ResourceManager>().AsSelf().As<IResourceManager>().SingleInstance()
            .OnActivated(static activated => Registry.RegistryAdd<IService>(activated.Instance));
    }
}
