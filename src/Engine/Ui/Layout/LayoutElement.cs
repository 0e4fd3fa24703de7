using System.Numerics;

namespace Engine.Ui;

/// <summary>Overrides the sizes that the content of its object needs in a layout group. Negative values override nothing.</summary>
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

    /// <summary>Whether layout groups leave the object where it is.</summary>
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
        // If the parent's group ignores this object from now on, the object's own group has to update itself.
        RectTransform.Group?.Invalidate();
    }
}
