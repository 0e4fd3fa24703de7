/*
 * Represents a pickup whose movement is driven by its touch trigger: a change of Velocity is
 * passed to the trigger, and Step copies the trigger's position back. OnStart creates the trigger,
 * returning to the pool stops it, returning to the game restarts it, and OnFinish disposes it. A
 * touch by a player goes to PickupManager, which decides what happens.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Loot;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.PhysicSystem;
using Game.Server.Fight.MatchLogic.Pickups;
using Game.Server.Fight.PhysicSystem;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>An object that players can pick up. Pickups are pooled by type.</summary>
[ServerSyncedEntity(EntityTypeCode.Pickup)]
public sealed partial class Pickup : Actor, IPoolable<Pickup>, IManagedLifetime, ISteppable, IPickup, IInteractiveObject
{
    private const float BodyRadius = 1f;
    private const string DeathTimer = "death";

    private IPhysicTrigger<Player>? _touchTrigger;

    [Sync] public partial int PickupDefId { get; set; }

    [Sync] public partial Vector2 Velocity { get; set; }

    [Sync] public partial Player? PickedBy { get; set; }

    /// <summary>Whether a magnet or a steal cloud is pulling the pickup. Players can't take it meanwhile.</summary>
    [Sync] public partial bool IsPulledByMagnet { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    /// <summary>
    /// Must be set before OnStart, which creates the trigger with it.
    /// </summary>
    public IPhysicTriggersFactory PhysicTriggersFactory { get; set; } = null!;

    public IPickupManager PickupManager { get; set; } = null!;

    public ModelPool<Pickup>? Pool { get; set; }

    /// <summary>
    /// Looked up by PickupDefId at each access, so resource type, amount and lifetime follow a
    /// changed id.
    /// </summary>
    public PickupDef PickupDef => BaseDataFacade.Instance.PickupDefs[PickupDefId];

    public ArenaResourceType ResourceType => PickupDef.ResourceType;

    public float ResourceAmount => PickupDef.Value;

    public void OnStart()
    {
        _touchTrigger = PhysicTriggersFactory.GetInCircleTrigger<Player>(Position, BodyRadius);
        _touchTrigger.OnTriggered += OnPlayerTouch;
        _touchTrigger.Start();
    }

    public void OnFinish()
    {
        _touchTrigger?.Dispose();
        _touchTrigger = null;
    }

    /// <summary>
    /// Position must already hold the new place, because the trigger is moved there. Resetting
    /// Velocity also stops the trigger through OnVelocityChanged.
    /// </summary>
    public void OnReturningToGame()
    {
        Velocity = Vector2.zero;
        if (_touchTrigger is { } trigger)
        {
            trigger.Start();
            trigger.Position = Position;
        }
        PickedBy = null;
        IsPulledByMagnet = false;
        IsDead = false;
        Enabled = true;
    }

    public void OnReturningToPool()
    {
        // Rises with each return, so successive uses of this instance have different numbers.
        Incarnation++;
        Enabled = false;
        IsDead = true;
        // Without the reset, the next use would inherit the time already elapsed.
        NamedTickTimers.Reset(DeathTimer);
        if (_touchTrigger is not { } trigger)
            return;
        trigger.Stop();
        trigger.Position = PelmarWorldAdapter.ParkingPlace;
    }

    public void Step()
    {
        if (IsDead)
            return;
        Position = _touchTrigger!.Position;
        // A Lifetime below 1 skips the timer, so a pickup with 0 doesn't expire.
        if (PickupDef.Lifetime >= 1 && NamedTickTimers.Delay(DeathTimer, PickupDef.Lifetime))
            Die();
    }

    protected override void OnDie() => this.ReturnToPoolOrDestroy();

    partial void OnVelocityChanged(Vector2 value)
    {
        // Velocity can be set before OnStart, when there is no trigger yet.
        if (_touchTrigger is { } trigger)
            trigger.Velocity = value;
    }

    public void OnPlayerTouch(Player player) => PickupManager.HandleInteraction(player, this);
}
