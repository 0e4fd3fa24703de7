using System.Numerics;

namespace Engine.Ui;

/// <summary>Tells a layout group what to give this object, instead of what its content asks for. Negative numbers tell nothing.</summary>
public sealed class LayoutElement : UiComponent
{
    private Vector2 _minSize = new(-1f);
    private Vector2 _preferredSize = new(-1f);
    private Vector2 _flexibleSize = new(-1f);
    private bool _isIgnored;

    public Vector2 MinSize
    {
        get => _minSize;
        set => Change(ref _minSize, value);
    }

    public Vector2 PreferredSize
    {
        get => _preferredSize;
        set => Change(ref _preferredSize, value);
    }

    public Vector2 FlexibleSize
    {
        get => _flexibleSize;
        set => Change(ref _flexibleSize, value);
    }

    /// <summary>Keeps its own place inside the group.</summary>
    public bool IsIgnored
    {
        get => _isIgnored;
        set => Change(ref _isIgnored, value);
    }

    internal LayoutSize Apply(in LayoutSize size, int axis)
    {
        var min = _minSize[axis] >= 0f ? _minSize[axis] : size.Min;
        var preferred = _preferredSize[axis] >= 0f ? _preferredSize[axis] : size.Preferred;
        return new LayoutSize(min, Math.Max(min, preferred), _flexibleSize[axis] >= 0f ? _flexibleSize[axis] : size.Flexible);
    }

    private void Change<T>(ref T field, T value)
        where T : struct, IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        RectTransform.Parent?.Group?.Invalidate();
        // Whether another group places it may have changed.
        RectTransform.Group?.Invalidate();
    }
}
