using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models;

/// <summary>Settings for matches that don't belong to a single character, weapon or arena.</summary>
[ProtoRecord]
public partial class CommonSettings
{
    public float SpritePixelsPerUnit;
    public double SkeltaScale;
    public AggrSettings Aggr;
    public ExplosionEffectSettings ExplosionEffect;
    public HammerWeaponSettings HammerWeapon;
    public EnemyEffectSettings EnemyEffect;
    public EnemyBehaviourSettings EnemyBehaviour;

    /// <summary>How many enemies may follow or attack one player, and when they do.</summary>
    [ProtoRecord]
    public partial class AggrSettings
    {
        [Range(0, 500)] public int MaxPassiveEnemies;
        [Range(0, 500)] public int MaxAggressiveEnemies;
        public float PlayerAggressionRadius;
        public int LosePassiveTargetSeconds;
        public int LoseAggressiveTargetSeconds;

        /// <summary>The number of additional passive enemies for a player who has delivered as many krobles as all others together.</summary>
        public float MaxPassiveEnemiesModifier;

        public int EnemyReaggrDelayMs;
        public Dictionary<StatusEffectType, StatusEffectReaggrSettings> StatusEffectsReaggrSettings = [];
    }

    /// <summary>The additional enemies for a player while a status effect lasts.</summary>
    [ProtoRecord]
    public partial class StatusEffectReaggrSettings
    {
        public int ExtraPassiveEnemies;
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
        public float Radius;

        /// <summary>In ticks.</summary>
        public int StunDuration;
    }

    [ProtoRecord]
    public partial class EnemyEffectSettings
    {
        public float FreezeRadius;

        /// <summary>In ticks.</summary>
        public int FreezeDuration;

        public float BaitRadius;

        /// <summary>In ticks.</summary>
        public int BaitDuration;
    }

    [ProtoRecord]
    public partial class EnemyBehaviourSettings
    {
        /// <summary>Whether each new wave makes enemies without a target wander around the nearest collector.</summary>
        public bool IsMigrationEnabled;

        public float RadiusNearSpawn;
        public float RadiusNearCollector;

        /// <summary>The rectangle around a player in which wave enemies appear.</summary>
        public Vector2 EnemySpawnBorderSize;
    }
}
