/*
 * Follows an endless coroutine through running frames, failing neighbours, deactivation and
 * destruction of its parent object. Count logs a number whenever it is resumed, and world.Step
 * returns what was logged during its frame.
 */
using Core.Coroutines;
using Engine.Coroutines;
using Engine.Tests.Scenes;
using Engine.Tests.Window;

namespace Engine.Tests.Coroutines;

public class VellumCoroutineManagerTests
{
    [Fact]
    public void CoroutinesAdvanceWithTheFramesUntilTheirObjectIsDestroyed()
    {
        using var world = new World();
        using var log = new CapturedLog();
        var parent = new SceneObject("Root");
        using var manager = new VellumCoroutineManager(parent.Transform, 4, 10, log);
        Assert.Equal("Vellum CoroutineManager", Assert.Single(parent.Transform.Children).SceneObject.Name);
        // The coroutine runs to its first yield at once, so 0 is logged before any frame.
        manager.RunCoroutine(Count(), onKill: () => world.Log.Add("killed"));
        Assert.Equal("0", world.TakeLog());
        Assert.Equal("1", world.Step(0.25f));
        Assert.Equal(0.25f, manager.LastDeltaTime);

        for (var i = 2; i < 4; i++)
        {
            // Fail passes its yield here and throws in the next Step. Count must still advance in
            // that frame, and each failure adds one line to the log.
            manager.RunCoroutine(Fail());
            Assert.Equal($"{i}", world.Step());
        }
        Assert.Equal(2, log.Lines.Count);

        parent.SetActive(false);
        Assert.Equal("", world.Step());
        parent.DestroyNow();
        Assert.Equal("killed", world.TakeLog());
        Assert.True(manager.IsPaused);

        IEnumerator<YieldData> Count()
        {
            for (var i = 0; ; i++)
            {
                world.Log.Add($"{i}");
                yield return default;
            }
        }
    }

    private static IEnumerator<YieldData> Fail()
    {
        yield return default;
        throw new InvalidOperationException();
    }
}
