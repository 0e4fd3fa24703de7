using Game.Common.Definitions.Enums;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Server.Fight.Actors.Activatables;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.Bot;

// Where a bot goes. Each decision sets the next point when it is taken.
public sealed partial class BotEntity
{
    private const float ResourceRange = 8f;
    private const float AnywhereRange = 99f;
    private const float SqrAtCollector = 0.5f;
    private const float SqrAtGrave = 0.09f;
    private const float SqrStuck = 0.09f;
    private const float PriorityEnemyDistance = 1.5f;
    private const float FleeDistance = 5f;

    private Vector2 _prevPosition;

    public bool GoToCollector()
    {
        if (Player.Krobles < Parameters.KroblesAmountToPass)
            return false;
        var collector = this.GetAll<ICollector>().WithMin(
            SqrDistanceTo,
            collector => MoveStrategy.IsLive(collector)
                && (collector is not HotSpotCollector hotSpot || hotSpot.CanCollectForTeam(Player.Profile!.Team!.Id)));
        return collector is not null
            && SqrDistanceTo(collector) <= Parameters.SearchCollectorRange * Parameters.SearchCollectorRange
            && GoTo(collector, SqrAtCollector);
    }

    /// <summary>Frees itself when it has not come far for a while.</summary>
    public bool ChangePosition()
    {
        if (!NamedTimers.Delay("NAVIGATION POINT", Parameters.NavigationPointDelay))
            return false;
        if (MoveStrategy.GetSqrDistance(_prevPosition) > SqrStuck)
        {
            _prevPosition = Player.Position;
            return false;
        }
        NamedTimers.Start("change_pos");
        return GoAside();
    }

    public bool MoveToHeal() =>
        Player.Health < Parameters.HealthToCollect * Player.MaxHealth && MoveToResource(ArenaResourceType.Health, ResourceRange);

    public bool MoveToFlag() => MoveToResource(ArenaResourceType.Flag, AnywhereRange);

    public bool MoveToFlagBox() =>
        GetInRange<ActivatableObject>(AnywhereRange, static box => box.ContainsTag(IdentityTag.LotteryBox)) is { } box && GoAround(box);

    public bool MoveToGrave() =>
        GetInRange<Grave>(Parameters.SearchGravesRange, static grave => grave.ResourceAmount > 0) is { } grave && GoTo(grave, SqrAtGrave);

    public bool MoveToKroble() => MoveToResource(ArenaResourceType.Krobles, Parameters.SearchKroblesRange);

    /// <summary>Keeps at a good distance to the one that brings most.</summary>
    public bool GoToPriorityEnemy()
    {
        if (GetInRange<DeliveryZombieEnemy>(Parameters.SearchPriorityEnemyRange, static enemy => enemy.State == EnemyState.Walk) is not { } enemy)
            return false;
        var isFar = SqrDistanceTo(enemy) > Parameters.EnemyRunRange * Parameters.EnemyRunRange;
        var aside = (Player.PositionToBot - enemy.Position).normalized * PriorityEnemyDistance;
        SetNavigationPoint((isFar ? enemy.Position : Player.Position) + aside);
        return true;
    }

    public bool MoveToRageEnergy() =>
        Player.Profile!.RageModel!.IsRageWeaponBlocked && MoveToResource(ArenaResourceType.RageEnergy, ResourceRange);

    /// <summary>There is always something to do.</summary>
    public bool MoveForEnemies()
    {
        if (MoveStrategy.EnemiesSurround > 0)
            return GoAside();
        var enemies = this.GetAll<Enemy>().Count(MoveStrategy.IsLive);
        SetNavigationPoint(
            enemies > 2 ? GetClosestEnemyPosition()
            : GetInRange<Enemy>(Parameters.EnemyRunRange)?.Position ?? FindSuitableCollectorPositionOrCenter());
        return true;
    }

    /// <summary>Hunts the leader, and keeps away from one who is held: others will come for it.</summary>
    public bool MoveToLeader()
    {
        if (GameModeLogic is not IGameModeLogicWithLeader { Leader: { IsDead: false } leader })
            return false;
        var away = Player.Position - leader.ServerPosition;
        if (leader.IsAllEnabled(Capabilities.UseMainWeapon | Capabilities.Movement | Capabilities.UseRage))
        {
            SetNavigationPoint(away.SqrMagnitude() > Parameters.PerkUsageSqrRange ? leader.ServerPosition : Player.Position);
            return true;
        }
        if (away.SqrMagnitude() > FleeDistance * FleeDistance)
            return false;
        SetNavigationPoint(Player.Position + away.normalized * FleeDistance);
        return true;
    }

    private bool GoTo(IActor actor, float sqrReached)
    {
        SetNavigationPoint(SqrDistanceTo(actor) > sqrReached ? actor.Position : Player.Position);
        return true;
    }

    /// <summary>Where the surroundings push it.</summary>
    private bool GoAside()
    {
        SetNavigationPoint(Player.Position + MoveStrategy.MoveVector);
        return true;
    }

    /// <summary>Straight to it, or past the enemies on the way.</summary>
    private bool GoAround(IActor actor)
    {
        var way = actor.Position - Player.Position;
        SetNavigationPoint(MoveStrategy.EnemiesSurround < 2
            ? actor.Position
            : Player.Position + MoveStrategy.MoveVector + way.normalized * BaseMagnitude);
        return true;
    }

    private bool MoveToResource(ArenaResourceType resourceType, float range) =>
        GetInRange<Pickup>(range, pickup => pickup.ResourceType == resourceType) is { } pickup && GoAround(pickup);

    /// <summary>A collector on its side of the arena, or the middle.</summary>
    private Vector2 FindSuitableCollectorPositionOrCenter()
    {
        var collectors = this.GetAll<ICollector>().FindAll(MoveStrategy.IsLive);
        if (collectors.Count == 0)
            return Vector2.zero;
        var near = collectors.FindAll(collector =>
            collector.Position.y >= 0f == Player.Position.y >= 0f || collector.Position.x >= 0f == Player.Position.x >= 0f);
        return Rnd.GetAny(near.Count > 0 ? near : collectors).Position;
    }
}
