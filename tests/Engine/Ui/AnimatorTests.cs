/*
 * Tests the animation of components, both by clips written as text in view files and by the
 * built-in Entrance. The clip tests load such a text, then either step the frames by hand and
 * compare values at known times, or let the library check it and compare the error. The entrance
 * test switches an object on and off in mid-motion and expects its first state back.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Ui;

public class AnimatorTests
{
    [Fact]
    public void ClipsAnimateComponentsAndTransitionsConnectThem()
    {
        using var stage = new CanvasStage();
        var view = stage.Show("""
            clip Idle length=1 loop=true
              track Window Transform.LocalScale.X="0:1 1:1"
            clip Appear length=0.4
              track Window Transform.LocalScale.X="0:0 0.4:2" Image.Color.A="0:0 0.2:1"
              event at=0.2 call=AnimationEnd
            animator Steps clips=Idle,Appear
              go Appear when=IsOpened
              go Idle from=Appear
            view A animator=Steps
              image Window
            """, "A");
        // The clip's event finds its method by name among the components of the animated object,
        // so the listener must sit beside the Animator.
        var listener = view.AddComponent<Listener>();
        var animator = view.GetComponent<Animator>()!;
        var window = view.Transform.Find("Window")!;
        Assert.Equal(("Idle", 1f), (animator.State, window.LocalScale.X));

        animator.SetTrigger("IsOpened");
        stage.Step(0.1f);
        stage.Step(0.1f);
        // The scale is 2 × 0.1 / 0.4 = 0.5 at 0.1 seconds. Of the two steps, the first therefore
        // only enters Appear, and the second advances it.
        Assert.Equal(0.5f, window.LocalScale.X, 0.001f);
        Assert.Equal(0, listener.Ends);
        // The clip is now at 0.25 seconds. It has passed the event and the last key of the alpha,
        // both at 0.2, and the alpha keeps its value of 1.
        stage.Step(0.15f);
        Assert.Equal((1, 1f), (listener.Ends, window.SceneObject.GetComponent<Image>()!.Color.A));
        // This reaches the end at 0.4 seconds, where the transition without a condition leads back
        // to Idle.
        stage.Step(0.15f);
        Assert.Equal("Idle", animator.State);
    }

    [Theory]
    [InlineData("clip A length=1\n  track X Width=\"0:1\"", "2: Width is no property of a component")]
    [InlineData("clip A length=1\n  track X Image.Width=fast", "fast")]
    [InlineData("clip A length=1\nanimator S clips=A\n  go B", "3: Transitions are written as")]
    [InlineData("clip A length=1\nanimator S clips=A\n  go A from=B", "3: There is no clip B")]
    [InlineData("clip A length=1\n  track Nowhere Transform.LocalScale.X=\"0:1\"", "2: Part can't animate Transform.LocalScale.X of \"Nowhere\"")]
    [InlineData("clip A length=1\n  event at=0 call=Nothing", "2: No component of Part has a method Nothing")]
    public void ErrorsInClipsNameTheirLine(string text, string expected)
    {
        var library = new Views.ViewLibrary();
        // The missing parts are appended after the text, so the line numbers in the expected
        // messages stay those of the text. The node Part gives tracks and events an object to be
        // checked against.
        library.Add("bad.view", text + (text.Contains("animator") ? "" : "\nanimator S clips=A") + "\nview V\n  node Part animator=S");
        Assert.Contains(expected, Assert.Single(library.Check()).Message);
    }

    private sealed class Listener : Component
    {
        public int Ends { get; private set; }

        /// <summary>
        /// Called through call=AnimationEnd in the clip above, so the two names must match.
        /// </summary>
        public void AnimationEnd() => Ends++;
    }

    /// <summary>For example, a window that is closed during its entrance has its normal size when it is opened again.</summary>
    [Theory]
    [InlineData(EntranceKind.Window)]
    [InlineData(EntranceKind.Pop)]
    [InlineData(EntranceKind.Rise)]
    public void InterruptedEntrancesRestoreTheirObject(EntranceKind motion)
    {
        using var stage = new CanvasStage();
        var image = stage.Add<Image>(0, 0, 50, 50);
        var position = image.Transform.Position;
        image.SceneObject.SetActive(false);
        image.SceneObject.AddComponent<Entrance>().Motion = motion;
        // An entrance that took the interrupted scale or position for the normal one would drift
        // further away with each round.
        for (var i = 0; i < 3; i++)
        {
            image.SceneObject.SetActive(true);
            stage.Step(0.04f);
            image.SceneObject.SetActive(false);
        }
        image.SceneObject.SetActive(true);
        // Ten steps make half a second, in which the last entrance can finish.
        for (var i = 0; i < 10; i++)
            stage.Step(0.05f);
        Assert.Equal((Vector3.One, position), (image.Transform.LocalScale, image.Transform.Position));
        // Without a CanvasGroup nothing can have faded, so a missing one counts as opaque.
        Assert.Equal(1f, image.SceneObject.GetComponent<CanvasGroup>()?.Opacity ?? 1f);
    }
}
