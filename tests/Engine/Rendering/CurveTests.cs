/*
 * Checks the values of animation curves and colour gradients between, at and beyond their keys.
 */
using Engine.Graphics;
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public class CurveTests
{
    [Theory]
    [InlineData(-1f, 2f, 2f)]
    [InlineData(0.5f, 2.25f, 2.15625f)]
    [InlineData(1f, 2.5f, 2.5f)]
    [InlineData(9f, 3f, 3f)]
    [InlineData(float.NaN, 2f, 2f)]
    public void CurvesInterpolateBetweenTheirKeysAndAreConstantOutside(float time, float linear, float eased)
    {
        // At 0.5 a quarter of the way from 0 to 2 is done. Linear gives 2 + 0.25, and easing gives
        // 2 + 3 * 0.25² - 2 * 0.25³ = 2.15625.
        Assert.Equal(linear, AnimationCurve.Linear(0f, 2f, 2f, 3f).Evaluate(time), 0.0001f);
        Assert.Equal(eased, AnimationCurve.EaseInOut(0f, 2f, 2f, 3f).Evaluate(time), 0.0001f);
    }

    [Fact]
    public void CurvesPassThroughKeysThatAreGivenInAnyOrder()
    {
        // An infinite tangent holds the value 1 until the next key, without any blending.
        var step = new Keyframe(0f, 1f, OutTangent: float.PositiveInfinity);
        var curve = new AnimationCurve(new Keyframe(2f, 5f), step, new Keyframe(1f, 3f));
        Assert.Equal([1f, 1f, 3f, 4f, 5f], new[] { 0f, 0.99f, 1f, 1.5f, 2f }.Select(curve.Evaluate));
        // A curve without keys yields 0.
        Assert.Equal(0f, new AnimationCurve().Evaluate(1f));
    }

    [Theory]
    [InlineData(-1f, 1f, 0f)]
    [InlineData(0.5f, 0.5f, 0.5f)]
    [InlineData(1f, 0f, 1f)]
    public void GradientsBlendBetweenTheirKeys(float time, float red, float blue) =>
        Assert.Equal(new Color(red, 0f, blue), new Gradient((0.75f, Color.Blue), (0.25f, Color.Red)).Evaluate(time));
}
