using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Running;
using Raylib_cs;

namespace Engine.Graphics;

/// <summary>
/// The state of the process's only OpenGL context. Redundant changes are skipped, so call <see cref="Reset"/> after other code has drawn.
/// </summary>
public static unsafe class GraphicsDevice
{
    internal const int TextureUnits = 16;

    // The maximum number of frames that a software renderer queues.
    private const int MaxQueuedFrames = 16;

    // Drawing this many layers takes longer than submitting them, so that the frames queue up. They keep the target in memory, so it is small.
    private const int SlowSize = 128;
    private const int SlowLayers = 64;

    private static readonly string[] SoftwareRenderers = ["llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Basic Render"];
    private static readonly Texture?[] Bound = new Texture?[TextureUnits];
    private static bool? _isSoftware;
    private static int _activeUnit = -1;
    private static uint _program = uint.MaxValue;
    private static BlendMode? _blend;
    private static StencilState? _stencil;
    private static ClipArea? _clip;
    private static bool _isClipKnown;

    public static bool IsOpen => Raylib.IsWindowReady();

    /// <summary>The current render target: a texture, or the window if null.</summary>
    public static RenderTexture? Target { get; private set; }

    /// <summary>A texture that replaces the window as the target while it is set.</summary>
    internal static RenderTexture? Window { get; set; }

    /// <summary>The part of the window to which drawing is limited, in addition to the clip rectangle; null for all of it.</summary>
    internal static ClipArea? Limit
    {
        get;
        set
        {
            field = value;
            _isClipKnown = false;
        }
    }

    /// <summary>Whether the CPU draws, as on machines without a graphics card. Pixels are then more expensive than draws.</summary>
    internal static bool IsSoftware => _isSoftware ??= DetectSoftware();

    /// <summary>The size of the window in pixels. A minimized window keeps its previous size; without a window, there is a default.</summary>
    public static int WindowWidth => IsOpen && !GameWindow.IsMinimized ? Raylib.GetRenderWidth() : GameWindow.Width;

    /// <inheritdoc cref="WindowWidth"/>
    public static int WindowHeight => IsOpen && !GameWindow.IsMinimized ? Raylib.GetRenderHeight() : GameWindow.Height;

    public static int TargetWidth => Target?.Width ?? WindowWidth;

    public static int TargetHeight => Target?.Height ?? WindowHeight;

    public static void SetTarget(RenderTexture? target)
    {
        FrameMeter.Current?.BeginGraphics();
        var framebuffer = (target ?? Window)?.Framebuffer() ?? 0;
        Target = target;
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Gl.Viewport(0, 0, TargetWidth, TargetHeight);
        FrameMeter.Current?.EndGraphics();
    }

    /// <summary>Clears the target; without a colour, only its depth and stencil buffers.</summary>
    public static void Clear(Color? color)
    {
        FrameMeter.Current?.BeginGraphics();
        SetClip(null);
        SetStencil(StencilState.Off);
        Gl.StencilMask(0xFF);
        Gl.ClearStencil(0);
        var what = Gl.StencilBufferBit | Gl.DepthBufferBit;
        if (color is { } c)
        {
            Gl.ClearColor(c.R * c.A, c.G * c.A, c.B * c.A, c.A);
            what |= Gl.ColorBufferBit;
        }
        Gl.Clear(what);
        FrameMeter.Current?.EndGraphics();
    }

    /// <summary>Copies a picture to the window, which must have the same size.</summary>
    internal static void Show(RenderTexture picture)
    {
        FrameMeter.Current?.BeginGraphics();
        SetClip(null);
        Gl.BindFramebuffer(Gl.ReadFramebuffer, picture.Framebuffer());
        Gl.BindFramebuffer(Gl.DrawFramebuffer, 0);
        Gl.BlitFramebuffer(
            0, 0, picture.Width, picture.Height, 0, 0, picture.Width, picture.Height, Gl.ColorBufferBit, Gl.Nearest);
        SetTarget(null);
        FrameMeter.Current?.EndGraphics();
    }

    /// <summary>
    /// Frees the memory of disposed textures on software renderers. They keep the textures of a queued frame until its slot in the queue is
    /// reused, which may never happen to the last slots after a single long queue. This method reuses all slots. It takes a while, so call it
    /// behind a loading screen.
    /// </summary>
    public static void ForgetFrames()
    {
        if (!IsOpen || !IsSoftware)
            return;
        using var target = new RenderTexture(SlowSize, SlowSize);
        var batcher = RenderWorld.Batcher;
        Reset();
        SetTarget(target);
        for (var i = 0; i < MaxQueuedFrames; i++)
        {
            batcher.Begin(Matrix3x2.Identity);
            for (var layer = 0; layer < SlowLayers; layer++)
                batcher.Quad(Texture2D.White, new Rect(-1f, -1f, 2f, 2f), Matrix3x2.Identity, new Vector4(0f, 0f, 1f, 1f), new Color32(1, 1, 1, 1));
            batcher.End();
            Gl.Flush();
        }
        SetTarget(null);
        HandBack();
    }

    /// <summary>Returns the pixels of the target, bottom row first.</summary>
    public static Color32[] ReadTarget()
    {
        var pixels = new Color32[TargetWidth * TargetHeight];
        Gl.PixelStorei(Gl.PackAlignment, 1);
        fixed (Color32* data = pixels)
            Gl.ReadPixels(0, 0, TargetWidth, TargetHeight, Gl.Rgba, Gl.UnsignedByte, data);
        return pixels;
    }

    /// <summary>Discards the cached state, because Raylib or other code may have changed the context.</summary>
    public static void Reset()
    {
        Array.Clear(Bound);
        _activeUnit = -1;
        _program = uint.MaxValue;
        _blend = null;
        _stencil = null;
        _isClipKnown = false;
        Gl.Disable(Gl.CullFace);
        Gl.Disable(Gl.DepthTest);
        Gl.Enable(Gl.Blend);
    }

    /// <summary>Restores the state that Raylib's own drawing expects.</summary>
    public static void HandBack()
    {
        SetClip(null);
        SetStencil(StencilState.Off);
        UseProgram(0);
        Gl.ActiveTexture(Gl.Texture0);
        Gl.BindTexture(Gl.Texture2D, 0);
        Gl.BlendFunc(Gl.SrcAlpha, Gl.OneMinusSrcAlpha);
        Array.Clear(Bound);
        _activeUnit = -1;
        _blend = null;
    }

    /// <summary>Returns the vendor and the name of the graphics card and the driver version; empty strings without a window.</summary>
    public static (string Vendor, string Name, string Version) Describe() => IsOpen
        ? (Read(Gl.Vendor), Read(Gl.Renderer), Read(Gl.Version))
        : ("", "", "");

    private static string Read(uint what) => Marshal.PtrToStringUTF8((nint)Gl.GetString(what)) ?? "";

    private static bool DetectSoftware()
    {
        var renderer = Read(Gl.Renderer);
        return Array.Exists(SoftwareRenderers, renderer.Contains);
    }

    internal static void RestoreTarget() => SetTarget(Target);

    internal static void ForgetTarget(RenderTexture texture)
    {
        if (Target == texture)
            SetTarget(null);
    }

    internal static void BindTexture(int unit, Texture texture)
    {
        if (texture.IsDisposed)
        {
            GraphicsLog.ErrorOnce($"Texture {texture.Name} is drawn after it was disposed.");
            texture = Texture2D.Missing;
        }
        if (Bound[unit] == texture && texture.IsCurrent)
            return;
        if (_activeUnit != unit)
        {
            Gl.ActiveTexture(Gl.Texture0 + (uint)unit);
            _activeUnit = unit;
        }
        texture.Bind();
        Bound[unit] = texture;
    }

    internal static void ForgetTexture(Texture texture)
    {
        for (var i = 0; i < Bound.Length; i++)
        {
            if (Bound[i] == texture)
                Bound[i] = null;
        }
    }

    internal static void UseProgram(uint program)
    {
        if (_program == program)
            return;
        _program = program;
        Gl.UseProgram(program);
    }

    internal static void SetBlend(BlendMode blend)
    {
        // The colours of additive pictures have an alpha of 0, so the normal function adds them.
        if (blend == BlendMode.Additive)
            blend = BlendMode.Alpha;
        if (_blend == blend)
            return;
        _blend = blend;
        switch (blend)
        {
            case BlendMode.Multiply:
                Gl.BlendFunc(Gl.DstColor, Gl.OneMinusSrcAlpha);
                break;
            case BlendMode.Screen:
                Gl.BlendFunc(Gl.One, Gl.OneMinusSrcColor);
                break;
            default:
                Gl.BlendFunc(Gl.One, Gl.OneMinusSrcAlpha);
                break;
        }
    }

    internal static void SetClip(ClipArea? clip)
    {
        // The limit applies only to the window, not to textures.
        if (Limit is { } limit && Target is null)
            clip = clip?.Intersect(limit) ?? limit;
        if (_isClipKnown && _clip == clip)
            return;
        if (clip is { } area)
        {
            if (!_isClipKnown || _clip is null)
                Gl.Enable(Gl.ScissorTest);
            Gl.Scissor(area.X, area.Y, area.Width, area.Height);
        }
        else
        {
            Gl.Disable(Gl.ScissorTest);
        }
        _clip = clip;
        _isClipKnown = true;
    }

    internal static void SetStencil(in StencilState state)
    {
        if (_stencil == state)
            return;
        _stencil = state;
        if (state.IsOff)
        {
            Gl.Disable(Gl.StencilTest);
        }
        else
        {
            Gl.Enable(Gl.StencilTest);
            Gl.StencilFunc(Gl.Never + (uint)state.Compare - 1, state.Reference, state.ReadMask);
            Gl.StencilOp(Gl.Keep, Gl.Keep, Operation(state.Operation));
            Gl.StencilMask(state.WriteMask);
        }
        Gl.ColorMask(Has(state, 8), Has(state, 4), Has(state, 2), Has(state, 1));

        static byte Has(in StencilState state, int channel) => (byte)((state.ColorMask & channel) != 0 ? 1 : 0);

        static uint Operation(StencilOperation operation) => operation switch
        {
            StencilOperation.Zero => Gl.Zero,
            StencilOperation.Replace => Gl.Replace,
            StencilOperation.Increment => Gl.Incr,
            StencilOperation.Decrement => Gl.Decr,
            StencilOperation.Invert => Gl.Invert,
            StencilOperation.IncrementWrap => Gl.IncrWrap,
            StencilOperation.DecrementWrap => Gl.DecrWrap,
            _ => Gl.Keep,
        };
    }
}
