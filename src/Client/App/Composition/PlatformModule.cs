/*
 * Binds the interfaces through which the game reaches the system, the store, analytics,
 * notifications and advertising to the classes used on the desktop. Ready objects, such as the
 * settings sections, go in as they are; the container creates the others when they are requested.
 * Classes that are also registered as IAppService are started, paused and disposed by
 * AppController.
 */
using Autofac;
using Client.Platform;
using Core.Logging;
using Engine.Assets;
using Screens.Resources;

namespace Client.App.Composition;

/// <summary>Registers the services of the platform and of third parties.</summary>
/// <param name="services">The keys and addresses of external services.</param>
public sealed class PlatformModule(ServiceSettings services) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // The sections are registered one by one under their own types, so a class can ask for
        // just the section it needs instead of the whole ServiceSettings.
        builder.RegisterInstance(services.Store);
        builder.RegisterInstance(services.Feedback);
        builder.RegisterInstance(services.Analytics);
        builder.RegisterInstance(services.Attribution);
        builder.RegisterInstance(services.SocialNetwork);
        builder.RegisterInstance(services.RewardedVideos);
        builder.RegisterType<ProductAnalyticsSystem>().As<IAnalyticSystem>().SingleInstance();
        builder.RegisterType<CrashReportingContext>().As<IAppService>().SingleInstance();
        builder.RegisterType<AttributionController>().As<IAppService>().SingleInstance();
        // One object serves both interfaces, so the instance that AppController initializes is the
        // one that other classes use.
        builder.RegisterType<SocialNetworkSdk>().As<ISocialNetworkSdk>().As<IAppService>().SingleInstance();

        builder.RegisterType<VellumUIDispatcherAdapter>().As<IUIDispatcher>().SingleInstance();
        builder.RegisterType<ClientIdentity>().As<IClientIdentity>().SingleInstance();
        builder.RegisterType<AppStoreTools>().As<IAppStoreTools>().SingleInstance();
        builder.RegisterType<ShareFeedbackManager>().As<IShareFeedbackManager>().SingleInstance();
        builder.RegisterType<VellumAppAdapter>().As<IVellumAppAdapter>().SingleInstance();
        builder.RegisterType<VellumGamingService>().As<IVellumGamingServiceFacade>().SingleInstance();
        // Runs at once while the module loads, unlike the registrations around it, and changes the
        // static AssetReaders. The reader is therefore in place before this container resolves its
        // first service.
        AssetReaders.Add(SettingsAssets.Kind, static (_, _, bytes) => ScriptableConfigHolder.Read(bytes, LogManager.GetLogger<ScriptableConfigHolder>()));
        builder.RegisterType<ScriptableConfigCustomFactory>().As<IScriptableConfigFactory>().SingleInstance();
        builder.RegisterType<StoreReviewManager>().As<IStoreReviewManager>().As<IAppService>().SingleInstance();
        builder.RegisterType<PhotoBoxController>().As<IPhotoBoxController>().SingleInstance();
        builder.RegisterType<DesktopShareSender>().As<IShareSender>().SingleInstance();
        builder.RegisterType<DesktopSocialSharing>().As<ISocialSharing>().SingleInstance();
        // Registered as TimeProvider, the type of the property, so classes have to ask for that
        // type.
        builder.RegisterInstance(TimeProvider.System);
        builder.RegisterType<DesktopNotificationsPlatform>().As<IGameNotificationsPlatform>().SingleInstance();
        // AppController schedules the notifications when the window is minimized or the program
        // shuts down, and cancels them when the window is restored.
        builder.RegisterType<GameNotificationManager>().As<IGameNotificationManager>().SingleInstance();
        // No extra fonts are configured: glyphs that a font lacks come from the system's fonts.
        builder.RegisterInstance(new LocaleConfig([]));
        builder.RegisterType<LocaleModifier>().As<ILocaleModifier>().SingleInstance();
        // AsResettable ties disposal to the scope through a separate object, which takes the
        // service out of Registry before disposing it.
        builder.RegisterType<NativeButtonsHandler>().As<INativeButtonsHandler>().SingleInstance().AsResettable();
        builder.RegisterType<MultiInputProvider>().As<IMultiInputProvider>().SingleInstance().AsResettable();

        // Without SingleInstance a trigger is created per request. Both registrations share the
        // interface: a requested sequence holds both, while a single IDevicePermissionTrigger
        // would be the later one.
        builder.RegisterType<DevicePermissionTriggerNotifications>().As<IDevicePermissionTrigger>();
        builder.RegisterType<DevicePermissionTriggerAppTrackingTransparency>().As<IDevicePermissionTrigger>();
        // Desktop systems grant both permissions to every program.
        builder.RegisterInstance<IDevicePermissionProcessor>(new GrantedPermissionProcessor(DevicePermissionType.Notifications));
        builder.RegisterInstance<IDevicePermissionProcessor>(new GrantedPermissionProcessor(DevicePermissionType.AppTrackingTransparency));
        builder.RegisterType<DevicePermissionsManager>().As<IDevicePermissionsManager>().SingleInstance();

        builder.RegisterType<ToyTheatre>().As<IRewardedVideoService>().SingleInstance();
        builder.RegisterType<RewardedVideoAdsProvider>().As<IAdvertisingProvider>().SingleInstance();
        builder.RegisterType<AdvertisingManager>().As<IAdvertisingManager>().SingleInstance();
        builder.RegisterType<AdRewardsInfo>().As<IAdRewardsInfo>().SingleInstance();
    }
}
