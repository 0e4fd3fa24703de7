using System.Numerics;
using Client.App;
using Client.Battle;
using Core.Client.UI;
using Core.Coroutines;
using Core.Logging;
using Engine;
using Engine.Coroutines;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Engine.Views;
using Game.Client;
using Game.Client.DevTools;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Entities.Room;
using Game.Server.Definitions;
using Raylib_cs;
using Color = Engine.Graphics.Color;

namespace Client.LocalMatch;

/// <summary>A match that fills the window, until there is a lobby to come from.</summary>
public sealed class LocalMatchView : Component
{
    // Units from the lower to the upper edge: enough to see what comes, and still close.
    private const float ViewHeight = 9f;

    private static readonly Color Outside = new(0.1f, 0.14f, 0.2f);

    private readonly Painter _painter = new();
    private readonly RxZaridoroFacade _facade = new();
    private VellumCoroutineManager _coroutines = null!;
    private Camera _camera = null!;
    private BattleRoom _room = null!;
    private Controls _controls = null!;
    private ArenaPicture _picture = null!;
    private MatchHudModel _hud = null!;
    private SceneObject _events = null!;
    private Canvas _canvas = null!;

    /// <summary>The player has left the match.</summary>
    public bool IsOver { get; private set; }

    /// <summary>The player wants another one.</summary>
    public bool IsAgainWanted { get; private set; }

    // From the first full state on.
    private bool IsPlaying => _room.Match?.Input is not null;

    private static Vector2 WindowSize => new(GameWindow.Width, GameWindow.Height);

    private static Vector2 View => new(ViewHeight * WindowSize.X / WindowSize.Y, ViewHeight);

    /// <summary>Opens a match.</summary>
    /// <param name="descriptor">Which match.</param>
    /// <param name="userId">Who is signed in.</param>
    /// <param name="gameServerApi">The way to it.</param>
    /// <param name="mode">What is played.</param>
    /// <param name="views">All view files.</param>
    /// <param name="localizer">The texts of the game.</param>
    public static LocalMatchView Show(
        RoomExtendDescriptor descriptor, long userId, IGameServerApi gameServerApi, HostMode mode, ViewLibrary views, ILocalizer localizer)
    {
        var view = new SceneObject("Match").AddComponent<LocalMatchView>();
        var user = new LocalUser(userId);
        var contexts = new ContextsManager(_ => new MatchContext(gameServerApi, user, LogManager.GetLogger<MatchContext>()));
        var room = new BattleRoom(descriptor, gameServerApi, contexts, view._coroutines, user, LogManager.GetLogger<BattleRoom>());
        user.Room = view._room = room;
        room.Initialize();
        view._facade.SetCore(room.Core!);
        view._controls = new Controls(view._facade);
        view._picture = new ArenaPicture(room.Match!, view._painter);
        view._hud = new MatchHudModel(view._facade, room.RequestContext<IMatchContext>()!, localizer, mode);
        var hud = views.Instantiate("MatchHud", view._canvas.Transform);
        Binder.Connect(hud, view._hud);
        hud.SetActive(true);
        var overlay = new SceneObject("Overlay");
        overlay.Transform.SetParent(view.Transform);
        overlay.AddComponent<MatchOverlay>().Initialize(room.Match!, view._facade, room.LocationId);
        room.StartSession();
        return view;
    }

    /// <summary>Saves what the next frame shows.</summary>
    public Routine SavePicture(string path)
    {
        return StartRoutine(Save());

        IEnumerator<Wait> Save()
        {
            yield return Wait.FrameEnd;
            var image = Raylib.LoadImageFromScreen();
            Raylib.ExportImage(image, path);
            Raylib.UnloadImage(image);
        }
    }

    protected override void Awake()
    {
        _coroutines = new VellumCoroutineManager(Transform, 16, 600, LogManager.GetLogger<ICoroutineManager>());
        _camera = new SceneObject("Camera").AddComponent<Camera>();
        _camera.Transform.SetParent(Transform);
        (_camera.BackgroundColor, _camera.OrthographicSize) = (Outside, ViewHeight / 2f);
        _camera.CullingMask = Canvas.WorldLayers;
        _canvas = Canvas.Create("Hud");
        _events = new SceneObject("Events");
        _events.AddComponent<EventSystem>();
        Camera.Rendered += Draw;
    }

    protected override void Update()
    {
        var mouse = _picture.GetCenter(View) + (GameInput.MousePosition / WindowSize - new Vector2(0.5f)) * View;
        if (IsPlaying)
        {
            if (!_hud.HasResults)
                _controls.Update(mouse - _picture.Own);
            _hud.Update(_controls.IsRage);
        }
        _camera.Transform.Position = new Vector3(_picture.GetCenter(View), 0f);
        IsAgainWanted = _hud.IsAgainWanted || (_hud.HasResults && GameInput.WasPressed(Key.Enter));
        IsOver |= IsAgainWanted || _hud.IsLeaving || GameInput.WasBackPressed;
    }

    protected override void OnDestroy()
    {
        Camera.Rendered -= Draw;
        _canvas.SceneObject.DestroyNow();
        _events.DestroyNow();
        _facade.Dispose();
        _room.Dispose();
        _painter.Dispose();
    }

    private void Draw(Camera camera, Batcher batcher)
    {
        if (camera != _camera)
            return;
        _painter.Begin(_picture.GetCenter(View), View);
        _picture.Draw(Time.DeltaTime, View, _controls);
        _painter.End();
    }

    /// <summary>The room that the program is in, while there is no other.</summary>
    private sealed class LocalUser(long userId) : IRoomController, IPrivateUserProfileData
    {
        public BaseRoom? Room { get; set; }

        public long UserId { get; } = userId;
    }
}
