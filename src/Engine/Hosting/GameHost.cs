using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Graphics;
using Engine.Input;
using Engine.Rendering;
using Engine.Running;
using Engine.Sound;
using Raylib_cs;

namespace Engine.Hosting;

/// <summary>Runs the game: opens the window, runs frames, and cleans up when it is disposed.</summary>
/// <example><code>
/// using var host = new GameHost(new HostOptions { Title = "Kroble Arena" });
/// new SceneObject("Launcher").AddComponent&lt;Launcher&gt;();
/// host.Run();                       // or, in a test without a window, host.Step(0.02f) as often as wanted
/// </code></example>
public sealed class GameHost : IDisposable
{
    // Long enough for a reply of the server on this machine.
    private static readonly TimeSpan LoadingPause = TimeSpan.FromMilliseconds(2);

    // A centred window of this size isn't covered by a taskbar at any edge of the screen.
    private const float MaxShareOfScreen = 0.85f;

    // Querying the screen may take a small part of a frame.
    private static readonly TimeSpan ScreenCheckInterval = TimeSpan.FromSeconds(1);

    private readonly HostOptions _options;
    private readonly Action _draw;
    private readonly bool _ownsWindow;
    private readonly PosixSignalRegistration[] _signals = [];
    private string? _lastDrawingError;
    private bool _hasNewPicture;
    private long _frameStart = Stopwatch.GetTimestamp();
    private long _lastPicture;
    private long _lastScreenCheck;
    private (Vector2 Corner, Vector2 Size)? _coveredScreen;
    private bool _hasLostScreen;
    private TimeSpan _frameTime;
    private bool _hasShownFrame;
    private bool _isDisposed;

    public GameHost(HostOptions options)
    {
        _options = options;
        _draw = Draw;
        // A process can have only one window, so tests share it.
        if (options.Window != WindowKind.None && !GraphicsDevice.IsOpen)
        {
            OpenWindow(options);
            _ownsWindow = true;
        }
        var size = GraphicsDevice.IsOpen ? (GraphicsDevice.WindowWidth, GraphicsDevice.WindowHeight) : (options.Width, options.Height);
        GameWindow.Open(size.Item1, size.Item2);
        if (options.Window != WindowKind.Visible)
            return;
        SoundDevice.Open(SoundSystem.Mixer);
        _signals = [CloseOn(PosixSignal.SIGTERM), CloseOn(PosixSignal.SIGINT), CloseOn(PosixSignal.SIGHUP)];
    }

    /// <summary>Runs frames until the game is closed or a condition is met.</summary>
    public void Run(Func<bool>? until = null)
    {
        var last = Stopwatch.GetTimestamp();
        while (!GameWindow.IsClosing && until?.Invoke() != true)
        {
            var now = Stopwatch.GetTimestamp();
            Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
        }
    }

    /// <summary>Runs one frame.</summary>
    /// <param name="deltaTime">The time since the last frame, in seconds.</param>
    public void Step(float deltaTime)
    {
        ObjectDisposedException.ThrowIf(_isDisposed, this);
        if (_ownsWindow)
            ReadWindow();
        InputDevices.Step();
        _hasNewPicture = false;
        FrameLoop.Step(deltaTime, IsPictureDue ? _draw : null);
        if (_ownsWindow)
            EndFrame();
        if (_hasShownFrame)
            return;
        _hasShownFrame = true;
        EngineLog.Info(typeof(GameHost), $"First frame after {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds:0.00} s");
    }

    /// <summary>Whether to draw this frame. Minimized windows may have no size, and while loading there are more frames than pictures.</summary>
    private bool IsPictureDue => !GameWindow.IsMinimized && (!GameWindow.IsLoading || Stopwatch.GetElapsedTime(_lastPicture) >= _frameTime);

    /// <summary>Notifies the components, unloads all scenes and closes the window.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;
        _isDisposed = true;
        SceneManager.CallHook(nameof(Component.OnApplicationQuit), static component => component.OnApplicationQuit());
        SceneManager.UnloadAll();
        foreach (var signal in _signals)
            signal.Dispose();
        SoundSystem.GetBus("").StopAll();
        SoundDevice.Close();
        MainThread.Reset();
        InputDevices.Reset();
        Time.Restart();
        if (_ownsWindow)
            Raylib.CloseWindow();
    }

    private static PosixSignalRegistration CloseOn(PosixSignal signal) => PosixSignalRegistration.Create(signal, static context =>
    {
        // Closes the game after the current frame instead of ending the process at once.
        context.Cancel = true;
        GameWindow.Close();
    });

    private void OpenWindow(HostOptions options)
    {
        using var connection = XServerConnection.Connect();
        NativeLog.TakeOver();
        var isHidden = options.Window == WindowKind.Hidden;
        // AlwaysRunWindow: matches continue while the window is minimized, and it can still be closed.
        Raylib.SetConfigFlags(isHidden ? ConfigFlags.HiddenWindow : ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow(options.Width, options.Height, options.Title);
        if (!Raylib.IsWindowReady())
            throw new InvalidOperationException("No window can be opened on this screen.");
        if (GraphicsDevice.IsSoftware)
            FreedMemory.Keep();
        // By default Escape closes the window, but in the game it goes back.
        Raylib.SetExitKey(KeyboardKey.Null);
        if (isHidden)
            return;
        FitToScreen();
        var rate = Math.Max(60, Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()));
        Raylib.SetTargetFPS(rate);
        _frameTime = TimeSpan.FromSeconds(1.0 / rate);
    }

    /// <summary>
    /// Enlarges the window on screens with a high resolution, as the system does with all windows, and shrinks it on screens that are too small.
    /// </summary>
    private void FitToScreen()
    {
        var (corner, room) = FindScreen();
        // Not every system reports the size of its screen.
        if (room.X <= 0f || room.Y <= 0f)
            return;
        // macOS scales the size itself.
        var scale = OperatingSystem.IsMacOS() ? 1f : Raylib.GetWindowScaleDPI().X;
        scale = Math.Min(scale, Math.Min(room.X / _options.Width, room.Y / _options.Height) * MaxShareOfScreen);
        if (scale is 1f && !_hasLostScreen)
            return;
        var size = new Vector2(_options.Width, _options.Height) * scale;
        Place(corner + (room - size) * 0.5f, size);
    }

    /// <summary>
    /// Adapts a full-screen window if its screen is unplugged or resized. Afterwards its normal position may be outside of all screens, so it gets a
    /// new one when it leaves full screen.
    /// </summary>
    private void FollowScreen()
    {
        if (!GameWindow.IsFullScreen)
        {
            if (_hasLostScreen)
                FitToScreen();
            (_coveredScreen, _hasLostScreen) = (null, false);
            return;
        }
        // A sleeping screen may not be reported.
        if (_coveredScreen is not null && Stopwatch.GetElapsedTime(_lastScreenCheck) < ScreenCheckInterval || Raylib.GetMonitorCount() == 0)
            return;
        _lastScreenCheck = Stopwatch.GetTimestamp();
        var screen = FindScreen();
        if (_coveredScreen is not null && screen != _coveredScreen)
        {
            _hasLostScreen = true;
            Place(screen.Corner, screen.Size);
        }
        _coveredScreen = screen;
    }

    private static (Vector2 Corner, Vector2 Size) FindScreen()
    {
        var monitor = Raylib.GetCurrentMonitor();
        return (Raylib.GetMonitorPosition(monitor), new Vector2(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor)));
    }

    private static void Place(Vector2 corner, Vector2 size)
    {
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        Raylib.SetWindowPosition((int)corner.X, (int)corner.Y);
    }

    /// <summary>Shows the new picture, if there is one, and waits until the next frame is due.</summary>
    private void EndFrame()
    {
        if (_options.Window != WindowKind.Hidden)
            WindowInput.Prepare();
        if (_hasNewPicture)
        {
            FrameMeter.Current?.BeginGraphics();
            Raylib.EndDrawing();
            FrameMeter.Current?.EndGraphics();
        }
        else
        {
            Raylib.PollInputEvents();
            var left = _frameTime - Stopwatch.GetElapsedTime(_frameStart);
            if (GameWindow.IsLoading && left > LoadingPause)
                left = LoadingPause;
            if (left > TimeSpan.Zero)
                Thread.Sleep(left);
        }
        _frameStart = Stopwatch.GetTimestamp();
    }

    private void ReadWindow()
    {
        if (Raylib.WindowShouldClose())
            GameWindow.Close();
        if (_options.Window == WindowKind.Hidden)
            return;
        WindowInput.Read();
        GameWindow.Change(
            GraphicsDevice.WindowWidth, GraphicsDevice.WindowHeight, Raylib.IsWindowFocused(), Raylib.IsWindowMinimized());
        if (InputDevices.StateOf(Key.F11).IsPressing)
            GameWindow.IsFullScreen = !GameWindow.IsFullScreen;
        FollowScreen();
    }

    private void Draw()
    {
        _lastPicture = Stopwatch.GetTimestamp();
        if (_ownsWindow)
            Raylib.BeginDrawing();
        try
        {
            _hasNewPicture = RenderWorld.Render();
        }
        catch (Exception error)
        {
            // An exception while drawing must not end the game.
            _hasNewPicture = true;
            // The same exception is likely to occur in every frame.
            if (error.Message != _lastDrawingError)
                EngineLog.Error(typeof(GameHost), "The world can't be drawn", error);
            _lastDrawingError = error.Message;
        }
    }
}
