/*
 * Follows a small tree of objects in a second scene from creation to unloading. Searches find it
 * while it is active, skip it by default while it is inactive, and find nothing once its scene is
 * gone. The steps build on each other, so their order matters.
 */
namespace Engine.Tests.Scenes;

public class SceneTests
{
    [Fact]
    public void ActiveObjectsAreFoundInAllLoadedScenes()
    {
        using var world = new World();
        var other = SceneManager.Create("Other");
        var root = new SceneObject("Root", other);
        var child = new SceneObject("Child", other) { Tag = "Target" };
        child.Transform.SetParent(root.Transform);
        // Without isActive, this calls the overload that adds the probe to child itself, which is
        // why GetOrAddComponent returns it below.
        var probe = world.Add("a", child);
        Assert.Equal([probe], SceneManager.FindComponents<Probe>());
        Assert.Same(probe, root.GetComponentInChildren<Probe>());
        Assert.Same(probe, child.GetOrAddComponent<Probe>());
        Assert.Same(child, SceneManager.FindByTag("Target"));
        Assert.Equal(other, child.Scene);

        child.SetActive(false);
        Assert.Empty(SceneManager.FindComponents<Probe>());
        Assert.Null(root.GetComponentInChildren<Probe>());
        Assert.Null(SceneManager.FindByTag("Target"));
        Assert.Equal([probe], SceneManager.FindComponents<Probe>(includeInactive: true));
        Assert.Same(probe, probe.SceneObject.GetComponentInParent<Probe>());

        // A new scene doesn't become the active one.
        Assert.Equal(world.Scene, new SceneObject().Scene);

        // A rematch uses the name of the previous match, whose scene is still loaded.
        var again = SceneManager.Create("Other");
        SceneManager.Unload(other);
        Assert.False(other.IsLoaded || probe.IsAlive() || child.IsAlive());
        Assert.Null(child.GetComponent<Probe>());
        // Both scenes had the same name. Unload goes by the scene it is given, so the name now
        // leads to the remaining one.
        Assert.Equal(again, SceneManager.Find("Other"));
        SceneManager.Unload(again);
        Assert.Null(SceneManager.Find("Other"));
        Assert.Equal(world.Scene, SceneManager.ActiveScene);
    }
}
