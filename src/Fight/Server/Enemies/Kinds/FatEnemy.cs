/*
 * Adds a counter-attack to the ordinary enemy. OnStart subscribes to the hit event of the state
 * controller, and OnHit then starts the second weapon if neither weapon is busy. While that attack
 * runs, _creditedNetId remembers an earlier attacker, so that a kill by the counter-attack can
 * count for that player. The end of the attack or the enemy's death clears it.
 */
using Game.Common.Definitions.Models.Attributes;
using Game.Server.Fight.SpawnSystem;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;

namespace Game.Server.Fight.Actors.Enemies;

/// <summary>An enemy with a second weapon, with which it strikes back at once when it is hit.</summary>
[EnemyKind(EnemyBehaviorTypes.Fat)]
[ServerSyncedEntity(EntityTypeCode.FatEnemy)]
public partial class FatEnemy : Enemy
{
    private const float CounterAttackSectorAngle = 60f;

    private byte _creditedNetId = NetPlayerManager.UndefinedNetPlayerId;

    public EnemyWeapon? CounterAttackWeapon { get; set; }

    /// <summary>During a counter-attack, returns the player who had hit the enemy before the hit that provoked it.</summary>
    public override byte GetKillAssistNetId(byte victimNetId) =>
        _creditedNetId != NetPlayerManager.UndefinedNetPlayerId && _creditedNetId != victimNetId
            ? _creditedNetId
            : base.GetKillAssistNetId(victimNetId);

    public override void Initialize(IGameNodeDescriptor? descriptor)
    {
        // Stored before the base call, because that call ends in UpdateWeaponParameters, which
        // also sets the damage of this weapon.
        if (descriptor is ServerEnemyDescriptor { EnemyCounterAttackWeapon: { } weapon })
        {
            CounterAttackWeapon = weapon;
            weapon.AttackEnded += ForgetCredit;
        }
        base.Initialize(descriptor);
        if (CounterAttackWeapon is not { } counterAttackWeapon)
            return;
        var animationMs = SettingsData.GetEnemyViewDef().DamageAnimationDurationMs;
        counterAttackWeapon.SetParameters(
            this,
            this,
            SettingsData.GetAttackType(),
            SettingsData.GetRange(),
            CounterAttackSectorAngle,
            0,
            animationMs,
            SettingsData.SecondaryAttackAnimationDuration() * Common.Definitions.Models.GlobalConfiguration.Shared.TickDurationMs);
        // Equal to the animation time and not tied to the cooldown attribute, so boosts of that
        // attribute do not change how often the enemy strikes back.
        counterAttackWeapon.AttackCooldownMs = animationMs;
    }

    public override void UpdateWeaponParameters()
    {
        base.UpdateWeaponParameters();
        if (CounterAttackWeapon is { } weapon)
            weapon.Damage = AttributeSet.GetCurrentIntValue(AttributeType.EnemyDamage);
    }

    public override void OnStart()
    {
        // The base method creates EnemyStateController, so it must run before the subscription.
        base.OnStart();
        EnemyStateController.OnHit += OnHit;
    }

    public override void StopAttacks()
    {
        base.StopAttacks();
        CounterAttackWeapon?.ResetTimers();
    }

    /// <summary>
    /// Without a second weapon the comparison gives true, and only the base check decides.
    /// </summary>
    protected override bool CanAttack() => base.CanAttack() && CounterAttackWeapon?.IsAttackInProgress != true;

    protected override void OnDie()
    {
        base.OnDie();
        ForgetCredit();
        CounterAttackWeapon?.ResetTimers();
    }

    private void OnHit()
    {
        // The pattern also rejects a missing weapon, so the enemy then just takes the hit.
        if (Health < 1
            || CounterAttackWeapon is not { IsCooldownInProgress: false } weapon
            || Weapon!.IsAttackInProgress
            || this.IsBlocked(Capabilities.UseMainWeapon))
        {
            return;
        }
        // The net id is only updated after this event, so it is that of the previous hit.
        _creditedNetId = HitByNetId;
        // Clients are signalled only if the attack has really started.
        if (weapon.TryStartAttack())
            CounterAttackPerformed.Call();
    }

    private void ForgetCredit() => _creditedNetId = NetPlayerManager.UndefinedNetPlayerId;
}
