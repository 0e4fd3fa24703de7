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

    /// <summary>The clips of the enemy's figure.</summary>
    public EnemyAnimations Animations;

    /// <summary>Not used.</summary>
    public float WalkReferenceSpeed = 1f;

    /// <summary>Before <see cref="Scale"/>.</summary>
    [Range(0, 5)] public float ColliderRadius { get; set; }

    [Range(0, 10)] public float Scale = 1f;

    /// <summary>The duration of the death animation in milliseconds. With 0, the enemy bursts instead.</summary>
    public int DeathDelay;

    /// <summary>The outline that bullets hit, relative to the feet. At least three points. Scale doesn't change it.</summary>
    [Range(-20, 20)] public Polygon Polygon { get; set; }

    /// <summary>The hit lands at this fraction of the attack animation.</summary>
    public float HitDelayRatio;

    /// <summary>How long an attack lasts after its delay: at most as long as the cooldown. The enemy stands still meanwhile.</summary>
    public int AttackAnimationDurationMs;

    /// <summary>
    /// The duration of Fat's counter-attack. InstantDeathBomb explodes this long after it has started to swell, or never if DeathDelay is shorter.
    /// Not used for others.
    /// </summary>
    public int DamageAnimationDurationMs;

    /// <summary>
    /// The radius of the attack's picture, so that it can be scaled to the range of the attack. For an EnemyVfxAttack with SplashAttack, the width
    /// instead. With 0, the picture isn't scaled.
    /// </summary>
    public float AoeEffectRadius;

    /// <summary>The name of the sound after "Enemies/". Malvor also plays the one after "Enemies/Windup/" while it aims.</summary>
    public string? AttackSound = "ZombieAttack";

    /// <summary>The name of the sound after "Enemies/".</summary>
    public string? DeathSound = "ZombieDeath";

    /// <summary>The name of the sound after "Enemies/". It repeats from the end of the appearance until the death.</summary>
    public string? WalkSound = "ZombieVoices";

    /// <summary>The name of the sound after "Enemies/"; null for none.</summary>
    public string? AppearSound;

    /// <summary>The files with these sounds: "sounds_zombies_simple" is sounds/zombies/simple.txt.</summary>
    public string[] SoundResourceId = ["sounds_zombies_simple"];

    /// <summary>
    /// The enemy does not act while it appears. DeliveryZombie can't be hurt before the last 1466 ms, and needs more time than that.
    /// </summary>
    public int AppearAnimationDurationMs;

    /// <summary>Whether attacks have a figure of their own, such as enemies/malvor_attack.</summary>
    public bool HasAttackEffectSkelta;

    /// <summary>Whether a figure such as enemies/malvor_aim shows where the enemy aims. Only for Malvor.</summary>
    public bool HasAimEffectSkelta;

    /// <summary>Whether a second figure appears on the floor when the enemy dies. Fat would need enemies/fat_death for that.</summary>
    public bool HasExtraDeathEffectSkelta;

    /// <summary>"fxs_prefabs_battle_slam" is the effect "slam" in content/effects. Not shown if the attack or the aim has a figure.</summary>
    public string? EnemyVfxAttack;

    /// <summary>The time from the start of the attack delay until the effect begins.</summary>
    public float EnemyVfxAttackDelayMs;

    /// <summary>Without it, the enemy has no health bar.</summary>
    public HealthBarDef? HealthBar;

    /// <summary>Kills and damage are counted per tag.</summary>
    public string[] Tags = [];

    /// <summary>The ticks until Fat's counter-attack hits. Not used for others.</summary>
    public int SecondaryAttackAnimationDuration;

    /// <summary>The height of the effect above boosted enemies, in units.</summary>
    public float BodyHeightForVfx = 1.3f;

    /// <summary>Any text marks the enemy on the minimap.</summary>
    public string? MinimapWidget;

    [ProtoRecord]
    public partial class EnemyAnimations
    {
        public string Attack = "attack";
        public string Damage = "damage";
        public string Death = "death";
        public string Idle = "idle";

        /// <summary>Played while the enemy walks without a target.</summary>
        public string SlowWalk = "slow_walk";

        /// <summary>Played when the enemy has found a target.</summary>
        public string Aggr = "agro";

        /// <summary>Played while the enemy follows a target: one of these at random, or "walk" without a list.</summary>
        public List<string>? Walks;

        /// <summary>Played while Malvor aims. Not used for others.</summary>
        public string Aim = "aim";
    }

    [ProtoRecord]
    public partial class HealthBarDef
    {
        /// <summary>The position relative to the feet, in units.</summary>
        public Vector2 Offset;

        /// <summary>The factors for the width and height.</summary>
        public Vector2 Scale;
    }
}
