/*
 * Collects the placement keys of a node and converts them to anchors and offsets of its
 * RectTransform. TrySet stores one key at a time, and Apply must follow after the last one,
 * because the edges, size and offset of an axis are only meaningful together. Null means that a
 * key wasn't given, so values from a template can be kept. The pivot is the exception: it is
 * written at once and read again by Apply. The collected state belongs to the struct, so calls on
 * a copy of it are lost.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Views;

/// <summary>
/// The placement of a node as view files describe it. Two of left, right and width (or of bottom, top and height) are enough: two edges stretch
/// the node between them, one edge holds it there, and without an edge it is centred and moved by x and y.
/// </summary>
internal struct NodeFrame(RectTransform rect)
{
    /// <summary>
    /// Start is left or bottom, End is right or top. Both count inwards from the edge of the
    /// parent.
    /// </summary>
    private Axis _x;
    private Axis _y;
    /// <summary>
    /// Set only by the key "pivot"; it stops Apply from choosing a pivot itself.
    /// </summary>
    private bool _hasPivot;
    private float? _angle;
    private Vector2? _scale;

    /// <returns>Whether the key is part of a placement.</returns>
    public bool TrySet(string key, string value)
    {
        switch (key)
        {
            case "fill":
                // The first number is for left and right, the last for bottom and top: "10,20"
                // gives 10 and 20, "10" gives 10 everywhere.
                var margins = ValueParser.Numbers(value);
                (_x.Start, _x.End) = (margins[0], margins[0]);
                (_y.Start, _y.End) = (margins[^1], margins[^1]);
                break;
            case "left":
                _x.Start = ValueParser.Number(value);
                break;
            case "right":
                _x.End = ValueParser.Number(value);
                break;
            case "bottom":
                _y.Start = ValueParser.Number(value);
                break;
            case "top":
                _y.End = ValueParser.Number(value);
                break;
            case "width":
                _x.Size = ValueParser.Number(value);
                break;
            case "height":
                _y.Size = ValueParser.Number(value);
                break;
            case "size":
                var sizes = ValueParser.Numbers(value);
                (_x.Size, _y.Size) = (sizes[0], sizes[^1]);
                break;
            case "x":
                _x.Offset = ValueParser.Number(value);
                break;
            case "y":
                _y.Offset = ValueParser.Number(value);
                break;
            case "pivot":
                var pivot = ValueParser.Numbers(value);
                rect.Pivot = new Vector2(pivot[0], pivot[^1]);
                _hasPivot = true;
                break;
            case "anchors":
                if (ValueParser.Numbers(value) is not [var left, var bottom, var right, var top])
                    throw new FormatException("Four numbers are needed: left, bottom, right and top");
                (_x.Anchors, _y.Anchors) = ((left, right), (bottom, top));
                break;
            case "angle":
                _angle = ValueParser.Number(value);
                break;
            case "scale":
                var scales = ValueParser.Numbers(value);
                _scale = new Vector2(scales[0], scales[^1]);
                break;
            default:
                // The caller then tries the key as something other than a placement.
                return false;
        }
        return true;
    }

    public readonly void Apply()
    {
        Apply(0, _x);
        Apply(1, _y);
        if (_angle is { } angle)
            rect.Transform.LocalAngle = angle;
        if (_scale is { } scale)
            rect.Transform.LocalScale = new Vector3(scale, 1f);
    }

    private readonly void Apply(int axis, Axis given)
    {
        // Without any key for this axis, the placement from the template or control stays.
        if (given.IsEmpty)
            return;
        // A node that adapts to its content grows away from the edge that holds it.
        if (!_hasPivot && given.Start is null != given.End is null && rect.Group is { } group && group.Fits(axis))
        {
            var pivot = rect.Pivot;
            // Held at the right or top, the pivot is 1 and the node grows to the left or down;
            // otherwise it is 0.
            pivot[axis] = given.Start is null ? 1f : 0f;
            rect.Pivot = pivot;
        }
        if (given is { Size: null, Anchors: null } && given.Start is null != given.End is null && rect.AnchorMin[axis] != rect.AnchorMax[axis])
        {
            // The node is stretched between two edges, and only one of them is changed.
            given.Start ??= rect.OffsetMin[axis];
            // OffsetMax is the negative margin. For a node with margins 20 and 10, left=30 gives
            // Start 30 and End 10, so it stays stretched.
            given.End ??= -rect.OffsetMax[axis];
        }
        // Explicit anchors win; otherwise the given edges decide.
        var (from, to) = given.Anchors ?? (given.Start, given.End) switch
        {
            (not null, not null) => (0f, 1f),
            (not null, null) => (0f, 0f),
            (null, not null) => (1f, 1f),
            _ => (0.5f, 0.5f),
        };
        var (anchorMin, anchorMax) = (rect.AnchorMin, rect.AnchorMax);
        if (given is { Start: null, End: null, Anchors: null })
            // Only size or offset are given, so the anchors stay as they are.
            (from, to) = (anchorMin[axis], anchorMax[axis]);
        (anchorMin[axis], anchorMax[axis]) = (from, to);

        var (min, max) = (rect.OffsetMin, rect.OffsetMax);
        // With width=100, left=10 gives the offsets 10 and 110, and right=10 gives -110 and -10.
        // Without an edge, the size is spread around the pivot: -50 and 50 for a pivot of 0.5 at
        // position 0. Anchors alone give 0 and 0, so the node fills the area between them.
        var size = given.Size ?? max[axis] - min[axis];
        (min[axis], max[axis]) = (given.Start, given.End) switch
        {
            ({ } start, { } end) => (start, -end),
            ({ } start, null) => (start, start + size),
            (null, { } end) => (-end - size, -end),
            _ when given.Anchors is not null && given.Size is null => (0f, 0f),
            _ => (-size * rect.Pivot[axis] + rect.AnchoredPosition[axis], size * (1f - rect.Pivot[axis]) + rect.AnchoredPosition[axis]),
        };
        var offset = given.Offset ?? 0f;
        // The offsets for size and position already contain the current position, so it is taken
        // out: at position 30, x=50 moves the node by 20. With an edge, x is added instead:
        // left=10 and x=5 start at 15.
        if (given is { Offset: not null, Start: null, End: null })
            offset -= rect.AnchoredPosition[axis];
        (min[axis], max[axis]) = (min[axis] + offset, max[axis] + offset);
        // The other axis is written back as it was read.
        rect.SetAnchors(anchorMin, anchorMax);
        rect.SetOffsets(min, max);
    }

    private struct Axis
    {
        public float? Start;
        public float? End;
        public float? Size;
        public float? Offset;
        public (float, float)? Anchors;

        /// <summary>
        /// A new field must be included here, or Apply skips an axis on which only that field is
        /// set.
        /// </summary>
        public readonly bool IsEmpty => Start is null && End is null && Size is null && Offset is null && Anchors is null;
    }
}
