/*
 * Decides whom an enemy follows, how it moves and how it takes hits. ScatteredUpdate is the
 * regular path: it refreshes activity, picks a target or a random point, moves the path agent,
 * drops a target that has been out of its border too long, and attacks if the target is near and
 * visible. Hits come in through Impact or OnAttackReceived, and RegisterAttack passes them to the
 * shared EnemyFightController. AggrTarget and the lists in EnemyAggressionController describe the
 * same relation, so code that sets a target also has to add the enemy to a list, and LoseTarget
 * takes it out.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;

namespace Game.Server.Fight.Actors.Enemies;

// Targets, movement and reactions to hits.
public partial class Enemy
{
    private const string LoseTargetTimerName = "LoseTargetTimer";
    private const string ReagrTimer = "ReagrTimer";
    private const string NextPointTimerName = "nextPoint";
    private const int NextPointMs = 3000;
    private const float MinTurningDistance = 0.001f;
    private const float StrollingSpeed = 0.5f;

    /// <summary>
    /// The position at the last turn, not at the last update, so that very small movements add up
    /// until they exceed MinTurningDistance.
    /// </summary>
    private Vector2 _lastPosition;

    /// <summary>Whether the enemy can be redirected to another player. After each time, this is blocked for a while.</summary>
    public bool IsAllowReagr => !NamedTimers.IsInProgress(ReagrTimer) || NamedTimers.IsFinished(ReagrTimer, CommonSettings.Aggr.EnemyReaggrDelayMs);

    protected EnemyAggressionController AggressionController => EntityControllersHolder.AggressionController;

    public virtual void ScatteredUpdate()
    {
        if (IsDead || State is EnemyState.Dying or EnemyState.Appearing)
            return;
        // Comes before the check of CannotAct, so that an enemy that can't act still notices
        // players coming near.
        UpdateActivity();
        if (CannotAct)
            return;
        if (this.IsEnabled(Capabilities.Rotation))
        {
            TurnToWalkingDirection();
            // A dead target is replaced just like a missing one.
            if (AggrTarget is not { IsDead: false })
                AggrTarget = PickTarget();
            if (AggrTarget is null)
                DirectToRandomPoint();
        }

        var pathAgent = PathAgent!;
        // The speed has to be set before the update, which works out the walking velocity.
        pathAgent.Speed = CalculateCurrentSpeed();
        pathAgent.Update(Position, out _walkVelocity);
        // This may clear AggrTarget, so the target is read again below.
        HandleLoseTarget();
        if (AggrTarget is not { } target)
            return;
        pathAgent.SetDestination(target.Position);
        // The range is measured to the edge of the player's body. The raycast comes last, so it
        // runs only when an attack is otherwise possible.
        if (DistanceToPlayer(target.Position) < SettingsData.GetRange() && CanAttack() && IsInSight(target.Position))
            PerformAttack();
    }

    /// <summary>Makes the enemy follow this player. The caller has to check the player's maximum of enemies.</summary>
    public virtual void SetAggressiveTarget(Player target) => ChaseAggressively(target);

    public virtual void LoseTarget() => AggressionController.EnemyLoseTarget(this);

    /// <summary>Cancels the attack in progress, before it does damage.</summary>
    public virtual void StopAttacks() => Weapon?.ResetTimers();

    public virtual byte GetKillAssistNetId(byte victimNetId) => BoosterOtherThan(victimNetId);

    public void Impact(IImpactData data)
    {
        switch (data)
        {
            case DamageImpactData damage:
                OnAttackReceived(damage.SourceNetId, damage.Damage, damage.LifeSteal, true);
                break;
            // The check stands here because the push must be blocked as well as the damage. The
            // push comes before the damage on purpose: if the hit kills, EnemyStateController
            // finds the enemy in flight and marks it as dying from the throw instead of starting
            // its death at once.
            case PushAndDamageImpactData push when CanBeHit:
                EntityControllersHolder.FightController.Push(
                    EnemyStateController, push.ThrowsDirection, push.ThrowPower, push.ThrowOffDecelerationVelocity);
                RegisterAttack(push.SourceNetId, push.Damage, true, push.LifeSteal);
                break;
            // Ignores the hit on an enemy that can't be hit, which would otherwise end in the
            // exception below.
            case PushAndDamageImpactData:
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(data), data?.Type, nameof(data.Type));
        }
    }

    public void OnAttackReceived(byte ownerId, int damage, float lifeSteal, bool visualize)
    {
        if (CanBeHit)
            RegisterAttack(ownerId, damage, visualize, lifeSteal);
    }

    protected virtual Player? PickTarget()
    {
        // Leaves the old lists first, so that the enemy doesn't take up room with two players.
        LoseTarget();
        // Passive following is tried first, and aggressive only if no player qualifies. The picked
        // player's list is already updated on return, but the caller has to set AggrTarget.
        return IsPassive ? null : PickPassiveTarget() ?? PickAggressiveTarget();
    }

    protected virtual void RegisterAttack(byte ownerId, int damage, bool visualize, float lifeSteal)
    {
        // Armour is a divisor, and the result is rounded down: 25 damage with armour 2 gives 12,
        // and 1 damage gives 0. A hit of 0 is still passed on, so it can make the enemy follow the
        // attacker.
        var reducedDamage = (int)MathF.Floor(damage / AttributeSet.GetCurrentValue(AttributeType.EnemyArmor));
        if (visualize)
            DamageReceived.Call();
        EntityControllersHolder.FightController.Hit(EnemyStateController, ownerId, reducedDamage, lifeSteal);
    }

    protected virtual bool CanAttack() => !DyingFromThrow && !Weapon!.IsCooldownInProgress && this.IsEnabled(Capabilities.UseMainWeapon);

    protected virtual void PerformAttack()
    {
        if (AggrTarget is { } target)
            Attack((target.Position - Position).normalized);
    }

    protected virtual float CalculateCurrentSpeed()
    {
        // The enemy stands still from the start of the attack delay until the animation ends.
        if (Weapon!.IsAttackInProgress || this.IsBlocked(Capabilities.Movement))
            return 0f;
        var speed = AttributeSet.GetCurrentValue(AttributeType.EnemySpeed);
        return AggrTarget is null ? speed * StrollingSpeed : speed;
    }

    protected virtual void DirectToRandomPoint()
    {
        // Limits new destinations to one per NextPointMs, although this is called on each update
        // without a target.
        if (!NamedTimers.Cooldown(NextPointTimerName, NextPointMs))
            return;
        // Without migration the circle moves along with the enemy; otherwise it stays where it was
        // last set.
        if (!CommonSettings.EnemyBehaviour.IsMigrationEnabled)
            WanderingCircle = new Circle(Position, CommonSettings.EnemyBehaviour.RadiusNearSpawn);
        PathAgent!.SetDestination(WanderingCircle.GetRndPointInside(Rnd));
    }

    protected void Attack(Vector2 direction)
    {
        // The enemy turns even if the weapon doesn't start, but AttackPerformed is called only for
        // an attack that has begun.
        Direction = direction;
        if (Weapon!.TryStartAttack())
            AttackPerformed.Call();
    }

    /// <summary>
    /// Never negative: a centre 0.3 away with a body radius of 0.5 gives 0.
    /// </summary>
    protected float DistanceToPlayer(Vector2 position) => Math.Max(Vector2.Distance(Position, position) - PlayerCommon.Radius, 0f);

    protected void ChaseAggressively(Player target)
    {
        // Starts the block that IsAllowReagr checks, even for a passive enemy, which then only
        // loses its target.
        NamedTimers.Start(ReagrTimer);
        LoseTarget();
        if (IsPassive)
            return;
        AggressionController.GetAggressiveEnemiesForTarget(target).Add(this);
        AggrTarget = target;
    }

    /// <summary>Returns the net id of the player who has killed this enemy, or who has boosted it if that is nobody or the victim.</summary>
    protected byte KillerOrBooster(byte victimNetId) =>
        KilledByNetId != NetPlayerManager.UndefinedNetPlayerId && KilledByNetId != victimNetId ? KilledByNetId : BoosterOtherThan(victimNetId);

    protected (ActorType Type, byte Id) GetActualTypeAndId() =>
        OwnerType == ActorType.None ? (ActorType.Enemy, NetPlayerManager.UndefinedNetPlayerId) : (OwnerType, OwnerId);

    /// <summary>The net id of the player who has boosted the enemy. The enemy picks no targets in this player's team.</summary>
    private byte FriendId => BoosterOtherThan(NetPlayerManager.ServerNetPlayerId);

    private bool CanBeHit => IsEnabled && this.IsEnabled(Capabilities.ReceiveDamage);

    private byte BoosterOtherThan(byte victimNetId)
    {
        // The holder is checked first, because the effect can't be looked up without one.
        if (StatusEffectHolderBase is null || !StatusEffectHolder.TryGetStatusEffect(StatusEffectType.Boost, out var boost))
            return NetPlayerManager.UndefinedNetPlayerId;
        var booster = boost.GetKillAssistNetId(victimNetId);
        // A victim isn't credited with their own death, so the result is then undefined.
        return booster == victimNetId ? NetPlayerManager.UndefinedNetPlayerId : booster;
    }

    private void UpdateActivity()
    {
        if (DefaultEnabled || IsNearPlayer())
        {
            Enabled = true;
            NamedTimers.Reset(DisableTimerName);
        }
        else if (!NamedTimers.IsInProgress(DisableTimerName))
        {
            // Started only once, because restarting it on each update would keep it from running
            // out. This method never disables the enemy itself.
            NamedTimers.Start(DisableTimerName);
        }
    }

    private bool IsNearPlayer()
    {
        foreach (var player in this.GetAll<Player>())
        {
            if (!player.IsDead && player.ActiveBorder.Contains(Position))
                return true;
        }
        return false;
    }

    private void TurnToWalkingDirection()
    {
        var movement = Position - _lastPosition;
        // During an attack the direction set by Attack is kept, and a flight doesn't count as
        // walking.
        if (Weapon!.IsAttackInProgress || movement.magnitude <= MinTurningDistance || State == EnemyState.Throwing)
            return;
        Direction = movement.normalized;
        _lastPosition = Position;
    }

    private void HandleLoseTarget()
    {
        // Returning inside the border resets the timer, so only an unbroken absence counts.
        if (AggrTarget is not { } target || target.AggrBorder.Contains(Position))
        {
            NamedTimers.Reset(LoseTargetTimerName);
            return;
        }
        var aggr = CommonSettings.Aggr;
        // The list that holds the enemy decides which of the two times applies.
        var seconds = AggressionController.GetPassiveEnemiesForTarget(target).Contains(this)
            ? aggr.LosePassiveTargetSeconds
            : aggr.LoseAggressiveTargetSeconds;
        if (!NamedTimers.Delay(LoseTargetTimerName, seconds * 1000))
            return;
        LoseTarget();
        NamedTimers.Reset(LoseTargetTimerName);
    }

    private bool IsInSight(Vector2 position)
    {
        var hitObjects = PhysicWorldAdapter.Raycast(Position, position);
        for (var i = 0; i < hitObjects.Count; i++)
        {
            // Only obstacles and walls block the view; other objects on the line don't.
            if (hitObjects[i] is Obstacle or Wall)
                return false;
        }
        return true;
    }

    private Player? PickPassiveTarget()
    {
        // The border decides here, while aggressive picking uses a radius around the player. The
        // room is checked during the search, so a player with a full list isn't a candidate.
        var player = AggressionController.PickTarget(this, FriendId, static (enemy, player) =>
            player.AggrBorder.Contains(enemy.Position) && enemy.AggressionController.HasRoomForPassive(player));
        if (player is not null)
            AggressionController.GetPassiveEnemiesForTarget(player).Add(this);
        return player;
    }

    private Player? PickAggressiveTarget()
    {
        var player = AggressionController.PickTarget(this, FriendId, static (enemy, player) =>
            Vector2.Distance(player.ServerPosition, enemy.Position) < CommonSettings.Aggr.PlayerAggressionRadius
            && enemy.AggressionController.HasRoomForAggressive(player));
        // Takes up the room at once, so that the next enemy to search sees the new count.
        if (player is not null)
            AggressionController.GetAggressiveEnemiesForTarget(player).Add(this);
        return player;
    }
}
