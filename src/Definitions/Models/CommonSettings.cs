using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models;

/// <summary>Settings for matches that don't belong to a single character, weapon or arena.</summary>
[ProtoRecord]
public partial class CommonSettings
{
    /// <summary>Converts the HugeBackgroundOriginalSize of arenas to units. No effect on arenas without one.</summary>
    public float SpritePixelsPerUnit;

    /// <summary>The size of toys and objects in matches: with 0.0033, 303 units of a drawing are one unit of the arena.</summary>
    public double SkeltaScale;

    /// <summary>How many enemies follow a player, and for how long.</summary>
    public AggrSettings Aggr;

    /// <summary>The explosion of Black and BlackFly when they die.</summary>
    public ExplosionEffectSettings ExplosionEffect;

    /// <summary>For weapons with the Projectile Hammer.</summary>
    public HammerWeaponSettings HammerWeapon;

    /// <summary>What Icecream and Cop do to others when they die.</summary>
    public EnemyEffectSettings EnemyEffect;

    /// <summary>Where enemies appear, and where they wander without a target.</summary>
    public EnemyBehaviourSettings EnemyBehaviour;

    /// <summary>How many enemies may follow or attack one player, and when they do.</summary>
    [ProtoRecord]
    public partial class AggrSettings
    {
        /// <summary>
        /// The maximum number of enemies that follow a player because they are near: up to 6 units to the side, and about 3 above or below.
        /// </summary>
        [Range(0, 500)] public int MaxPassiveEnemies;

        /// <summary>
        /// The maximum number of further enemies that follow a player who is within PlayerAggressionRadius, has hit them, or is the target of a perk
        /// or a toy's effect.
        /// </summary>
        [Range(0, 500)] public int MaxAggressiveEnemies;

        /// <summary>The distance at which enemies also follow a player who already has the maximum of passive ones, in units.</summary>
        public float PlayerAggressionRadius;

        /// <summary>How long passive enemies still follow a player who is no longer near.</summary>
        public int LosePassiveTargetSeconds;

        /// <summary>How long aggressive enemies still follow a player who is no longer near.</summary>
        public int LoseAggressiveTargetSeconds;

        /// <summary>The number of additional passive enemies for a player who has delivered as many krobles as all others together.</summary>
        public float MaxPassiveEnemiesModifier;

        /// <summary>How long an enemy can't be sent to another player after a perk or a toy's effect has sent it to one.</summary>
        public int EnemyReaggrDelayMs;

        /// <summary>The status effects that make more enemies follow a player.</summary>
        public Dictionary<StatusEffectType, StatusEffectReaggrSettings> StatusEffectsReaggrSettings = [];
    }

    /// <summary>The additional enemies for a player while a status effect lasts.</summary>
    [ProtoRecord]
    public partial class StatusEffectReaggrSettings
    {
        /// <summary>Added to MaxPassiveEnemies.</summary>
        public int ExtraPassiveEnemies;

        /// <summary>Added to MaxAggressiveEnemies.</summary>
        public int ExtraAggressiveEnemies;
    }

    [ProtoRecord]
    public partial class ExplosionEffectSettings
    {
        public float Radius;
        public int Damage;
    }

    /// <summary>A hammer strikes a circle ahead of its owner.</summary>
    [ProtoRecord]
    public partial class HammerWeaponSettings
    {
        public float DistanceToCenter;

        /// <summary>Also the range of automatic aim.</summary>
        public float Radius;

        /// <summary>In ticks.</summary>
        public int StunDuration;
    }

    [ProtoRecord]
    public partial class EnemyEffectSettings
    {
        /// <summary>Icecream freezes players and other toys within it when it dies.</summary>
        public float FreezeRadius;

        /// <summary>In ticks.</summary>
        public int FreezeDuration;

        /// <summary>Cop turns players within it into bait when it dies: more enemies follow them.</summary>
        public float BaitRadius;

        /// <summary>In ticks.</summary>
        public int BaitDuration;
    }

    [ProtoRecord]
    public partial class EnemyBehaviourSettings
    {
        /// <summary>Whether each new wave makes enemies without a target wander around the nearest collector.</summary>
        public bool IsMigrationEnabled;

        /// <summary>
        /// How far enemies wander from where they have lost their target. Without IsMigrationEnabled, how far any enemy wanders at a time.
        /// </summary>
        public float RadiusNearSpawn;

        /// <summary>
        /// With IsMigrationEnabled, how far enemies wander from where they have appeared, or from the collector to which a new wave has sent them.
        /// </summary>
        public float RadiusNearCollector;

        /// <summary>The rectangle around a player in which wave enemies appear.</summary>
        public Vector2 EnemySpawnBorderSize;
    }
}
