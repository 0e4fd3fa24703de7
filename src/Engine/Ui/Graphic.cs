using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Something that can be seen on a canvas.</summary>
public abstract class Graphic : UiComponent, IRectListener
{
    // In units of the world. Shadows and texts hang over their rectangles, though never so far.
    private const float MostOverhang = 600f;

    private readonly UiMesh _mesh = new();
    private bool _isMeshStale = true;
    private Material? _shownMaterial;
    private int _maskDepth = -1;
    private int _meshVersion;
    private Sight _seen;
    private Rect _seenArea;
    private Color _color = Color.White;
    private Material? _material;

    public Color Color
    {
        get => _color;
        set => Change(ref _color, value);
    }

    /// <summary>The standard look when it isn't set.</summary>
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

    /// <summary>Whether it catches pointers.</summary>
    public bool IsRaycastTarget { get; set; } = true;

    /// <summary>A tint on top of its colour, for what its state adds, such as a button that is held.</summary>
    [Authored(false)]
    public Color Tint { get; set; } = Color.White;

    /// <summary>Light that falls on it, as strong as it is opaque: what is pointed at.</summary>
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

    /// <summary>How it looks on a button that can't be clicked, if that is more than faded.</summary>
    internal OffLook? Look
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>What is left of its opacity on a button that can't be clicked.</summary>
    internal float Presence { get; set; } = 1f;

    /// <summary>Masks around it: how many of them cut it.</summary>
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

    /// <summary>Otherwise it makes its own geometry lighter where that should be.</summary>
    protected virtual bool IsLitWhole => true;

    /// <summary>What it is drawn with is gone, though nothing of it has changed.</summary>
    private protected virtual bool IsOutdated => false;

    /// <summary>Its geometry is made anew before it is drawn next.</summary>
    public virtual void SetVerticesDirty() => _isMeshStale = true;

    /// <summary>Its material is asked for anew before it is drawn next.</summary>
    public void SetMaterialDirty() => _shownMaterial = null;

    public virtual void OnRectChanged() => SetVerticesDirty();

    /// <summary>The upright rectangle around it in the world.</summary>
    internal Rect Measure(in Matrix3x2 world) => Mesh().Bounds.Transform(world);

    /// <param name="batcher">Takes the units of the world.</param>
    /// <param name="opacity">Of the groups around it.</param>
    /// <param name="clip">Nothing needs to be drawn outside.</param>
    internal void Draw(Batcher batcher, float opacity, in Rect? clip)
    {
        if (IsFarOutside(clip))
            return;
        var mesh = Mesh();
        var world = Transform.ToPlane();
        opacity *= Presence;
        if (mesh.Count == 0 || opacity <= 0f || (clip is { } area && !area.Overlaps(mesh.Bounds.Transform(world))))
            return;
        DrawMesh(batcher, MaterialForDrawing(), world, (Color32)(Tint * new Color(1f, 1f, 1f, opacity)));
    }

    /// <summary>Where it looks different since this was asked last.</summary>
    internal Rect? FindChange(float opacity, in Rect? clip)
    {
        if (IsFarOutside(clip))
        {
            var left = Rect.Around(_seenArea, null);
            (_seen, _seenArea) = (default, default);
            return left;
        }
        var mesh = Mesh();
        var world = Transform.ToPlane();
        opacity *= Presence;
        var material = MaterialForDrawing();
        // Others may move by themselves.
        var isRestless = material.Shader != Shader.Standard;
        foreach (ref readonly var run in mesh.Runs)
            isRestless |= run.Texture is RenderTexture || !run.Texture.IsCurrent;
        var now = new Sight(_meshVersion, world, Tint, IsLitWhole ? Highlight : default, opacity, clip, material);
        if (!isRestless && now == _seen)
            return null;
        var area = mesh.Count > 0 && opacity > 0f ? mesh.Bounds.Transform(world) : default;
        if (clip is { } shown)
            area = area.Intersect(shown);
        var before = _seenArea;
        (_seen, _seenArea) = (now, area);
        return Rect.Around(before, area);
    }

    /// <summary>Adds what is seen of it to the geometry of another one.</summary>
    internal void CopyTo(UiMesh mesh, in Matrix3x2 toOther, float opacity) =>
        mesh.Add(Mesh(), Transform.ToPlane() * toOther, (Color32)(Tint * new Color(1f, 1f, 1f, opacity * Presence)));

    /// <summary>Draws its shape into the masks alone.</summary>
    internal void DrawMask(Batcher batcher, Material material) => DrawMesh(batcher, material, Transform.ToPlane(), Color32.White);

    /// <summary>Whether a pointer hits it there, in its own units.</summary>
    internal virtual bool Contains(Vector2 point) => RectTransform.Rect.Contains(point);

    /// <summary>What it is drawn with after masks and modifiers have changed it.</summary>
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

    /// <summary>Makes the geometry for the present size and colour.</summary>
    protected abstract void Populate(UiMesh mesh);

    /// <summary>A colour in the light that falls on it.</summary>
    protected Color Lit(Color color) => Highlight.A > 0f ? Color.Lerp(color, Highlight.WithAlpha(color.A), Highlight.A) : color;

    /// <summary>Stores a value; another one is seen in the next picture.</summary>
    /// <returns>Whether it is another one.</returns>
    protected bool Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        SetVerticesDirty();
        return true;
    }

    /// <summary>The same for what decides how much room it needs.</summary>
    protected void ChangeContent<T>(ref T field, T value)
    {
        if (Change(ref field, value))
            RectTransform.Parent?.Group?.Invalidate();
    }

    /// <summary>Long lists open sooner when only what can be seen of them gets its geometry. The rest gets it when it comes near.</summary>
    private bool IsFarOutside(in Rect? clip) => clip is { } area && (_isMeshStale || IsOutdated)
        && !new Rect(area.X - MostOverhang, area.Y - MostOverhang, area.Width + (2f * MostOverhang), area.Height + (2f * MostOverhang))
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
            // One graphic that fails never hides the others.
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
            // Another shader changes the whole of it.
            batcher.SetMaterial(run.Material is { } own && material.Shader == Shader.Standard ? MaskMaterials.Like(own, material) : material);
            batcher.Quads(run.Texture, mesh.Vertices[start..run.End], world, run.Ink, tint, light);
            start = run.End;
        }
    }

    /// <summary>All that its look depends on.</summary>
    private readonly record struct Sight(
        int Mesh, Matrix3x2 World, Color Tint, Color Light, float Opacity, Rect? Clip, Material? Material);
}

/// <summary>The colours of a button that can't be clicked, and of what is written on it.</summary>
internal sealed record OffLook(Color Top, Color Bottom, Color Edge, Color Text);
