namespace Game.Common.Base;

/// <summary>A range of whole numbers, as the definitions give it.</summary>
public sealed class IntegerInterval
{
    public int Min { get; set; }

    public int Max { get; set; }

    /// <summary>Bounds are rounded, ties to the even neighbour, and not put in order.</summary>
    public static IntegerInterval operator *(IntegerInterval interval, decimal multiplier) =>
        new() { Min = Scale(interval.Min, multiplier), Max = Scale(interval.Max, multiplier) };

    private static int Scale(int bound, decimal multiplier) => decimal.ToInt32(decimal.Round(bound * multiplier));
}
