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

/// <summary>Runs the game: opens its window, makes one frame after the other, and leaves nothing behind.</summary>
/// <example><code>
/// using var host = new GameHost(new HostOptions { Title = "Kroble Arena" });
/// new SceneObject("Launcher").AddComponent&lt;Launcher&gt;();
/// host.Run();                       // or, in a test without a window, host.Step(0.02f) as often as wanted
/// </code></example>
public sealed class GameHost : IDisposable
{
    // Enough for an answer from this machine.
    private static readonly TimeSpan LoadingPause = TimeSpan.FromMilliseconds(2);

    // In the middle of the screen, nothing of it lies under a taskbar, whichever edge that is at.
    private const float ShareOfScreen = 0.85f;

    // Asking for the screen may take as long as a small part of the frame.
    private static readonly TimeSpan LookPause = TimeSpan.FromSeconds(1);

    private readonly HostOptions _options;
    private readonly Action _draw;
    private readonly bool _ownsWindow;
    private readonly PosixSignalRegistration[] _signals = [];
    private string? _lastDrawingError;
    private bool _hasNewPicture;
    private long _frameStart = Stopwatch.GetTimestamp();
    private long _lastPicture;
    private long _lastLook;
    private (Vector2 Corner, Vector2 Size)? _coveredScreen;
    private bool _hasLostScreen;
    private TimeSpan _frameTime;
    private bool _hasShownFrame;
    private bool _isDisposed;

    public GameHost(HostOptions options)
    {
        _options = options;
        _draw = Draw;
        // A process has one window: tests share theirs.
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
        _signals = [EndOn(PosixSignal.SIGTERM), EndOn(PosixSignal.SIGINT), EndOn(PosixSignal.SIGHUP)];
    }

    /// <summary>Makes frames until the game is asked to end, or until something else is reached.</summary>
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

    /// <summary>Makes one frame.</summary>
    /// <param name="deltaTime">Seconds since the last one.</param>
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

    /// <summary>A minimized window has no picture, and on some systems no size.</summary>
    private bool IsPictureDue => !GameWindow.IsMinimized && (!GameWindow.IsLoading || Stopwatch.GetElapsedTime(_lastPicture) >= _frameTime);

    /// <summary>Tells everybody that the game ends, and ends all scenes.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;
        _isDisposed = true;
        SceneManager.Tell(nameof(Component.OnApplicationQuit), static component => component.OnApplicationQuit());
        SceneManager.UnloadAll();
        foreach (var signal in _signals)
            signal.Dispose();
        SoundSystem.GetBus("").StopAll();
        SoundDevice.Close();
        MainThread.Forget();
        InputDevices.Forget();
        Time.Restart();
        if (_ownsWindow)
            Raylib.CloseWindow();
    }

    private static PosixSignalRegistration EndOn(PosixSignal signal) => PosixSignalRegistration.Create(signal, static context =>
    {
        // The frame that runs is finished first.
        context.Cancel = true;
        GameWindow.Close();
    });

    private void OpenWindow(HostOptions options)
    {
        using var screen = Screen.Connect();
        NativeLog.TakeOver();
        var isHidden = options.Window == WindowKind.Hidden;
        // Matches go on while the window is minimized, and so does whoever wants to end the program.
        Raylib.SetConfigFlags(isHidden ? ConfigFlags.HiddenWindow : ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow(options.Width, options.Height, options.Title);
        if (!Raylib.IsWindowReady())
            throw new InvalidOperationException("No window can be opened on this screen.");
        if (GraphicsDevice.IsSoftware)
            FreedMemory.Keep();
        // Escape goes back inside the game.
        Raylib.SetExitKey(KeyboardKey.Null);
        if (isHidden)
            return;
        FitToScreen();
        var rate = Math.Max(60, Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()));
        Raylib.SetTargetFPS(rate);
        _frameTime = TimeSpan.FromSeconds(1.0 / rate);
    }

    /// <summary>
    /// Where pixels are small, everybody shows everything larger: a window of so many pixels would be a stamp among the others. Small
    /// screens have no room for so many.
    /// </summary>
    private void FitToScreen()
    {
        var (corner, room) = FindScreen();
        // Not every system says how large its screen is.
        if (room.X <= 0f || room.Y <= 0f)
            return;
        // The sizes of a Mac are larger already.
        var scale = OperatingSystem.IsMacOS() ? 1f : Raylib.GetWindowScaleDPI().X;
        scale = Math.Min(scale, Math.Min(room.X / _options.Width, room.Y / _options.Height) * ShareOfScreen);
        if (scale is 1f && !_hasLostScreen)
            return;
        var size = new Vector2(_options.Width, _options.Height) * scale;
        Place(corner + (room - size) * 0.5f, size);
    }

    /// <summary>A screen may be unplugged or get another size while the game covers it. What the window was before may lie nowhere then.</summary>
    private void FollowScreen()
    {
        if (!GameWindow.IsFullScreen)
        {
            if (_hasLostScreen)
                FitToScreen();
            (_coveredScreen, _hasLostScreen) = (null, false);
            return;
        }
        // While it sleeps, there may be none.
        if (_coveredScreen is not null && Stopwatch.GetElapsedTime(_lastLook) < LookPause || Raylib.GetMonitorCount() == 0)
            return;
        _lastLook = Stopwatch.GetTimestamp();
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

    /// <summary>Shows the picture and waits for the time of the next one. Without a new one there is nothing to show.</summary>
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
            // A picture that fails leaves the game running.
            _hasNewPicture = true;
            // It is likely to come back in every frame.
            if (error.Message != _lastDrawingError)
                EngineLog.Error(typeof(GameHost), "The world can't be drawn", error);
            _lastDrawingError = error.Message;
        }
    }
}
