using Game.Common.Definitions.Enums;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors.Activatables;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.Bot;

// Movement. Each decision that applies sets the next navigation point.
public sealed partial class BotEntity
{
    private const float ResourceRange = 8f;
    private const float AnywhereRange = 99f;
    private const float SqrAtCollector = 0.5f;
    private const float SqrAtGrave = 0.09f;
    private const float SqrStuck = 0.09f;
    private const float PriorityEnemyDistance = 1.5f;
    private const float FleeDistance = 5f;

    private readonly List<ICollector> _collectors = [];
    private Vector2 _prevPosition;

    private bool IsFull => Player.CapacityLeft <= 0;

    public bool GoToCollector()
    {
        // A bot with too large a lead delivers even a single kroble. It shouldn't get full, because then it would stand among krobles and take none.
        if (Player.Krobles < (IsTooFarAhead ? 1 : Parameters.KroblesAmountToPass))
            return false;
        var collector = GetInRange<ICollector, int>(
            Parameters.SearchCollectorRange,
            Player.Profile!.Team!.Id,
            static (collector, teamId) => collector is not HotSpotCollector hotSpot || hotSpot.CanCollectForTeam(teamId));
        return collector is not null && GoTo(collector, SqrAtCollector, "collector", "Go to collector", "Go to collector");
    }

    /// <summary>Moves the bot to another position if it has hardly moved for a while.</summary>
    public bool ChangePosition()
    {
        if (!NamedTimers.Delay("NAVIGATION POINT", Parameters.NavigationPointDelay))
            return false;
        if (MoveStrategy.GetSqrDistance(_prevPosition) > SqrStuck)
        {
            _prevPosition = Player.Position;
            return false;
        }
        SetDebugMarker("CHANGE");
        NamedTimers.Start(ChangePositionTimer);
        return GoAside();
    }

    public bool MoveToHeal() =>
        Player.Health < Parameters.HealthToCollect * Player.MaxHealth && MoveToResource(ArenaResourceType.Health, "health", ResourceRange);

    public bool MoveToFlag() => MoveToResource(ArenaResourceType.Flag, "flag", AnywhereRange);

    public bool MoveToFlagBox()
    {
        SetCanShoot(true, "Go to activatable");
        return GetInRange<ActivatableObject, IdentityTag>(AnywhereRange, IdentityTag.LotteryBox, static (box, tag) => box.ContainsTag(tag)) is { } box
            && GoAround(box, "Activatable", "flagBox");
    }

    public bool MoveToGrave() =>
        !IsFull
        && !IsResting
        && GetInRange<Grave, int>(Parameters.SearchGravesRange, 0, static (grave, least) => grave.ResourceAmount > least) is { } grave
        && GoTo(grave, SqrAtGrave, "grave", "Go to grave", "Got to grave");

    public bool MoveToKroble()
    {
        if (IsFull || IsResting)
            return false;
        SetCanShoot(true, "KROBLE");
        return MoveToResource(ArenaResourceType.Krobles, "krobles", Parameters.SearchKroblesRange);
    }

    /// <summary>Follows the delivery enemy, which carries the most krobles, at a distance.</summary>
    public bool GoToPriorityEnemy()
    {
        if (GetInRange<DeliveryZombieEnemy, EnemyState>(
                Parameters.SearchPriorityEnemyRange, EnemyState.Walk, static (enemy, state) => enemy.State == state) is not { } enemy)
        {
            return false;
        }
        var isFar = SqrDistanceTo(enemy) > Parameters.EnemyRunRange * Parameters.EnemyRunRange;
        var aside = (Player.PositionToBot - enemy.Position).normalized * PriorityEnemyDistance;
        SetNavigationPoint((isFar ? enemy.Position : Player.Position) + aside);
        SetDebugMarker("deliveryZombieEnemy");
        return true;
    }

    public bool MoveToRageEnergy() =>
        Player.Profile!.RageModel!.IsRageWeaponBlocked && !IsResting && MoveToResource(ArenaResourceType.RageEnergy, "rage_energy", ResourceRange);

    /// <summary>Evades enemies and traps nearby, or else rests or moves towards enemies or a collector. Always applies.</summary>
    public bool MoveForEnemies()
    {
        SetDebugMarker("enemies_move");
        if (MoveStrategy.EnemiesSurround > 0)
            return GoAside();
        if (IsResting)
        {
            SetNavigationPoint(Player.Position);
            return true;
        }
        var enemies = this.GetAll<Enemy>().Count(MoveStrategy.IsLive);
        SetNavigationPoint(
            enemies > 2 ? GetClosestEnemyPosition()
            : GetInRange<Enemy>(Parameters.EnemyRunRange)?.Position ?? FindSuitableCollectorPositionOrCenter());
        return true;
    }

    /// <summary>Chases the leader, but moves away from one whose movement or weapons are blocked.</summary>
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

    private bool GoTo(IActor actor, float sqrReached, string marker, string reasonOnTheWay, string reasonOnArrival)
    {
        var isFar = SqrDistanceTo(actor) > sqrReached;
        SetNavigationPoint(isFar ? actor.Position : Player.Position);
        SetCanShoot(!isFar, isFar ? reasonOnTheWay : reasonOnArrival);
        SetDebugMarker(marker);
        return true;
    }

    /// <summary>Moves away from enemies, traps and obstacles nearby, but stays around <see cref="HomePosition"/>.</summary>
    private bool GoAside()
    {
        SetNavigationPoint(MoveStrategy.MoveVector + HomePosition);
        return true;
    }

    /// <summary>Moves straight to the actor. With two or more enemies or traps nearby, mainly evades these.</summary>
    private bool GoAround(IActor actor, string kind, string marker)
    {
        if (IsTraced)
            Log.Trace($"{kind} found ::: {marker} - {actor.Position}");
        SetDebugMarker(marker);
        var toActor = actor.Position - Player.Position;
        SetNavigationPoint(MoveStrategy.EnemiesSurround < 2
            ? actor.Position
            : MoveStrategy.MoveVector + HomePosition + toActor.normalized * BaseMagnitude);
        return true;
    }

    private bool MoveToResource(ArenaResourceType resourceType, string marker, float range)
    {
        SetCanShoot(true, "Go to res");
        return GetInRange<Pickup, ArenaResourceType>(range, resourceType, static (pickup, type) => pickup.ResourceType == type) is { } pickup
            && GoAround(pickup, "Resource", marker);
    }

    /// <summary>Returns the position of a random collector, if possible on the bot's side of the arena, or the centre if there is none.</summary>
    private Vector2 FindSuitableCollectorPositionOrCenter()
    {
        _collectors.Clear();
        foreach (var collector in this.GetAll<ICollector>())
        {
            if (MoveStrategy.IsLive(collector) && IsOnOwnSide(collector.Position))
                _collectors.Add(collector);
        }
        if (_collectors.Count == 0)
            _collectors.AddRange(this.GetAll<ICollector>().FindAll(MoveStrategy.IsLive));
        return _collectors.Count == 0 ? Vector2.zero : Rnd.GetAny(_collectors).Position;
    }

    private bool IsOnOwnSide(Vector2 position) =>
        position.y >= 0f == Player.Position.y >= 0f || position.x >= 0f == Player.Position.x >= 0f;
}
