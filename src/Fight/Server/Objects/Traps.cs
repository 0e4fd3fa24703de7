/*
 * Implements two traps that work in different ways. Trap subscribes to a physics trigger made from
 * its scaled polygon, hurts players from that event, and is destroyed by the rule that watches its
 * timer. EnemyTrap has no trigger: its Step goes through the living targets at each hit cooldown.
 * It is also pooled, so its state is set up and undone in the two pool callbacks.
 */
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.PhysicSystem;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>A trap that damages players who stand in it, one at a time.</summary>
[ServerSyncedEntity(EntityTypeCode.Trap)]
public sealed partial class Trap : Actor, IManagedLifetime, IListener, IKillAssistance<Trap>, ITrap, IInteractiveObject
{
    /// <summary>
    /// Exists only between OnStart and OnFinish.
    /// </summary>
    private IPhysicTrigger<Player>? _playerTrigger;

    [Sync] public partial int TrapDefId { get; set; }

    /// <summary>The net id of the player who gets the credit for kills.</summary>
    [Sync] public partial byte TriggeredByNetId { get; set; }

    /// <summary>Scales the polygon of the definition to the size of the trap.</summary>
    [Sync] public partial Vector2 Scale { get; set; }

    [Tracked] public partial FightTickTimer TickTimer { get; set; }

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    public IPhysicTriggersFactory PhysicTriggersFactory { get; set; } = null!;

    /// <summary>The lifetime in ticks, 0 for an unlimited one.</summary>
    public int Lifetime { get; set; }

    public TrapDef TrapDef => BaseDataFacade.Instance.TrapDefs[TrapDefId];

    public Trap KillAssistReason => this;

    public byte GetKillAssistNetId(byte victimNetId) => TriggeredByNetId;

    public void OnStart()
    {
        var trapDef = TrapDef;
        // Each axis is scaled separately: a polygon 2 wide and 1 high with a size of (4, 3) gets a
        // scale of (2, 3). The bounding box needs a width and height above zero.
        Scale = trapDef.Size / trapDef.Polygon.GetBoundingBox().size;
        _playerTrigger = PhysicTriggersFactory.GetInPolygonTrigger<Player>(
            Position, new Polygon(Array.ConvertAll(trapDef.Polygon.Points, point => point * Scale)));
        // Subscribes before the start, so that no touch is missed.
        _playerTrigger.OnTriggered += Hurt;
        _playerTrigger.Start();
        // For 0, the timer isn't started, which is how an unlimited trap stays.
        if (Lifetime > 0)
            TickTimer.Start(Lifetime);
    }

    public void OnFinish()
    {
        _playerTrigger?.Dispose();
        _playerTrigger = null;
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(trap => trap.TickTimer.IsFinished).BindToValue(isFinished =>
        {
            if (isFinished)
                this.DestroySelf();
        });
    }

    // The first touch only starts the delay, so a player can run across a new trap.
    private void Hurt(Player player)
    {
        // The timer's name contains no player, so all players in this trap share one delay. Damage
        // below 1 fails first and doesn't even start it. The amount is negated because a positive
        // health impact would heal.
        if (TrapDef.DamagePerRound >= 1 && NamedTimers.Delay("TrapDelay", TrapDef.UseDelayMs))
            player.ImpactHealth(-TrapDef.DamagePerRound, this);
    }
}

/// <summary>A trap that damages everything in its circle except players.</summary>
[ServerSyncedEntity(EntityTypeCode.EnemyTrap)]
public sealed partial class EnemyTrap : Actor, ISteppable, IInteractiveObject, IPoolable<EnemyTrap>
{
    /// <summary>
    /// Step and OnReturningToPool have to use the same names, or a reused trap would continue old
    /// timers.
    /// </summary>
    private const string DeathTimerName = "Death";
    private const string HurtTimerName = "Hurt";

    [Sync] public partial EnemyTrapDescriptor? Descriptor { get; set; }

    /// <summary>The diameter of the circle.</summary>
    [Sync] public partial float AoeSize { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    public ModelPool<EnemyTrap>? Pool { get; set; }

    /// <summary>
    /// The descriptor has to be assigned before this call, which copies the size and position from
    /// it.
    /// </summary>
    public void OnReturningToGame()
    {
        AoeSize = Descriptor!.AoeSize;
        Position = Descriptor.Position;
        IsDead = false;
    }

    public void OnReturningToPool()
    {
        // Makes Step return at once while the trap is in the pool.
        IsDead = true;
        NamedTickTimers.Reset(DeathTimerName);
        NamedTickTimers.Reset(HurtTimerName);
    }

    public void Step()
    {
        if (IsDead)
            return;
        // Checked before the hit, so that a trap doesn't hurt anyone in the step in which it
        // expires.
        if (NamedTickTimers.Delay(DeathTimerName, Descriptor!.Lifetime))
            this.ReturnToPoolOrDestroy();
        else if (NamedTickTimers.Cooldown(HurtTimerName, Descriptor.HitDelay))
            Hurt(Descriptor);
    }

    private void Hurt(EnemyTrapDescriptor descriptor)
    {
        IImpactData impact = new DamageImpactData(descriptor.OwnerType, descriptor.DamagePerHit, null, descriptor.OwnerId, 0f);
        foreach (var target in this.Living<IUniversalImpactApi>())
        {
            // Measures to the edge of the target, not its centre: with an area radius of 2 and a
            // target radius of 0.5, a distance of 2.4 gives 1.9 and hits, while 2.5 gives 2 and
            // misses.
            if (target.IsTargetOfPlayers() && Vector2.Distance(target.Position, descriptor.Position) - target.Radius < descriptor.AoeRadius)
                target.Impact(impact);
        }
    }
}
