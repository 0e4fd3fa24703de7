/*
 * Handles the two perk components that bring enemies into the arena. TeleportApplyProcessor swaps
 * two players and, against an opponent, may leave a bomb; EnemySpawnApplyProcessor sends a group
 * of chasers. Both first dismiss earlier enemies of the same owner through DismissEnemiesOf, then
 * call CreateEnemyByPerk with a callback that gives the spawned enemy its task. In the teleport
 * the order of steps matters, because positions and effects of both players change on the way.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.PathFinding;
using Game.Server.Fight.SpawnSystem;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;

namespace Game.Server.Fight.PerkSystem;

/// <summary>
/// Swaps the positions of the owner and another player. An opponent also receives the owner's negative effects, and meets a bomb and the nearby
/// enemies at the new position.
/// </summary>
public sealed class TeleportApplyProcessor(
    ZaridoroEntityControllersHolder controllers, ISpawnSystem spawnSystem, Domain domain, IFightMatrix fightMatrix)
    : PerkApplyProcessor<TeleportPerkComponent>(PerkComponentTypes.Teleport)
{
    /// <summary>
    /// Effects that move from the owner to an opponent. Any other effect stays with the owner.
    /// </summary>
    private static readonly StatusEffectType[] StatusEffectTypesForSwap =
    [
        StatusEffectType.Bait, StatusEffectType.Freeze, StatusEffectType.Ink, StatusEffectType.Stun, StatusEffectType.Wall,
        StatusEffectType.Sleep, StatusEffectType.NetTrap,
    ];

    protected override bool TryProcess(in PerkApplication application, TeleportPerkComponent component)
    {
        // Needs a living owner and takes the first living player among the targets. If either is
        // missing, the method leaves before anything has changed.
        if (application.Owner is not Player { IsDead: false } owner
            || FindTargets<Player>(application).Find(static player => !player.IsDead) is not { } target)
        {
            return false;
        }
        var perk = application.Perk;
        var isTeammate = fightMatrix.IsTeammates(owner.PlayerNetId, target.PlayerNetId);
        // Covers all living enemies, not just those in the perk's area, so none of the owner's
        // followers chases the owner to the new position. This happens for a swap with a teammate
        // too.
        foreach (var enemy in domain.Living<Enemy>())
        {
            if (enemy.AggrTarget == owner)
                enemy.LoseTarget();
        }
        // A teammate is spared the owner's effects, and in that case the owner keeps them.
        if (!isTeammate)
            TransferEffects(owner, target);
        owner.StatusEffectHolder.ApplyStatusEffect(owner.PlayerNetId, StatusEffectType.ShieldAfterTeleport, perk.Duration);
        target.StatusEffectHolder.ApplyStatusEffect(
            owner.PlayerNetId, isTeammate ? StatusEffectType.ShieldAfterTeleport : StatusEffectType.Weaknesses, perk.Duration);

        // Both positions are read before either player moves. With the owner at x = 1 and the
        // target at x = 5, reading the owner's position after the first teleport could give 5 and
        // leave both in the same place.
        var (ownerPosition, targetPosition) = (owner.ServerPosition, target.ServerPosition);
        owner.ApplyTeleport(targetPosition);
        target.ApplyTeleport(ownerPosition);
        if (isTeammate)
            return true;
        // A PerkEnemyViewId of 0 means no bomb, but the enemies nearby are still drawn to the
        // target below.
        if (perk is BasePerk { PerkEnemySettings.PerkEnemyViewId: not 0 })
            LeaveBomb(owner, perk, component.BehaviorTypes, ownerPosition);
        // The target now stands at the owner's old position, so that is the centre of the circle.
        controllers.AggressionController.ReaggrToPlayersInCircle([target], ownerPosition, perk.ReagrRadius);
        return true;
    }

    private static void TransferEffects(Player owner, Player target)
    {
        // Iterates over a copy because Deactivate may change the collection during the loop.
        foreach (var (type, effect) in owner.StatusEffectHolder.StatusEffects.ToArray())
        {
            if (!StatusEffectTypesForSwap.Contains(type))
                continue;
            // Passes on the remaining time, not the full duration: an effect with 2 of 5 units
            // left continues for 2 on the target.
            target.StatusEffectHolder.ApplyStatusEffect(owner.PlayerNetId, type, effect.DestroyTimer.Remained);
            owner.StatusEffectHolder.Deactivate(effect);
        }
    }

    private void LeaveBomb(Player owner, IPlayerPerkEntity perk, EnemyBehaviorTypes behaviorTypes, Vector2 position)
    {
        // Covers every kind of Enemy that belongs to the owner, while EnemySpawnApplyProcessor
        // dismisses just the chasers.
        domain.DismissEnemiesOf<Enemy>(owner.PlayerNetId);
        spawnSystem.CreateEnemyByPerk(behaviorTypes, owner.DescribeEnemyOf(perk), position + new Vector2(0.5f, 0f), 0, enemy =>
        {
            // The timer can start only once the enemy exists, hence the callback. An enemy of
            // another class is spawned without one.
            if (enemy is InstantDeathBombEnemy bomb)
            {
                bomb.StartSelfExplodeTimer(
                    owner.PlayerNetId,
                    owner.ActorType,
                    perk.SpawnedEnemyDelayMs,
                    perk.SpawnedEnemyDamagePerHit,
                    perk.SpawnedEnemyAttackRange);
            }
        });
    }
}

/// <summary>Sends chasing enemies to the opponent who is nearest to the target point, or else to this point.</summary>
public sealed class EnemySpawnApplyProcessor(ISpawnSystem spawnSystem, Domain domain, IPathWorldProxy pathWorldProxy)
    : PerkApplyProcessor<EnemySpawnPerkComponent>(PerkComponentTypes.EnemySpawn)
{
    private const int MsSpawnDelayBetweenUnitsInOneWave = 200;
    private const float Spacing = 0.5f;

    protected override bool TryProcess(in PerkApplication application, EnemySpawnPerkComponent component)
    {
        var owner = application.Owner;
        var perk = application.Perk;
        var aim = application.Target;
        // Must run before the loop, or the new group would be dismissed as well.
        domain.DismissEnemiesOf<ChaserEnemyBase>(owner.PlayerNetId);
        // Squared distances are enough to find the nearest. With the aim at (0, 0), a player at
        // (0, 2) gives 4 and wins over one at (3, 0) with 9. Without opponents the target is null.
        var target = FindTargets<Player>(application).WithMin(player => (player.ServerPosition - aim).SqrMagnitude());
        // The aim can lie on a blocked spot, so the fallback destination is moved to a free one.
        var point = pathWorldProxy.PathWorld.GetNotBlockedPoint(aim);
        // Creepers appear right at the target, or at the free point if there is none. Other kinds
        // start at the owner and have to run.
        var start = component.BehaviorTypes == EnemyBehaviorTypes.Creeper ? target?.ServerPosition ?? point : owner.Position;
        // Spreads the group in space and time: three units get x offsets of 0, 0.5 and 1 and
        // delays of 0, 200 and 400 ms. Each spot is checked for obstacles separately.
        for (var i = 0; i < component.Quantity; i++)
        {
            spawnSystem.CreateEnemyByPerk(
                component.BehaviorTypes,
                owner.DescribeEnemyOf(perk),
                pathWorldProxy.PathWorld.GetNotBlockedPoint(start + new Vector2(Spacing * i, 0f)),
                i * MsSpawnDelayBetweenUnitsInOneWave,
                enemy => (enemy as ChaserEnemyBase)?.RunForTarget(owner.PlayerNetId, owner.ActorType, target, point));
        }
        return true;
    }
}

internal static class PerkEnemyExtensions
{
    /// <summary>
    /// Records the perk as the source, along with its level, the owner's entity id and the perk's
    /// id.
    /// </summary>
    public static EnemySettingsInfo DescribeEnemyOf(this Common.Fight.Actors.IPerkOwner owner, IPlayerPerkEntity perk) =>
        new(EnemySettingsSources.Perk, perk.Level, owner.EntityId, perk.Id);

    /// <summary>Kills the earlier enemies of the player's perk, because only one group can exist at a time.</summary>
    public static void DismissEnemiesOf<T>(this Domain domain, byte ownerNetId)
        where T : Enemy
    {
        foreach (var enemy in domain.Living<T>())
        {
            // Compares the owner's net id but not the perk, so T alone limits which of the
            // player's enemies die.
            if (!enemy.IsDead && enemy.OwnerId == ownerNetId)
                enemy.StartDieEnemy();
        }
    }
}
