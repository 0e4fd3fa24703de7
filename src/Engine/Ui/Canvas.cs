using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Graphics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// Draws the UI elements below its object: parents before their children, siblings in their order. The canvas fills the view of its
/// camera, and one canvas unit is one world unit. Sprites, particles and other renderers below it are drawn in the same order.
/// </summary>
/// <example><code>
/// var canvas = Canvas.Create("Interface");
/// var title = new SceneObject("Title");
/// title.Transform.SetParent(canvas.Transform, keepWorld: false);
/// title.AddComponent&lt;Label&gt;().Text = "Kroble Arena";
/// </code></example>
public sealed class Canvas : Renderer
{
    /// <summary>The layer of UI objects, which world cameras leave out.</summary>
    public const int InterfaceLayer = 5;

    /// <summary>The culling mask of world cameras: all layers except those of the UI.</summary>
    public const int WorldLayers = ~(1 << InterfaceLayer | 1 << ImmediateGui.GuiLayer);

    private readonly List<Step> _steps = [];
    private readonly List<(float Opacity, Rect? Clip)> _scopes = [];
    private readonly List<Mark> _marks = [];
    private (int, int) _lastVersion;
    private Rect? _movingArea;
    private int _stepsVersion = -1;
    private int _hierarchyVersion = -1;

    /// <summary>The part of the canvas that is visible in every window, in canvas units. Wider or higher windows show more.</summary>
    public Vector2 ReferenceSize { get; set; } = new(2436f, 1370f);

    /// <summary>The camera whose view the canvas fills. Null for canvases in the world, which keep their size.</summary>
    public Camera? Camera { get; set; }

    /// <summary>A counter that changes whenever parts of any canvas are enabled, disabled or reordered.</summary>
    internal static int Version { get; set; }

    /// <summary>All active canvases, in no particular order.</summary>
    internal static List<Canvas> Shown { get; } = [];

    /// <summary>Creates a canvas with its own camera, which draws it over the world.</summary>
    public static Canvas Create(string name, float depth = 100f)
    {
        var root = new SceneObject(name) { Layer = InterfaceLayer };
        var eye = new SceneObject("Camera");
        eye.Transform.SetParent(root.Transform, keepWorld: false);
        var camera = eye.AddComponent<Camera>();
        camera.Depth = depth;
        camera.Clear = CameraClear.DepthOnly;
        camera.CullingMask = 1 << InterfaceLayer;
        var canvas = root.AddComponent<Canvas>();
        canvas.Camera = camera;
        canvas.Fit();
        return canvas;
    }

    /// <summary>Resizes the canvas to the aspect ratio of its camera.</summary>
    public void Fit()
    {
        if (!Camera.IsAlive())
            return;
        var aspect = Camera.Aspect;
        // A minimized window has no size.
        if (!float.IsFinite(aspect) || aspect <= 0f)
            return;
        var size = aspect > ReferenceSize.X / ReferenceSize.Y
            ? new Vector2(ReferenceSize.Y * aspect, ReferenceSize.Y)
            : new Vector2(ReferenceSize.X, ReferenceSize.X / aspect);
        Camera.OrthographicSize = size.Y * 0.5f;
        Transform.Rect!.SizeDelta = size;
    }

    /// <summary>Whether a part fills the window exactly.</summary>
    internal bool IsCoveredBy(RectTransform rect) =>
        Camera is { TargetTexture: null } && rect.Size == Transform.Rect!.Size && rect.Transform.ToPlane() == Transform.ToPlane();

    /// <summary>Finds all graphics at a point that can be hit by pointers, topmost first.</summary>
    /// <param name="screenPoint">The point, in pixels from the bottom left of the window.</param>
    /// <param name="hits">The list to append the graphics to.</param>
    public void Raycast(Vector2 screenPoint, List<Graphic> hits)
    {
        if (!Camera.IsAlive())
            return;
        Collect();
        var point = Camera.ScreenToWorld(screenPoint);
        var first = hits.Count;
        for (var i = 0; i < _steps.Count; i++)
        {
            var step = _steps[i];
            var isLeftOut = step.Kind switch
            {
                StepKind.EnterClip or StepKind.EnterMask => !step.Subject.Transform.Rect!.Contains(point),
                StepKind.EnterGroup => !((CanvasGroup)step.Subject).CatchesPointers,
                _ => false,
            };
            if (isLeftOut)
            {
                i = step.End;
                continue;
            }
            var graphic = step.Kind == StepKind.EnterMask ? ((Mask)step.Subject).Graphic : step.Subject as Graphic;
            if (graphic is { IsRaycastTarget: true } && IsHit(graphic, point, screenPoint))
                hits.Add(graphic);
        }
        hits.Reverse(first, hits.Count - first);
    }

    protected internal override Rect Measure(in Matrix3x2 world) => Transform.Rect!.Rect.Transform(world);

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        LayoutGroup.SettleAll();
        Collect();
        _scopes.Clear();
        _marks.Clear();
        var (opacity, clip) = (1f, WindowPicture.Damage?.Transform(Camera!.ToWorld()));
        var maskDepth = 0;
        var layers = RenderWorld.DrawnLayers;
        // By index: code that runs while drawing may change the canvas.
        for (var i = 0; i < _steps.Count; i++)
        {
            var step = _steps[i];
            if (_marks.Count > 0)
                ClearMarks(batcher, step.Depth);
            switch (step.Kind)
            {
                case StepKind.Graphic when IsIn(layers, step.Subject):
                    var graphic = (Graphic)step.Subject;
                    graphic.MaskDepth = maskDepth;
                    graphic.Draw(batcher, opacity, clip);
                    NoteMark(graphic, step.Depth);
                    break;
                case StepKind.Renderer when step.Subject.Enabled && IsIn(layers, step.Subject):
                    var renderer = (Renderer)step.Subject;
                    renderer.Paint(batcher, renderer.Transform.ToPlane());
                    break;
                case StepKind.EnterGroup:
                    _scopes.Add((opacity, clip));
                    opacity *= ((CanvasGroup)step.Subject).Opacity;
                    if (opacity <= 0f)
                        i = step.End - 1;
                    break;
                case StepKind.EnterClip:
                    _scopes.Add((opacity, clip));
                    var area = ((RectMask)step.Subject).Area;
                    clip = clip?.Intersect(area) ?? area;
                    batcher.Clip = clip;
                    if (clip is { Width: <= 0f } or { Height: <= 0f })
                        i = step.End - 1;
                    break;
                case StepKind.EnterMask:
                    _scopes.Add((opacity, clip));
                    ((Mask)step.Subject).Begin(batcher, maskDepth++, opacity);
                    break;
                case StepKind.LeaveGroup:
                    (opacity, clip) = LeaveScope();
                    break;
                case StepKind.LeaveClip:
                    (opacity, clip) = LeaveScope();
                    batcher.Clip = clip;
                    break;
                case StepKind.LeaveMask:
                    (opacity, clip) = LeaveScope();
                    ((Mask)step.Subject).End(batcher, --maskDepth);
                    break;
            }
        }
        ClearMarks(batcher, 0);
    }

    /// <summary>Returns the area that looks different since the last call, in world coordinates, or null without changes.</summary>
    internal Rect? FindChanges()
    {
        LayoutGroup.SettleAll();
        Collect();
        var version = (Version, Transform.HierarchyVersion);
        var isSame = version == _lastVersion;
        _lastVersion = version;
        _scopes.Clear();
        var opacity = 1f;
        Rect? clip = null;
        Rect? changed = null;
        Rect? moving = null;
        var maskDepth = 0;
        foreach (var step in _steps)
        {
            switch (step.Kind)
            {
                case StepKind.Graphic:
                    changed = Rect.Around(changed, FindChange((Graphic)step.Subject));
                    break;
                case StepKind.Renderer:
                    if (step.Subject.Enabled)
                        moving = Rect.Around(moving, ((Renderer)step.Subject).Bounds);
                    break;
                case StepKind.EnterGroup:
                    _scopes.Add((opacity, clip));
                    opacity *= ((CanvasGroup)step.Subject).Opacity;
                    break;
                case StepKind.EnterClip:
                    _scopes.Add((opacity, clip));
                    var area = ((RectMask)step.Subject).Area;
                    clip = clip?.Intersect(area) ?? area;
                    break;
                case StepKind.EnterMask:
                    _scopes.Add((opacity, clip));
                    if (((Mask)step.Subject).FindGraphic() is { } mask)
                        changed = Rect.Around(changed, FindChange(mask));
                    maskDepth++;
                    break;
                case StepKind.LeaveMask:
                    (opacity, clip) = LeaveScope();
                    maskDepth--;
                    break;
                default:
                    (opacity, clip) = LeaveScope();
                    break;
            }
        }
        // Sprites and particles always count as changed: both their current area and the previous one are drawn again.
        changed = Rect.Around(changed, Rect.Around(moving, _movingArea));
        _movingArea = moving;
        return isSame ? changed : Transform.Rect!.Rect.Transform(Transform.ToPlane());

        Rect? FindChange(Graphic graphic)
        {
            graphic.MaskDepth = maskDepth;
            return graphic.FindChange(opacity, clip);
        }
    }

    protected internal override void Awake()
    {
        base.Awake();
        Fit();
    }

    protected internal override void OnEnable() => Shown.Add(this);

    protected internal override void OnDisable() => Shown.Remove(this);

    protected internal override void LateUpdate()
    {
        Fit();
        LayoutGroup.SettleAll();
    }

    internal override bool IsIn(int layers)
    {
        Collect();
        foreach (var step in _steps)
        {
            if (IsIn(layers, step.Subject))
                return true;
        }
        return false;
    }

    private bool IsIn(int layers, Component subject) => layers == ~0 || (layers >> LayerOf(subject.SceneObject) & 1) != 0;

    /// <summary>Returns the layer of a part. Layer 0 stands for the layer of the canvas.</summary>
    private int LayerOf(SceneObject sceneObject) => sceneObject.Layer == 0 ? SceneObject.Layer : sceneObject.Layer;

    private bool IsHit(Graphic graphic, Vector2 point, Vector2 screenPoint)
    {
        var localPoint = graphic.Transform.InverseTransformPoint(new Vector3(point, graphic.Transform.Position.Z));
        if (!graphic.RectTransform.HasArea || !graphic.Contains(new Vector2(localPoint.X, localPoint.Y)))
            return false;
        for (var ancestor = graphic.Transform; ancestor is not null && ancestor != Transform; ancestor = ancestor.Parent)
        {
            foreach (var component in ancestor.SceneObject.Components)
            {
                if (component is IRaycastFilter filter && component.IsRunning && !filter.IsRaycastLocationValid(screenPoint, Camera!))
                    return false;
            }
        }
        return true;
    }

    private (float Opacity, Rect? Clip) LeaveScope()
    {
        var last = _scopes[^1];
        _scopes.RemoveAt(_scopes.Count - 1);
        return last;
    }

    /// <summary>
    /// Remembers a graphic whose material writes to the stencil buffer. Its marks only apply to its children, its later siblings and theirs.
    /// </summary>
    private void NoteMark(Graphic graphic, int depth)
    {
        var stencil = graphic.MaterialForDrawing().Stencil;
        if (stencil.Operation != StencilOperation.Keep)
            _marks.Add(new Mark(graphic, MaskMaterials.CleanerOf(stencil), depth));
    }

    private void ClearMarks(Batcher batcher, int depth)
    {
        while (_marks.Count > 0 && _marks[^1].Depth > depth)
        {
            _marks[^1].Graphic.DrawMask(batcher, _marks[^1].Cleaner);
            _marks.RemoveAt(_marks.Count - 1);
        }
    }

    private void Collect()
    {
        if (_stepsVersion == Version && _hierarchyVersion == Transform.HierarchyVersion)
            return;
        (_stepsVersion, _hierarchyVersion) = (Version, Transform.HierarchyVersion);
        foreach (var step in _steps)
        {
            if (step.Kind == StepKind.Renderer)
                ((Renderer)step.Subject).IsOnCanvas = false;
        }
        _steps.Clear();
        foreach (var child in Transform.Children)
            Collect(child, 1);
    }

    private void Collect(Transform transform, int depth)
    {
        if (!transform.SceneObject.IsActive)
            return;
        var entered = _steps.Count;
        Mask? mask = null;
        foreach (var component in transform.SceneObject.Components)
        {
            if (!component.Enabled)
                continue;
            switch (component)
            {
                case Canvas:
                    return;
                case CanvasGroup:
                    _steps.Add(new Step(StepKind.EnterGroup, component, depth));
                    break;
                case RectMask:
                    _steps.Add(new Step(StepKind.EnterClip, component, depth));
                    break;
                case Mask found:
                    mask = found;
                    break;
            }
        }
        var opened = _steps.Count;
        foreach (var component in transform.SceneObject.Components)
        {
            if (component is Graphic && component.Enabled && mask is null)
            {
                _steps.Add(new Step(StepKind.Graphic, component, depth));
            }
            // Disabled renderers too, because they don't change the version when they are enabled.
            else if (component is Renderer renderer and not Canvas)
            {
                renderer.IsOnCanvas = true;
                _steps.Add(new Step(StepKind.Renderer, component, depth));
            }
        }
        var masked = _steps.Count;
        if (mask is not null)
            _steps.Add(new Step(StepKind.EnterMask, mask, depth));

        foreach (var child in transform.Children)
            Collect(child, depth + 1);

        if (mask is not null)
            Leave(masked, StepKind.LeaveMask);
        for (var i = opened - 1; i >= entered; i--)
            Leave(i, _steps[i].Kind == StepKind.EnterGroup ? StepKind.LeaveGroup : StepKind.LeaveClip);

        void Leave(int start, StepKind kind)
        {
            CollectionsMarshal.AsSpan(_steps)[start].End = _steps.Count;
            _steps.Add(new Step(kind, _steps[start].Subject, depth));
        }
    }

    private enum StepKind
    {
        Graphic,
        Renderer,
        EnterGroup,
        LeaveGroup,
        EnterClip,
        LeaveClip,
        EnterMask,
        LeaveMask,
    }

    /// <summary>One step of drawing the canvas. In steps that enter a scope, <c>End</c> is the index of the step that leaves it.</summary>
    private record struct Step(StepKind Kind, Component Subject, int Depth)
    {
        public int End;
    }

    private readonly record struct Mark(Graphic Graphic, Material Cleaner, int Depth);
}
