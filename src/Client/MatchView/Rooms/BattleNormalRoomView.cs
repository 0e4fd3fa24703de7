/*
 * Runs a match from the quest reset at session start to the results. When the reward has arrived,
 * OnEndMatch replaces the game view with the request handler and the results, and OnDispose later
 * releases that handler.
 */
using Client.App;
using Client.App.Notices;
using Client.Battle;
using Client.Features;
using Client.Results;
using Core.Coroutines;
using Game.Common.Entities;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Shows matches in all modes that have no view of their own, and then the results.</summary>
[RoomView(RoomTypeCode.Battle)]
public class BattleNormalRoomView(
    BattleRoom room, BattleViewServices services, IRoomController roomController, IQuestManager questManager, ILogger log)
    : BattleMatchRoomView(room, services, roomController, log)
{
    private RequestHandlerModel? _requestHandlerModel;

    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<BattleNormalRoomViewBinder>();

    protected override IEnumerator<YieldData> StartSessionCoroutine()
    {
        // This method is no iterator, so the reset runs at the call, before the first step of the
        // base coroutine and its Room.StartSession.
        questManager.Reset();
        return base.StartSessionCoroutine();
    }

    protected override void OnEndMatch()
    {
        DestroyGameView();
        _requestHandlerModel = UIManager.ShowView<RequestHandlerViewModel, RequestHandlerModel>();
        UIManager.ShowResults(RoomController, Room.GameMode);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // The field is still null if the room is disposed before the reward arrives.
        if (_requestHandlerModel is { IsInitialized: true })
            _requestHandlerModel.Dispose();
        _requestHandlerModel = null;
    }
}
