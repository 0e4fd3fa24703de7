/*
 * Checks the life of entities in a container: the order of their lifetime events, the injection of
 * singletons, id assignment and the errors for unknown types. Each test builds its own MatchCore,
 * so ids and singletons start afresh and nothing carries over between tests. The small entities at
 * the top are the subjects: Customer logs its start and finish hooks in Steps, and its tracked
 * properties, like that of Waiting, are filled by the container and not by the tests.
 */
using Entities.Tests.Rules;
using Game.Common.Entities;
using Sample;

namespace Entities.Tests.Lifetime;

public partial class Service : Entity, ISingleton;

public partial class LazyService : Entity, ILazySingleton;

public partial class Customer : Entity, IManagedLifetime
{
    /// <summary>
    /// The count at an event shows which hooks ran before it: 0 before OnStart, 1 after it, 2 once
    /// OnFinish has run too.
    /// </summary>
    public List<string> Steps { get; } = [];

    [Tracked] public partial Service? Service { get; set; }

    [Tracked] public partial LazyService? LazyService { get; set; }

    public void OnStart() => Steps.Add("start");

    public void OnFinish() => Steps.Add("finish");
}

public partial class Waiting : Entity
{
    [Tracked] public partial Service? Service { get; set; }
}

public class ContainerTests
{
    [Fact]
    public void OwnEntitiesRaiseAllLifetimeEventsAndReplicasOnlySome()
    {
        var core = new MatchCore(0, typeof(Customer));
        var steps = new List<string>();
        // The listener must be active before the customer is created, since the first events are
        // raised during creation.
        core.Container.Activate(new Listener((_, context) =>
        {
            // Subscribes to each value of the enum, so the expected lists also prove which events
            // are not raised.
            foreach (var step in Enum.GetValues<LifetimeEventType>())
                context.For<Customer>().When(step).Do(customer => steps.Add($"{step} {customer.Steps.Count}"));
        }));

        var lifetimeEvents = core.Sent(() => core.Container.Create<Customer>().DestroySelf());
        Assert.Equal(["Activating 0", "Initializing 0", "Created 0", "OnStarted 1", "OnDestroyed 2"], steps);
        // Index 3 is the text in the second pair of brackets: "a[b]c[d]" splits into a, b, c, d.
        Assert.Equal(["Activate", "Create", "Destroy"], lifetimeEvents.Select(sent => sent.Split('[', ']')[3]));

        steps.Clear();
        // The creator is User while the server is current, which makes this a replica: its hooks
        // don't run, so the count stays 0, and Created and OnStarted are missing. The second
        // DestroySelf adds no event.
        var replica = (Customer)core.Container.Create(typeof(Customer), null, core.User, 50);
        replica.DestroySelf();
        replica.DestroySelf();
        Assert.Equal(["Activating 0", "Initializing 0", "OnDestroyed 0"], steps);
    }

    [Fact]
    public void EntityDestroyedOnCreationIsNotStarted()
    {
        var core = new MatchCore();
        core.Container.Activate(new Listener((_, context) =>
        {
            // Created precedes OnStarted, so destroying here skips OnStart, but OnFinish still
            // runs.
            context.For<Customer>().When(LifetimeEventType.Created).Do(customer => customer.DestroySelf());
            context.For<Service>().When(LifetimeEventType.OnStarted).Do(service => service.DestroySelf());
        }));

        Assert.Equal(["finish"], core.Container.Create<Customer>().Steps);

        // Waiting exists before the service, so a service destroyed in its own OnStarted must not
        // stay injected in it.
        var waiting = core.Container.Create<Waiting>();
        core.Container.Create<Service>();
        Assert.Null(waiting.Service);
    }

    [Fact]
    public void SingletonsAreInjectedOnceTheyExistAndLazyOnesAreCreated()
    {
        var core = new MatchCore();
        var (first, second) = (core.Container.Create<Customer>(), core.Container.Create<Customer>());
        Assert.Null(first.Service);
        Assert.NotNull(first.LazyService);
        Assert.Same(first.LazyService, second.LazyService);

        var service = core.Container.Create<Service>();
        Assert.Same(service, first.Service);
        Assert.Throws<InvalidOperationException>(() => core.Container.Create<Service>());
        service.DestroySelf();
        Assert.Null(first.Service);
        // The left argument is evaluated first, so the new service exists before second.Service is
        // read.
        Assert.Same(core.Container.Create<Service>(), second.Service);
    }

    [Fact]
    public void ServerSingletonReplacesTheClientsOwn()
    {
        var core = new MatchCore(1);
        var service = core.Container.Create<Service>();
        var customer = core.Container.Create<Customer>();

        // The current player is 1 here, so an instance created by Server takes precedence: the
        // local one is destroyed and the customer is given the new one.
        var authoritative = core.Container.Create(typeof(Service), null, core.Server, 3);

        Assert.Same(authoritative, customer.Service);
        Assert.Equal(NodeState.Destroyed, service.Node.State);
    }

    [Fact]
    public void NewIdsContinueFromTheLastAssignedOne()
    {
        var core = new MatchCore();
        // Numbering goes on from the last id, not the highest: after 10 comes 11, but after an
        // explicit 5 comes 6.
        int[] ids = [Next(), Next(), Next(10), Next(), Next(5), Next()];
        Assert.Equal([1, 2, 10, 11, 5, 6], ids);
        // User has a separate count, so its first id is 1 although a Sheep already has that id.
        Assert.Equal(1, ((IEntity)core.Container.Create(typeof(Clock), null, core.User)).Node.Id);
        Assert.Contains("already exist", Assert.Throws<InvalidOperationException>(() => Next(10)).Message, StringComparison.Ordinal);

        int Next(int? id = null) => ((IEntity)core.Container.Create(typeof(Sheep), null, null, id)).Node.Id;
    }

    [Fact]
    public void MissingServicesAndConstructorsAreNamedInTheException()
    {
        // String has neither a resolver nor a constructor, as MatchCore registers a constructor
        // for Entity only.
        var core = new MatchCore();
        Assert.StartsWith(
            "Key:System.String doesn't exists in ",
            Assert.Throws<ArgumentException>(() => core.Container.GetSingleton<string>()).Message, StringComparison.Ordinal);
        Assert.Equal(
            "Constructor for type:String not found",
            Assert.Throws<InvalidOperationException>(() => core.Container.Create<string>()).Message);
    }

    private sealed class Sheep : Entity;
}
