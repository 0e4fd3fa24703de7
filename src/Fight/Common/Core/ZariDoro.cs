namespace Game.Common.Fight.PvpCore;

/// <summary>The core of one match on one side: container, registry, frame pump and the rest that everything else is made from.</summary>
public sealed class ZariDoro
{
    /// <param name="netPlayerManager">The participants.</param>
    /// <param name="syncedTypes">The types whose life the other side follows; a client core has none.</param>
    /// <param name="rndSeed">Makes the match repeatable.</param>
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

    // Each entity draws from a source of its own, so that one more draw here shifts nothing elsewhere.
    private Rnd CreateRnd(object? requester) =>
        new(requester is IEntity entity ? unchecked(entity.Node.Id + (int)Domain.RndSeed) : 0);
}
