/*
 * Separates the two kinds of vector equality and checks what normalizing and measuring angles give
 * for very short or zero vectors.
 */
using Game.Common.Base;

namespace Core.Tests.Math;

public class Vector2Tests
{
    [Fact]
    public void EqualityIsTolerantAndEqualsIsExact()
    {
        // A tolerant comparison isn't transitive and can't agree with a hash code, so Equals has
        // to stay exact.
        Assert.True(Vector2.zero == new Vector2(0.000009f, 0f));
        Assert.False(Vector2.zero == new Vector2(0.00001f, 0f));
        Assert.False(Vector2.zero.Equals(new Vector2(0.000009f, 0f)));
        // -0f and 0f are equal numbers with different bits, yet must hash alike.
        Assert.Equal(Vector2.zero.GetHashCode(), new Vector2(-0f, 0f).GetHashCode());
    }

    /// <summary>
    /// A length of 0.000001 counts as zero instead of being scaled up to (1, 0).
    /// </summary>
    [Theory]
    [InlineData(3f, 4f, 0.6f, 0.8f)]
    [InlineData(0.000001f, 0f, 0f, 0f)]
    public void NormalizingTooShortAVectorGivesZero(float x, float y, float expectedX, float expectedY) =>
        Assert.Equal(new Vector2(expectedX, expectedY), new Vector2(x, y).normalized);

    /// <summary>
    /// A zero vector has no direction; it gives 90 instead of NaN.
    /// </summary>
    [Theory]
    [InlineData(1f, 0f, 0f, 0f, 90f)]
    [InlineData(1f, 0f, -1f, 0f, 180f)]
    [InlineData(0f, 2f, 0f, 5f, 0f)]
    public void AngleIsUnsignedAndInDegrees(float x1, float y1, float x2, float y2, float degrees) =>
        Assert.Equal(degrees, Vector2.Angle(new Vector2(x1, y1), new Vector2(x2, y2)));
}
