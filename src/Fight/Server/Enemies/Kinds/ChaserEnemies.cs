/*
 * Drives enemies that run to one fixed goal and blow up there. RunForTarget launches them with an
 * owner and either a player or a point, ScatteredUpdate keeps the goal position current, and Step
 * decides when they have arrived. Arrival, or the death of the target, starts the usual dying
 * delay, and OnDie then triggers OnDieEffect. The ordinary ways to pick, change or lose a target
 * are overridden so that nothing distracts them.
 */
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Server.Fight.InteractiveObjects;

namespace Game.Server.Fight.Actors.Enemies;

/// <summary>An enemy that a player's perk sends to another player or to a point, where it explodes.</summary>
public abstract partial class ChaserEnemyBase : Enemy
{
    /// <summary>
    /// Both limits are squared to spare a square root: 0.09 means a distance of 0.3, and 0.25 means
    /// 0.5.
    /// </summary>
    private const float MinDistanceSqr = 0.09f;
    private const float NearDistanceSqr = 0.25f;

    // The enemy explodes after this time near its goal. A fast one may stop slightly too early or run around the goal, and never reach it.
    private const int MaxWaitingTicks = 5;

    private bool _isLaunched;
    private bool _isMovementStarted;
    private int _waitingTicks;
    private Vector2 _targetPosition;

    [Tracked] public partial Player? Target { get; set; }

    public override bool DefaultEnabled => true;

    public override bool IsEnableChangeTarget => false;

    public void RunForTarget(byte ownerNetId, ActorType ownerType, Player? targetPlayer, Vector2 targetPosition)
    {
        OwnerType = ownerType;
        OwnerId = ownerNetId;
        // Dying here comes before _isLaunched is set, so OnDie skips the explosion. If the target
        // dies later, Step starts the death of a launched enemy, which does explode.
        if (targetPlayer is { IsDead: true })
        {
            Die();
            return;
        }
        Target = targetPlayer;
        if (targetPlayer is not null)
            ChaseAggressively(targetPlayer);
        _targetPosition = targetPlayer?.ServerPosition ?? targetPosition;
        _isLaunched = true;
    }

    /// <summary>
    /// Without a killer or booster, the kill is credited to the player who summoned the enemy.
    /// </summary>
    public override byte GetKillAssistNetId(byte victimNetId)
    {
        var netId = KillerOrBooster(victimNetId);
        return netId == NetPlayerManager.UndefinedNetPlayerId ? OwnerId : netId;
    }

    public override void SetAggressiveTarget(Player target)
    {
    }

    /// <summary>
    /// Empty, so the calls in the base class do not end the chase. OnReturningToPool has to release
    /// the target itself.
    /// </summary>
    public override void LoseTarget()
    {
    }

    public override void ScatteredUpdate()
    {
        // Only a run to a point needs this, as a chased player is set as AggrTarget.
        if (_isLaunched && AggrTarget is null && PathAgent!.IsNoNavPath && !IsWithin(MinDistanceSqr))
            PathAgent.SetDestination(_targetPosition);
        base.ScatteredUpdate();
        if (!_isLaunched)
            return;
        if (Target is { } target)
            _targetPosition = target.ServerPosition;
        // Once true, it stays so until the return to the pool. It keeps Step from judging arrival,
        // or counting ticks without a path, before the enemy was able to act.
        _isMovementStarted |= !CannotAct;
    }

    public override void Step()
    {
        base.Step();
        if (State != EnemyState.Walk || IsDead)
            return;
        if (Target is { IsDead: true })
        {
            StartDieEnemy();
            return;
        }
        if (Target is { } target && AggrTarget != target)
            ChaseAggressively(target);
        if (!_isMovementStarted)
            return;
        // Within 0.3 the enemy dies at once. Within 0.5, or with no path at any distance, ticks
        // are counted while movement is allowed: five raise the counter to 5, and the sixth starts
        // the death. Having a path farther out resets the counter.
        if (IsWithin(MinDistanceSqr))
            StartDieEnemy();
        else if (!PathAgent!.IsNoNavPath && !IsWithin(NearDistanceSqr))
            _waitingTicks = 0;
        else if (this.IsEnabled(Capabilities.Movement) && ++_waitingTicks > MaxWaitingTicks)
            StartDieEnemy();
    }

    public override void OnReturningToPool()
    {
        // Must precede the base call, which sets AggrTarget to null.
        AggressionController.EnemyLoseTarget(this);
        base.OnReturningToPool();
        Target = null;
        _isLaunched = _isMovementStarted = false;
        _waitingTicks = 0;
    }

    protected override Player? PickTarget() => Target;

    protected override void PerformAttack()
    {
    }

    protected override void DirectToRandomPoint()
    {
    }

    protected override float CalculateCurrentSpeed() =>
        this.IsBlocked(Capabilities.Movement) ? 0f : AttributeSet.GetCurrentValue(AttributeType.EnemySpeed);

    protected override void OnDie()
    {
        if (_isLaunched)
            OnDieEffect();
        base.OnDie();
    }

    /// <summary>Damages everything in range, except for enemies that the owner has already killed.</summary>
    protected virtual void OnDieEffect()
    {
        var range = SettingsData.GetRange();
        IImpactData impact = new DamageImpactData(
            GetActualTypeAndId().Type, AttributeSet.GetCurrentIntValue(AttributeType.EnemyDamage), this, GetKillAssistNetId(0), 0f);
        foreach (var target in this.Living<IUniversalImpactApi>())
        {
            // After StartDieEnemy this enemy's own state is Dying, so CanReceiveDamage keeps it
            // out of its own blast. With a range of 2 and a target radius of 0.5, a distance of
            // 2.4 is a hit and 2.5 is not.
            if (target.CanReceiveDamage
                && !(target is Enemy enemy && enemy.KilledByNetId == OwnerId)
                && range > Vector2.Distance(Position, target.Position) - target.Radius)
            {
                target.Impact(impact);
            }
        }
    }

    private bool IsWithin(float sqrDistance) => (Position - _targetPosition).SqrMagnitude() <= sqrDistance;
}

[EnemyKind(EnemyBehaviorTypes.Beetle)]
[ServerSyncedEntity(EntityTypeCode.BeetleEnemy)]
public sealed partial class BeetleEnemy : ChaserEnemyBase;

/// <summary>Leaves a puddle where it has exploded.</summary>
[EnemyKind(EnemyBehaviorTypes.Creeper)]
[ServerSyncedEntity(EntityTypeCode.CreeperEnemy)]
public sealed partial class CreeperEnemy : ChaserEnemyBase
{
    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    /// <summary>
    /// Reached only through a launched enemy's OnDie, so one that was never launched leaves no
    /// puddle.
    /// </summary>
    protected override void OnDieEffect()
    {
        base.OnDieEffect();
        InteractiveObjectFacade.LeaveTrap("CreeperExplosionPuddle", Position, KilledByNetId);
    }
}
