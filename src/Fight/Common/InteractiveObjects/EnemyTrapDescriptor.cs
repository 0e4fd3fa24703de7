/*
 * Holds the data of one enemy trap: place, size, damage, timing, owner and id. The long
 * constructor fills it once; the setters are private, so code outside the record can't change it
 * afterwards.
 */
using Game.Common.Definitions.Models.Enemies;

namespace Game.Common.Fight.InteractiveObjects.Descriptors;

/// <summary>An area that damages everything except players for a while. Its times are in ticks. Clients receive the whole descriptor.</summary>
[ProtoRecord]
public sealed partial record EnemyTrapDescriptor : IInteractiveObjectDescriptor, IImmutable
{
    public EnemyTrapDescriptor()
    {
    }

    public EnemyTrapDescriptor(
        Vector2 position, float aoeSize, int damagePerHit, int hitDelay, int lifetime, byte ownerId, ActorType ownerType, int trapId)
    {
        Position = position;
        AoeSize = aoeSize;
        // Derived from the diameter here, so the two agree: a size of 3 gives a radius of 1.5.
        AoeRadius = aoeSize * 0.5f;
        DamagePerHit = damagePerHit;
        HitDelay = hitDelay;
        Lifetime = lifetime;
        OwnerId = ownerId;
        OwnerType = ownerType;
        TrapId = trapId;
    }

    public Vector2 Position { get; private set; }

    /// <summary>The diameter of the area.</summary>
    public float AoeSize { get; private set; }

    public float AoeRadius { get; private set; }

    public int DamagePerHit { get; private set; }

    public int HitDelay { get; private set; }

    public int Lifetime { get; private set; }

    public byte OwnerId { get; private set; }

    public ActorType OwnerType { get; private set; }

    public int TrapId { get; private set; }

    /// <summary>
    /// Follows from the record's type, so it takes no constructor argument and has no stored value.
    /// </summary>
    public InteractiveObjectType Type => InteractiveObjectType.EnemyTrap;
}
