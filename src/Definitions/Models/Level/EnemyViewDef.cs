using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>How a kind of enemy looks and sounds, its body, and the timing of its animations.</summary>
[ProtoRecord]
public partial class EnemyViewDef : ICircleCollider, IPolygonCollider
{
    public int Id;

    /// <summary>The name of the skeletons, and of the special behavior if there is one.</summary>
    public string Name;

    public EnemyAnimations Animations;
    public float WalkReferenceSpeed = 1f;

    /// <summary>Before <see cref="Scale"/>.</summary>
    [Range(0, 5)] public float ColliderRadius { get; set; }

    [Range(0, 10)] public float Scale = 1f;

    /// <summary>The duration of the death animation in milliseconds. With 0, the enemy bursts instead.</summary>
    public int DeathDelay;

    [Range(-20, 20)] public Polygon Polygon { get; set; }

    /// <summary>The hit lands at this fraction of the attack animation.</summary>
    public float HitDelayRatio;

    public int AttackAnimationDurationMs;
    public int DamageAnimationDurationMs;

    /// <summary>
    /// The radius of the attack effect's picture, or its width for attacks in all directions. If above 0, the picture is scaled to the range of the
    /// attack.
    /// </summary>
    public float AoeEffectRadius;

    public string? AttackSound = "ZombieAttack";
    public string? DeathSound = "ZombieDeath";
    public string? WalkSound = "ZombieVoices";
    public string? AppearSound;
    public string[] SoundResourceId = ["sounds_zombies_simple"];

    /// <summary>The enemy does not act while it appears.</summary>
    public int AppearAnimationDurationMs;

    public bool HasAttackEffectSkelta;
    public bool HasAimEffectSkelta;
    public bool HasExtraDeathEffectSkelta;
    public string? EnemyVfxAttack;
    public float EnemyVfxAttackDelayMs;
    public HealthBarDef? HealthBar;

    /// <summary>Kills and damage are counted per tag.</summary>
    public string[] Tags = [];

    /// <summary>In ticks.</summary>
    public int SecondaryAttackAnimationDuration;

    public float BodyHeightForVfx = 1.3f;
    public string? MinimapWidget;

    [ProtoRecord]
    public partial class EnemyAnimations
    {
        public string Attack = "attack";
        public string Damage = "damage";
        public string Death = "death";
        public string Idle = "idle";
        public string SlowWalk = "slow_walk";
        public string Aggr = "agro";
        public List<string>? Walks;
        public string Aim = "aim";
    }

    [ProtoRecord]
    public partial class HealthBarDef
    {
        public Vector2 Offset;
        public Vector2 Scale;
    }
}
