using Autofac;
using Client.Platform;
using Engine.Assets;
using Screens.Resources;

namespace Client.App.Composition;

/// <summary>What the machine and the services around the game offer.</summary>
/// <param name="services">Which services outside the game may speak to.</param>
public sealed class PlatformModule(ServiceSettings services) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(services.Store);
        builder.RegisterInstance(services.Feedback);
        builder.RegisterInstance(services.Analytics);
        builder.RegisterInstance(services.Attribution);
        builder.RegisterInstance(services.SocialNetwork);
        builder.RegisterInstance(services.RewardedVideos);
        builder.RegisterType<ProductAnalyticsSystem>().As<IAnalyticSystem>().SingleInstance();
        builder.RegisterType<CrashReportingContext>().As<IAppService>().SingleInstance();
        builder.RegisterType<AttributionController>().As<IAppService>().SingleInstance();
        builder.RegisterType<SocialNetworkSdk>().As<ISocialNetworkSdk>().As<IAppService>().SingleInstance();

        builder.RegisterType<VellumUIDispatcherAdapter>().As<IUIDispatcher>().SingleInstance();
        builder.RegisterType<ClientIdentity>().As<IClientIdentity>().SingleInstance();
        builder.RegisterType<AppStoreTools>().As<IAppStoreTools>().SingleInstance();
        builder.RegisterType<ShareFeedbackManager>().As<IShareFeedbackManager>().SingleInstance();
        builder.RegisterType<VellumAppAdapter>().As<IVellumAppAdapter>().SingleInstance();
        builder.RegisterType<VellumGamingService>().As<IVellumGamingServiceFacade>().SingleInstance();
        AssetReaders.Add(SettingsAssets.Kind, static (_, _, bytes) => ScriptableConfigHolder.Read(bytes));
        builder.RegisterType<ScriptableConfigCustomFactory>().As<IScriptableConfigFactory>().SingleInstance();
        builder.RegisterType<StoreReviewManager>().As<IStoreReviewManager>().As<IAppService>().SingleInstance();
        builder.RegisterType<PhotoBoxController>().As<IPhotoBoxController>().SingleInstance();
        builder.RegisterType<DesktopShareSender>().As<IShareSender>().SingleInstance();
        builder.RegisterType<DesktopSocialSharing>().As<ISocialSharing>().SingleInstance();
        builder.RegisterInstance(TimeProvider.System);
        builder.RegisterType<DesktopNotificationsPlatform>().As<IGameNotificationsPlatform>().SingleInstance();
        builder.RegisterType<GameNotificationManager>().As<IGameNotificationManager>().SingleInstance();
        // What a typeface lacks comes from those of the system.
        builder.RegisterInstance(new LocaleConfig([]));
        builder.RegisterType<LocaleModifier>().As<ILocaleModifier>().SingleInstance();
        builder.RegisterType<NativeButtonsHandler>().As<INativeButtonsHandler>().SingleInstance().AsResettable();
        builder.RegisterType<MultiInputProvider>().As<IMultiInputProvider>().SingleInstance().AsResettable();

        builder.RegisterType<DevicePermissionTriggerNotifications>().As<IDevicePermissionTrigger>();
        builder.RegisterType<DevicePermissionTriggerAppTrackingTransparency>().As<IDevicePermissionTrigger>();
        // Desktops let every program do both.
        builder.RegisterInstance<IDevicePermissionProcessor>(new GrantedPermissionProcessor(DevicePermissionType.Notifications));
        builder.RegisterInstance<IDevicePermissionProcessor>(new GrantedPermissionProcessor(DevicePermissionType.AppTrackingTransparency));
        builder.RegisterType<DevicePermissionsManager>().As<IDevicePermissionsManager>().SingleInstance();

        builder.RegisterType<ToyTheatre>().As<IRewardedVideoService>().SingleInstance();
        builder.RegisterType<RewardedVideoAdsProvider>().As<IAdvertisingProvider>().SingleInstance();
        builder.RegisterType<AdvertisingManager>().As<IAdvertisingManager>().SingleInstance();
        builder.RegisterType<AdRewardsInfo>().As<IAdRewardsInfo>().SingleInstance();
    }
}
