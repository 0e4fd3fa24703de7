using Autofac;
using Client.Platform;

namespace Client.App.Composition;

/// <summary>What the machine and the services around the game offer.</summary>
public sealed class PlatformModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<VellumUIDispatcherAdapter>().As<IUIDispatcher>().SingleInstance();
        builder.RegisterType<ClientIdentity>().As<IClientIdentity>().SingleInstance();
        builder.RegisterType<AnalyticSystem>().As<IAnalyticSystem>().SingleInstance();
        builder.RegisterType<AppStoreTools>().As<IAppStoreTools>().SingleInstance();
        builder.RegisterInstance(new FeedbackConfig());
        builder.RegisterType<ShareFeedbackManager>().As<IShareFeedbackManager>().SingleInstance();
        builder.RegisterType<VellumAppAdapter>().As<IVellumAppAdapter>().SingleInstance();
        builder.RegisterType<VellumGamingService>().As<IVellumGamingServiceFacade>().SingleInstance();
        builder.RegisterType<NoGameNotifications>().As<IGameNotificationManager>().SingleInstance();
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

        builder.RegisterType<DummyAdvertisingProvider>().As<IAdvertisingProvider>().SingleInstance();
        builder.RegisterType<AdvertisingManager>().As<IAdvertisingManager>().SingleInstance();
        builder.RegisterType<AdRewardsInfo>().As<IAdRewardsInfo>().SingleInstance();
    }
}
