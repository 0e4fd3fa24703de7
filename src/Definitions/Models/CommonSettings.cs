using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models;

/// <summary>Match tuning that belongs to no single character, weapon or arena.</summary>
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

        /// <summary>Share of the players' summed aggression by which a player's passive allowance grows.</summary>
        public float MaxPassiveEnemiesModifier;

        public int EnemyReaggrDelayMs;
        public Dictionary<StatusEffectType, StatusEffectReaggrSettings> StatusEffectsReaggrSettings = [];
    }

    /// <summary>Extra enemies allowed on a player while a status effect lasts.</summary>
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

        /// <summary>Ticks.</summary>
        public int StunDuration;
    }

    [ProtoRecord]
    public partial class EnemyEffectSettings
    {
        public float FreezeRadius;

        /// <summary>Ticks.</summary>
        public int FreezeDuration;

        public float BaitRadius;

        /// <summary>Ticks.</summary>
        public int BaitDuration;
    }

    [ProtoRecord]
    public partial class EnemyBehaviourSettings
    {
        /// <summary>Enemies may leave the area they spawned in.</summary>
        public bool IsMigrationEnabled;

        public float RadiusNearSpawn;
        public float RadiusNearCollector;

        /// <summary>The rectangle around a player in which wave enemies appear.</summary>
        public Vector2 EnemySpawnBorderSize;
    }
}
