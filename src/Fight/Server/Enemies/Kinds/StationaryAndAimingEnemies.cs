using Game.Common.Definitions.Enums;
using Game.Common.Fight.Actors;
using Game.Server.Fight.InteractiveObjects;

namespace Game.Server.Fight.Actors.Enemies;

/// <summary>An enemy that never moves and attacks players who come near.</summary>
[EnemyKind(EnemyBehaviorTypes.BrannikZombie)]
[ServerSyncedEntity(EntityTypeCode.BrannikZombie)]
public sealed partial class BrannikZombie : Enemy
{
    private const string AggroCooldownTimerName = "AggroCooldownTimerName";
    private const int AggroCooldownMs = 5000;
    private const float ThreatRange = 1.5f;

    public override bool IsEnableChangeTarget => false;

    public override void SetAggressiveTarget(Player target)
    {
    }

    public override void LoseTarget()
    {
    }

    public override void ScatteredUpdate()
    {
        if (IsDead || State is EnemyState.Dying or EnemyState.Appearing)
            return;
        if (this.FindNearestPlayer(Position) is not { } player)
            return;
        var distance = DistanceToPlayer(player.ServerPosition);
        if (distance < SettingsData.GetRange() && CanAttack())
            Attack((player.ServerPosition - Position).normalized);
        else
            AggrTarget = distance < SettingsData.GetRange() * ThreatRange && NamedTimers.Cooldown(AggroCooldownTimerName, AggroCooldownMs) ? player : null;
    }

    // The enemy attacks everybody nearby, so it must not take a place among the followers of a single player.
    protected override Player? PickTarget() => null;

    protected override float CalculateCurrentSpeed() => 0f;
}

/// <summary>An enemy that aims and hits all players in front of it.</summary>
[EnemyKind(EnemyBehaviorTypes.Malvor)]
[ServerSyncedEntity(EntityTypeCode.MalvorEnemy)]
public sealed partial class MalvorEnemy : Enemy, IEnemyWithAim
{
    private const float SectorAngle = 45f;

    [Sync] public partial Vector2 Aim { get; set; }

    public override void Initialize(IGameNodeDescriptor? descriptor)
    {
        base.Initialize(descriptor);
        Weapon!.SectorAngle = SectorAngle;
        Weapon.AttackType = EnemyAttackType.SectorAoE;
    }

    protected override void PerformAttack()
    {
        if (AggrTarget is { } target)
            Aim = (target.Position - Position).normalized;
        base.PerformAttack();
    }
}

/// <summary>An enemy that falls from the sky into a puddle. It can't be damaged until it has landed.</summary>
[EnemyKind(EnemyBehaviorTypes.DeliveryZombie)]
[ServerSyncedEntity(EntityTypeCode.DeliveryZombieEnemy)]
public sealed partial class DeliveryZombieEnemy : Enemy
{
    private const string TrapName = "DeliveryZombieSpawnPuddle";
    private const int TrapDuration = 300;
    private const int VulnerableMsOfAppearance = 1466;

    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    public override void OnReturningToGame()
    {
        base.OnReturningToGame();
        InteractiveObjectFacade.LeaveTrap(TrapName, Position, KilledByNetId, TrapDuration);
    }

    protected override void RegisterAttack(byte ownerId, int damage, bool visualize, float lifeSteal)
    {
        var isInAir = State == EnemyState.Appearing
            && NamedTimers.IsInProgress(AppearTimerName)
            && !NamedTimers.IsFinished(AppearTimerName, SettingsData.GetEnemyViewDef().AppearAnimationDurationMs - VulnerableMsOfAppearance);
        if (!isInAir)
            base.RegisterAttack(ownerId, damage, visualize, lifeSteal);
    }
}
