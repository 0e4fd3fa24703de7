using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A visible element of a canvas.</summary>
public abstract class Graphic : UiComponent, IRectListener
{
    // In world units. Shadows and text may extend beyond their rectangles, but never this far.
    private const float MaxOverhang = 600f;

    private readonly UiMesh _mesh = new();
    private bool _isMeshStale = true;
    private Material? _shownMaterial;
    private int _maskDepth = -1;
    private int _meshVersion;
    private VisualState _lastState;
    private Rect _lastArea;
    private Color _color = Color.White;
    private Material? _material;

    public Color Color
    {
        get => _color;
        set => Change(ref _color, value);
    }

    /// <summary>The material to draw with; null means the default one.</summary>
    public Material? Material
    {
        get => _material;
        set
        {
            if (_material == value)
                return;
            _material = value;
            SetMaterialDirty();
        }
    }

    /// <summary>Whether pointers can hit the graphic.</summary>
    public bool IsRaycastTarget { get; set; } = true;

    /// <summary>An additional tint for temporary effects, such as fading out.</summary>
    [Authored(false)]
    public Color Tint { get; set; } = Color.White;

    /// <summary>The colour that lights up the graphic, for example while it is hovered. Its opacity is the strength of the light.</summary>
    [Authored(false)]
    public Color Highlight
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (!IsLitWhole)
                SetVerticesDirty();
        }
    }

    /// <summary>The colours that replace its own while its button is disabled, or null.</summary>
    internal DisabledLook? Look
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>An additional opacity, which buttons reduce while they are disabled or busy.</summary>
    internal float StateOpacity { get; set; } = 1f;

    /// <summary>The number of masks that cut the graphic.</summary>
    internal int MaskDepth
    {
        set
        {
            if (_maskDepth == value)
                return;
            _maskDepth = value;
            SetMaterialDirty();
        }
    }

    /// <summary>Whether the highlight covers the whole graphic. If not, <see cref="Populate"/> applies it where needed.</summary>
    protected virtual bool IsLitWhole => true;

    /// <summary>Whether the mesh has to be rebuilt although no property has changed, for example because its texture is gone.</summary>
    private protected virtual bool IsOutdated => false;

    /// <summary>Has the mesh rebuilt before the graphic is drawn next.</summary>
    public virtual void SetVerticesDirty() => _isMeshStale = true;

    /// <summary>Has the material determined anew before the graphic is drawn next.</summary>
    public void SetMaterialDirty() => _shownMaterial = null;

    public virtual void OnRectChanged() => SetVerticesDirty();

    /// <summary>Returns the axis-aligned bounding box in world coordinates.</summary>
    internal Rect Measure(in Matrix3x2 world) => Mesh().Bounds.Transform(world);

    /// <param name="batcher">The batcher, set up for world coordinates.</param>
    /// <param name="opacity">The opacity of the groups around the graphic.</param>
    /// <param name="clip">The visible area; null means everything.</param>
    internal void Draw(Batcher batcher, float opacity, in Rect? clip)
    {
        if (IsFarOutside(clip))
            return;
        var mesh = Mesh();
        var world = Transform.ToPlane();
        opacity *= StateOpacity;
        if (mesh.Count == 0 || opacity <= 0f || (clip is { } area && !area.Overlaps(mesh.Bounds.Transform(world))))
            return;
        DrawMesh(batcher, MaterialForDrawing(), world, (Color32)(Tint * new Color(1f, 1f, 1f, opacity)));
    }

    /// <summary>Returns the area that looks different since the last call, in world coordinates, or null without changes.</summary>
    internal Rect? FindChange(float opacity, in Rect? clip)
    {
        if (IsFarOutside(clip))
        {
            var left = Rect.Around(_lastArea, null);
            (_lastState, _lastArea) = (default, default);
            return left;
        }
        var mesh = Mesh();
        var world = Transform.ToPlane();
        opacity *= StateOpacity;
        var material = MaterialForDrawing();
        // Shaders other than the standard one may be animated.
        var isAnimated = material.Shader != Shader.Standard;
        foreach (ref readonly var run in mesh.Runs)
            isAnimated |= run.Texture is RenderTexture || !run.Texture.IsCurrent;
        var now = new VisualState(_meshVersion, world, Tint, IsLitWhole ? Highlight : default, opacity, clip, material);
        if (!isAnimated && now == _lastState)
            return null;
        var area = mesh.Count > 0 && opacity > 0f ? mesh.Bounds.Transform(world) : default;
        if (clip is { } shown)
            area = area.Intersect(shown);
        var before = _lastArea;
        (_lastState, _lastArea) = (now, area);
        return Rect.Around(before, area);
    }

    /// <summary>Appends the graphic to another mesh, as it currently looks.</summary>
    internal void CopyTo(UiMesh mesh, in Matrix3x2 toOther, float opacity) =>
        mesh.Add(Mesh(), Transform.ToPlane() * toOther, (Color32)(Tint * new Color(1f, 1f, 1f, opacity * StateOpacity)));

    /// <summary>Draws the shape of the graphic into the stencil buffer only.</summary>
    internal void DrawMask(Batcher batcher, Material material) => DrawMesh(batcher, material, Transform.ToPlane(), Color32.White);

    /// <summary>Whether a pointer hits the graphic at a point, given in local coordinates.</summary>
    internal virtual bool Contains(Vector2 point) => RectTransform.Rect.Contains(point);

    /// <summary>Returns the material after masks and <see cref="IMaterialModifier"/> components have changed it.</summary>
    internal Material MaterialForDrawing()
    {
        if (_shownMaterial is not null)
            return _shownMaterial;
        var material = _material ?? Material.Default;
        if (_maskDepth > 0)
            material = MaskMaterials.Inside(material, _maskDepth);
        var components = SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is IMaterialModifier modifier)
                material = modifier.GetModifiedMaterial(material) ?? material;
        }
        return _shownMaterial = material;
    }

    protected internal override void OnEnable()
    {
        Canvas.Version++;
        SetVerticesDirty();
        SetMaterialDirty();
    }

    protected internal override void OnDisable() => Canvas.Version++;

    /// <summary>Builds the mesh for the current size and colour.</summary>
    protected abstract void Populate(UiMesh mesh);

    /// <summary>Returns a colour with the highlight applied.</summary>
    protected Color Lit(Color color) => Highlight.A > 0f ? Color.Lerp(color, Highlight.WithAlpha(color.A), Highlight.A) : color;

    /// <summary>Sets a field. If the value is new, the mesh is rebuilt.</summary>
    /// <returns>Whether the value is new.</returns>
    protected bool Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        SetVerticesDirty();
        return true;
    }

    /// <summary>Does the same as <see cref="Change"/> for values that the preferred size depends on, and updates the layout of the parent.</summary>
    protected void ChangeContent<T>(ref T field, T value)
    {
        if (Change(ref field, value))
            RectTransform.Parent?.Group?.Invalidate();
    }

    /// <summary>Whether the mesh can wait because the graphic is far outside the visible area. Long lists open faster that way.</summary>
    private bool IsFarOutside(in Rect? clip) => clip is { } area && (_isMeshStale || IsOutdated)
        && !new Rect(area.X - MaxOverhang, area.Y - MaxOverhang, area.Width + (2f * MaxOverhang), area.Height + (2f * MaxOverhang))
            .Overlaps(RectTransform.WorldArea);

    private UiMesh Mesh()
    {
        if (!_isMeshStale && !IsOutdated)
            return _mesh;
        _isMeshStale = false;
        _meshVersion++;
        _mesh.Clear();
        try
        {
            Populate(_mesh);
            var components = SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i] is IMeshModifier modifier)
                    modifier.ModifyMesh(_mesh);
            }
        }
        catch (Exception error)
        {
            // An exception in one graphic must not hide the others.
            Report(error, nameof(Populate), isRepeated: true);
        }
        _mesh.Finish();
        return _mesh;
    }

    private void DrawMesh(Batcher batcher, Material material, in Matrix3x2 world, Color32 tint)
    {
        var mesh = Mesh();
        tint *= (Color32)material.Color;
        var light = IsLitWhole ? (Color32)Highlight : default;
        var start = 0;
        foreach (ref readonly var run in mesh.Runs)
        {
            // Parts with their own material keep it unless the graphic has a special shader, which applies to all of them.
            batcher.SetMaterial(run.Material is { } runMaterial && material.Shader == Shader.Standard ? MaskMaterials.Like(runMaterial, material) : material);
            batcher.Quads(run.Texture, mesh.Vertices[start..run.End], world, run.Ink, tint, light);
            start = run.End;
        }
    }

    /// <summary>Everything that the look of a graphic depends on.</summary>
    private readonly record struct VisualState(
        int Mesh, Matrix3x2 World, Color Tint, Color Light, float Opacity, Rect? Clip, Material? Material);
}

/// <summary>The colours of a disabled button and its text.</summary>
internal sealed record DisabledLook(Color Top, Color Bottom, Color Edge, Color Text);
