namespace Engine.Ui;

/// <summary>What something needs along one axis.</summary>
/// <param name="Min">Never less, even when there is no room.</param>
/// <param name="Preferred">When there is.</param>
/// <param name="Flexible">Its share of what is left over then.</param>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible = 0f)
{
    /// <summary>One after the other.</summary>
    public static LayoutSize operator +(in LayoutSize left, in LayoutSize right) =>
        new(left.Min + right.Min, left.Preferred + right.Preferred, left.Flexible + right.Flexible);

    /// <summary>Side by side.</summary>
    internal LayoutSize Including(in LayoutSize other) =>
        new(Math.Max(Min, other.Min), Math.Max(Preferred, other.Preferred), Math.Max(Flexible, other.Flexible));
}
