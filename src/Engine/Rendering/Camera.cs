using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>An orthographic camera that looks along the z axis.</summary>
public sealed class Camera : Component
{
    private static int _count;

    private readonly List<Camera> _stack = [];
    private Camera? _base;
    private float _depth;

    /// <summary>Raised after a camera has drawn the world. Listeners can draw on top of it, in world units.</summary>
    public static event Action<Camera, Batcher>? Rendered;

    /// <summary>Half the height of the visible area, in world units.</summary>
    public float OrthographicSize { get; set; } = 5f;

    /// <summary>The layers of objects that the camera draws, one bit per layer.</summary>
    public int CullingMask { get; set; } = ~0;

    public CameraClear Clear { get; set; }

    public Color BackgroundColor { get; set; } = Color.Black;

    /// <summary>The texture to draw into; null is the window.</summary>
    public RenderTexture? TargetTexture { get; set; }

    /// <summary>Cameras of higher depth draw later.</summary>
    public float Depth
    {
        get => _depth;
        set
        {
            _depth = value;
            RenderWorld.SortCameras();
        }
    }

    /// <summary>The cameras that draw on top of this one, in order. They don't draw on their own.</summary>
    public IReadOnlyList<Camera> Stack => _stack;

    /// <summary>The width of the picture divided by its height.</summary>
    public float Aspect
    {
        get
        {
            var size = PictureSize;
            return size.X / size.Y;
        }
    }

    /// <summary>Whether listeners may draw on top of the cameras' pictures.</summary>
    internal static bool HasListeners => Rendered is not null;

    internal int Sequence { get; } = Interlocked.Increment(ref _count);

    internal bool IsStacked => _base is not null;

    internal bool IsRendering => Enabled && SceneObject.IsActive;

    private RenderTexture? Target => TargetTexture ?? _base?.Target;

    private Vector2 PictureSize => Target is { } target
        ? new Vector2(target.Width, target.Height)
        : new Vector2(GraphicsDevice.WindowWidth, GraphicsDevice.WindowHeight);

    /// <summary>Returns the transformation from pixels of the picture to the world.</summary>
    internal Matrix3x2 ToWorld()
    {
        Matrix3x2.Invert(View(), out var back);
        return Matrix3x2.CreateScale(2f / PictureSize.X, 2f / PictureSize.Y) * Matrix3x2.CreateTranslation(-1f, -1f) * back;
    }

    public void AddToStack(Camera overlay)
    {
        overlay._base?._stack.Remove(overlay);
        overlay._base = this;
        _stack.Add(overlay);
    }

    public void RemoveFromStack(Camera overlay)
    {
        if (_stack.Remove(overlay))
            overlay._base = null;
    }

    /// <summary>Converts a point of the world to pixels from the bottom left of the picture.</summary>
    public Vector2 WorldToScreen(Vector2 point) => (Vector2.Transform(point, View()) + Vector2.One) * 0.5f * PictureSize;

    /// <summary>Converts pixels from the bottom left of the picture to a point of the world.</summary>
    public Vector2 ScreenToWorld(Vector2 pixels)
    {
        Matrix3x2.Invert(View(), out var back);
        return Vector2.Transform(pixels * 2f / PictureSize - Vector2.One, back);
    }

    /// <summary>Draws immediately, independently of the frame loop, even if the camera is disabled.</summary>
    public void Render()
    {
        GraphicsDevice.Reset();
        RenderWorld.Arrange();
        Draw(canDraw: true);
        GraphicsDevice.SetTarget(null);
        GraphicsDevice.HandBack();
    }

    /// <summary>Draws into a new texture.</summary>
    public Texture2D RenderToTexture(int width, int height)
    {
        using var target = new RenderTexture(width, height);
        var before = TargetTexture;
        TargetTexture = target;
        try
        {
            Render();
            return target.TakePicture();
        }
        finally
        {
            TargetTexture = before;
        }
    }

    internal void Draw(bool canDraw)
    {
        var view = View();
        Matrix3x2.Invert(view, out var back);
        var seen = new Rect(-1f, -1f, 2f, 2f).Transform(back);
        if (canDraw)
            Draw(view, seen);
        else
            RenderWorld.Draw(null, seen, CullingMask);
        foreach (var overlay in _stack)
        {
            if (overlay.IsRendering)
                overlay.Draw(canDraw);
        }
    }

    private void Draw(in Matrix3x2 view, in Rect seen)
    {
        GraphicsDevice.SetTarget(Target);
        if (Clear != CameraClear.Nothing)
            GraphicsDevice.Clear(Clear == CameraClear.Color ? BackgroundColor : null);
        var batcher = RenderWorld.Batcher;
        batcher.Begin(view);
        try
        {
            RenderWorld.Draw(batcher, seen, CullingMask);
            batcher.SetMaterial(null);
            Rendered?.Invoke(this, batcher);
        }
        finally
        {
            batcher.End();
        }
    }

    /// <summary>Returns the transformation from the world to (-1, -1) … (1, 1) in the picture. The scale of the camera's object is ignored.</summary>
    internal Matrix3x2 View()
    {
        var world = Transform.ToPlane();
        var angle = MathF.Atan2(world.M12, world.M11);
        return Matrix3x2.CreateTranslation(-world.Translation)
            * Matrix3x2.CreateRotation(-angle)
            * Matrix3x2.CreateScale(1f / (OrthographicSize * Aspect), 1f / OrthographicSize);
    }

    protected internal override void Awake() => RenderWorld.Add(this);

    protected internal override void OnDestroy()
    {
        _base?.RemoveFromStack(this);
        while (_stack.Count > 0)
            RemoveFromStack(_stack[^1]);
        RenderWorld.Remove(this);
    }
}
