using Client.App;
using Client.Battle;
using Client.Results;
using Core.Coroutines;
using Engine.Hosting;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using KrobleView.MatchView.InteractiveObjects;
using Microsoft.Extensions.Logging;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Shows the short matches of newcomers. Each ends with a few words and leads straight into the next queue.</summary>
[RoomView(
    RoomTypeCode.Battle, GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2)]
public sealed class BattleNewbieRoomView(BattleRoom room, BattleViewServices services, IRoomController roomController, ILogger log)
    : BattleMatchRoomView(room, services, roomController, log)
{
    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<BattleNewbieRoomViewBinder>();

    /// <summary>A first match may look its own way.</summary>
    protected override string ResourceIdConverter(string id) => NewcomerResources.Convert(id);

    protected override void OnEndMatch() => CoroutineManager.RunCoroutine(GoOn(), CoroutineTag);

    /// <summary>Nobody is taken into a queue while he looks at another window.</summary>
    private IEnumerator<YieldData> GoOn()
    {
        yield return 0f;
        var banner = UIManager.ShowView<QuickMatchResultViewModel, QuickMatchResultModel>();
        while (banner is { IsInitialized: true } || !GameWindow.HasFocus)
            yield return 0f;
        DestroyGameView();
        RoomController.RoomJoin(RoomTypeCode.MatchMaking);
    }
}

/// <summary>Their matches are smaller than others, and have one of each kind of goal.</summary>
public sealed class BattleNewbieRoomViewBinder : BattleNormalRoomViewBinder
{
    // What everybody has at first.
    private const int FirstGrave = 5001;

    protected override bool ShowsKrobleTakers => false;

    protected override SpareViews Spares { get; } = new(Krobles: 30, Drops: 5, Graves: 2, GravePipes: 2, PlayerPipes: 2);

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        BindEntityView<HotSpotCollector, HotSpotCollectorView>(context);
    }

    protected override IEnumerable<int> GetGraves(IReadOnlyCollection<UserProfileProtectedEntry> users) => [FirstGrave];
}
