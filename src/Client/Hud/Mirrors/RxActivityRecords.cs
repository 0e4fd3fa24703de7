/*
 * Turns the match's parameters of deaths and rewards into immutable records, which
 * RxActivityTracker publishes to the HUD.
 */
using Game.Common.Entities;
using Game.Common.Fight.SignalParameters;
using KrobleView._Zaridoro.Facade.DI;

namespace Game.Client.Fight.RxFacade;

/// <summary>The death of a player, for the HUD.</summary>
public sealed record RxDeathReason(
    byte KillerId, byte VictimId, string? PerkIcon, string DeathReasonIcon, RewardType RewardType, int RewardValue)
{
    /// <summary>
    /// Null is accepted at each step. Without parameters both ids are the undefined one and the
    /// reward is 0 of type Krobles; with only the killer missing, just KillerId is undefined.
    /// </summary>
    public static RxDeathReason FromZaridoro(PlayerDeadParameters? parameters) => new(
        parameters?.Killer?.NetId ?? NetPlayerManager.UndefinedNetPlayerId,
        parameters?.Victim?.NetId ?? NetPlayerManager.UndefinedNetPlayerId,
        IconExtensions.GetDeathReasonPerkIconName(parameters),
        IconExtensions.GetDeathReasonIconName(parameters),
        parameters?.RewardType ?? RewardType.Krobles,
        parameters?.RewardValue ?? 0);
}

/// <summary>The reward of a player for an activity, for the HUD.</summary>
public sealed record RxActivityRewardParameters(byte NetPlayerId, ActivityType ActivityType, RewardType RewardType, int RewardValue)
{
    public static RxActivityRewardParameters FromZaridoro(ActivityRewardParameters parameters)
    {
        // No field has a fallback here, so null parameters throw, unlike in RxDeathReason.
        ArgumentNullException.ThrowIfNull(parameters);
        return new(parameters.NetPlayerId, parameters.ActivityType, parameters.RewardType, parameters.RewardValue);
    }
}
