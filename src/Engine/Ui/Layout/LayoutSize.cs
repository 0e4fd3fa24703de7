namespace Engine.Ui;

/// <summary>The size that an element needs along one axis.</summary>
/// <param name="Min">The minimum, which it gets even without enough space.</param>
/// <param name="Preferred">The size with enough space.</param>
/// <param name="Flexible">Its share of the space that is left over.</param>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible = 0f)
{
    /// <summary>Returns the size of elements that follow each other along the axis.</summary>
    public static LayoutSize operator +(in LayoutSize left, in LayoutSize right) =>
        new(left.Min + right.Min, left.Preferred + right.Preferred, left.Flexible + right.Flexible);

    /// <summary>Returns the size of elements that overlap along the axis.</summary>
    internal LayoutSize Including(in LayoutSize other) =>
        new(Math.Max(Min, other.Min), Math.Max(Preferred, other.Preferred), Math.Max(Flexible, other.Flexible));
}
