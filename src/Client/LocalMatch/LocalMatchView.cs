using System.Diagnostics;
using System.Numerics;
using Core.Coroutines;
using Core.Logging;
using Engine;
using Engine.Coroutines;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Game.Client;
using Game.Client.Fight;
using Game.Common.Entities.MatchResult;
using Game.Common.Protocol;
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

    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private readonly Painter _painter = new();
    private readonly Controls _controls = new();
    private VellumCoroutineManager _coroutines = null!;
    private ClientMatch _match = null!;
    private ArenaPicture _picture = null!;
    private Hud _hud = null!;
    private IDisposable _onResults = null!;
    private IReadOnlyList<PlayerMatchResultDto?>? _results;
    private Vector2 _aim;

    /// <summary>The player has left the match.</summary>
    public bool IsOver { get; private set; }

    /// <summary>The player wants another one.</summary>
    public bool IsAgainWanted { get; private set; }

    private static Vector2 WindowSize => new(GameWindow.Width, GameWindow.Height);

    private static Vector2 View => new(ViewHeight * WindowSize.X / WindowSize.Y, ViewHeight);

    /// <summary>Opens a match.</summary>
    /// <param name="setup">Which match.</param>
    /// <param name="gameServerApi">The way to it.</param>
    /// <param name="modeName">What is played, in words.</param>
    public static LocalMatchView Show(ClientMatchSetup setup, IGameServerApi gameServerApi, string modeName)
    {
        ArgumentNullException.ThrowIfNull(gameServerApi);
        var view = new SceneObject("Match").AddComponent<LocalMatchView>();
        view._match = new ClientMatch(setup, gameServerApi, view._coroutines);
        view._onResults = gameServerApi.Subscribe<PlayerMessage.MatchResultsS2C>(message => view._results = message.Results);
        view._picture = new ArenaPicture(view._match, view._painter);
        view._hud = new Hud(view._match, view._painter, modeName);
        view._match.Start(view._clock.ElapsedMilliseconds);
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
        SceneObject.AddComponent<Camera>().BackgroundColor = Outside;
        Camera.Rendered += Draw;
    }

    protected override void Update()
    {
        var mouse = _picture.GetCenter(View) + (GameInput.MousePosition / WindowSize - new Vector2(0.5f)) * View;
        _aim = mouse - _picture.Own;
        _controls.Update(_match, _aim);
        _match.Update(_clock.ElapsedMilliseconds);
        IsAgainWanted = _results is not null && GameInput.WasPressed(Key.Enter);
        IsOver |= IsAgainWanted || GameInput.WasBackPressed;
    }

    protected override void OnDestroy()
    {
        Camera.Rendered -= Draw;
        _onResults.Dispose();
        _match.Dispose();
        _painter.Dispose();
    }

    private void Draw(Camera camera, Batcher batcher)
    {
        _painter.Begin(_picture.GetCenter(View), View);
        _picture.Draw(Time.DeltaTime, _aim);
        _painter.End();
        _painter.Begin(WindowSize / 2f, WindowSize);
        _hud.Draw(WindowSize, _controls, _results, Help);
        _painter.End();
    }
}
