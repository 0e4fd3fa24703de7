using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.TrophyRoad;

/// <summary>The rewards for total reputation.</summary>
[ProtoRecord]
public partial class TrophyRoadDef
{
    private Dictionary<int, TrophyRoadGoal>? _goalsByIds;

    /// <summary>In ascending order.</summary>
    public List<TrophyRoadGoal> Goals = [];

    /// <summary>Not used.</summary>
    public List<TrophyRoadResetRange> ItemReputationResetRanges = [];

    /// <summary>Not used.</summary>
    public int[] AutoMarkReceivedGoals = [];

    public IReadOnlyDictionary<int, TrophyRoadGoal> GoalsByIds => _goalsByIds ??= Goals.ToDictionary(goal => goal.Id);
}

[ProtoRecord]
public partial class TrophyRoadGoal
{
    public int Id;

    /// <summary>The total reputation that a player must have reached once.</summary>
    public int Reputation;

    public StuffRewardDescription Reward;
    public StuffRewardDescription? BonusReward;

    /// <summary>Not used.</summary>
    public bool IsRoundBoundary;
}

/// <summary>Not used.</summary>
[ProtoRecord]
public partial class TrophyRoadResetRange
{
    public int From = int.MinValue;
    public int To = int.MaxValue;
    public int ValueAfterReset;
    public StuffRewardDescription? Reward;
}
