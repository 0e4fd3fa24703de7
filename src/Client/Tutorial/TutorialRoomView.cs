/*
 * Presents the tutorial room on top of the general battle view. It adds the scripts' resources to
 * those of the base, shows the HUD with the mute button, and waits for the room's TutorialComplete
 * event to move on to matchmaking. The binder supplies the views for the script manager and the
 * doors, and lists warm-up steps that create pickup and grave views before they are needed.
 */
using Client.App;
using Client.App.Notices;
using Client.Tutorial;
using Core.Coroutines;
using Game.Client.Fight.Tutorial.Client;
using Game.Client.Fight.Tutorial.Client.Actors;
using Game.Client.UI.Models.Tutorial;
using Game.Client.Vellum.Fight.Room;
using Game.Client.Vellum.Fight.Tutorial.Actors;
using Game.Client.Vellum.Fight.Tutorial.MatchScenarios;
using Game.Client.Vellum.UI.ViewModels.Tutorial;
using Game.Common.Definitions;
using Game.Common.Entities;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using KrobleView;
using KrobleView.MatchView;
using Microsoft.Extensions.Logging;

namespace Game.Client.Vellum.Fight.Tutorial.Rooms.Tutorial;

/// <summary>Shows a scripted match.</summary>
[RoomView(RoomTypeCode.Tutorial)]
public sealed class TutorialRoomView(TutorialRoom room, BattleViewServices services, ILogger log)
    : BattleRoomViewBase<TutorialRoom>(room, services, log)
{
    /// <summary>
    /// The match gives the player the default items, so the views get a profile built from
    /// Room.Character instead of the player's real one.
    /// </summary>
    protected override IReadOnlyCollection<UserProfileProtectedEntry> UserProfiles => [new() { Id = Room.Player.Id, Character = Room.Character }];

    /// <summary>The first matches can have different graphics.</summary>
    protected override string ResourceIdConverter(string id) => NewcomerResources.Convert(id);

    protected override IEnumerable<string> GetResources(ResourcesType type) => base.GetResources(type).Concat(type switch
    {
        ResourcesType.General => ["atlases_effects_wallperk"],
        ResourcesType.Sound => ["sounds_interactivetutorial"],
        ResourcesType.Skelta => GetFigures(),
        _ => [],
    });

    protected override GameViewBase BuildGameView(ViewManager viewManager) => viewManager.CreateSingleton<OldMonolithGameView>();

    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<TutorialRoomViewBinder>();

    protected override IEnumerator<YieldData> LaunchCoroutine()
    {
        // Removing first keeps a single subscription if the coroutine is launched again; removing
        // a handler that isn't there does nothing.
        Room.TutorialComplete -= RoomOnTutorialComplete;
        Room.TutorialComplete += RoomOnTutorialComplete;
        UIManager.ShowView<TutorialHudViewModel, TutorialHudModel>();
        // Blocks the input and shows a message while the request at the end of the tutorial is pending.
        UIManager.ShowView<RequestHandlerViewModel>();
        // This method has no yield of its own, so the views above are opened as soon as it is
        // called, not when the returned coroutine first runs.
        return base.LaunchCoroutine();
    }

    /// <summary>
    /// An interactive animation named door would need the resource skeltas_interactive_door, while
    /// a UI animation names its resource itself. A location without an entry, or without lists,
    /// adds nothing.
    /// </summary>
    private IEnumerable<string> GetFigures() => BaseDataFacade.Instance.Location.TryGetMapAnimationsDef(Room.LocationId, out var animations)
        ? [
            .. (animations.InteractiveAnimations ?? []).Select(static animation => "skeltas_interactive_" + animation.AnimationName),
            .. (animations.UIAnimations ?? []).Select(static animation => animation.ResourceId),
        ]
        : [];

    private void RoomOnTutorialComplete()
    {
        // Unsubscribing first makes sure that the room is left only once.
        Room.TutorialComplete -= RoomOnTutorialComplete;
        Room.GoNextRoom();
    }
}

public sealed partial class TutorialRoomViewBinder : EntityViewBinderBase
{
    // The grave that the rival leaves in the second tutorial match.
    private const int RivalGrave = 5001;

    // The pickups that the scripts drop, with the number of views to create in advance.
    private static readonly Dictionary<string, int> Drops = new() { ["TutorialKrobles"] = 10, ["OneTutorialRageEnergy"] = 2, ["TutorialRageEnergy"] = 2 };

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        BindEntityView<TutorialMatchScenarioManager, TutorialMatchScenarioManagerView>(context);
        BindEntityView<TutorialDoor, TutorialDoorView>(context);
    }

    /// <summary>
    /// The grave view is prepared with the rival's id only if that grave is defined; otherwise its
    /// count is 0. The steps of the base class stay first.
    /// </summary>
    protected override IEnumerable<Action> GetWarmupSteps(IRoomIdentity roomIdentity, IReadOnlyCollection<UserProfileProtectedEntry> users) =>
    [
        .. base.GetWarmupSteps(roomIdentity, users),
        .. WarmUpDrops(Drops),
        .. WarmUp(GraveViewPool, BaseDataFacade.Instance.InventoryModel.GraveDefs.ContainsKey(RivalGrave) ? 1 : 0, static view => view.Id = RivalGrave),
        .. WarmUp(GravePipeViewPool, 1),
    ];
}
