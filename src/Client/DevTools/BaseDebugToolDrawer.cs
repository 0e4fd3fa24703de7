/*
 * Measures the frame rate and shows it in a small window, together with ping, server and build
 * data, each behind its own switch. Update takes the measurement, OnGUI opens the window if there
 * is something to show, and DrawInfoWindow writes the text through a delegate, so it doesn't
 * depend on the window. Derived classes add their own text with DrawWindowContent and
 * HaveOtherWindowContent.
 */
using System.Globalization;
using Client.App;
using Client.Platform;
using Client.Server;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Game.Client.DevTools;

/// <summary>Draws an overlay for developers over a room.</summary>
public interface IDebugToolDrawer : IDisposable
{
    void Initialize();

    /// <summary>Draws the windows of this frame.</summary>
    void OnGUI(ImmediateGui gui);

    void Update();
}

/// <summary>The services whose state the information window shows.</summary>
public sealed record DebugToolServices(
    IDevToolSettings Settings, IPingHandler PingHandler, IGameServerApi GameServerApi, IAsyncOperationBlocker OperationBlocker, IClientIdentity Identity);

/// <summary>The base class of developer overlays, with a window for performance and connection data.</summary>
public abstract class BaseDebugToolDrawer<TRoom>(DebugToolServices services, TRoom room) : IDebugToolDrawer
    where TRoom : BaseRoom
{
    private const int DebugInfoWindowId = 1337;
    private const float ResetFPSDelay = 3f;

    private static readonly Rect DebugInfoWindowSize = new(0f, 0f, 180f, 80f);

    /// <summary>
    /// Kept between frames, since it holds the place to which the window has been dragged.
    /// </summary>
    private Rect _infoWindowRect;
    private float _currentFps;
    private float _minFps = 60f;
    private float _maxFps = 60f;
    private float _fpsTime;

    protected IDevToolSettings Settings => services.Settings;

    protected TRoom Room { get; } = room;

    public virtual void Initialize() => _infoWindowRect = DebugInfoWindowSize;

    public virtual void Update()
    {
        // Unscaled time keeps the figure true when the game's time runs slower or faster: a frame
        // of 0.02 seconds is 50 fps.
        _currentFps = 1f / Time.UnscaledDeltaTime;
        // The reset must come before the comparison below. With 99999 and 0 as starting values,
        // the current frame then sets both limits: at 50 fps, minimum and maximum both become 50.
        if (Time.UnscaledNow - _fpsTime > ResetFPSDelay)
        {
            (_minFps, _maxFps) = (99999f, 0f);
            _fpsTime = Time.UnscaledNow + ResetFPSDelay;
        }
        (_minFps, _maxFps) = (Math.Min(_minFps, _currentFps), Math.Max(_maxFps, _currentFps));
    }

    public virtual void OnGUI(ImmediateGui gui)
    {
        ArgumentNullException.ThrowIfNull(gui);
        if (!Settings.DebugInfo.HasAnyShowFlags && !HaveOtherWindowContent())
            return;
        // The returned rectangle is stored for the next frame. Without that the window would jump
        // back after a drag.
        _infoWindowRect = gui.Window(DebugInfoWindowId, _infoWindowRect, "debug info", () =>
        {
            gui.DragWindow(DebugInfoWindowSize);
            DrawInfoWindow(gui.Label);
        });
    }

    /// <param name="label">Draws a paragraph. Called from top to bottom.</param>
    public void DrawInfoWindow(Action<string> label)
    {
        ArgumentNullException.ThrowIfNull(label);
        var shown = Settings.DebugInfo;
        // Three digits at least and no fraction, so 59.7 is written as 060. The invariant culture
        // keeps the text the same on each device.
        if (shown.ShowFPS)
            label(string.Create(CultureInfo.InvariantCulture, $"fps:{_currentFps:000}(min:{_minFps:000}, max:{_maxFps:000})"));
        if (shown.ShowPing)
        {
            var ping = services.PingHandler;
            // The critical state is tested first, so it wins when both flags are set.
            var quality = ping.IsCriticalPing ? "critical" : ping.IsBadConnection ? "bad_connection" : "normal";
            label(string.Create(CultureInfo.InvariantCulture, $"ping({quality}):{ping.PingValueMs}ms"));
        }
        if (shown.ShowGameServerAPI)
            label($"GSAPI:\n{services.GameServerApi}\n\n + AOB: {services.OperationBlocker}");
        if (shown.ShowBuildInfo)
            label(FormatBody());
        // Called whatever the switches say, and last, so overrides check their own switches and
        // their text stands at the bottom.
        DrawWindowContent(label);
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);

    /// <summary>
    /// Override this together with DrawWindowContent. Otherwise the added text shows only while one
    /// of the DebugInfo switches is on.
    /// </summary>
    protected virtual bool HaveOtherWindowContent() => false;

    protected virtual void DrawWindowContent(Action<string> label)
    {
    }

    private string FormatBody() => $"""
        ---------------
        {services.Identity.DescribeDevice()}
        ---------------
        {services.Identity.DescribeVersion()}
        ---------------

        """;
}
