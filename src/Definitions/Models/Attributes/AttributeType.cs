namespace Game.Common.Definitions.Models.Attributes;

/// <summary>The configurable values of weapons, characters, perks and enemies in a match. A tick is 100 ms.</summary>
public enum AttributeType
{
    /// <summary>The damage of each hit, or the health that the projectile SelfHeal restores.</summary>
    WeaponDamage = 0,

    /// <summary>The duration of each shot, in ticks. An attack also takes DelayBeforeShoot and DelayAfterShoot.</summary>
    WeaponShootDelay = 1,

    /// <summary>The angle in degrees within which shots deviate from the aim. DamageInSector and Flamethrower hit everything within it.</summary>
    WeaponShootScatter = 2,

    /// <summary>The range in units.</summary>
    WeaponShootDistance = 3,

    /// <summary>The ticks by which attacks that aim by themselves start later, if the weapon has HasDelayForAutoAim.</summary>
    WeaponAimDelay = 4,

    /// <summary>The pause between two shots of a burst, in ticks, in addition to WeaponShootDelay. With 0, all shots are fired together.</summary>
    WeaponBurstDelay = 5,

    /// <summary>The number of shots in each attack.</summary>
    WeaponBurstCount = 6,

    /// <summary>
    /// The damage that an enemy takes again and again after a hit, or in the puddle that the weapon leaves. For puddles, it must be equal to
    /// WeaponDamage.
    /// </summary>
    WeaponDotDamage = 7,

    /// <summary>The ticks from one WeaponDotDamage to the next. Must be at least 1.</summary>
    WeaponDotDelay = 8,

    /// <summary>How long an enemy takes WeaponDotDamage after a hit, or how long the puddle exists, in ticks.</summary>
    WeaponDotDuration = 9,

    /// <summary>The look of the puddle that the weapon leaves: an id from TrapDefs.</summary>
    WeaponTrapId = 10,

    /// <summary>The number of attacks until the weapon has to recover. With 0, it never has to.</summary>
    WeaponClipCells = 11,

    /// <summary>The ticks until one of the WeaponClipCells has recovered. They recover one after another, and not during attacks.</summary>
    WeaponClipCellRecoveryDelay = 12,

    /// <summary>The initial speed of an enemy that a hit pushes away, in units per second. With 0, hits don't push.</summary>
    WeaponThrowOffVelocity = 13,

    /// <summary>The share of its speed that a pushed enemy keeps in each tick. Must be below 1, or it never stops.</summary>
    WeaponThrowOffDecelerationVelocity = 14,

    /// <summary>What a CumulativeBullet gains over its whole range, as a multiple of WeaponDamage: with 2, it ends with three times the damage.</summary>
    WeaponCumulativeMultiplier = 15,

    /// <summary>The diameter of the area that an attack hits, or of the puddle that it leaves, in whole units.</summary>
    WeaponAoeSize = 16,

    /// <summary>The health that the player regains for defeating an enemy, in whole percent of their maximum.</summary>
    WeaponLifeSteal = 17,

    /// <summary>The energy that a rage weapon needs and uses up. Batteries contain it.</summary>
    WeaponRageEnergyForActivation = 18,

    PlayerMaxHealth = 19,

    /// <summary>In units per second.</summary>
    PlayerMovementSpeed = 20,

    /// <summary>How fast the player collects krobles from graves and delivers them: 1 is normal, 2 is twice as fast.</summary>
    PlayerKrobleSpeed = 21,

    /// <summary>The number of krobles that the player can carry.</summary>
    PlayerKrobleCapacity = 22,

    /// <summary>How well the player resists harmful effects: 1 is normal, and with 2 they last half as long.</summary>
    PlayerOthersPerkDuration = 23,

    /// <summary>The damage that the player takes is divided by this value.</summary>
    PlayerArmor = 24,

    /// <summary>How long the effects of the perk last, in ticks.</summary>
    PerkDuration = 25,

    /// <summary>The ticks until the perk can be used again.</summary>
    PerkCooldown = 26,

    /// <summary>The radius of the area in which the perk takes effect, in units.</summary>
    PerkRadius = 27,

    /// <summary>How far from the player the target point can be, in units. Only for perks with the AimingType InPointRelease.</summary>
    PerkDistance = 28,

    /// <summary>The distance within which enemies start to follow the players that the perk hits, in units.</summary>
    PerkReaggrRadius = 29,

    /// <summary>The health of a creature that the perk summons.</summary>
    PerkSpawnMaxHealth = 30,

    /// <summary>The damage of the summoned creature's explosion.</summary>
    PerkSpawnDamagePerHit = 31,

    /// <summary>The speed of the summoned creature, in units per second.</summary>
    PerkSpawnMaxSpeed = 32,

    /// <summary>The radius of the summoned creature's explosion, in units.</summary>
    PerkSpawnAttackRange = 33,

    /// <summary>The ticks until the bomb of a Teleporter explodes.</summary>
    PerkSpawnDelay = 34,

    /// <summary>The booster that a Barista gives to enemies: an id from AttributeBoosterDefs.</summary>
    PerkBoostId = 35,

    /// <summary>In units per second. Like all attributes of enemies, it starts with the value of the enemy and is changed by boosters.</summary>
    EnemySpeed = 36,

    /// <summary>The milliseconds between two attacks.</summary>
    EnemyAttackCooldown = 37,

    /// <summary>The damage that the enemy takes is divided by this value, which is 1 without boosters.</summary>
    EnemyArmor = 38,

    /// <summary>The damage of each hit.</summary>
    EnemyDamage = 39,
}
