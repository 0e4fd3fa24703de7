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

/// <summary>Shows the short matches of new players. After a brief result, the next one follows, or the lobby after the last one.</summary>
[RoomView(
    RoomTypeCode.Battle, GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2)]
public sealed class BattleNewbieRoomView(BattleRoom room, BattleViewServices services, IRoomController roomController, ILogger log)
    : BattleMatchRoomView(room, services, roomController, log)
{
    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<BattleNewbieRoomViewBinder>();

    /// <summary>The first matches can have different graphics.</summary>
    protected override string ResourceIdConverter(string id) => NewcomerResources.Convert(id);

    protected override void OnEndMatch() => CoroutineManager.RunCoroutine(JoinNextMatch(), CoroutineTag);

    /// <summary>Joins the queue after the result has been shown, but only while the game's window has the focus.</summary>
    private IEnumerator<YieldData> JoinNextMatch()
    {
        yield return 0f;
        var banner = UIManager.ShowView<QuickMatchResultViewModel, QuickMatchResultModel>();
        while (banner is { IsInitialized: true } || !GameWindow.HasFocus)
            yield return 0f;
        DestroyGameView();
        RoomController.RoomJoin(RoomTypeCode.MatchMaking);
    }
}

/// <summary>Creates the views for matches of new players, which contain either collectors or hot spots.</summary>
public sealed class BattleNewbieRoomViewBinder : BattleNormalRoomViewBinder
{
    // The grave that all players start with.
    private const int FirstGrave = 5001;

    protected override bool ShowsKrobleTakers => false;

    protected override WarmupCounts WarmupCounts { get; } = new(Krobles: 30, Drops: 5, Graves: 2, GravePipes: 2, PlayerPipes: 2);

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        BindEntityView<HotSpotCollector, HotSpotCollectorView>(context);
    }

    protected override IEnumerable<int> GetGraves(IReadOnlyCollection<UserProfileProtectedEntry> users) => [FirstGrave];
}
