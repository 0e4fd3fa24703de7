/*
 * Exercises components on a stage, the registry that announces objects to listeners, and the
 * search for sprites in an atlas. Widget, Injector and Listener write what happens to them into
 * lists of texts, so a test can compare the order of calls at once. The registry is static and
 * outlives a test, which is why the listeners are unsubscribed at the end.
 */
using Core.Client.Utilities;
using Core.Client.Vellum;
using Engine.Graphics;

namespace Screens.Tests;

public class ComponentTests
{
    [Fact]
    public void ComponentsHaveConsecutiveIdsAndLoseTheirObjectWhenDestroyed()
    {
        using var stage = new Stage();
        var first = stage.Root.AddComponent<Widget>();
        var second = stage.Root.AddComponent<Widget>();
        Assert.Equal(first.Id + 1, second.Id);
        Assert.NotEqual(0ul, first.Id);
        Assert.Same(stage.Root.Transform, first.Transform);

        first.DestroyNow();
        // A destroyed component returns null here instead of throwing.
        Assert.Null(first.Transform);
        Assert.Null(first.SceneObject);
    }

    [Fact]
    public void ComponentIsInjectedOnceBeforeVellumAwake()
    {
        var injector = new Injector();
        // The injector must listen before the first widget is added, as that widget is injected
        // right away.
        Registry.RegistrySubscribe(injector);
        using (var stage = new Stage())
        {
            stage.Root.AddComponent<Widget>();
            // Like a view, which injects its components before it is shown.
            stage.Root.SetActive(false);
            // This widget is injected by hand while its object is inactive. Activation must then
            // only wake it, so the story has one "injected" for it.
            injector.OnRegistryAdd(stage.Root.AddComponent<Widget>());
            stage.Root.SetActive(true);

            Assert.Equal(["injected", "awake", "injected", "awake"], injector.Story);
            Assert.Single(Registry.GetAllRegisteredObjects<ITankoQueueForInject>());
        }
        // Disposing the stage has also removed its components from the registry.
        Assert.Empty(Registry.GetAllRegisteredObjects<ITankoQueueForInject>());
        Registry.RegistryUnsubscribe(injector);
    }

    [Fact]
    public void RegistryNotifiesListenersOfExistingAndNewObjects()
    {
        var listener = new Listener();
        // Removing an unknown object has no effect.
        Registry.RegistryRemove("never");
        Registry.RegistryAdd("a");
        // Subscribing reports "a" at once. Neither the second subscription nor the second "b" is
        // reported again.
        Registry.RegistrySubscribe(listener);
        Registry.RegistrySubscribe(listener);
        Registry.RegistryAdd("b");
        Registry.RegistryAdd("b");
        // Objects are registered under the type argument, so a listener for strings doesn't hear
        // of this one.
        Registry.RegistryAdd<object>("c");
        Registry.RegistryRemove("a");
        Registry.RegistryUnsubscribe(listener);
        Registry.RegistryRemove("b");

        Assert.Equal(["+a", "+b", "-a"], listener.Heard);
    }

    [Fact]
    public void SpritesAreFoundIgnoringCaseAndMissingOnesListTheOthers()
    {
        var atlas = new SpriteAtlasAsset("Icons", [Named("Coin"), Named("Key")]);
        Assert.Equal("Coin", atlas.GetSprite("COIN").Name);
        Assert.True(atlas.IsSpriteExist("cOIN"));
        Assert.False(atlas.IsSpriteExist("Gem") || atlas.IsSpriteExist(null));
        Assert.Throws<InvalidOperationException>(() => atlas.GetSprite(""));

        // Drops earlier log lines, so that the comparison below sees only those of GetSpriteSafe.
        TestLog.Shared.Take();
        Assert.False(atlas.GetSpriteSafe("Gem", out _));
        Assert.Equal(
            ["Icons has no such sprite Sprite was not found: gem. List of available sprites is below:\nCoin\nKey"], TestLog.Shared.Take());

        static Sprite Named(string name) => new(name, Texture2D.White, new Rect(0f, 0f, 1f, 1f), default);
    }

    private sealed class Widget : TankoBaseWithInject
    {
        /// <summary>
        /// Null until the injector sets it. If VellumAwake ran before the injection, "awake" would
        /// be missing from the story.
        /// </summary>
        public List<string>? Story { get; set; }

        protected override void VellumAwake() => Story?.Add("awake");
    }

    private sealed class Injector : IRegistryListener<ITankoQueueForInject>
    {
        public List<string> Story { get; } = [];

        public void OnRegistryAdd(ITankoQueueForInject element)
        {
            Story.Add("injected");
            // Marks the widget as done, so that it isn't injected again when it wakes.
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
