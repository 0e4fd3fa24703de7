/*
 * Watches the input in every frame to open or close the developer console, and keeps a debug
 * overlay for the current room. Initialize has to run first, since it creates the scene object
 * whose Frames component drives Update and to which the overlay's objects are attached.
 * RefreshCategories chooses a drawer by the type of the room and remembers that room. Update then
 * runs the drawer as long as the room stays the same, and drops it otherwise.
 */
using Client.Battle;
using Engine;
using Engine.Input;
using Engine.Ui;
using Game.Client.DevTools;
using Game.Client.Fight.DebugDrawing;
using Game.Common.Entities.Account;
using Lobby.App;

namespace Lobby.DevTools;

/// <summary>Opens the developer console, and manages the debug overlay of each room.</summary>
public interface IDebugToolsManager
{
    /// <summary>Opens or closes the console in the next frame. Does nothing for ordinary players.</summary>
    void RequestDebugToggle();

    /// <summary>Creates the overlay of the current room if there is none yet.</summary>
    void RefreshCategories();
}

/// <remarks>The overlays and their services are only created when a developer needs them.</remarks>
public sealed class DebugToolsManager(
    IDevToolSettings settings,
    IRoomController rooms,
    IUIManager uiManager,
    IPrivateUserProfileData user,
    Func<BaseBattleRoom, IDebugDrawer, PVPDebugToolDrawer> createBattleDrawer,
    Func<MetaRoom, MetaDebugToolDrawer> createMetaDrawer) : IDebugToolsManager, IAppService
{
    private const int MinTouchCountForDebugTools = 5;

    private SceneObject? _sceneObject;
    private ImmediateGui? _gui;
    private Visualizer? _visualizer;
    private BaseRoom? _previousRoom;
    private DebugSettingsModel? _debugToolsModel;
    private IDebugToolDrawer? _currentDebugToolDrawer;
    private bool _debugToggleRequested;

    private bool IsAvailable => user.UserRole > UserRoleCode.User;

    public void Initialize()
    {
        _sceneObject = new SceneObject("DebugToolsManager");
        _sceneObject.AddComponent<Frames>().Manager = this;
    }

    /// <summary>
    /// Only records the wish. Update acts on it and Toggle clears it, so several requests within
    /// one frame toggle once.
    /// </summary>
    public void RequestDebugToggle() => _debugToggleRequested = IsAvailable;

    public void RefreshCategories()
    {
        if (!IsAvailable || rooms.Room == _previousRoom)
            return;
        DropDrawer();
        _currentDebugToolDrawer = rooms.Room switch
        {
            // Without a core, there is no match to draw.
            BaseBattleRoom { Core: not null } battle => createBattleDrawer(battle, GetVisualizer()),
            MetaRoom meta => createMetaDrawer(meta),
            _ => null,
        };
        if (_currentDebugToolDrawer is null)
            return;
        // Set only when there is a drawer, so a battle whose Core is still null is tried again by
        // the next call.
        _previousRoom = rooms.Room;
        _currentDebugToolDrawer.Initialize();
        _gui = ImmediateGui.Create();
        _gui.SceneObject.Transform.SetParent(_sceneObject!.Transform, keepWorld: false);
        // The fields are read at the time of drawing, so the handler draws nothing once DropDrawer
        // has cleared them.
        _gui.Described += () => _currentDebugToolDrawer?.OnGUI(_gui);
    }

    public void Dispose()
    {
        DropDrawer();
        if (_sceneObject.IsAlive())
            _sceneObject!.Destroy();
        (_sceneObject, _visualizer) = (null, null);
    }

    private static bool IsTyping() => EventSystem.Current?.Selected?.GetComponent<InputField>() is { IsFocused: true };

    private static bool HaveFingersLanded()
    {
        var touches = GameInput.Touches;
        foreach (var touch in touches)
        {
            // A finger that was already down rules the gesture out: all five or more must land in
            // the same frame.
            if (touch.Phase != TouchPhase.Began)
                return false;
        }
        return touches.Length >= MinTouchCountForDebugTools;
    }

    private void Update()
    {
        if (IsAvailable)
        {
            if (_debugToggleRequested || (GameInput.WasPressed(Key.Backquote) && !IsTyping()) || HaveFingersLanded())
                Toggle();
            if (GameInput.WasPressed(Key.F3) && !IsTyping())
            {
                RefreshCategories();
                OverlayLevels.ShowNext(settings);
            }
        }
        if (_currentDebugToolDrawer is null)
            return;
        // A new room gets no overlay here. It waits for the next RefreshCategories, from F3 or
        // from the console's initialization.
        if (rooms.Room == _previousRoom)
            _currentDebugToolDrawer.Update();
        else
            DropDrawer();
    }

    private void Toggle()
    {
        _debugToggleRequested = false;
        // The console's close button disposes the model but leaves this reference, so a model that
        // is no longer initialized counts as closed and a new view is shown.
        if (_debugToolsModel is { IsInitialized: true } open)
        {
            _debugToolsModel = null;
            open.Dispose();
            return;
        }
        _debugToolsModel = uiManager.ShowView<DebugSettingsViewModel, DebugSettingsModel>();
        _debugToolsModel?.IsVisible = true;
    }

    private Visualizer GetVisualizer()
    {
        // One visualizer serves all battles: DropDrawer leaves it alone, and it goes with its
        // parent scene object in Dispose.
        if (_visualizer is not null)
            return _visualizer;
        var visualizer = new SceneObject("DebugVisualizer");
        visualizer.Transform.SetParent(_sceneObject!.Transform, keepWorld: false);
        return _visualizer = visualizer.AddComponent<Visualizer>();
    }

    private void DropDrawer()
    {
        _currentDebugToolDrawer?.Dispose();
        if (_gui.IsAlive())
            _gui!.SceneObject.Destroy();
        _currentDebugToolDrawer = null;
        _gui = null;
        _previousRoom = null;
    }

    private sealed class Frames : Component
    {
        public DebugToolsManager? Manager { get; set; }

        protected override void Update() => Manager!.Update();
    }
}
