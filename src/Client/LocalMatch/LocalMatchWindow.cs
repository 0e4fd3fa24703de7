/*
 * Opens a raylib window and plays matches in it, one per call of Play. Each call builds its own
 * match, controls, picture and HUD, while the window, painter and clock are shared and live until
 * Dispose. A frame reads the mouse, updates controls, match and coroutines in that order, then
 * paints twice: the arena in world units and the HUD in pixels. Play blocks until the match is
 * left or another one is wanted.
 */
using System.Diagnostics;
using System.Numerics;
using Core.Coroutines;
using Engine.Graphics;
using Game.Client;
using Game.Client.Fight;
using Game.Common.Entities.MatchResult;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;
using Raylib_cs;
using Color = Engine.Graphics.Color;

namespace Client.LocalMatch;

/// <summary>A match in a window of its own, until there is a lobby to come from.</summary>
public sealed class LocalMatchWindow : IDisposable
{
    private const string Help = "W A S D walk · mouse aims and shoots · Space: perk · Q: other weapon · F11: full screen · Esc: leave";

    // Units from the lower to the upper edge: enough to see what comes, and still close.
    private const float ViewHeight = 9f;

    private static readonly Color Outside = new(0.09f, 0.11f, 0.13f);

    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private readonly Painter _painter;

    public LocalMatchWindow(string title, int width = 1280, int height = 720)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // Raylib reads these flags while it opens the window, so they have to be set before
        // InitWindow.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint);
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady())
            throw new InvalidOperationException("No window can be opened on this screen");
        // Escape would otherwise make WindowShouldClose true; Play checks that key itself.
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetTargetFPS(60);
        _painter = new Painter();
    }

    /// <summary>Frames drawn in the last match, by the second.</summary>
    public double FramesPerSecond { get; private set; }

    /// <summary>Plays one match. True when another one is wanted.</summary>
    /// <param name="setup">Which match.</param>
    /// <param name="gameServerApi">The way to it.</param>
    /// <param name="modeName">What is played, in words.</param>
    /// <param name="endAfter">Leaves by itself, for programs that only look.</param>
    /// <param name="picturePath">Gets the last frame.</param>
    public bool Play(ClientMatchSetup setup, IGameServerApi gameServerApi, string modeName, TimeSpan? endAfter = null, string? picturePath = null)
    {
        ArgumentNullException.ThrowIfNull(gameServerApi);
        // Disposal runs backwards: first the subscription, then the match, then the coroutines
        // that the match was given.
        using var coroutines = new CoroutineManagerBase(16, 600, NullLogger.Instance);
        using var match = new ClientMatch(setup, gameServerApi, coroutines);
        // Null until the server's message arrives; until then Enter is ignored.
        IReadOnlyList<PlayerMatchResultDto?>? results = null;
        using var onResults = gameServerApi.Subscribe<PlayerMessage.MatchResultsS2C>(message => results = message.Results);
        var controls = new Controls();
        var picture = new ArenaPicture(match, _painter);
        var hud = new Hud(match, _painter, modeName);

        var started = _clock.Elapsed;
        // Start and Update must read the same clock. It has run since the window was opened, so a
        // second match doesn't start at zero.
        match.Start(_clock.ElapsedMilliseconds);
        for (var frames = 1; ; frames++)
        {
            var size = new Vector2(GraphicsDevice.WindowWidth, GraphicsDevice.WindowHeight);
            var view = new Vector2(ViewHeight * size.X / size.Y, ViewHeight);
            var center = picture.GetCenter(view);
            // From pixels, with y down, to world units, with y up. In 1280 × 720 the view is 16 ×
            // 9, so a mouse at (960, 180) lies 4 right of the centre and 2.25 above it.
            var mouse = center + (Raylib.GetMousePosition() / size - new Vector2(0.5f)) * view * new Vector2(1f, -1f);
            var aim = mouse - picture.Own;
            if (Raylib.IsKeyPressed(KeyboardKey.F11))
                Raylib.ToggleBorderlessWindowed();

            controls.Update(match, aim);
            match.Update(_clock.ElapsedMilliseconds);
            var seconds = Raylib.GetFrameTime();
            coroutines.Update(seconds);

            Raylib.BeginDrawing();
            GraphicsDevice.Reset();
            GraphicsDevice.SetTarget(null);
            GraphicsDevice.Clear(Outside);
            _painter.Begin(center, view);
            picture.Draw(seconds, aim);
            _painter.End();
            // Centre and extent in pixels make one unit one pixel, with the origin in the lower
            // left corner, as the HUD expects.
            _painter.Begin(size / 2f, size);
            hud.Draw(size, controls, results, Help);
            _painter.End();
            GraphicsDevice.HandBack();
            var played = _clock.Elapsed - started;
            // Without endAfter the comparison with null is false, so there is no time limit.
            var isOver = played > endAfter;
            // Has to happen before EndDrawing, which swaps the finished frame away.
            if (isOver && picturePath is not null)
                SavePicture(picturePath);
            Raylib.EndDrawing();

            // An average since the start, not the current rate: 600 frames in 10 seconds give 60.
            FramesPerSecond = frames / played.TotalSeconds;
            if (isOver || Raylib.WindowShouldClose() || Raylib.IsKeyPressed(KeyboardKey.Escape))
                return false;
            if (results is not null && Raylib.IsKeyPressed(KeyboardKey.Enter))
                return true;
        }
    }

    public void Dispose()
    {
        // The painter goes first, as closing the window also ends the graphics context.
        _painter.Dispose();
        Raylib.CloseWindow();
    }

    private static void SavePicture(string path)
    {
        var image = Raylib.LoadImageFromScreen();
        Raylib.ExportImage(image, path);
        // The image lies in native memory that the garbage collector doesn't free.
        Raylib.UnloadImage(image);
    }
}
