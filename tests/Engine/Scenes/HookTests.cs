using System.Numerics;

namespace Engine.Tests.Scenes;

public class HookTests
{
    private static readonly Dictionary<string, (Action<World> Act, string Expected)> Cases = new()
    {
        ["a component on an active object wakes within the call"] = (
            world => world.Add("a"),
            "a.Awake a.Enable | a.Start a.Update a.Late"),
        ["on an inactive object it sleeps until the first activation, and wakes only once"] = (
            world =>
            {
                var a = world.Add("a", isActive: false);
                world.Log.Add("-");
                a.SceneObject.SetActive(true);
                a.SceneObject.SetActive(false);
                a.SceneObject.SetActive(true);
            },
            "- a.Awake a.Enable a.Disable a.Enable | a.Start a.Update a.Late"),
        ["parents wake before their children"] = (
            world =>
            {
                var a = world.Add("a", isActive: false);
                world.Add("b", a.SceneObject);
                world.Add("c", a.SceneObject, isActive: false);
                a.SceneObject.SetActive(true);
            },
            "a.Awake a.Enable b.Awake b.Enable | a.Start b.Start a.Update b.Update a.Late b.Late"),
        ["a disabled component wakes but doesn't run"] = (
            world =>
            {
                var a = world.Add("a", isActive: false);
                a.Enabled = false;
                a.SceneObject.SetActive(true);
            },
            "a.Awake | "),
        ["what an update makes starts before it is seen, and updates in the next frame"] = (
            world => world.Add("a", scripts: ("Start", a => world.Add("b", scripts: ("Update", b => world.Add("c", b.SceneObject))))),
            "a.Awake a.Enable | a.Start b.Awake b.Enable b.Start a.Update b.Update c.Awake c.Enable c.Start a.Late b.Late c.Late"),
        ["a new parent that sleeps puts to sleep"] = (
            world =>
            {
                var a = world.Add("a", isActive: false);
                var b = world.Add("b");
                b.Transform.SetParent(a.Transform);
                b.Transform.SetParent(null);
            },
            "b.Awake b.Enable b.Disable b.Enable | b.Start b.Update b.Late"),
        ["destroying acts at the end of the frame, takes children along, and once"] = (
            world =>
            {
                var a = world.Add("a");
                world.Add("b", a.SceneObject);
                a.SceneObject.Destroy();
                a.SceneObject.Destroy();
            },
            "a.Awake a.Enable b.Awake b.Enable | a.Start b.Start a.Update b.Update a.Late b.Late "
            + "a.Disable b.Disable a.Destroy b.Destroy"),
        ["immediate destruction ends within the call"] = (
            world =>
            {
                var a = world.Add("a");
                a.SceneObject.DestroyNow();
                a.SceneObject.DestroyNow();
            },
            "a.Awake a.Enable a.Disable a.Destroy | "),
        ["what slept through its life has no last hook, what once woke has"] = (
            world =>
            {
                world.Add("a", isActive: false).SceneObject.DestroyNow();
                var b = world.Add("b");
                b.SceneObject.SetActive(false);
                b.SceneObject.DestroyNow();
            },
            "b.Awake b.Enable b.Disable b.Destroy | "),
        ["an object may end itself in its first hook"] = (
            world => world.Add("a", scripts: ("Awake", a => a.SceneObject.DestroyNow())),
            "a.Awake a.Destroy | "),
        ["a component can go alone"] = (
            world =>
            {
                var a = world.Add("a");
                world.Add("b", a.SceneObject);
                a.Destroy();
            },
            "a.Awake a.Enable b.Awake b.Enable | a.Start b.Start a.Update b.Update a.Late b.Late a.Disable a.Destroy"),
        ["the last hook is the last, whatever it switches, and nothing brings back what is gone"] = (
            world =>
            {
                var a = world.Add("a", scripts: ("Destroy", a => (a.Enabled, a.Enabled) = (false, true)));
                a.DestroyNow();
                var gone = a.SceneObject;
                gone.DestroyNow();
                var parent = new SceneObject();
                gone.Transform.SetParent(parent.Transform);
                Assert.Empty(parent.Transform.Children);
            },
            "a.Awake a.Enable a.Disable a.Destroy | "),
        ["what is put into a dying object dies with it"] = (
            world =>
            {
                var a = world.Add("a", scripts: ("Destroy", a => world.Add("c").Transform.SetParent(a.Transform)));
                a.SceneObject.DestroyNow();
            },
            "a.Awake a.Enable a.Disable a.Destroy c.Awake c.Enable c.Disable c.Destroy | "),
        ["one that fails stops nobody, itself included"] = (
            world =>
            {
                foreach (var hook in new[] { "Awake", "Start", "Update" })
                    world.Add(hook, scripts: (hook, _ => throw new InvalidOperationException("on purpose")));
            },
            "Awake.Awake Awake.Enable Start.Awake Start.Enable Update.Awake Update.Enable | Awake.Start Start.Start Update.Start "
            + "Awake.Update Start.Update Update.Update Awake.Late Start.Late Update.Late"),
        ["unloading ends everything within the call, and what dies can still be placed"] = (
            world =>
            {
                var a = world.Add("a");
                a.Transform.LocalPosition = new Vector3(3, 0, 0);
                world.Add("b", a.SceneObject, scripts: ("Destroy", b => world.Log.Add($"{b.Transform.Position.X}")));
                // The unloading is asked for while the scene already dies, and makes something new.
                world.Add("c", scripts: ("Destroy", _ => UnloadOnceMore()));
                a.SceneObject.Destroy();
                SceneManager.Unload(world.Scene);
                Assert.Empty(world.Scene.Roots);

                void UnloadOnceMore()
                {
                    SceneManager.Unload(world.Scene);
                    Assert.NotEqual(world.Scene, new SceneObject().Scene);
                }
            },
            "a.Awake a.Enable b.Awake b.Enable c.Awake c.Enable a.Disable b.Disable a.Destroy b.Destroy 3 c.Disable c.Destroy | "),
    };

    public static TheoryData<string> Names => [.. Cases.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void HooksComeInOrder(string name)
    {
        using var log = new Window.CapturedLog();
        using var world = new World();
        var (act, expected) = Cases[name];
        act(world);
        var actual = world.TakeLog() + " | " + world.Step();
        Assert.Equal(expected, actual);
        Assert.Equal(name.StartsWith("one that fails") ? 3 : 0, log.Lines.Count);
        if (log.Lines.Count == 0)
            return;
        // What fails in every frame is told once.
        world.Step();
        Assert.Equal(3, log.Lines.Count);
    }
}
