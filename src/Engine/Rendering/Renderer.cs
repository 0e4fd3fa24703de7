using System.Numerics;
using Engine.Graphics;
using Engine.Running;

namespace Engine.Rendering;

/// <summary>A component that draws something in the world.</summary>
public abstract class Renderer : Component
{
    private static readonly int ColorId = Shader.PropertyToId("_Color");
    private static readonly int BlackId = Shader.PropertyToId("_Black");
    private static int _count;

    private MaterialPropertyBlock? _block;
    private Color _blockColor = Color.White;
    private Color32 _dark;
    private Material? _material;
    private int _sortingOrder;
    private SortingGroup? _group;
    private int _groupVersion = -1;
    private int _hierarchyVersion = -1;

    public string SortingLayerName
    {
        get => SortingLayers.NameOf(Layer);
        set
        {
            Layer = SortingLayers.IndexOf(value);
            OnLookChanged();
        }
    }

    public int SortingOrder
    {
        get => _sortingOrder;
        set
        {
            _sortingOrder = value;
            OnLookChanged();
        }
    }

    /// <summary>The material, which others may share; null is the standard one.</summary>
    public Material? Material
    {
        get => _material;
        set
        {
            _material = value;
            OnLookChanged();
        }
    }

    /// <summary>Whether the renderer was in the view of a camera in the last frame, even if it was disabled.</summary>
    public bool IsVisible { get; internal set; }

    /// <summary>The bounding rectangle in the world.</summary>
    public Rect Bounds => Measure(Transform.ToPlane());

    internal int Layer { get; private set; }

    /// <summary>The order of creation. It decides what is in front if nothing else does: for copies of a template, the order of its parts.</summary>
    internal int Sequence { get; } = Interlocked.Increment(ref _count);

    /// <summary>Whether a canvas draws this renderer, in the order of its elements.</summary>
    internal bool IsOnCanvas
    {
        get;
        set
        {
            field = value;
            OnLookChanged();
        }
    }

    /// <summary>The index in <see cref="RenderWorld"/>.</summary>
    internal int Index { get; set; }

    /// <summary>The colour of black parts of the texture.</summary>
    protected Color32 Dark => _dark;

    /// <summary>Sets property values for this renderer only, in addition to those of the material. They are copied; null removes them.</summary>
    public void SetPropertyBlock(MaterialPropertyBlock? block)
    {
        OnLookChanged();
        if (block is null || block.IsEmpty)
        {
            _block = null;
            _blockColor = Color.White;
            _dark = default;
            return;
        }
        _block ??= new MaterialPropertyBlock();
        _block.CopyFrom(block);
        _blockColor = block.TryGetVector(ColorId, out var color) ? color : Color.White;
        _dark = (Color32)block.GetColor(BlackId);
    }

    internal virtual void Place(in Matrix3x2 world, ref Placement placement)
    {
        var bounds = Measure(world);
        placement.Corner = bounds.Min;
        placement.Right = new Vector2(bounds.Width, 0f);
        placement.Up = new Vector2(0f, bounds.Height);
        placement.Sprite = null;
    }

    internal void Paint(Batcher batcher, in Matrix3x2 world)
    {
        try
        {
            var meter = FrameMeter.Current;
            var mark = meter?.Begin() ?? default;
            batcher.SetMaterial(Material, _block);
            Draw(batcher, world);
            meter?.End(this, null, mark);
        }
        catch (Exception error)
        {
            // The exception must not keep other renderers from being drawn.
            Report(error, nameof(Draw), isRepeated: true);
        }
    }

    internal SortingGroup? Group
    {
        get
        {
            if (_groupVersion != SortingGroup.Version || _hierarchyVersion != Transform.HierarchyVersion)
            {
                _group = SortingGroup.FindAround(Transform);
                (_groupVersion, _hierarchyVersion) = (SortingGroup.Version, Transform.HierarchyVersion);
            }
            return _group;
        }
    }

    /// <summary>Whether the renderer is on one of the layers.</summary>
    internal virtual bool IsIn(int layers) => (layers >> SceneObject.Layer & 1) != 0;

    /// <param name="world">The transformation from the object to the world.</param>
    /// <returns>The bounding rectangle in the world.</returns>
    protected internal abstract Rect Measure(in Matrix3x2 world);

    /// <param name="batcher">The batcher in world units, with the material already set.</param>
    /// <param name="world">The transformation from the object to the world.</param>
    protected abstract void Draw(Batcher batcher, in Matrix3x2 world);

    /// <summary>Has to be called when anything but the transform changes.</summary>
    private protected void OnLookChanged() => RenderWorld.Refresh(this);

    /// <summary>Multiplies a colour by those of the material and the property block.</summary>
    protected Color32 Tint(Color color)
    {
        if (_block is not null)
            color *= _blockColor;
        if (Material is not null)
            color *= Material.Color;
        return (Color32)color;
    }

    protected internal override void Awake() => RenderWorld.Add(this);

    protected internal override void OnDestroy() => RenderWorld.Remove(this);
}
