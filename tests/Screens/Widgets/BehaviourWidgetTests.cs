/*
 * Tests widgets on small views written as text: WidgetStage builds the tree, Get and Find address
 * components and objects by path, and Step advances the time. The tests set properties or use the
 * mouse, step where time matters and compare the state of the scene. InputDevices is static, so a
 * test that presses a key also releases it before it ends.
 */
using System.Numerics;
using Engine;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Client.Widgets;
using Screens.Widgets;
using Screens.Widgets.Behaviours;

namespace Screens.Tests.Widgets;

public sealed class BehaviourWidgetTests
{
    [Theory]
    [InlineData(0.4f, 0.1f)]
    // A frame may be longer than the whole flip.
    [InlineData(0.4f, 1f)]
    [InlineData(0f, 0.1f)]
    public void FlippedCardShowsItsOtherSide(float time, float frame)
    {
        using var stage = new WidgetStage($"""
            view Test
              RotateWidgetWithSceneObjectGroup Card Controller=Card/Sides AnimationTime={time}
                SceneObjectGroupActivationController Sides Groups=Card/Sides/Front,Card/Sides/Back
                  node Front
                  node Back
            """);
        var card = stage.Get<RotateWidgetWithSceneObjectGroup>("Card");
        card.CurrentGroupId = "Front";
        Assert.Equal((true, false), Shown());
        card.CurrentGroupId = "Back";
        // A timed flip keeps the old side until time passes. With frames of 0.1 the six steps take
        // 0.6 seconds, longer than the flip of 0.4; a frame of 1 exceeds it in the first step.
        // With a time of 0 nothing has to delay the new side, so the check is skipped.
        if (time > 0f)
        {
            Assert.Equal((true, false), Shown());
            stage.Step(frame);
        }
        for (var i = 0; i < 5; i++)
            stage.Step(frame);
        Assert.Equal((false, true), Shown());
        Assert.Equal(Quaternion.Identity, card.Transform.Rotation);

        // A card that is hidden during a flip must not come back with the old side.
        card.CurrentGroupId = "Front";
        card.SceneObject.SetActive(false);
        card.SceneObject.SetActive(true);
        Assert.Equal((true, false), (stage.Find("Card/Sides/Front").IsActiveSelf, stage.Find("Card/Sides/Back").IsActiveSelf));

        (bool Front, bool Back) Shown() => (stage.Find("Card/Sides/Front").IsActive, stage.Find("Card/Sides/Back").IsActive);
    }

    [Fact]
    public void LongPressIsReportedOnceAndOnlyWhileThePointerStays()
    {
        using var stage = new WidgetStage("""
            view Test
              panel Held size=100
                + LongPressEvent DurationThreshold=0.5
            """);
        var longPresses = 0;
        stage.Get<LongPressEvent>("Held").OnLongPress.AddListener(() => longPresses++);
        MoveTo(0f);
        InputDevices.Press(Key.MouseLeft);
        // Four steps of 0.1 stay below the threshold of 0.5 seconds. Six more reach 1.0, well past
        // it, and must bring one report, not several.
        Steps(4);
        Assert.Equal(0, longPresses);
        Steps(6);
        Assert.Equal(1, longPresses);
        InputDevices.Release(Key.MouseLeft);
        Steps(1);

        // A click isn't a long press, however long the pointer stays there.
        InputDevices.Press(Key.MouseLeft);
        Steps(1);
        InputDevices.Release(Key.MouseLeft);
        Steps(8);
        Assert.Equal(1, longPresses);

        // The key stays down for 1.1 seconds (2 + 1 + 8 steps), but the pointer moves away after
        // 0.2, since x = 300 lies outside a panel of size 100.
        InputDevices.Press(Key.MouseLeft);
        Steps(2);
        MoveTo(300f);
        Steps(8);
        InputDevices.Release(Key.MouseLeft);
        Steps(1);
        Assert.Equal(1, longPresses);

        void MoveTo(float x)
        {
            // The mouse takes screen coordinates, so the point is converted by the canvas camera;
            // the step lets the widgets see the new position.
            InputDevices.MoveMouse(stage.Canvas.Camera!.WorldToScreen(new Vector2(x, 0f)));
            Steps(1);
        }

        void Steps(int count)
        {
            for (var i = 0; i < count; i++)
                stage.Step(0.1f);
        }
    }

    [Fact]
    public void SwitchesCanBeResetExceptForcedScales()
    {
        using var stage = new WidgetStage("""
            view Test
              node Part
              node Owner
                + SceneObjectActivationController TargetObject=Part
                + ToggleScaleWidget TargetScale=2
              node Grown
                + ForceScaleWidget TargetScale=3,3,3
            """);
        var activation = stage.Get<SceneObjectActivationController>("Owner");
        var scale = stage.Get<ToggleScaleWidget>("Owner");
        var grown = stage.Get<ForceScaleWidget>("Grown");
        // Switching off brings the toggled scale back from 2 to 1, while the forced one stays at
        // 3.
        foreach (var (isOn, size, grownSize) in new[] { (false, 1f, 1f), (true, 2f, 3f), (false, 1f, 3f) })
        {
            activation.IsActivateTarget = scale.IsForceScale = grown.IsForceScale = isOn;
            Assert.Equal((isOn, isOn), (stage.Find("Part").IsActive, activation.IsActivateTarget));
            Assert.Equal((size, grownSize), (scale.Transform.LocalScale.X, grown.Transform.LocalScale.X));
        }
    }

    [Fact]
    public void GroupsThatStayVisibleAreNotRestarted()
    {
        using var stage = new WidgetStage("""
            view Test
              node Sides
                + SceneObjectGroupActivationController Groups=A,B,C
                node A
                node B
                  node Part
                node C
            """);
        var sides = stage.Get<SceneObjectGroupActivationController>("Sides");
        var begun = stage.Find("Sides/B/Part").AddComponent<Counter>();
        // The third row names an unknown group, which hides all three without an error. Names are
        // read in the order of the children, so C and B give "BC".
        foreach (var (ids, shown) in new (string[], string)[] { (["C", "B"], "BC"), (["B"], "B"), (["Nobody"], ""), (["A", "B"], "AB") })
        {
            sides.CurrentGroupIds = ids;
            Assert.Equal(
                shown,
                string.Concat(sides.Transform.Children.Where(static side => side.SceneObject.IsActive).Select(static side => side.SceneObject.Name)));
        }
        // B stays visible through the first two rows, is hidden by the third and returns in the
        // last, so its part is enabled twice, not once for each of the three rows that name it.
        Assert.Equal(2, begun.Count);
        Assert.Equal("A", sides.CurrentGroupId);
        Assert.Throws<InvalidOperationException>(() => sides.CurrentGroupId = null!);
        Assert.Throws<InvalidOperationException>(() => sides.Groups = [stage.Find("Sides/A"), stage.Find("Sides/A")]);
    }

    [Fact]
    public void EffectRestartsWheneverItIsTriggered()
    {
        using var stage = new WidgetStage("""
            view Test
              node Burst active=false
              node Place
                + ParticleEffectInUI Effect=Burst
            """);
        // Burst is inactive, so this counter stays at 0 and only the copy under Place counts.
        stage.Find("Burst").AddComponent<Counter>();
        var effect = stage.Get<ParticleEffectInUI>("Place");
        // A second trigger restarts the one copy instead of adding another, so the count reaches 2
        // with a single child. Setting false leaves both as they are.
        foreach (var (isWanted, count) in new[] { (false, 0), (true, 1), (true, 2), (false, 2) })
        {
            effect.TriggerForBinding = isWanted;
            Assert.Equal(count, effect.Transform.Children.Sum(static copy => copy.SceneObject.GetComponent<Counter>()!.Count));
            Assert.Equal(count > 0 ? 1 : 0, effect.Transform.Children.Count);
        }
    }

    [Fact]
    public void WidgetsCanSkipAndHideAnimators()
    {
        using var stage = new WidgetStage("""
            clip Hop length=0.1
              event at=0.05 call=AnimationEnd
            clip Rest length=0
            animator Hopping clips=Hop,Rest
              go Rest when=IsSkipped

            view Test
              node A animator=Hopping
                + AnimationEventHandlerController
              node Owner
                + AnimatorSkipWidget Animators=A FinishPropertyName=IsSkipped
                + DisableAnimationRootOnHideWidget Animator=A
            """);
        var ends = 0;
        stage.Get<AnimationEventHandlerController>("A").AnimationEndEvent.AddListener(() => ends++);
        // 0.06 seconds pass the event at 0.05 but not the end of the clip at 0.1, so Hop is still
        // the state.
        stage.Step(0.06f);
        Assert.Equal(("Hop", 1), (stage.Get<Animator>("A").State, ends));
        stage.Get<AnimatorSkipWidget>("Owner").IsSkip = true;
        stage.Step();
        Assert.Equal("Rest", stage.Get<Animator>("A").State);
        // A is a sibling of Owner, not its child, so only the widget can hide it along with Owner.
        stage.Find("Owner").SetActive(false);
        Assert.False(stage.Find("A").IsActive);
    }

    [Fact]
    public void MovingObjectPointsInItsDirection()
    {
        using var stage = new WidgetStage("""
            view Test
              node Arrow
                + RotateToDirection
            """);
        var arrow = stage.Find("Arrow").Transform;
        // Angles run counterclockwise from the right: up is 90 and left is 180. A zero step keeps
        // the last direction, and (3, -3) points to -45, which the added 360 turns into 315.
        foreach (var (step, angle) in new[] { (new Vector2(0f, 10f), 90f), (new Vector2(-5f, 0f), 180f), (Vector2.Zero, 180f), (new Vector2(3f, -3f), 315f) })
        {
            arrow.LocalPosition += new Vector3(step, 0f);
            stage.Step();
            Assert.Equal(angle, (arrow.LocalAngle + 360f) % 360f, 2);
        }
    }

    [Fact]
    public void TapHandlerReactsToPressesAnywhere()
    {
        using var stage = new WidgetStage("""
            view Test
              node Ear
                + TapHandler
            """);
        var taps = 0;
        stage.Get<TapHandler>("Ear").OnTap.AddListener(() => taps++);
        InputDevices.MoveMouse(new Vector2(3f, 3f));
        InputDevices.Press(Key.MouseLeft);
        // The key is held over two frames but must count as one tap.
        stage.Step();
        stage.Step();
        InputDevices.Release(Key.MouseLeft);
        stage.Step();
        Assert.Equal(1, taps);
    }

    [Fact]
    public void EffectsAreScaledToTheirLengthAndAngle()
    {
        using var stage = new WidgetStage("""
            view Test
              LaserGun Laser RayTransform=Ray EndTransform=End
                node Ray
                node End
              BubbleGun Bubbles
                node Parts
                  node Particles
            """);
        var laser = stage.Get<LaserGun>("Laser");
        var bubbles = stage.Get<BubbleGun>("Bubbles");
        laser.Length = 3f;
        bubbles.Length = 3f;
        bubbles.Angle = 30f;
        // A length of 3 stretches the ray in x and z and puts the end at twice that distance, 6.
        Assert.Equal((new Vector3(3f, 1f, 3f), 6f), (stage.Find("Laser/Ray").Transform.LocalScale, stage.Find("Laser/End").Transform.LocalPosition.X));
        Assert.Equal(3f, stage.Find("Bubbles/Parts/Particles").Transform.LocalScale.Y, 3);
        // Values that are too small are raised to a lower limit: a length of 0 reads back as 0.1
        // and an angle of 0.5 as 1.
        laser.Length = 0f;
        bubbles.Angle = 0.5f;
        Assert.Equal((0.1f, 1f), (laser.Length, bubbles.Angle));
    }

    [Fact]
    public void InterfaceCameraIsDrawnOnTopOfAnotherCamera()
    {
        using var stage = new WidgetStage("view Test");
        var overlay = stage.Canvas.Camera!;
        TestLog.Shared.Take();
        AddCamera().DestroyNow();
        Assert.Contains("overlay camera", Assert.Single(TestLog.Shared.Take()), StringComparison.Ordinal);
        // Without this tag the first camera only caused a log message. With it, the canvas camera
        // must clear nothing but depth, so that the picture of the main camera stays visible
        // beneath the interface.
        overlay.SceneObject.Tag = "UICamera";
        var main = AddCamera();
        Assert.Equal(CameraClear.DepthOnly, overlay.Clear);
        Assert.Empty(TestLog.Shared.Take());
        main.DestroyNow();

        SceneObject AddCamera()
        {
            var owner = new SceneObject("Main");
            owner.AddComponent<Camera>();
            owner.AddComponent<CameraOverlaySetup>();
            // Gives CameraOverlaySetup a frame to do its work before the caller checks the result.
            stage.Step();
            return owner;
        }
    }

    /// <summary>
    /// Counts how often it is enabled, which tells a restart from an object that simply stayed
    /// visible.
    /// </summary>
    private sealed class Counter : Component
    {
        public int Count { get; private set; }

        protected internal override void OnEnable() => Count++;
    }
}
