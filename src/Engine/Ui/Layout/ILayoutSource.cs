namespace Engine.Ui;

/// <summary>A component that knows which size its object needs.</summary>
public interface ILayoutSource
{
    /// <param name="axis">0 for the width, 1 for the height. Heights are measured when the widths are final.</param>
    LayoutSize Measure(int axis);
}
