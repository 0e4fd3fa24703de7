using Client.App;
using Client.App.Notices;
using Client.Battle;
using Client.Results;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.Room;
using KrobleView;
using KrobleView.MatchView;
using Microsoft.Extensions.Logging;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Shows every match whose mode has no view of its own, and then its results.</summary>
[RoomView(RoomTypeCode.Battle)]
public sealed class BattleNormalRoomView(BattleRoom room, BattleViewServices services, IRoomController roomController, ILogger log)
    : BattleMatchRoomView(room, services, roomController, log)
{
    private RequestHandlerModel? _requestHandlerModel;

    protected override GameViewBase CreateGameView(ViewManager viewManager) => Room.GameMode == GameModeCode.FlagCapture
        ? viewManager.CreateSingleton<FlagCaptureGameView>()
        : base.CreateGameView(viewManager);

    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<BattleNormalRoomViewBinder>();

    protected override void OnEndMatch()
    {
        DestroyGameView();
        _requestHandlerModel = UIManager.ShowView<RequestHandlerViewModel, RequestHandlerModel>();
        UIManager.ShowResults(RoomController, Room.GameMode);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        if (_requestHandlerModel is { IsInitialized: true })
            _requestHandlerModel.Dispose();
        _requestHandlerModel = null;
    }
}
