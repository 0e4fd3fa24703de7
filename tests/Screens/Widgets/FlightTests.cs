/*
 * Checks the flight of an object along a curved path and the rules for the curves that shape such
 * paths. The flight is stepped in tenths of a second, with an animator counting the landings and a
 * callback counting the end; the curve rules are checked by comparing the messages that Verify
 * writes.
 */
using System.Numerics;
using System.Text;
using Engine.Rendering;
using Engine.Ui;
using Screens.Widgets.Flights;
using Screens.Widgets.Tweens;

namespace Screens.Tests.Widgets;

public sealed class FlightTests
{
    [Fact]
    public void ObjectFollowsItsCurvedPathAndLandsOnce()
    {
        using var stage = new WidgetStage("""
            clip Fly length=0
            clip Land length=0.1
            animator Icon clips=Fly,Land
              go Land when=End
              go Fly from=Land

            view Test
              node Icon animator=Icon
            """);
        var icon = stage.Find("Icon");
        var landings = 0;
        var done = 0;
        stage.Get<Animator>("Icon").Ended.AddListener(() => landings += icon.GetComponent<Animator>()!.State == "Land" ? 1 : 0);
        var bend = new RelativeCurve(new AnimationCurve(new Keyframe(0f, 0f), new Keyframe(0.5f, 20f), new Keyframe(1f, 0f)));
        // The target is passed in world space, so the parent converts its local point; the flight
        // must then end at exactly that local position.
        var target = icon.Transform.Parent!.TransformPoint(new Vector3(100f, 0f, 0f));
        MoveToPoint.AddTo(icon, target, new Relative2dCurve(new RelativeCurve(AnimationCurve.Constant(0f)), bend), 1f, Ease.Linear, 0.5f, () => done++);
        // Half of the one second has passed: x is 50 of 100, and the bend is at its middle key of
        // 20.
        for (var i = 0; i < 5; i++)
            stage.Step(0.1f);
        Assert.Equal((50f, 20f), (MathF.Round(icon.Transform.LocalPosition.X, 2), MathF.Round(icon.Transform.LocalPosition.Y, 2)));
        for (var i = 0; i < 10; i++)
            stage.Step(0.1f);
        Assert.Equal((new Vector3(100f, 0f, 0f), 1, 1), (icon.Transform.LocalPosition, landings, done));
    }

    [Theory]
    [InlineData(1f, 0f, "", "")]
    [InlineData(0.99f, 0f, "Key #2 should be at 1.00 on the timeline", "")]
    [InlineData(1f, 3f, "Key #2 should have value 0.00", "")]
    public void InvalidCurvesReportTheirErrors(float end, float value, string relative, string offset)
    {
        var curve = new AnimationCurve(new Keyframe(0f, 0f), new Keyframe(0.5f, 20f), new Keyframe(end, value));
        Assert.Equal(relative, Verify(new RelativeCurve(curve)));
        Assert.Equal(offset, Verify(new OffsetCurve(curve)));
    }

    private static string Verify(CustomCurve curve)
    {
        var message = new StringBuilder();
        // Verify must return true exactly when it has written no message.
        Assert.Equal(curve.Verify(message), message.Length == 0);
        return message.ToString().TrimEnd();
    }
}
