using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;

namespace Game.Server.Fight.Bot;

/// <summary>Calculates where a bot has to move to keep a certain distance to the objects around it.</summary>
public sealed class MoveStrategy(Player player, float magnitude, BotParameters parameters)
{
    private const float SqrAttraction = 12.25f;
    private const float SqrStrongRepulsion = 6.25f;
    private const float StrongRepulsion = 1.5f;
    private const float ObstaclesRange = 2.5f;
    private const float TrapsRange = 4f;

    /// <summary>The direction in which the surrounding objects push the bot.</summary>
    public Vector2 MoveVector { get; private set; }

    /// <summary>The number of enemies and traps near the bot.</summary>
    public int EnemiesSurround { get; private set; }

    private static ILogger Log => field ??= LogManager.GetLogger<BotEntity>();

    /// <summary>
    /// Updates the values before a decision. Always returns false, so that it can be used as a waiting condition that never waits.
    /// </summary>
    public bool Update()
    {
        var range = parameters.EnemyRunRange;
        var additionalMagnitude = Math.Max(GetEnemiesCountInRange(range + 2f) / 5f, 3f);
        var (fromEnemies, enemies) = GetWeightVectorForActors<Enemy>(range, additionalMagnitude);
        var (fromObstacles, _) = GetWeightVectorForActors<Obstacle>(ObstaclesRange, 0f);
        var (fromTraps, traps) = GetWeightVectorForActors<Trap>(TrapsRange, 0f);
        MoveVector = fromEnemies + fromObstacles + fromTraps;
        EnemiesSurround = enemies + traps;
        if (EnemiesSurround > 0 && Log.IsEnabled(LogLevel.Trace))
            Log.Trace($"Weight : {EnemiesSurround} : {(MoveVector, EnemiesSurround)}");
        return false;
    }

    public int GetEnemiesCountInRange(float range)
    {
        var count = 0;
        foreach (var enemy in player.GetAll<Enemy>())
            count += IsLive(enemy) && GetSqrDistance(enemy.Position) < range * range ? 1 : 0;
        return count;
    }

    public float GetSqrDistance(Vector2 position) => (position - player.PositionToBot).SqrMagnitude();

    public static bool IsLive(IActor actor) => actor is { Enabled: true, IsDead: false };

    private (Vector2 Direction, int Count) GetWeightVectorForActors<T>(float range, float additionalMagnitude)
        where T : class, IActor
    {
        var (sum, count) = (Vector2.zero, 0);
        foreach (var actor in player.GetAll<T>())
        {
            var toActor = actor.Position - player.PositionToBot;
            var sqrDistance = toActor.SqrMagnitude();
            // There is no direction to an actor at the same position.
            if (!IsLive(actor) || sqrDistance > range * range || Mathf.Approximately(sqrDistance, 0f))
                continue;
            var weight = toActor / sqrDistance;
            if (sqrDistance > SqrAttraction)
                sum += weight;
            else
                sum -= sqrDistance < SqrStrongRepulsion ? weight * StrongRepulsion : weight;
            count++;
        }
        return (sum.normalized * (magnitude + additionalMagnitude), count);
    }
}
