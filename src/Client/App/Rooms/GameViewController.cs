using Client.Server;
using Core.Client.UI;
using Engine.Hosting;

namespace Client.App;

/// <summary>Shows the room that the client is in.</summary>
public interface IGameViewController : IDisposable;

public sealed class GameViewController : IGameViewController
{
    private readonly IRoomController _roomController;
    private readonly IUIManager _uiManager;
    private readonly IGameStateMachine _stateMachine;
    private readonly IRoomViewFactory _roomViewFactory;
    private readonly IGamePreloader _preloader;
    private IRoomView? _currentRoomView;
    private bool _hasLeftRoom;

    public GameViewController(
        IRoomController roomController, IUIManager uiManager, IGameStateMachine stateMachine, IRoomViewFactory roomViewFactory, IGamePreloader preloader)
    {
        (_roomController, _uiManager, _stateMachine, _roomViewFactory, _preloader) =
            (roomController, uiManager, stateMachine, roomViewFactory, preloader);
        stateMachine.OnStateChanged += HandleState;
    }

    public void Dispose()
    {
        _stateMachine.OnStateChanged -= HandleState;
        DisposeView();
    }

    private void HandleState(GameState state)
    {
        switch (state)
        {
            case GameState.RoomJoined:
                ResetGraphics();
                _currentRoomView = _roomViewFactory.Create(_roomController.Room!);
                _currentRoomView.Initialize();
                break;
            case GameState.RoomEntered when _currentRoomView is { HidePreloaderOnRoomEntered: true }:
                // What the last match needed. The first lobby needn't wait for that.
                if (_hasLeftRoom)
                    FreedMemory.GiveBack();
                _preloader.Disable();
                break;
            case GameState.RoomExited:
                _hasLeftRoom = true;
                ResetGraphics();
                break;
        }
    }

    /// <summary>The loading screen covers what comes next; it is a screen as well and closes with the others.</summary>
    private void ResetGraphics()
    {
        DisposeView();
        _uiManager.ResetLayers();
        _preloader.Enable();
    }

    private void DisposeView()
    {
        var view = _currentRoomView;
        _currentRoomView = null;
        view?.Dispose();
    }
}
