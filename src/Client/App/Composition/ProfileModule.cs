/*
 * Registers the profile, quests, seen entities, offers and similar state as single instances, so
 * the classes that use them see the same data. Those that are also an IAppService take part in the
 * program's life through AppController. One configuration comes from a factory that PlatformModule
 * registers, so its consumers need both modules in the same container.
 */
using Autofac;
using Client.Features;
using Client.Platform;
using Client.Profile;

namespace Client.App.Composition;

/// <summary>Registers the player's profile, and those parts of the lobby's features that start-up and matches need as well.</summary>
public sealed class ProfileModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PrivateUserProfileData>().As<IPrivateUserProfileData>().SingleInstance();
        builder.RegisterType<UserProfileController>().As<IUserProfileController>().SingleInstance();
        builder.RegisterType<UserRuntimeProfileController>().As<IUserRuntimeProfile>().SingleInstance();
        // Enters Registry only when it is first resolved; until then a reset doesn't reach it.
        builder.RegisterType<QuestsManager>().As<IQuestManager>().SingleInstance().AsResettable();
        builder.RegisterType<VipPassInfo>().As<IVipPassInfo>().SingleInstance();
        // The two services share one instance: AppController initializes the very object that is
        // injected as IDeepLinkProvider.
        builder.RegisterType<DeepLinkProvider>().As<IDeepLinkProvider>().As<IAppService>().SingleInstance();
        builder.RegisterType<TeamManager>().As<ITeamManager>().As<IAppService>().SingleInstance();
        builder.RegisterType<SeenEntitiesPrefsIO>().As<ISeenEntitiesIO>().SingleInstance();
        builder.RegisterType<SeenEntitiesManager>().As<ISeenEntitiesManager>().SingleInstance();
        builder.RegisterType<MetaTutorialManagerConfig>().As<IMetaTutorialManagerConfig>().SingleInstance();
        builder.RegisterType<MetaTutorialStateModel>().As<IMetaTutorialStateModel>().SingleInstance();
        builder.RegisterType<BattlePassSeasonModel>().As<IBattlePassSeasonModel>().SingleInstance();
        builder.RegisterType<ReferralBonusStateModel>().As<IReferralBonusStateModel>().SingleInstance();
        builder.RegisterType<PrivacyPolicyApplier>().As<IPrivacyPolicyApplier>().SingleInstance();
        builder.RegisterType<PlayerPrefsChampionshipInfoIO>().As<IChampionshipInfoIO>().SingleInstance();
        builder.RegisterType<PlayerPrefsDailyLoginRewardInfoIO>().As<IDailyLoginRewardInfoIO>().SingleInstance();
        builder.RegisterType<OfferOrderingSettingsAdapter>().As<IOfferOrderingSettings>().SingleInstance();
        builder.RegisterType<PurchasingContext>().As<IPurchasingContext>().SingleInstance();
        builder.RegisterType<DeepLinkSettingsAdapter>().As<IDeepLinkSettings>().SingleInstance();
        // If the factory returns null, the defaults of ZoviModeItemViewConfig apply. No lifetime
        // is set, so each resolution asks the factory again, and without a config each gets a new
        // object.
        builder.Register(static context => context.Resolve<IScriptableConfigFactory>().GetConfig<IZoviModeItemViewConfig>() ?? new ZoviModeItemViewConfig());
        builder.RegisterType<ChampionshipLeaguesSpriteAdapter>().As<IChampionshipLeaguesSpriteSettings>().SingleInstance();
    }
}
