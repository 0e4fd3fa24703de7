using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Actors;

namespace Game.Server.Fight.Actors;

/// <summary>Common queries of a match's objects.</summary>
public static class MatchQueries
{
    /// <summary>Returns the player with the net id, or null if there is none.</summary>
    public static Player? FindPlayer(this IEntity entity, byte netId)
    {
        foreach (var player in entity.GetAll<Player>())
        {
            if (player.PlayerNetId == netId)
                return player;
        }
        return null;
    }

    public static Player? FindNearestPlayer(this IEntity entity, Vector2 position)
    {
        var (nearest, least) = (default(Player), float.MaxValue);
        foreach (var player in entity.GetAll<Player>())
        {
            if ((player.ServerPosition - position).SqrMagnitude() is var distance && distance < least)
                (nearest, least) = (player, distance);
        }
        return nearest;
    }

    /// <summary>Returns the distance between a position and the edge of the player's body.</summary>
    public static float DistanceToBody(this Player player, Vector2 position) =>
        Math.Max(0f, Vector2.Distance(player.ServerPosition, position) - PlayerCommon.Radius);

    /// <summary>Whether the weapons of players can damage this target. They never damage other players.</summary>
    public static bool IsTargetOfPlayers(this IUniversalImpactApi target) => target.CanReceiveDamage && target.ActorType != ActorType.Player;
}
