/*
 * Adds a player board, a timer and announcements to the screens that the base class opens. Rules
 * registers listeners on players, the activity tracker and the flag logic, and their callbacks
 * publish a HUD message together with a view event. The base class calls OnHudOpened, where both
 * views are built and handed to their controllers, and then passes visibility on through
 * OnHudShown. The built views are collected in a list, which CloseScreens empties.
 */
using Client.Hud;
using Client.Hud.Flag;
using Client.Hud.Main;
using Client.Hud.Messages;
using Client.Profile;
using Core.Logging;
using Engine;
using Engine.Views;
using Game.Client.Fight;
using Game.Client.Fight.Actors;
using Game.Client.Fight.GameModes.Logics;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using KrobleView.Interfaces;
using Screens.Events;

namespace KrobleView.MatchView;

/// <summary>The view of a flag match. It adds a timer and a player board to the HUD, and announces who takes the flag or nearly wins.</summary>
public sealed partial class FlagCaptureGameView : ScreensGameView<MainHUDToSplitViewModel, MainHUDToSplitModel>
{
    /// <summary>The share of the goal from which on a player is announced as close to victory.</summary>
    private const float KroblesPercentForCloseToWinAlert = 0.8f;

    private readonly List<SceneObject> _createdViews = new(2);
    /// <summary>
    /// Players who have been announced. Nobody is removed, so a player whose krobles fall below the
    /// limit and rise again isn't announced twice.
    /// </summary>
    private readonly HashSet<Player> _alreadyCloseToVictory = [];

    [Authored(false)]
    public IViewBattleLayerInfo BattleLayerInfo { get; private set; } = null!;

    [Authored(false)]
    public ViewLibrary Views { get; private set; } = null!;

    [Tracked, Authored(false)] public partial FlagCaptureTimerController TimerController { get; private set; }

    [Tracked, Authored(false)] public partial FlagCapturePlayerBoardController PlayerBoardController { get; private set; }

    [Tracked, Authored(false)] public partial MatchStaticParameters? MatchStaticParameters { get; private set; }

    /// <summary>
    /// Passed by the base class to the message for a kill assist.
    /// </summary>
    protected override bool IsFlagReward => true;

    /// <summary>
    /// Takes the id of the room's location as it is, without the base class's mapping to a
    /// graphical location.
    /// </summary>
    protected override int MusicLocationId => RoomIdentity.LocationId;

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // The cast rounds down: a goal of 12 gives 9.6, so the alert comes from 9 krobles on. The
        // match parameters and their flag config must be present when this runs, since neither is
        // checked for null.
        var alert = (int)(MatchStaticParameters!.GetConfig<FlagCaptureConfig>()!.KroblesToCollect * KroblesPercentForCloseToWinAlert);
        context.For<Player>().On(player => player.Profile!.Results!.TransferredKrobles).BindToValueFrom((player, krobles) =>
        {
            // Add comes last on purpose of order: a player whose info is still missing isn't
            // marked, and can be announced at a later change of krobles.
            if (krobles >= alert && player.Profile?.Info is { } info && _alreadyCloseToVictory.Add(player))
                AnnounceCloseToVictory(info, player.Profile.IsCurrent);
        });
        context.For<ActivityTracker>().On(tracker => tracker.PlayerDead).Called(static death =>
        {
            if (death is null)
                Log.Error("There was death reason signal with null value");
        });
        context.For<FlagCaptureGameModeLogic>().On(logic => logic.FlagOwner).BindToValue(owner =>
        {
            // Without an owner, or without the owner's info, nothing is announced.
            if (owner?.Profile?.Info is { } info)
                AnnounceFlagOwner(info, owner.Profile.IsCurrent);
        });
    }

    public override void CloseScreens()
    {
        // The base class ends its subscriptions and closes its screens first, so that none of its
        // callbacks can reach the views destroyed below.
        base.CloseScreens();
        foreach (var view in _createdViews)
            view.Destroy();
        // CloseScreens can run twice, when the results arrive and when the view ends. The second
        // run then finds no views to destroy.
        _createdViews.Clear();
    }

    protected override void OnHudOpened()
    {
        // The controllers get their views here, before the base class calls OnHudShown in the same
        // pass.
        PlayerBoardController.Initialize(BuildView<FlagCapturePlayerBoardView>(BattleLayers.Main, "FlagCapturePlayerBoard"));
        TimerController.Initialize(
            Domain.All<Player>().Find(static player => player.Profile is { IsCurrent: true }),
            BuildView<FlagCaptureTimerView>(BattleLayers.Main, "FlagCaptureTimer"));
    }

    protected override void OnHudShown(bool isVisible)
    {
        PlayerBoardController.SetVisibility(isVisible);
        TimerController.SetVisibility(isVisible);
    }

    private static void AnnounceCloseToVictory(ProfileData info, bool isOwn)
    {
        // The player's own message has no name, while that for others includes it, or an empty
        // text if it is null.
        var descriptor = PlayerDescriptor.FromSkinId(info.SkinId);
        if (isOwn)
        {
            GameEventMainHUDMessage.FlagCapture_YouCloseToVictory(descriptor, info.UserBadges).Publish();
            new GameViewEventYouCloseToWin().Publish();
        }
        else
        {
            GameEventMainHUDMessage.FlagCapture_OtherCloseToVictory(info.Name ?? "", descriptor, info.UserBadges).Publish();
            new GameViewEventEnemyCloseToWin().Publish();
        }
    }

    private static void AnnounceFlagOwner(ProfileData info, bool isOwn)
    {
        var descriptor = PlayerDescriptor.FromSkinId(info.SkinId);
        if (isOwn)
        {
            GameEventMainHUDMessage.FlagCapture_YouGrabbedTheFlag(descriptor, info.UserBadges).Publish();
            new GameViewEventCurrentPlayerTakeFlag().Publish();
        }
        else
        {
            GameEventMainHUDMessage.FlagCapture_OtherGrabbedTheFlag(info.Name ?? "", descriptor, info.UserBadges).Publish();
            new GameViewEventEnemyTakeFlag().Publish();
        }
    }

    private T BuildView<T>(BattleLayers layer, string template)
        where T : Component
    {
        // The template's root must carry a component of type T, because the result is returned
        // without a null check.
        var view = Views.Instantiate(template, BattleLayerInfo.GetRootForLayer(layer));
        _createdViews.Add(view);
        // The view is activated only after its parts have their cursor, hence the search includes
        // inactive children. The camera exists by now, since the base class creates it in OnStart.
        foreach (var parts in view.GetComponentsInChildren<SeeThroughParts>(includeInactive: true))
            parts.Cursor = Camera;
        view.SetActive(true);
        return view.GetComponent<T>()!;
    }
}
