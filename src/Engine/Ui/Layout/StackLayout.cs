namespace Engine.Ui;

/// <summary>Places its children one after the other.</summary>
public abstract class StackLayout : LayoutGroup
{
    private readonly int _mainAxis;
    private readonly List<LayoutSize> _sizes = [];
    private float _spacing;
    private bool _controlsWidth = true;
    private bool _controlsHeight = true;
    private bool _expandsWidth;
    private bool _expandsHeight;

    private protected StackLayout(int along)
    {
        _mainAxis = along;
        // By default, children fill the layout at right angles to its direction.
        (_expandsWidth, _expandsHeight) = (along == 1, along == 0);
    }

    public float Spacing
    {
        get => _spacing;
        set => Change(ref _spacing, value);
    }

    /// <summary>Whether the children get the width that they need. If not, they keep their own.</summary>
    public bool ControlsWidth
    {
        get => _controlsWidth;
        set => Change(ref _controlsWidth, value);
    }

    /// <summary>Whether the children get the height that they need. If not, they keep their own.</summary>
    public bool ControlsHeight
    {
        get => _controlsHeight;
        set => Change(ref _controlsHeight, value);
    }

    /// <summary>Whether all children get a share of the space that is left.</summary>
    public bool ExpandsWidth
    {
        get => _expandsWidth;
        set => Change(ref _expandsWidth, value);
    }

    /// <inheritdoc cref="ExpandsWidth"/>
    public bool ExpandsHeight
    {
        get => _expandsHeight;
        set => Change(ref _expandsHeight, value);
    }

    protected override LayoutSize MeasureChildren(int axis)
    {
        var total = default(LayoutSize);
        foreach (var child in Children)
        {
            var size = MeasureOne(child, axis);
            total = axis == _mainAxis ? total + size : total.Including(size);
        }
        var gaps = axis == _mainAxis ? Math.Max(Children.Count - 1, 0) * _spacing : 0f;
        return total with { Min = total.Min + gaps, Preferred = total.Preferred + gaps };
    }

    protected override void ArrangeChildren(int axis)
    {
        var room = RectTransform.Size[axis] - Padding.Sum(axis);
        // Positions are measured from the left and the top, but an alignment of (1, 1) is the top right.
        var alignment = axis == 0 ? Alignment.X : 1f - Alignment.Y;
        if (axis != _mainAxis)
        {
            foreach (var child in Children)
            {
                var wanted = MeasureOne(child, axis);
                var size = wanted.Flexible > 0f ? Math.Max(room, wanted.Min) : Math.Max(Math.Min(room, wanted.Preferred), wanted.Min);
                child.SetInset(axis, Padding.Before(axis) + (room - size) * alignment, size);
            }
            return;
        }

        _sizes.Clear();
        var total = default(LayoutSize);
        foreach (var child in Children)
        {
            var size = MeasureOne(child, axis);
            _sizes.Add(size);
            total += size;
        }
        room -= Math.Max(Children.Count - 1, 0) * _spacing;
        var left = Math.Max(room - total.Preferred, 0f);
        // Without enough space, all children shrink towards their minimum sizes.
        var shrink = total.Preferred > total.Min ? Math.Clamp((room - total.Min) / (total.Preferred - total.Min), 0f, 1f) : 1f;
        var position = Padding.Before(axis) + (total.Flexible > 0f ? 0f : left * alignment);
        for (var i = 0; i < Children.Count; i++)
        {
            var wanted = _sizes[i];
            var size = float.Lerp(wanted.Min, wanted.Preferred, shrink);
            if (total.Flexible > 0f)
                size += left * wanted.Flexible / total.Flexible;
            Children[i].SetInset(axis, position, size);
            position += size + _spacing;
        }
    }

    private LayoutSize MeasureOne(RectTransform child, int axis)
    {
        LayoutSize size;
        if (axis == 0 ? _controlsWidth : _controlsHeight)
        {
            size = MeasureChild(child, axis);
        }
        else
        {
            // A child that adapts to its content has to determine its size first.
            child.Group?.Measure(axis);
            size = new LayoutSize(child.Size[axis], child.Size[axis]);
        }
        return (axis == 0 ? _expandsWidth : _expandsHeight) ? size with { Flexible = Math.Max(size.Flexible, 1f) } : size;
    }
}

/// <summary>Places its children from left to right.</summary>
public sealed class HorizontalLayout() : StackLayout(0);

/// <summary>Places its children from top to bottom.</summary>
public sealed class VerticalLayout() : StackLayout(1);
