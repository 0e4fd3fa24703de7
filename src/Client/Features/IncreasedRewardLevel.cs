using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Entities.Treasury;

namespace Client.Features;

public enum IncreasedRewardLevel
{
    None = 0,
    X2 = 2,
    X3 = 3,
    X4 = 4,
}

public static class IncreasedRewardLevelTools
{
    /// <summary>Converts a reward factor, or returns <c>None</c> if there is no badge for it.</summary>
    public static IncreasedRewardLevel CalculateLevelByRewardCoeff(int rewardCoeff) =>
        Enum.IsDefined((IncreasedRewardLevel)rewardCoeff) ? (IncreasedRewardLevel)rewardCoeff : IncreasedRewardLevel.None;

    /// <summary>Returns the factor by which the reward of the next win in a mode is increased.</summary>
    public static IncreasedRewardLevel GetRewardLevel(this TreasuryDef definition, TreasuryEntry? entry, GameModeCode mode) =>
        entry?.GameModes.GetValueOrDefault(mode) == true && definition.GameModes.TryGetValue(mode, out var rules)
            ? IncreasedRewardLevelTools.CalculateLevelByRewardCoeff(rules.IncreasedReward)
            : IncreasedRewardLevel.None;
}
