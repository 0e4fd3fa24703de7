namespace Game.Common.Definitions.Models.Attributes;

/// <summary>The configurable values of weapons, characters, perks and enemies in a match.</summary>
public enum AttributeType
{
    WeaponDamage = 0,
    WeaponShootDelay = 1,
    WeaponShootScatter = 2,
    WeaponShootDistance = 3,
    WeaponAimDelay = 4,
    WeaponBurstDelay = 5,
    WeaponBurstCount = 6,
    WeaponDotDamage = 7,
    WeaponDotDelay = 8,
    WeaponDotDuration = 9,
    WeaponTrapId = 10,
    WeaponClipCells = 11,
    WeaponClipCellRecoveryDelay = 12,
    WeaponThrowOffVelocity = 13,
    WeaponThrowOffDecelerationVelocity = 14,
    WeaponCumulativeMultiplier = 15,
    WeaponAoeSize = 16,
    WeaponLifeSteal = 17,
    WeaponRageEnergyForActivation = 18,

    PlayerMaxHealth = 19,
    PlayerMovementSpeed = 20,
    PlayerKrobleSpeed = 21,
    PlayerKrobleCapacity = 22,
    PlayerOthersPerkDuration = 23,
    PlayerArmor = 24,

    PerkDuration = 25,
    PerkCooldown = 26,
    PerkRadius = 27,
    PerkDistance = 28,
    PerkReaggrRadius = 29,
    PerkSpawnMaxHealth = 30,
    PerkSpawnDamagePerHit = 31,
    PerkSpawnMaxSpeed = 32,
    PerkSpawnAttackRange = 33,
    PerkSpawnDelay = 34,
    PerkBoostId = 35,

    EnemySpeed = 36,
    EnemyAttackCooldown = 37,
    EnemyArmor = 38,
    EnemyDamage = 39,
}
