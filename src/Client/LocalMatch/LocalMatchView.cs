using System.Numerics;
using Client.App;
using Client.Battle;
using Core.Coroutines;
using Core.Logging;
using Engine;
using Engine.Coroutines;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Game.Client;
using Game.Client.DevTools;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Entities.Room;
using Raylib_cs;
using Color = Engine.Graphics.Color;

namespace Client.LocalMatch;

/// <summary>A match that fills the window, until there is a lobby to come from.</summary>
public sealed class LocalMatchView : Component
{
    private const string Help = "W A S D walk · mouse aims and shoots · Space: perk · Q: other weapon · F11: full screen · Esc: leave";

    // Units from the lower to the upper edge: enough to see what comes, and still close.
    private const float ViewHeight = 9f;

    private static readonly Color Outside = new(0.09f, 0.11f, 0.13f);

    private readonly Painter _painter = new();
    private readonly RxZaridoroFacade _facade = new();
    private VellumCoroutineManager _coroutines = null!;
    private Camera _camera = null!;
    private BattleRoom _room = null!;
    private Controls _controls = null!;
    private ArenaPicture _picture = null!;
    private Hud _hud = null!;
    private Vector2 _aim;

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
    /// <param name="modeName">What is played, in words.</param>
    public static LocalMatchView Show(RoomExtendDescriptor descriptor, long userId, IGameServerApi gameServerApi, string modeName)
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
        view._hud = new Hud(view._facade, room.RequestContext<IMatchContext>()!, view._painter, modeName);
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
        Camera.Rendered += Draw;
    }

    protected override void Update()
    {
        var mouse = _picture.GetCenter(View) + (GameInput.MousePosition / WindowSize - new Vector2(0.5f)) * View;
        _aim = mouse - _picture.Own;
        if (IsPlaying)
            _controls.Update(_aim);
        _camera.Transform.Position = new Vector3(_picture.GetCenter(View), 0f);
        IsAgainWanted = _hud.AreResultsShown && GameInput.WasPressed(Key.Enter);
        IsOver |= IsAgainWanted || GameInput.WasBackPressed;
    }

    protected override void OnDestroy()
    {
        Camera.Rendered -= Draw;
        _facade.Dispose();
        _room.Dispose();
        _painter.Dispose();
    }

    private void Draw(Camera camera, Batcher batcher)
    {
        _painter.Begin(_picture.GetCenter(View), View);
        _picture.Draw(Time.DeltaTime, _aim);
        _painter.End();
        _painter.Begin(WindowSize / 2f, WindowSize);
        if (IsPlaying)
            _hud.Draw(WindowSize, _controls.IsRage, Help);
        _painter.End();
    }

    /// <summary>The room that the program is in, while there is no other.</summary>
    private sealed class LocalUser(long userId) : IRoomController, IPrivateUserProfileData
    {
        public BaseRoom? Room { get; set; }

        public long UserId { get; } = userId;
    }
}
