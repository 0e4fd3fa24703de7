/*
 * Draws a polygon as a filled mesh and a closed outline, both in one colour. Setters only store a
 * value and mark the shape as changed; Refresh, called from Awake and then from Update, has the
 * subclass fill Polygon through CalculateShape, after which Calculate hands the corners to the
 * renderers. Subclasses report changes of their own state with SetDirty. Calculate can also be
 * called directly for an immediate result, but it takes the corners as they are, so CalculateShape
 * has to run before it.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Engine.Graphics;
using Engine.Rendering;

namespace KrobleView.Utils;

/// <summary>A flat shape with an outline. It is rebuilt when a property has changed.</summary>
public abstract class BaseShape : Component
{
    private static readonly int Color1Id = Shader.PropertyToId("_Color1");
    private static readonly int Color2Id = Shader.PropertyToId("_Color2");

    private readonly Mesh _mesh = new();
    private readonly MaterialPropertyBlock _fill = new();
    private MeshRenderer? _meshRenderer;
    private LineRenderer? _lineRenderer;
    /// <summary>
    /// True from the start, so that Awake builds the shape even if no property was set before.
    /// </summary>
    private bool _callUpdate = true;
    private bool _fillEnable;
    private bool _cornerEnable;
    private float _cornerWidth = 0.02f;
    private Color _color;
    private string _sortingLayerName = "";
    private int _sortingOrder;

    public bool FillEnable
    {
        get => _fillEnable;
        set => Change(ref _fillEnable, value);
    }

    /// <summary>The colour of both the fill and the outline.</summary>
    public Color Color
    {
        get => _color;
        set => Change(ref _color, value);
    }

    public float Alpha
    {
        get => _color.A;
        set => Color = _color.WithAlpha(value);
    }

    public bool CornerEnable
    {
        get => _cornerEnable;
        set => Change(ref _cornerEnable, value);
    }

    public float CornerWidth
    {
        get => _cornerWidth;
        set => Change(ref _cornerWidth, value);
    }

    public string SortingLayerName
    {
        get => _sortingLayerName;
        set => Change(ref _sortingLayerName, value);
    }

    public int SortingOrder
    {
        get => _sortingOrder;
        set => Change(ref _sortingOrder, value);
    }

    /// <summary>The corners, in order. Null before the component is awake.</summary>
    protected List<Vector2>? Polygon { get; private set; }

    /// <summary>Updates the meshes at once, without waiting for the next frame.</summary>
    public void Calculate()
    {
        // Before Awake there is nothing to draw on, so the call does nothing; the flag stays set
        // and Awake builds the shape.
        if (Polygon is not { } points || _lineRenderer is null || _meshRenderer is null)
            return;
        if (_cornerEnable)
        {
            (_lineRenderer.StartWidth, _lineRenderer.EndWidth) = (_cornerWidth, _cornerWidth);
            _lineRenderer.Positions = points;
            (_lineRenderer.StartColor, _lineRenderer.EndColor) = (_color, _color);
        }
        if (!_fillEnable)
            return;
        // The span points into the list's own storage, so GetTriangles must not add or remove
        // corners.
        _mesh.Set(CollectionsMarshal.AsSpan(points), [], GetTriangles(points));
        // The shader takes two colours; the same one in both gives an even fill.
        _fill.SetColor(Color1Id, _color);
        _fill.SetColor(Color2Id, _color);
        _meshRenderer.SetPropertyBlock(_fill);
    }

    /// <summary>Calculates the corners.</summary>
    protected abstract void CalculateShape();

    /// <summary>Returns the triangles. Shapes that know theirs can override this to avoid the triangulation.</summary>
    protected virtual ReadOnlySpan<int> GetTriangles(IReadOnlyList<Vector2> points) => Triangulator.Triangulate(points);

    protected void SetDirty() => _callUpdate = true;

    protected override void Awake()
    {
        Polygon = [];
        _meshRenderer = SceneObject.AddComponent<MeshRenderer>();
        _meshRenderer.Mesh = _mesh;
        _meshRenderer.Material = new Material(Shader.Find("ShapeRenderer/FillLinearGradient"));
        _lineRenderer = SceneObject.AddComponent<LineRenderer>();
        _lineRenderer.Loop = true;
        _lineRenderer.UseWorldSpace = false;
        _lineRenderer.CapVertices = 5;
        _lineRenderer.CornerVertices = 5;
        // Comes last, because it uses the list and both renderers.
        Refresh();
    }

    protected override void Update() => Refresh();

    private void Refresh()
    {
        if (!_callUpdate)
            return;
        CalculateShape();
        Calculate();
        foreach (var renderer in (ReadOnlySpan<Renderer>)[_meshRenderer!, _lineRenderer!])
            (renderer.SortingLayerName, renderer.SortingOrder) = (_sortingLayerName, _sortingOrder);
        (_meshRenderer!.Enabled, _lineRenderer!.Enabled) = (_fillEnable, _cornerEnable);
        // Cleared last, so that an exception above leaves the shape to be rebuilt in the next
        // frame. A SetDirty call from within CalculateShape is lost here.
        _callUpdate = false;
    }

    private void Change<T>(ref T field, T value)
    {
        // Assigning an equal value, as a finished fade does in each frame, causes no rebuild.
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        _callUpdate = true;
    }
}
