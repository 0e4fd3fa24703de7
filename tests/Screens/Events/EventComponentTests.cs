/*
 * Checks components that publish a game event when their object is enabled or its button is
 * clicked. EventType names the event class, and EventParameter is passed to the event when it is
 * created. The tests subscribe to the events, trigger the components and compare what arrived in
 * _heard. The case without a bus is recorded when the assembly loads, because the bus is shared by
 * the tests and can't be assumed missing later.
 */
using System.Runtime.CompilerServices;
using Core.Client.Vellum.GameEventSystem;
using Core.Client.Vellum.UI.Components;
using Core.Rx;
using Engine.Ui;
using Screens.Events;

namespace Screens.Tests.Events;

public class EventComponentTests
{
    /// <summary>
    /// xUnit creates a new instance for each test, so the list starts out empty.
    /// </summary>
    private readonly List<IGameEvent> _heard = [];

    private static Exception? _errorWithoutBus;

    // Runs before the first test sets a bus.
    [ModuleInitializer]
    internal static void Install() => _errorWithoutBus = Record.Exception(static () => new Opened().Publish());

    [Fact]
    public void PublishingWithoutABusThrows() => Assert.IsType<InvalidOperationException>(_errorWithoutBus);

    [Fact]
    public void EventIsPublishedWheneverTheObjectIsEnabled()
    {
        using var stage = new Stage();
        using var owner = RxExtensions.CreateCompositeDisposable();
        // Immediate delivery lets the test check the list without running a queue.
        owner.Subscribe(typeof(Opened), _heard.Add, GameEventQueue.Immediately);
        owner.Subscribe(typeof(Chosen), _heard.Add, GameEventQueue.Immediately);
        owner.Subscribe(typeof(Named), _heard.Add, GameEventQueue.Immediately);
        // The components are added while the object is inactive, or they would be enabled before
        // they have an event type.
        stage.Root.SetActive(false);
        stage.Root.AddComponent<GameEventOnEnableNoParams>().EventType = nameof(Opened);
        // This event is given by its full name, the others by their short one. Both must be found.
        var chosen = stage.Root.AddComponent<GameEventOnEnableInt>();
        (chosen.EventType, chosen.EventParameter) = (typeof(Chosen).FullName!, 3);
        // Without a parameter, the event can't be created.
        stage.Root.AddComponent<GameEventOnEnableString>().EventType = nameof(Named);
        TestLog.Shared.Take();

        // The parameter changes after the first round, so the second must publish 5: it is read
        // each time the component is enabled.
        for (var i = 0; i < 2; i++)
        {
            stage.Root.SetActive(true);
            stage.Root.SetActive(false);
            chosen.EventParameter = 5;
        }

        // Opened has no equality by value, so _heard[0] stands for it, and the same instance must
        // arrive in both rounds. Chosen is a record and is compared by its number.
        Assert.Equal([_heard[0], new Chosen(3), _heard[0], new Chosen(5)], _heard);
        // The event without a parameter logs one error per round.
        Assert.Equal(2, TestLog.Shared.Take().Count(line => line.EndsWith("Unable to fire event!", StringComparison.Ordinal)));
    }

    [Fact]
    public void EventIsPublishedOnClicksWhileTheComponentIsEnabled()
    {
        using var stage = new Stage();
        using var owner = RxExtensions.CreateCompositeDisposable();
        owner.Subscribe(typeof(Opened), _heard.Add, GameEventQueue.Immediately);
        owner.Subscribe(typeof(Chosen), _heard.Add, GameEventQueue.Immediately);
        stage.Root.SetActive(false);
        var button = stage.Root.AddComponent<Button>();
        stage.Root.AddComponent<GameEventOnButtonClickNoParams>().EventType = nameof(Opened);
        var chosen = stage.Root.AddComponent<GameEventOnButtonClickInt>();
        (chosen.EventType, chosen.EventParameter) = (nameof(Chosen), 3);
        stage.Root.SetActive(true);

        button.Click.Invoke();
        chosen.EventParameter = 4;
        button.Click.Invoke();
        // Only this component is disabled, so the third click still publishes Opened: 2 + 2 + 1
        // events.
        chosen.Enabled = false;
        button.Click.Invoke();
        Assert.Equal([_heard[0], new Chosen(3), _heard[0], new Chosen(4), _heard[0]], _heard);
    }

    /// <summary>
    /// The lambda covers both the constructor and Type, so either may throw.
    /// </summary>
    [Theory]
    [InlineData("", "Game Event Type is not specified.")]
    [InlineData("Nothing", "Game Event Type is not valid: Nothing")]
    public void MissingAndUnknownEventTypesThrow(string name, string message) =>
        Assert.Equal(message, Assert.Throws<InvalidOperationException>(() => new GameEventType(name).Type).Message);

    public sealed class Opened : IGameEvent;

    public sealed record Chosen(int Number) : IGameEvent;

    public sealed record Named(string Name) : IGameEvent;
}
