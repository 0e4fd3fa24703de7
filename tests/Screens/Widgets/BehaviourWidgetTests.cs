using System.Numerics;
using Engine.Input;
using Screens.Widgets.Behaviours;

namespace Screens.Tests.Widgets;

public sealed class BehaviourWidgetTests
{
    [Theory]
    [InlineData(0.4f, 0.1f)]
    // Frames may be longer than the whole turn.
    [InlineData(0.4f, 1f)]
    [InlineData(0f, 0.1f)]
    public void ACardTurnsToItsOtherSide(float time, float frame)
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
        if (time > 0f)
        {
            Assert.Equal((true, false), Shown());
            stage.Step(frame);
        }
        for (var i = 0; i < 5; i++)
            stage.Step(frame);
        Assert.Equal((false, true), Shown());
        Assert.Equal(Quaternion.Identity, card.Transform.Rotation);

        // Hidden while it turns, it must not come back with the old side.
        card.CurrentGroupId = "Front";
        card.SceneObject.SetActive(false);
        card.SceneObject.SetActive(true);
        Assert.Equal((true, false), (stage.Find("Card/Sides/Front").IsActiveSelf, stage.Find("Card/Sides/Back").IsActiveSelf));

        (bool Front, bool Back) Shown() => (stage.Find("Card/Sides/Front").IsActive, stage.Find("Card/Sides/Back").IsActive);
    }

    [Fact]
    public void LongPressesAreToldOnceAndOnlyWhileThePointerStays()
    {
        using var stage = new WidgetStage("""
            view Test
              panel Held size=100
                + LongPressEvent DurationThreshold=0.5
            """);
        var told = 0;
        stage.Get<LongPressEvent>("Held").OnLongPress.AddListener(() => told++);
        MoveTo(0f);
        InputDevices.Press(Key.MouseLeft);
        Steps(4);
        Assert.Equal(0, told);
        Steps(6);
        Assert.Equal(1, told);
        InputDevices.Release(Key.MouseLeft);
        Steps(1);

        InputDevices.Press(Key.MouseLeft);
        Steps(2);
        MoveTo(300f);
        Steps(8);
        InputDevices.Release(Key.MouseLeft);
        Steps(1);
        Assert.Equal(1, told);

        void MoveTo(float x)
        {
            InputDevices.MoveMouse(stage.Canvas.Camera!.WorldToScreen(new Vector2(x, 0f)));
            Steps(1);
        }

        void Steps(int count)
        {
            for (var i = 0; i < count; i++)
                stage.Step(0.1f);
        }
    }
}
