using Client.App;
using Client.Battle;
using Client.Results;
using Core.Coroutines;
using Engine.Hosting;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Shows the short matches of newcomers. Each ends with a few words and leads straight into the next queue.</summary>
[RoomView(
    RoomTypeCode.Battle, GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2)]
public sealed class BattleNewbieRoomView(BattleRoom room, BattleViewServices services, IRoomController roomController, ILogger log)
    : BattleMatchRoomView(room, services, roomController, log)
{
    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<BattleNormalRoomViewBinder>();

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
