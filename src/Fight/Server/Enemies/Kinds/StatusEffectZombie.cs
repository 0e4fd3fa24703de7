using Game.Common.Definitions.Models;
using Game.Common.Fight.Helpers;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.StatusEffectsSystem;

namespace Game.Server.Fight.Actors.Enemies;

/// <summary>An enemy that puts a status effect on the players around it when it dies, and makes other enemies follow them.</summary>
public abstract partial class StatusEffectZombie : Enemy
{
    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    public IStatusEffectSettings StatusEffectSettings { get; set; } = null!;

    /// <summary>The name of the trap that the enemy leaves behind, if any.</summary>
    protected virtual string? TrapName => null;

    protected abstract StatusEffectType StatusEffectType { get; }

    protected virtual bool ApplyOnEnemy => false;

    public override byte GetKillAssistNetId(byte victimNetId) => KillerOrBooster(victimNetId);

    protected void ApplyStatus(int duration, float radius, float reaggrRadius)
    {
        var affectedPlayers = new List<Player>();
        foreach (var player in this.Living<Player>())
        {
            if (player.IsDisabled
                || player.StatusEffectHolder.IsActiveOneOf(StatusEffectSettings.ShieldFromAllNegativeEffects)
                || (player.ServerPosition - Position).SqrMagnitude() >= radius * radius)
            {
                continue;
            }
            player.StatusEffectHolder.ApplyStatusEffect(KilledByNetId, StatusEffectType, duration);
            affectedPlayers.Add(player);
        }
        if (ApplyOnEnemy)
        {
            foreach (var enemy in this.Living<Enemy>())
            {
                if (enemy.IsEnabled && !enemy.CannotAct && (enemy.Position - Position).SqrMagnitude() < radius * radius)
                    enemy.StatusEffectHolder.ApplyStatusEffect(KilledByNetId, StatusEffectType, duration);
            }
        }
        AggressionController.ReaggrToPlayers(affectedPlayers, reaggrRadius);
        if (TrapName is { } trapName)
            InteractiveObjectFacade.LeaveTrap(trapName, Position, KilledByNetId, duration);
    }
}

/// <summary>Turns the players around it into bait.</summary>
[EnemyKind(EnemyBehaviorTypes.Cop)]
[ServerSyncedEntity(EntityTypeCode.CopEnemy)]
public sealed partial class CopEnemy : StatusEffectZombie
{
    private const float ReaggrRadius = 12f;

    protected override StatusEffectType StatusEffectType => StatusEffectType.Bait;

    protected override void OnDie()
    {
        ApplyStatus(CommonSettings.EnemyEffect.BaitDuration, CommonSettings.EnemyEffect.BaitRadius, ReaggrRadius);
        base.OnDie();
    }
}

/// <summary>Freezes all players and enemies around it.</summary>
[EnemyKind(EnemyBehaviorTypes.Icecream)]
[ServerSyncedEntity(EntityTypeCode.IcecreamEnemy)]
public sealed partial class IcecreamEnemy : StatusEffectZombie
{
    protected override string TrapName => "FrostPuddle";

    protected override StatusEffectType StatusEffectType => StatusEffectType.Freeze;

    protected override bool ApplyOnEnemy => true;

    protected override void OnDie()
    {
        var radius = CommonSettings.EnemyEffect.FreezeRadius;
        ApplyStatus(CommonSettings.EnemyEffect.FreezeDuration, radius, radius + radius);
        base.OnDie();
    }
}
