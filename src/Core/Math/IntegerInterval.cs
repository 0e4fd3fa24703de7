namespace Game.Common.Base;

/// <summary>A range of integers in the game-design data.</summary>
public sealed class IntegerInterval
{
    public int Min { get; set; }

    public int Max { get; set; }

    /// <summary>Scales both bounds, rounding half to even. They aren't reordered if the multiplier is negative.</summary>
    public static IntegerInterval operator *(IntegerInterval interval, decimal multiplier) =>
        new() { Min = Scale(interval.Min, multiplier), Max = Scale(interval.Max, multiplier) };

    private static int Scale(int bound, decimal multiplier) => decimal.ToInt32(decimal.Round(bound * multiplier));
}
