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
    /// <summary>Other factors have no badge.</summary>
    public static IncreasedRewardLevel CalculateLevelByRewardCoeff(int rewardCoeff) =>
        Enum.IsDefined((IncreasedRewardLevel)rewardCoeff) ? (IncreasedRewardLevel)rewardCoeff : IncreasedRewardLevel.None;

    /// <summary>How much more the next match of a mode is worth.</summary>
    public static IncreasedRewardLevel GetRewardLevel(this TreasuryDef definition, TreasuryEntry? entry, GameModeCode mode) =>
        entry?.GameModes.GetValueOrDefault(mode) == true && definition.GameModes.TryGetValue(mode, out var rules)
            ? IncreasedRewardLevelTools.CalculateLevelByRewardCoeff(rules.IncreasedReward)
            : IncreasedRewardLevel.None;
}
