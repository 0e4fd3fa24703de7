/*
 * Runs scenarios from a table against a fresh World and compares the order of the component hooks
 * with an expected string. A scenario acts on the world through probes, which append "name.hook"
 * to the world's log. The test then takes the log, runs one frame and joins both parts with " | ".
 * What stands before the bar therefore happened within the scenario's own calls, and what stands
 * after it was caused by the frame.
 */
using System.Numerics;

namespace Engine.Tests.Scenes;

public class HookTests
{
    /// <summary>
    /// The key is both the test's name and the explanation of the rule. The strings are compared
    /// exactly, so a frame without hooks still leaves the bar and its trailing space, as in
    /// "a.Awake | ".
    /// </summary>
    private static readonly Dictionary<string, (Action<World> Act, string Expected)> Cases = new()
    {
        ["a component on an active object gets Awake within AddComponent"] = (
            world => world.Add("a"),
            "a.Awake a.Enable | a.Start a.Update a.Late"),
        ["on an inactive object, Awake is called once, when it is first activated"] = (
            world =>
            {
                var a = world.Add("a", isActive: false);
                // The dash marks the moment before activation. If Awake were called while the
                // probe is being added, it would appear to the left of it.
                world.Log.Add("-");
                a.SceneObject.SetActive(true);
                a.SceneObject.SetActive(false);
                a.SceneObject.SetActive(true);
            },
            "- a.Awake a.Enable a.Disable a.Enable | a.Start a.Update a.Late"),
        ["parents get Awake before their children"] = (
            world =>
            {
                var a = world.Add("a", isActive: false);
                world.Add("b", a.SceneObject);
                // c is inactive itself, so activating a doesn't wake it, and no hook of c is
                // expected.
                world.Add("c", a.SceneObject, isActive: false);
                a.SceneObject.SetActive(true);
            },
            "a.Awake a.Enable b.Awake b.Enable | a.Start b.Start a.Update b.Update a.Late b.Late"),
        ["a disabled component gets Awake, but no other hook"] = (
            world =>
            {
                var a = world.Add("a", isActive: false);
                // Awake depends on the object being active and not on Enabled, whereas the other
                // hooks need both.
                a.Enabled = false;
                a.SceneObject.SetActive(true);
            },
            "a.Awake | "),
        ["components added in an update are started before they are drawn, and updated from the next frame on"] = (
            world => world.Add("a", scripts: ("Start", a => world.Add("b", scripts: ("Update", b => world.Add("c", b.SceneObject))))),
            "a.Awake a.Enable | a.Start b.Awake b.Enable b.Start a.Update b.Update c.Awake c.Enable c.Start a.Late b.Late c.Late"),
        ["an inactive parent deactivates its new children"] = (
            world =>
            {
                var a = world.Add("a", isActive: false);
                var b = world.Add("b");
                // b was created without a parent and is already awake, so moving it below the
                // inactive a logs only Disable. Moving it out again logs Enable, without a second
                // Awake.
                b.Transform.SetParent(a.Transform);
                b.Transform.SetParent(null);
            },
            "b.Awake b.Enable b.Disable b.Enable | b.Start b.Update b.Late"),
        ["Destroy takes effect once, at the end of the frame, and includes the children"] = (
            world =>
            {
                var a = world.Add("a");
                world.Add("b", a.SceneObject);
                // This only schedules the destruction. The object still gets its whole first
                // frame, from Start to Late, and the second call must not add another Disable or
                // Destroy.
                a.SceneObject.Destroy();
                a.SceneObject.Destroy();
            },
            "a.Awake a.Enable b.Awake b.Enable | a.Start b.Start a.Update b.Update a.Late b.Late "
            + "a.Disable b.Disable a.Destroy b.Destroy"),
        ["DestroyNow takes effect within the call"] = (
            world =>
            {
                var a = world.Add("a");
                // Disable and Destroy are logged before the call returns, hence left of the bar.
                // The repeated call logs nothing.
                a.SceneObject.DestroyNow();
                a.SceneObject.DestroyNow();
            },
            "a.Awake a.Enable a.Disable a.Destroy | "),
        ["only components that have got Awake get OnDestroy"] = (
            world =>
            {
                world.Add("a", isActive: false).SceneObject.DestroyNow();
                var b = world.Add("b");
                // Disable is logged here already, so DestroyNow must add only Destroy. The object
                // of a was never active, so its destruction logs nothing at all.
                b.SceneObject.SetActive(false);
                b.SceneObject.DestroyNow();
            },
            "b.Awake b.Enable b.Disable b.Destroy | "),
        ["an object can destroy itself in Awake"] = (
            world => world.Add("a", scripts: ("Awake", a => a.SceneObject.DestroyNow())),
            "a.Awake a.Destroy | "),
        ["a component can be destroyed without its object"] = (
            world =>
            {
                var a = world.Add("a");
                world.Add("b", a.SceneObject);
                // This destroys the component and not its object, so b goes on without a Disable
                // or Destroy.
                a.Destroy();
            },
            "a.Awake a.Enable b.Awake b.Enable | a.Start b.Start a.Update b.Update a.Late b.Late a.Disable a.Destroy"),
        ["no hook is called after OnDestroy, and a destroyed object can't get a parent"] = (
            world =>
            {
                // Switching Enabled off and on would normally call OnDisable and OnEnable. Within
                // OnDestroy, neither may follow in the log.
                var a = world.Add("a", scripts: ("Destroy", a => (a.Enabled, a.Enabled) = (false, true)));
                a.DestroyNow();
                var gone = a.SceneObject;
                gone.DestroyNow();
                var parent = new SceneObject();
                // The call is expected to do nothing rather than throw, so the parent stays
                // without children.
                gone.Transform.SetParent(parent.Transform);
                Assert.Empty(parent.Transform.Children);
            },
            "a.Awake a.Enable a.Disable a.Destroy | "),
        ["an object that is moved into one being destroyed is destroyed with it"] = (
            world =>
            {
                // The script runs while a is being destroyed. c is created as an active root, so
                // it gets Awake and Enable first, and must then be destroyed by the same
                // DestroyNow after it has been moved.
                var a = world.Add("a", scripts: ("Destroy", a => world.Add("c").Transform.SetParent(a.Transform)));
                a.SceneObject.DestroyNow();
            },
            "a.Awake a.Enable a.Disable a.Destroy c.Awake c.Enable c.Disable c.Destroy | "),
        ["an exception in one hook doesn't prevent any other hook"] = (
            world =>
            {
                // Each probe throws in the hook it is named after. A probe logs a hook before it
                // runs the script, so the throwing hooks appear in the expected string too.
                foreach (var hook in new[] { "Awake", "Start", "Update" })
                    world.Add(hook, scripts: (hook, _ => throw new InvalidOperationException("on purpose")));
            },
            "Awake.Awake Awake.Enable Start.Awake Start.Enable Update.Awake Update.Enable | Awake.Start Start.Start Update.Start "
            + "Awake.Update Start.Update Update.Update Awake.Late Start.Late Update.Late"),
        ["unloading a scene destroys everything within the call, and positions stay known meanwhile"] = (
            world =>
            {
                var a = world.Add("a");
                a.Transform.LocalPosition = new Vector3(3, 0, 0);
                // b logs its world position after a.Destroy has been logged, and must still read
                // the 3 set above.
                world.Add("b", a.SceneObject, scripts: ("Destroy", b => world.Log.Add($"{b.Transform.Position.X}")));
                // The scene is unloaded again while it is being unloaded, and an object is created.
                world.Add("c", scripts: ("Destroy", _ => UnloadOnceMore()));
                // The destruction is still pending when the scene is unloaded. The frame
                // afterwards must not carry it out a second time, so nothing follows the bar.
                a.SceneObject.Destroy();
                SceneManager.Unload(world.Scene);
                Assert.Empty(world.Scene.Roots);

                void UnloadOnceMore()
                {
                    SceneManager.Unload(world.Scene);
                    // An object created at this moment has to go to another scene, because it
                    // would otherwise be added to the one that is being emptied.
                    Assert.NotEqual(world.Scene, new SceneObject().Scene);
                }
            },
            "a.Awake a.Enable b.Awake b.Enable c.Awake c.Enable a.Disable b.Disable a.Destroy b.Destroy 3 c.Disable c.Destroy | "),
    };

    /// <summary>
    /// Only the names are theory data. The delegates stay in the table, where the test looks them
    /// up by name.
    /// </summary>
    public static TheoryData<string> Names => [.. Cases.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void HooksAreCalledInTheExpectedOrder(string name)
    {
        // Declared before the world and so disposed after it, which means that messages logged
        // while the world is unloaded are still captured.
        using var log = new Window.CapturedLog();
        using var world = new World();
        var (act, expected) = Cases[name];
        act(world);
        // The operands are evaluated from left to right. TakeLog also clears the log, so Step
        // returns nothing but the hooks of the frame.
        var actual = world.TakeLog() + " | " + world.Step();
        Assert.Equal(expected, actual);
        // The prefix picks out the one case that throws on purpose, with one message for each of
        // its three probes. In the other cases, any logged message is a failure.
        Assert.Equal(name.StartsWith("an exception") ? 3 : 0, log.Lines.Count);
        if (log.Lines.Count == 0)
            return;
        // An exception that occurs in every frame is logged once.
        world.Step();
        Assert.Equal(3, log.Lines.Count);
    }
}
