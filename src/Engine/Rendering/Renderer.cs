using System.Numerics;
using Engine.Graphics;
using Engine.Running;

namespace Engine.Rendering;

/// <summary>A component that shows something in the world.</summary>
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

    /// <summary>Shared with whoever else has it; the standard look when it isn't set.</summary>
    public Material? Material
    {
        get => _material;
        set
        {
            _material = value;
            OnLookChanged();
        }
    }

    /// <summary>Whether it was inside any camera's view in the last frame, drawn or not.</summary>
    public bool IsVisible { get; internal set; }

    /// <summary>The upright rectangle around it in the world.</summary>
    public Rect Bounds => Measure(Transform.ToPlane());

    internal int Layer { get; private set; }

    /// <summary>Parts of one template are made in the order in which they stand there, and drawn so when nothing else tells.</summary>
    internal int Sequence { get; } = Interlocked.Increment(ref _count);

    /// <summary>A canvas draws it in its turn.</summary>
    internal bool IsOnCanvas
    {
        get;
        set
        {
            field = value;
            OnLookChanged();
        }
    }

    /// <summary>Where the world keeps it.</summary>
    internal int Index { get; set; }

    /// <summary>What is added where pictures are dark.</summary>
    protected Color32 Dark => _dark;

    /// <summary>Sets values on top of the material, for this renderer alone; they are copied. None takes them away.</summary>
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
        (placement.Corner, placement.Right, placement.Up) = (bounds.Min, new Vector2(bounds.Width, 0f), new Vector2(0f, bounds.Height));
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
            // The others are still to be seen.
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

    /// <summary>Whether cameras that see these layers see it.</summary>
    internal virtual bool IsIn(int layers) => (layers >> SceneObject.Layer & 1) != 0;

    /// <param name="world">From the object to the plane of the world.</param>
    /// <returns>The upright rectangle around it in the world.</returns>
    protected internal abstract Rect Measure(in Matrix3x2 world);

    /// <param name="batcher">Takes the units of the world; the material is set.</param>
    /// <param name="world">From the object to the plane of the world.</param>
    protected abstract void Draw(Batcher batcher, in Matrix3x2 world);

    /// <summary>Something else than its place is new.</summary>
    private protected void OnLookChanged() => RenderWorld.Refresh(this);

    /// <summary>A colour together with that of the material and the property block.</summary>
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
