/*
 * Holds two movement behaviours for bots. Each Tick picks a point, passes it to the context as the
 * navigation point and returns true, or returns false if the behaviour doesn't apply now. Both
 * keep a position between ticks and use a named cooldown to limit how often it is searched for
 * again.
 */
using Game.Common.Fight.Helpers;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.PathFinding;

namespace Game.Server.Fight.Bot;

/// <summary>Moves the bot to a point that is far from all other players.</summary>
public sealed class AvoidOtherPlayersNode(IBotContext context, Rnd rnd)
{
    private const int RecalculationMs = 8000;
    private const int Candidates = 10;

    private Vector2? _targetPoint;

    public bool Tick()
    {
        // Keeps the current target until the cooldown is over or the bot is less than 1 unit away
        // from it.
        if (!context.NamedTimers.Cooldown("recalc_target", RecalculationMs)
            && _targetPoint is { } target
            && context.MoveStrategy.GetSqrDistance(target) >= 1f)
        {
            context.SetNavigationPoint(target);
            return true;
        }
        // An empty list must end the tick here, because Min below throws on an empty sequence.
        var others = context.Player.GetAll<Player>().FindAll(player => player != context.Player && MoveStrategy.IsLive(player));
        if (others.Count == 0 || context.PathAgent is not { } pathAgent)
            return false;
        var candidates = new Vector2[Candidates];
        for (var i = 0; i < candidates.Length; i++)
            candidates[i] = pathAgent.GetNearestNotBlocked(rnd.InsideRect(context.LevelDef.Rect));
        // Scores each candidate by its closest player and takes the highest score. With players at
        // distances 3 and 20 a point scores 3, and with 8 and 9 it scores 8 and wins.
        var best = candidates.WithMax(candidate => others.Min(other => Vector2.Distance(other.ServerPosition, candidate)));
        _targetPoint = best;
        context.SetNavigationPoint(best);
        return true;
    }
}

/// <summary>Leads a collector to the goal of the bot's team, by walking ahead of it.</summary>
public sealed class GoToPulledCollectorNode(IBotContext context, PathAgent pathAgent)
{
    private const int FindGoalMs = 5000;
    private const float LeadingShare = 0.75f;
    private const float SqrReached = 0.05f;

    private Vector2 _goalZonePos;

    public bool Tick()
    {
        var player = context.Player;
        if (player.Krobles == 0)
            return false;
        if (context.NamedTimers.Cooldown("find_goal_zone", FindGoalMs))
            _goalZonePos = FindGoalZone(player);
        var collector = player.GetAll<PulledCollector>()
            .WithMin(collector => context.MoveStrategy.GetSqrDistance(collector.Position), static collector => MoveStrategy.IsLive(collector));
        if (collector is null)
            return false;
        // A bot outside the activation distance sets off only with enough krobles. One already
        // inside continues with fewer.
        var reach = collector.Info.ActivationDistance;
        if (context.MoveStrategy.GetSqrDistance(collector.Position) > reach * reach
            && player.Krobles < context.Parameters.KroblesAmountToPullLama)
        {
            return false;
        }

        // The path is calculated for the collector, not the bot, to learn which way the collector
        // has to go.
        pathAgent.Reset(collector.Position);
        pathAgent.SetDestination(_goalZonePos);
        pathAgent.Update(collector.Position, out var velocity);
        // With an activation distance of 4, the bot walks 3 ahead, still within reach of the
        // collector.
        var pullPoint = collector.Position + velocity.normalized * (reach * LeadingShare);
        // Close to the point, the bot targets its own position and so stands still.
        context.SetNavigationPoint(context.MoveStrategy.GetSqrDistance(pullPoint) > SqrReached ? pullPoint : player.Position);
        context.SetDebugMarker("lama");
        return true;
    }

    /// <summary>
    /// Picks the team's zone nearest to the bot, or the zero point if the team has none.
    /// </summary>
    private Vector2 FindGoalZone(Player player) =>
        (context.InteractiveObjectSettings.PulledCollectorGoalZones ?? [])
            .WithMin(zone => context.MoveStrategy.GetSqrDistance(zone.Position), zone => zone.TeamId == player.Profile!.Team!.Id)
            ?.Position ?? Vector2.zero;
}
