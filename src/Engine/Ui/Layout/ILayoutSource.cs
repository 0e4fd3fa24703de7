namespace Engine.Ui;

/// <summary>A component that knows how much room its object needs.</summary>
public interface ILayoutSource
{
    /// <param name="axis">0 for the width, 1 for the height; heights are asked for when the widths are settled.</param>
    LayoutSize Measure(int axis);
}
