using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;

namespace Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;

/// <summary>
/// Tracks which enemies follow which player. They follow either passively or aggressively, and each player has a maximum for both kinds.
/// </summary>
public sealed class EnemyAggressionController(Domain domain)
{
    private readonly Dictionary<IAggrTarget, List<Enemy>> _aggressive = [];
    private readonly Dictionary<IAggrTarget, List<Enemy>> _passive = [];
    private readonly List<Player> _candidates = [];
    private readonly List<int> _weights = [];
    private List<BattleProfile>? _allProfiles;

    private static CommonSettings Settings => BaseDataFacade.Instance.CommonSettings;

    private List<BattleProfile> AllProfiles => _allProfiles ??= domain.ByInterface<BattleProfile>();

    public List<Enemy> GetAggressiveEnemiesForTarget(IAggrTarget target) => GetEnemies(_aggressive, target);

    public List<Enemy> GetPassiveEnemiesForTarget(IAggrTarget target) => GetEnemies(_passive, target);

    public bool HasRoomForAggressive(Player player) => GetAggressiveEnemiesForTarget(player).Count < GetMaxAggressiveEnemiesForPlayer(player);

    public bool HasRoomForPassive(Player player) => GetPassiveEnemiesForTarget(player).Count < GetMaxPassiveEnemiesForPlayer(player);

    public static int GetMaxAggressiveEnemiesForPlayer(Player player) =>
        Settings.Aggr.MaxAggressiveEnemies + player.ExtraMaxAggressiveEnemies;

    /// <summary>Returns the maximum, which is higher for a player who has delivered a large share of all krobles.</summary>
    public int GetMaxPassiveEnemiesForPlayer(Player player)
    {
        var aggr = Settings.Aggr;
        var bonus = 0;
        if (AllProfiles.Count > 1)
        {
            var aggressionOfOthers = 0;
            foreach (var profile in AllProfiles)
            {
                if (profile != player.Profile)
                    aggressionOfOthers += GetAggressionForProfile(profile);
            }
            if (aggressionOfOthers >= 1)
                bonus = (int)MathF.Floor(aggr.MaxPassiveEnemiesModifier * (GetAggressionForProfile(player.Profile!) / (float)aggressionOfOthers));
        }
        return bonus + aggr.MaxPassiveEnemies + player.ExtraMaxPassiveEnemies;
    }

    /// <summary>Returns the participant's share of all delivered krobles, in percent.</summary>
    public int GetAggressionForProfile(BattleProfile profile)
    {
        var total = 0;
        foreach (var other in AllProfiles)
            total += other.Results!.TransferredKrobles;
        return total == 0 ? 0 : Mathf.RoundToInt(profile.Results!.TransferredKrobles / (float)total * 100f);
    }

    /// <summary>Returns a random opponent in reach. The more krobles a player has delivered, the higher the chance.</summary>
    public Player? PickTarget(Enemy enemy, byte friendId, Func<Enemy, Player, bool> isInReach)
    {
        ArgumentNullException.ThrowIfNull(enemy);
        ArgumentNullException.ThrowIfNull(isInReach);
        _candidates.Clear();
        _weights.Clear();
        foreach (var player in domain.All<Player>())
        {
            if (player.IsDead || enemy.FightMatrix.IsTeammates(friendId, player.PlayerNetId) || !isInReach(enemy, player))
                continue;
            _candidates.Add(player);
            _weights.Add(GetAggressionForProfile(player.Profile!));
        }
        return _candidates.Count switch
        {
            0 => null,
            1 => _candidates[0],
            _ => _candidates[enemy.Rnd.GetWeighted(_weights)],
        };
    }

    /// <summary>Makes an enemy without a target follow the player who has hit it.</summary>
    public void SetNewTarget(Enemy enemy, Player? player)
    {
        if (player is null
            || enemy is not { AggrTarget: null, State: not EnemyState.Dying, IsDead: false, IsPassive: false, IsEnableChangeTarget: true })
        {
            return;
        }
        if (!HasRoomForAggressive(player))
            return;
        GetAggressiveEnemiesForTarget(player).Add(enemy);
        enemy.AggrTarget = player;
    }

    public void EnemyLoseTarget(Enemy enemy)
    {
        if (enemy.AggrTarget is not { } target)
            return;
        GetPassiveEnemiesForTarget(target).Remove(enemy);
        GetAggressiveEnemiesForTarget(target).Remove(enemy);
        if (enemy.IsEnableChangeTarget)
            enemy.AggrTarget = null;
        enemy.WanderingCircle = new Circle(enemy.Position, Settings.EnemyBehaviour.RadiusNearSpawn);
    }

    /// <summary>Makes the enemies around the players follow them: the nearest pairs first, up to each player's maximum.</summary>
    public void ReaggrToPlayers(IReadOnlyList<Player> players, float circleRadius)
    {
        ArgumentNullException.ThrowIfNull(players);
        if (players.Count == 0)
            return;
        var sqrRadius = circleRadius * circleRadius;
        var center = players.Aggregate(Vector2.zero, static (sum, player) => sum + player.ServerPosition) / players.Count;
        // The area around the centre of all players is larger if the first player is further away from it.
        var enemies = FindTurnable(center, (center - players[0].ServerPosition).SqrMagnitude() + sqrRadius);
        var pairs = new List<(Enemy Enemy, Player Player, float SqrDistance)>();
        foreach (var player in players)
        {
            foreach (var enemy in enemies)
            {
                var distance = (enemy.Position - player.ServerPosition).SqrMagnitude();
                if (distance < sqrRadius)
                    pairs.Add((enemy, player, distance));
            }
        }

        var turned = new HashSet<Enemy>();
        foreach (var (enemy, player, _) in pairs.OrderBy(static pair => pair.SqrDistance))
        {
            if (HasRoomForAggressive(player) && turned.Add(enemy))
                enemy.SetAggressiveTarget(player);
        }
    }

    /// <summary>Makes the enemies in a circle follow the nearest of the players, starting with those nearest to the centre.</summary>
    public void ReaggrToPlayersInCircle(IEnumerable<Player> players, Vector2 circleCenter, float circleRadius)
    {
        var playersWithRoom = players.Where(HasRoomForAggressive).ToList();
        if (playersWithRoom.Count == 0)
            return;
        // Each of these enemies takes up room, even if it has followed the same player before.
        var roomByPlayer = playersWithRoom.ToDictionary(
            static player => player, player => GetMaxAggressiveEnemiesForPlayer(player) - GetAggressiveEnemiesForTarget(player).Count);
        var sqrRadius = circleRadius * circleRadius;
        foreach (var enemy in FindTurnable(circleCenter, sqrRadius).OrderBy(enemy => (enemy.Position - circleCenter).SqrMagnitude()))
        {
            var nearest = playersWithRoom.WithMin(
                player => (enemy.Position - player.ServerPosition).SqrMagnitude(),
                player => (enemy.Position - player.ServerPosition).SqrMagnitude() < sqrRadius);
            if (nearest is null)
                continue;
            enemy.SetAggressiveTarget(nearest);
            if (--roomByPlayer[nearest] == 0)
                playersWithRoom.Remove(nearest);
        }
    }

    private List<Enemy> FindTurnable(Vector2 center, float sqrRadius) => domain.All<Enemy>()
        .FindAll(enemy => enemy is { IsEnabled: true, IsAllowReagr: true } && (enemy.Position - center).SqrMagnitude() < sqrRadius);

    private static List<Enemy> GetEnemies(Dictionary<IAggrTarget, List<Enemy>> enemiesByTarget, IAggrTarget target)
    {
        if (!enemiesByTarget.TryGetValue(target, out var enemies))
            enemiesByTarget.Add(target, enemies = []);
        return enemies;
    }
}

/// <summary>The controllers that all enemies of a match share.</summary>
public sealed partial class ZaridoroEntityControllersHolder : Entity, ISingleton, IManagedLifetime
{
    public Common.Fight.StatsTracker.IGameEntityStatsTracker GameEntityStatsTracker { get; set; } = null!;

    public Counters.IGameActivityCounter GameActivityCounter { get; set; } = null!;

    public EnemyAggressionController AggressionController { get; private set; } = null!;

    public EnemyFightController FightController { get; private set; } = null!;

    public void OnStart()
    {
        AggressionController = new EnemyAggressionController(Node.Domain);
        FightController = new EnemyFightController(AggressionController, GameEntityStatsTracker, GameActivityCounter);
    }

    public void OnFinish()
    {
    }
}
