namespace Game.Common.Fight.PvpCore;

/// <summary>One side of a match: its container, domain, dispatcher and frame loop.</summary>
public sealed class ZariDoro
{
    /// <param name="syncedTypes">The entity types whose creation and destruction the two sides replicate.</param>
    /// <param name="rndSeed">The random seed, which makes the match repeatable.</param>
    public ZariDoro(NetPlayerManager netPlayerManager, IEnumerable<Type>? syncedTypes = null, long? rndSeed = null)
    {
        Container = new Container(syncedTypes);
        LoopProvider = new LoopProvider();
        Dispatcher = new Dispatcher(Container, LoopProvider);
        Domain = rndSeed is { } seed
            ? new Domain(Container, Dispatcher, netPlayerManager) { RndSeed = seed }
            : new Domain(Container, Dispatcher, netPlayerManager);
        GameNodeMemoryAllocationPool = new GameNodeMemoryAllocationPool();
        GameNodeFactory = new ZaridoroGameNodeFactory(GameNodeMemoryAllocationPool, Domain, Container);

        Container.AddResolver(_ => this);
        Container.AddResolver(_ => Container);
        Container.AddResolver(_ => Dispatcher);
        Container.AddResolver(_ => Domain);
        Container.AddResolver(_ => LoopProvider);
        Container.AddResolver(_ => GameNodeMemoryAllocationPool);
        Container.AddResolver(_ => GameNodeFactory);
        Container.AddCtor<Entity>(static type => Activator.CreateInstance(type)!);
        Container.AddResolver(CreateRnd);
    }

    public Container Container { get; }

    public Dispatcher Dispatcher { get; }

    public Domain Domain { get; }

    public LoopProvider LoopProvider { get; }

    public IGameNodeMemoryAllocationPool GameNodeMemoryAllocationPool { get; }

    public IGameNodeFactory GameNodeFactory { get; }

    // Each entity has its own random generator, so that one more call in one of them doesn't change the results of the others.
    private Rnd CreateRnd(object? requester) =>
        new(requester is IEntity entity ? unchecked(entity.Node.Id + (int)Domain.RndSeed) : 0);
}
