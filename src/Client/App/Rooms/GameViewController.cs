using Client.Server;
using Core.Client.UI;
using Engine.Hosting;

namespace Client.App;

/// <summary>Creates and disposes the view of the current room.</summary>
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
        _roomController = roomController;
        _uiManager = uiManager;
        _stateMachine = stateMachine;
        _roomViewFactory = roomViewFactory;
        _preloader = preloader;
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
                var room = _roomController.Room!;
                ResetGraphics();
                // This may have closed an error message that leaves the room when it closes.
                if (_roomController.Room != room)
                    break;
                _currentRoomView = _roomViewFactory.Create(room);
                _currentRoomView.Initialize();
                break;
            case GameState.RoomEntered when _currentRoomView is { HidePreloaderOnRoomEntered: true }:
                // Frees the memory of the previous room. Skipped before the first room, which should appear as early as possible.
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

    /// <summary>Closes all screens, and then opens the loading screen again, because it is one of them.</summary>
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
