/*
 * Derives both axes from one column count: the width is measured first, and the rows follow from
 * the columns that the final width allows. The count behind the last measured height is kept, so
 * that a resize triggers a new measurement only when the count differs.
 */
using System.Numerics;

namespace Engine.Ui;

/// <summary>Places its children in cells of equal size, row by row from the top left.</summary>
public sealed class GridLayout : LayoutGroup
{
    private Vector2 _cellSize = new(100f);
    private Vector2 _spacing;
    private int _columns;
    private int _columnsBefore;

    public Vector2 CellSize
    {
        get => _cellSize;
        set => Change(ref _cellSize, value);
    }

    public Vector2 Spacing
    {
        get => _spacing;
        set => Change(ref _spacing, value);
    }

    /// <summary>The number of columns; 0 means as many as fit.</summary>
    public int Columns
    {
        get => _columns;
        set => Change(ref _columns, value);
    }

    public override void OnRectChanged()
    {
        base.OnRectChanged();
        // The base call only has children arranged again. Another column count also changes the
        // number of rows, so the height (bit 2, axis 1) must be remeasured.
        if (CountColumns() != _columnsBefore)
            Invalidate(axes: 2);
    }

    protected override LayoutSize MeasureChildren(int axis)
    {
        if (axis == 1)
        {
            _columnsBefore = CountColumns();
            // Rounds up: 7 children in 3 columns need (7 + 2) / 3 = 3 rows.
            return Of((Children.Count + _columnsBefore - 1) / _columnsBefore, 1);
        }
        var all = Of(_columns > 0 ? _columns : Children.Count, 0);
        // Without a fixed count, the grid prefers a single row but can shrink to one cell.
        return _columns > 0 ? all : all with { Min = _cellSize.X };
    }

    protected override void ArrangeChildren(int axis)
    {
        var columns = CountColumns();
        var used = Of(axis == 0 ? Math.Min(columns, Children.Count) : (Children.Count + columns - 1) / columns, axis).Preferred;
        var alignment = axis == 0 ? Alignment.X : 1f - Alignment.Y;
        var start = Padding.Before(axis) + (RectTransform.Size[axis] - Padding.Sum(axis) - used) * alignment;
        for (var i = 0; i < Children.Count; i++)
        {
            var cellIndex = axis == 0 ? i % columns : i / columns;
            Children[i].SetInset(axis, start + cellIndex * (_cellSize[axis] + _spacing[axis]), _cellSize[axis]);
        }
    }

    private int CountColumns()
    {
        if (_columns > 0)
            return _columns;
        var room = RectTransform.Size.X - Padding.Sum(0) + _spacing.X;
        // N cells have N - 1 gaps, hence the extra spacing in the room: (320 + 10) / (100 + 10)
        // gives 3. The small addition absorbs rounding errors, and the minimum of 1 keeps callers
        // from dividing by zero.
        return Math.Max((int)(room / Math.Max(_cellSize.X + _spacing.X, 1f) + 0.001f), 1);
    }

    private LayoutSize Of(int count, int axis)
    {
        var size = count * _cellSize[axis] + Math.Max(count - 1, 0) * _spacing[axis];
        return new LayoutSize(size, size);
    }
}
