/*
 * Describes hits and the entities that take them. A hit is a small readonly struct that is passed
 * to Impact as IImpactData; the receiver sees the kind in Type and has to cast to the matching
 * struct for the damage, the source's net id and the push. The two structs share nothing but the
 * interface, so code that handles one doesn't handle the other by itself.
 */
using Game.Common.Definitions.Models.Enemies;

namespace Game.Common.Fight;

public enum ImpactType
{
    None = 0,
    Damage = 1,
    PushAndDamage = 2,
}

/// <summary>The data of a hit.</summary>
public interface IImpactData
{
    ImpactType Type { get; }

    ActorType SourceType { get; }
}

/// <summary>An entity that can be hit.</summary>
public interface IUniversalImpactApi : IEntity
{
    ActorType ActorType { get; }

    Vector2 Position { get; }

    float Radius { get; }

    bool CanReceiveDamage { get; }

    void Impact(IImpactData data);
}

/// <summary>Tells which player gets the credit when a victim dies.</summary>
public interface IKillAssistance<out T>
{
    /// <summary>
    /// T is only returned, so an assistance for a more specific entity class also fits the
    /// KillAssistance properties below.
    /// </summary>
    T KillAssistReason { get; }

    /// <summary>Returns the net id of the credited player, or 255 if there is none.</summary>
    byte GetKillAssistNetId(byte victimNetId);
}

public readonly struct DamageImpactData(
    ActorType sourceType, int damage, IKillAssistance<IEntity>? killAssistance, byte sourceNetId, float lifeSteal) : IImpactData
{
    public ImpactType Type => ImpactType.Damage;

    public ActorType SourceType { get; } = sourceType;

    public byte SourceNetId { get; } = sourceNetId;

    public int Damage { get; } = damage;

    public float LifeSteal { get; } = lifeSteal;

    public IKillAssistance<IEntity>? KillAssistance { get; } = killAssistance;
}

public readonly struct PushAndDamageImpactData(
    ActorType sourceType,
    int damage,
    IKillAssistance<IEntity>? killAssistance,
    byte sourceNetId,
    float lifeSteal,
    Vector2 throwsDirection,
    float throwPower,
    float throwOffDecelerationVelocity) : IImpactData
{
    /// <summary>
    /// Repeats the damage values of DamageImpactData and adds the throw, so a change to the common
    /// values has to be made in both structs.
    /// </summary>
    public ImpactType Type => ImpactType.PushAndDamage;

    public ActorType SourceType { get; } = sourceType;

    public byte SourceNetId { get; } = sourceNetId;

    public int Damage { get; } = damage;

    public float LifeSteal { get; } = lifeSteal;

    public IKillAssistance<IEntity>? KillAssistance { get; } = killAssistance;

    public Vector2 ThrowsDirection { get; } = throwsDirection;

    public float ThrowPower { get; } = throwPower;

    public float ThrowOffDecelerationVelocity { get; } = throwOffDecelerationVelocity;
}
