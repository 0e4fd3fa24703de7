/*
 * Checks when routines resume within a frame, what ends them, and what a failed scene load leaves
 * behind. The routines are local iterators that mostly write to the same log as the probes, so
 * their place between the hooks can be read from one string. Frames are run by hand with a chosen
 * duration, which makes waits for seconds predictable.
 */
using Engine.Running;

namespace Engine.Tests.Scenes;

public class RoutineTests
{
    [Fact]
    public void RoutinesWaitForFramesTimesAndOperations()
    {
        using var world = new World();
        var owner = world.Add("a");
        SceneManager.Define("Other", () => world.Add("b"));
        world.TakeLog();
        owner.StartRoutine(Run());
        // StartRoutine runs the body up to its first yield before it returns.
        Assert.Equal("begin", world.TakeLog());
        // Wait.Frame resumes between Update and LateUpdate of the next frame.
        Assert.Equal("a.Start a.Update frame a.Late", world.Step());
        // The second Wait.Frame ends in this frame, and Wait.FrameEnd then resumes after
        // LateUpdate of the same frame.
        Assert.Equal("a.Update a.Late frame end", world.Step());
        Assert.Equal("a.Update a.Late", world.Step(0.1f));
        Assert.Equal("a.Update a.Late", world.Step(0.1f));
        // After two frames, 0.2 of the 0.25 seconds have passed. The third makes it 0.3, so the
        // routine resumes here.
        Assert.Equal("a.Update seconds a.Late", world.Step(0.1f));
        Assert.Equal("b.Awake b.Enable b.Start a.Update b.Update loaded True a.Late b.Late", world.Step());
        // Disposing the world unloads only its own scene, so this one has to be removed here.
        SceneManager.Unload(SceneManager.Find("Other")!);

        IEnumerator<Wait> Run()
        {
            world.Log.Add("begin");
            yield return Wait.Frame;
            world.Log.Add("frame");
            yield return Wait.Frame;
            yield return Wait.FrameEnd;
            world.Log.Add("frame end");
            yield return Wait.Seconds(0.25f);
            world.Log.Add("seconds");
            var load = SceneManager.Load("Other");
            yield return load;
            world.Log.Add($"loaded {load.Scene == SceneManager.Find("Other")}");
        }
    }

    [Theory]
    [InlineData("stop", "ended")]
    [InlineData("deactivate", "ended")]
    [InlineData("destroy", "ended")]
    [InlineData("disable", "step")]
    public void RoutinesEndWhenTheyAreStoppedOrTheirObjectBecomesInactive(string how, string expected)
    {
        using var world = new World();
        var owner = world.Add("a");
        var routine = owner.StartRoutine(Run());
        FrameLoop.Step(0.1f);
        // Drops the "step" lines of the start and of the first frame, so that only the effect of
        // the switch and one more frame remains.
        world.TakeLog();
        switch (how)
        {
            case "stop":
                routine.Stop();
                break;
            case "deactivate":
                owner.SceneObject.SetActive(false);
                break;
            case "destroy":
                owner.DestroyNow();
                break;
            case "disable":
                owner.Enabled = false;
                break;
        }
        FrameLoop.Step(0.1f);
        // Exactly one line may remain: a single "ended" without another step, or one more "step"
        // if the component is merely disabled.
        Assert.Equal([expected], world.Log.Where(line => !line.StartsWith("a.")));

        IEnumerator<Wait> Run()
        {
            try
            {
                while (true)
                {
                    world.Log.Add("step");
                    yield return Wait.Frame;
                }
            }
            finally
            {
                // The loop never ends by itself, so this line appears only if the iterator is
                // disposed.
                world.Log.Add("ended");
            }
        }
    }

    [Fact]
    public void RoutinesThatDeactivateTheirObjectEndAtOnce()
    {
        using var world = new World();
        var owner = world.Add("a");
        var steps = 0;
        var routine = owner.StartRoutine(Run());
        FrameLoop.Step(0.1f);
        Assert.Equal((1, true), (steps, routine.IsDone));

        IEnumerator<Wait> Run()
        {
            // The body runs on to its next yield, which makes steps 1. The frame that follows must
            // not resume it.
            owner.SceneObject.SetActive(false);
            while (true)
            {
                steps++;
                yield return Wait.Frame;
            }
        }
    }

    [Fact]
    public void FailedSceneLoadsAreLoggedAndLeaveNoScene()
    {
        using var log = new Window.CapturedLog();
        using var world = new World();
        SceneManager.Define("Broken", () =>
        {
            // The object is added before the exception, so there is a half-built scene to remove.
            // Its probe must not get Awake either, since the step below logs nothing.
            world.Add("a");
            throw new InvalidOperationException("on purpose");
        });
        var loads = new[] { SceneManager.Load("Broken"), SceneManager.Load("Unknown") };
        Assert.Equal("", world.Step());
        Assert.All(loads, load => Assert.True(load.IsDone && load.Scene is null));
        Assert.Equal(2, log.Lines.Count);
        Assert.Equal([world.Scene], SceneManager.Scenes.Where(scene => scene.Name is "Test" or "Broken"));
    }
}
