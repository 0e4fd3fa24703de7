/*
 * Holds the client's replicas of graves, pickups, magnets, traps, walls and steal zones. The
 * server sends definition ids, and the client finds the definitions in BaseDataFacade: Grave and
 * StealZoneBase store a radius when their id changes, while Pickup and the traps look theirs up at
 * each read. Magnet and the steal zones are also receivers of krobles, which tell whether they can
 * receive and at which point.
 */
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Level;
using Game.Common.Definitions.Models.Loot;
using Game.Common.Fight.Actors;
using Game.Common.Fight.InteractiveObjects.Descriptors;

namespace Game.Client.Fight.Actors.InteractiveObjects;

[ClientSyncedEntity(EntityTypeCode.Grave)]
public sealed partial class Grave : Entity
{
    [Sync] public partial bool IsDead { get; set; }

    [Sync] public partial bool Enabled { get; set; } = true;

    [Sync] public partial Vector2 Position { get; set; }

    /// <summary>The number of krobles left in the grave.</summary>
    [Sync] public partial int ResourceAmount { get; set; }

    [Sync] public partial bool IsTransferring { get; set; }

    [Sync] public partial bool ForceDestroy { get; set; }

    /// <summary>Starts with an invalid id: 0 is a valid one, and setting it must count as a change.</summary>
    [Sync] public partial int GraveDefId { get; set; } = int.MinValue;

    /// <summary>
    /// Stays 0 until GraveDefId has been received.
    /// </summary>
    public float Radius { get; private set; }

    partial void OnGraveDefIdChanged(int value) => Radius = BaseDataFacade.Instance.InventoryModel.GraveDefs[value].Radius;
}

[ClientSyncedEntity(EntityTypeCode.Pickup)]
public sealed partial class Pickup : Actor, IPickup, IInteractiveObject
{
    [Sync] public partial int PickupDefId { get; set; }

    [Sync] public partial Vector2 Velocity { get; set; }

    [Sync] public partial Actor? PickedBy { get; set; }

    [Sync] public partial bool IsPulledByMagnet { get; set; }

    public PickupDef PickupDef => BaseDataFacade.Instance.PickupDefs[PickupDefId];
}

[ClientSyncedEntity(EntityTypeCode.Magnet)]
public sealed partial class Magnet : Actor, IInteractiveObject, IKroblesReceiver
{
    [Sync] public partial float Radius { get; set; }

    [Sync] public partial Player? OwnerPlayer { get; set; }

    public bool CanReceiveKrobles => !IsDead;
}

[ClientSyncedEntity(EntityTypeCode.Trap)]
public sealed partial class Trap : Actor, ITrap, IInteractiveObject
{
    [Sync] public partial int TrapDefId { get; set; }

    [Sync] public partial byte TriggeredByNetId { get; set; }

    [Sync] public partial Vector2 Scale { get; set; }

    public TrapDef TrapDef => BaseDataFacade.Instance.TrapDefs[TrapDefId];
}

[ClientSyncedEntity(EntityTypeCode.EnemyTrap)]
public sealed partial class EnemyTrap : Actor
{
    [Sync] public partial EnemyTrapDescriptor? Descriptor { get; set; }

    [Sync] public partial float AoeSize { get; set; }

    /// <summary>
    /// Null before the descriptor arrives and also when its TrapId is 0, which here means that
    /// there is no definition to look up.
    /// </summary>
    public TrapDef? TrapDef => Descriptor is { TrapId: not 0 } descriptor ? BaseDataFacade.Instance.TrapDefs[descriptor.TrapId] : null;
}

/// <summary>A wall in the client's own physics, so that the predicted player stops at it without waiting for the server.</summary>
[ClientSyncedEntity(EntityTypeCode.Wall)]
public sealed partial class Wall : WallCommon;

public abstract partial class StealZoneBase : Actor, IInteractiveObject, IKroblesReceiver
{
    [Sync] public partial bool IsStealing { get; set; }

    [Sync] public partial Player? OwnerPlayer { get; set; }

    [Sync] public partial int PerkDefId { get; set; }

    public float Radius { get; private set; }

    public abstract bool CanReceiveKrobles { get; }

    /// <summary>
    /// Code that holds an IKroblesReceiver gets this point, while code that holds the actor gets
    /// the actor's own Position. The two can differ.
    /// </summary>
    Vector2 IKroblesReceiver.Position => ReceivingPosition;

    protected abstract Vector2 ReceivingPosition { get; }

    /// <summary>
    /// Takes the base value from the perk's definition; no modifiers are applied here. Until the id
    /// arrives, Radius is 0.
    /// </summary>
    partial void OnPerkDefIdChanged(int value) =>
        Radius = BaseDataFacade.Instance.PerkDefs[value].AttributeBaseValues[AttributeType.PerkRadius];
}

[ClientSyncedEntity(EntityTypeCode.StealCloud)]
public sealed partial class StealCloud : StealZoneBase
{
    public override bool CanReceiveKrobles => !IsDead;

    /// <summary>
    /// Shifts the point by one radius along Y: a cloud at (10, 5) with radius 3 receives at (10,
    /// 8).
    /// </summary>
    protected override Vector2 ReceivingPosition => Position + new Vector2(0f, Radius);
}

[ClientSyncedEntity(EntityTypeCode.StealZone)]
public sealed partial class StealZone : StealZoneBase
{
    /// <summary>
    /// Depends on the owner's life and not on the zone's own IsDead. OwnerPlayer must have been
    /// received before this is read, because null throws.
    /// </summary>
    public override bool CanReceiveKrobles => !OwnerPlayer!.IsDead;

    /// <summary>
    /// Follows the owner, so krobles go to the player and not to the zone's own position.
    /// </summary>
    protected override Vector2 ReceivingPosition => OwnerPlayer!.Position;
}
