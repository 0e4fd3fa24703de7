/*
 * Checks component life cycles on a Stage and the Registry that tells listeners about objects. The
 * Registry is static and outlives each test, so tests have to unsubscribe their listeners and take
 * out what they add. Injector plays the code that fills in a component, and both it and Widget
 * write to one list, which shows the order of injection and awakening.
 */
using Core.Client.Utilities;
using Core.Client.Vellum;
using Engine;

namespace Client.Tests.Screens;

public class ComponentTests
{
    [Fact]
    public void ComponentsAreNumberedAndForgetTheirObjectWhenTheyEnd()
    {
        using var stage = new Stage();
        var first = stage.Root.AddComponent<Widget>();
        var second = stage.Root.AddComponent<Widget>();
        Assert.Equal(first.Id + 1, second.Id);
        Assert.NotEqual(0ul, first.Id);
        Assert.Same(stage.Root.Transform, first.Transform);

        first.DestroyNow();
        Assert.Null(first.Transform);
        Assert.Null(first.SceneObject);
    }

    [Fact]
    public void AComponentIsInjectedOnceBeforeItsOwnHook()
    {
        var injector = new Injector();
        Registry.RegistrySubscribe(injector);
        // The stage has to end inside the test, because its end is what takes the first widget out
        // of the registry.
        using (var stage = new Stage())
        {
            stage.Root.AddComponent<Widget>();
            // As a view does with all that is in it, before it is shown.
            stage.Root.SetActive(false);
            // Injection by hand sets IsInjected while the widget still sleeps, so waking it must
            // not announce it a second time.
            injector.OnRegistryAdd(stage.Root.AddComponent<Widget>());
            stage.Root.SetActive(true);

            Assert.Equal(["injected", "awake", "injected", "awake"], injector.Story);
            // Two widgets exist, but the one injected by hand never entered the registry.
            Assert.Single(Registry.GetAllRegisteredObjects<ITankoQueueForInject>());
        }
        Assert.Empty(Registry.GetAllRegisteredObjects<ITankoQueueForInject>());
        Registry.RegistryUnsubscribe(injector);
    }

    [Fact]
    public void AListenerHearsOfAllThatIsThereAndComes()
    {
        var listener = new Listener();
        // Removing an unknown element must do nothing.
        Registry.RegistryRemove("never");
        Registry.RegistryAdd("a");
        Registry.RegistrySubscribe(listener);
        // A repeated subscription must not replay "a" again, nor double later events.
        Registry.RegistrySubscribe(listener);
        Registry.RegistryAdd("b");
        Registry.RegistryAdd("b");
        // Elements are filed under the type argument, so a string added as object is not heard by
        // a listener for strings.
        Registry.RegistryAdd<object>("c");
        Registry.RegistryRemove("a");
        Registry.RegistryUnsubscribe(listener);
        Registry.RegistryRemove("b");

        Assert.Equal(["+a", "+b", "-a"], listener.Heard);
    }

    private sealed class Widget : TankoBaseWithInject
    {
        public List<string>? Story { get; set; }

        /// <summary>
        /// Story stays null in a widget that no Injector has met, as in the first test.
        /// </summary>
        protected override void VellumAwake() => Story?.Add("awake");
    }

    private sealed class Injector : IRegistryListener<ITankoQueueForInject>
    {
        public List<string> Story { get; } = [];

        public void OnRegistryAdd(ITankoQueueForInject element)
        {
            Story.Add("injected");
            element.IsInjected = true;
            ((Widget)element).Story = Story;
        }

        public void OnRegistryRemove(ITankoQueueForInject element)
        {
        }
    }

    private sealed class Listener : IRegistryListener<string>
    {
        public List<string> Heard { get; } = [];

        public void OnRegistryAdd(string element) => Heard.Add("+" + element);

        public void OnRegistryRemove(string element) => Heard.Add("-" + element);
    }
}
