/*
 * Turns a list of described rewards into published analytics events. ProcessRewards goes through
 * the list once for characters and customization items, looking up each one's entity id in the
 * definitions, and then adds at most one treasury event for the whole list. That event reads the
 * level from the profile, so the profile must already contain the upgrades when the method is
 * called.
 */
using Client.Events.Analytics;
using Client.Profile;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Stuff;
using Screens.Events;

namespace Client.Rewards;

/// <summary>Reports received characters, skins, pedestals and graves to analytics, and upgrades of the treasury.</summary>
public interface IRewardsAnalyticHelper
{
    void ProcessRewards(IReadOnlyList<(StuffRewardDescription Description, StuffData Data)> rewards);
}

/// <inheritdoc cref="IRewardsAnalyticHelper"/>
public sealed class RewardsAnalyticHelper(IUserProfileController profile) : IRewardsAnalyticHelper
{
    public void ProcessRewards(IReadOnlyList<(StuffRewardDescription Description, StuffData Data)> rewards)
    {
        ArgumentNullException.ThrowIfNull(rewards);
        var stuffs = BaseDataFacade.Instance.StuffDefs;
        foreach (var (description, data) in rewards)
        {
            if (!data.Type.IsItCustomization() || !stuffs.TryGetValue(description.StuffId, out var stuff))
                continue;
            if (data.Type == ClientStuffType.Character)
                new GameEventReceiveCharacter(stuff.EntityId).Publish();
            else
                new GameEventCustomizationReceiveItem(stuff.EntityId).Publish();
        }
        if (!rewards.Any(static reward => reward.Data.Type == ClientStuffType.TreasuryLevel))
            return;
        // The profile counts levels from 0 and the event from 1: level 3 is reported as 4 with the
        // capacities of levels[3]. Without a treasury it reports 1.
        var level = profile.Treasury?.Level ?? 0;
        var levels = BaseDataFacade.Instance.TreasuryDef.Levels;
        var treasuryLevel = levels[Math.Clamp(level, 0, levels.Count - 1)];
        new GameEventTreasuryUpgrade(
            level + 1, treasuryLevel.KroblesCapacity, treasuryLevel.BpCapacity, treasuryLevel.RefillKrobles, treasuryLevel.RefillBp).Publish();
    }
}
