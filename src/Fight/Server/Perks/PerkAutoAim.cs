/*
 * Launches perks for players at targets that are picked for them. A registered player waits in a
 * list until the next tick, which takes the perk in slot 0, tries its filters in order and passes
 * the first target found to the launch system. The filters share one position by reference and
 * read the perk from the owner themselves. AutoAim builds the filter lists and closes each with
 * one that always succeeds, so a perk configured through it always gets a target.
 */
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PerkSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;

namespace Game.Server.Fight.PerkSystem;

public sealed class PerksAutoAimResolveSystem(IPerksLaunchSystem launchSystem) : IPerksAutoAimResolveSystem, ITickable
{
    private readonly List<IPlayer> _waiting = new(4);

    public void RegisterPlayer(IPlayer player) => _waiting.Add(player);

    public void Tick()
    {
        // Counting down lets each player be removed from the end without shifting the others, so
        // the last one registered launches first. Removal comes before the checks, so a player
        // without a perk is dropped and not retried.
        for (var i = _waiting.Count - 1; i >= 0; i--)
        {
            var player = _waiting[i];
            _waiting.RemoveAt(i);
            if (player is not IPerkOwner owner || owner[0] is not { } perk)
                continue;
            // With no filters this stays the target: the owner's position as a point, or a zero
            // direction for a sector perk.
            var target = owner.Position;
            foreach (var filter in perk.PerkAutoAimFilters)
            {
                // A filter may overwrite the target even when it returns false, as
                // TargetAutoAimFilter does, so the order of the list decides and a later filter
                // can't build on an earlier one's value.
                if (filter.TryFindTargetPosition(owner, ref target))
                    break;
            }
            // Perks with a sector need a direction, not a point.
            launchSystem.LaunchPerk(owner, player, perk.AimingType == AimingType.InSectorRelease ? target - owner.Position : target);
        }
    }
}

/// <summary>Aims at the candidate with the highest score within the perk's reach.</summary>
/// <param name="score">Calculates the score from a candidate and its distance, as a share of the reach.</param>
public sealed class TargetAutoAimFilter<T>(Func<IPerkOwner, T, bool> isCandidate, Func<T, float, float> score) : IPerkAutoAimFilter
    where T : class, IActor
{
    public bool TryFindTargetPosition(IPerkOwner owner, ref Vector2 result)
    {
        ArgumentNullException.ThrowIfNull(owner);
        var perk = owner[0]!;
        // A point perk also reaches what its radius covers from the farthest point. With Distance
        // 5 and Radius 2, a candidate at 6.5 counts: the aim stops at 5, which is 1.5 away from
        // it.
        var reach = perk.AimingType == AimingType.InPointRelease ? perk.Distance + perk.Radius : perk.Radius;
        var (bestCandidate, bestScore) = (default(T), float.MinValue);
        foreach (var candidate in owner.GetAll<T>())
        {
            var distance = Vector2.Distance(candidate.Position, owner.Position);
            // The strict comparison with the reach rejects everything when the reach is 0, so the
            // division is never by zero and the share stays below 1. On equal scores the earlier
            // candidate wins.
            if (distance < reach && isCandidate(owner, candidate) && score(candidate, distance / reach) is var candidateScore && candidateScore > bestScore)
                (bestCandidate, bestScore) = (candidate, candidateScore);
        }
        var toTarget = (bestCandidate?.Position ?? owner.Position) - owner.Position;
        // A candidate within Distance is aimed at exactly, a farther one at Distance along the
        // same line.
        result = bestCandidate is null ? Vector2.zero : owner.Position + toTarget.normalized * Mathf.Clamp(toTarget.magnitude, 0f, perk.Distance);
        return bestCandidate is not null;
    }
}

/// <summary>Aims to the right of the owner. Used if nothing else applies.</summary>
public sealed class RightCastAutoAimFilter : IPerkAutoAimFilter
{
    public bool TryFindTargetPosition(IPerkOwner owner, ref Vector2 result)
    {
        ArgumentNullException.ThrowIfNull(owner);
        result = owner.Position + new Vector2(owner[0]!.Distance, 0f);
        return true;
    }
}

/// <summary>Aims at the owner's own position.</summary>
public sealed class SelfCastAutoAimFilter : IPerkAutoAimFilter
{
    public bool TryFindTargetPosition(IPerkOwner owner, ref Vector2 result)
    {
        ArgumentNullException.ThrowIfNull(owner);
        result = owner.Position;
        return true;
    }
}

/// <summary>The filters with which perks aim automatically.</summary>
internal static class AutoAim
{
    private static readonly RightCastAutoAimFilter ToTheRight = new();

    /// <summary>
    /// The fallback comes last because it never fails, and filters after it would never run.
    /// </summary>
    public static IPerkAutoAimFilter[] At(params IPerkAutoAimFilter[] filters) => [.. filters, ToTheRight];

    /// <param name="distanceCoeff">The weight of the distance. Positive values prefer distant players.</param>
    /// <param name="hpCoeff">The weight of full health. Negative values prefer players who aren't at full health.</param>
    public static IPerkAutoAimFilter Players(IFightMatrix fightMatrix, float distanceCoeff, float hpCoeff) =>
        new TargetAutoAimFilter<Player>(
            (owner, player) => IsOpponent(fightMatrix, owner, player),
            (player, distance) => hpCoeff * (player.Health / Math.Max(1, player.MaxHealth)) + distance * distanceCoeff);

    /// <summary>
    /// With distanceCoeff -1 and hpCoeff 0, enemies at 2 and 4 of a reach of 8 score -0.25 and
    /// -0.5, so the nearer one wins. Math.Max keeps a MaxHealth of 0 from being the divisor.
    /// </summary>
    public static IPerkAutoAimFilter Enemies(float distanceCoeff, float hpCoeff) => new TargetAutoAimFilter<Enemy>(
        static (_, enemy) => !enemy.IsDead && enemy.Enabled && enemy.CanReceiveDamage,
        (enemy, distance) => hpCoeff * (enemy.Health / Math.Max(1, enemy.MaxHealth)) + distance * distanceCoeff);

    /// <summary>
    /// Distance only limits who qualifies here and doesn't affect the score.
    /// </summary>
    public static IPerkAutoAimFilter RichestPlayer(IFightMatrix fightMatrix) =>
        new TargetAutoAimFilter<Player>((owner, player) => IsOpponent(fightMatrix, owner, player), static (player, _) => player.Krobles);

    public static IPerkAutoAimFilter FarthestGrave() =>
        new TargetAutoAimFilter<Grave>(static (_, grave) => grave.Enabled && grave.ResourceAmount > 0, static (_, distance) => distance);

    public static IPerkAutoAimFilter FarthestPickup() => new TargetAutoAimFilter<Pickup>(
        static (_, pickup) => pickup.Enabled && !pickup.IsPulledByMagnet && pickup.PickedBy is null, static (_, distance) => distance);

    private static bool IsOpponent(IFightMatrix fightMatrix, IPerkOwner owner, Player player) =>
        player.IsEnabled && !fightMatrix.IsTeammates(player.PlayerNetId, owner.PlayerNetId);
}
