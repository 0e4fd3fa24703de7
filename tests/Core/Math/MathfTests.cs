/*
 * Pins the rounding, tolerance and stepping rules of the numeric helpers with values that sit on
 * or near their limits.
 */
using Game.Common.Base;

namespace Core.Tests.Math;

public class MathfTests
{
    [Theory]
    [InlineData(2.5f, 2)]
    [InlineData(3.5f, 4)]
    [InlineData(-2.5f, -2)]
    [InlineData(-0.5f, 0)]
    public void RoundToIntRoundsHalfToEven(float value, int rounded) => Assert.Equal(rounded, Mathf.RoundToInt(value));

    /// <summary>
    /// The tolerance grows with the operands: near 0 it lies between 0.00007 and 0.00009, while at
    /// a million a gap of 0.9 still passes.
    /// </summary>
    [Theory]
    [InlineData(0f, 0.00007f, true)]
    [InlineData(0f, 0.00009f, false)]
    [InlineData(1000000f, 1000000.9f, true)]
    public void ApproximatelyToleratesSmallDifferences(float a, float b, bool equal) => Assert.Equal(equal, Mathf.Approximately(a, b));

    [Fact]
    public void MathHelpersReturnTheExpectedValues()
    {
        // 0.125 is a tie and goes to the even 0.12; 1.005f is stored slightly below 1.005, so it
        // drops to 1.
        Assert.Equal(new Vector2(0.12f, 1f), new Vector2(0.125f, 1.005f).Round(2));
        // The scaled ends 4.5 and 10.5 become 4 and 10.
        var interval = new IntegerInterval { Min = 3, Max = 7 } * 1.5m;
        Assert.Equal((4, 10), (interval.Min, interval.Max));
        // 10 is binary 1010, so bits 1 and 3 are set.
        Assert.Equal([1, 3], Bit.GetExponents(10));
        Assert.Equal(-1, Bit.GetLsbIndex(-8));
        Assert.Equal(-3, Mathf.MoveTowards(0, -10, 3));
    }
}
