/*
 * Registers the lobby's services with Autofac, mostly as singletons behind their interfaces.
 * Assembly scans find the view triggers and profile features, so a new class of either kind needs
 * no line of its own here.
 */
using Autofac;
using Lobby.Arsenal;
using Lobby.BattlePass;
using Lobby.Championships;
using Lobby.GameModes;
using Lobby.Lessons;
using Lobby.Purchases;
using Lobby.Quests;
using Lobby.Shop;
using Lobby.TopControls;

namespace Lobby.App;

/// <summary>The container registrations of the lobby's services.</summary>
public sealed class LobbyModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<TopControlsController>().As<ITopControlsController>().SingleInstance();
        builder.RegisterType<GameModeController>().As<IGameModeController>().SingleInstance();
        builder.RegisterType<QuestAutoRerollService>().As<IQuestAutoRerollService>().SingleInstance();
        builder.RegisterType<ViewTriggerFactory>().As<IViewTriggerFactory>().SingleInstance();
        builder.RegisterType<ViewTriggerSystem>().As<IViewTriggerSystem>().SingleInstance();
        // Without As, a trigger is registered under its concrete type, which is what
        // ViewTriggerFactory resolves. ViewTriggerSystem disposes the triggers itself, so the
        // container must not track them, or it would hold on to those of every visit.
        builder.RegisterAssemblyTypes(ThisAssembly).AssignableTo<IViewTrigger>().ExternallyOwned();
        // A feature is registered under IProfileFeature and each interface derived from it that it
        // implements. All these roles share one instance.
        builder.RegisterAssemblyTypes(ThisAssembly).AssignableTo<IProfileFeature>()
            .As(static type => type.GetInterfaces().Where(static role => role.IsAssignableTo<IProfileFeature>())).SingleInstance();
        builder.RegisterType<CharacterUpgrade>();
        builder.RegisterType<PartiallyVisibleCollectionFactory>().As<IPartiallyVisibleCollectionFactory>().SingleInstance();
        builder.RegisterType<CompletedSeasonsDataExtractor>().As<ICompletedSeasonsDataExtractor>();
        builder.RegisterType<ChampionshipResourceHelper>().As<IChampionshipResourceHelper>().SingleInstance();
        builder.RegisterType<GoodCardServices>().SingleInstance();
        builder.RegisterType<CurrencyWayFinder>().SingleInstance();
        builder.RegisterType<PurchaseShowcase>().SingleInstance();
        builder.RegisterType<OfferStateModel>().As<IOfferStateModel>().SingleInstance();
        builder.RegisterType<NotEnoughCurrencyScreen>().As<INotEnoughCurrency>().SingleInstance();
        builder.RegisterLessons();
    }
}
