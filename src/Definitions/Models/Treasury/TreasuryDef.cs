using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Treasury;

/// <summary>The bank that refills over time and is paid out as match rewards.</summary>
[ProtoRecord]
public partial class TreasuryDef
{
    public TimeSpan RefillTimeout = TimeSpan.FromHours(3);

    /// <summary>By the level in the player's profile, from 0.</summary>
    public List<TreasuryLevel> Levels = [];

    public Dictionary<GameModeCode, TreasuryGameMode> GameModes = [];
    public List<TreasuryBoosterLevel> MultiLevelBoosters = [];

    /// <summary>Factor on both capacities and the kroble refill of VIP players.</summary>
    public float VipPassMultiplier;
}

[ProtoRecord]
public partial class TreasuryLevel
{
    public int KroblesCapacity;
    public int BpCapacity;
    public int RefillKrobles;
    public int RefillBp;
}

[ProtoRecord]
public partial class TreasuryGameMode
{
    public List<int> IncreasedRewardWinPlaces = [];

    /// <summary>The factor of an increased reward.</summary>
    public int IncreasedReward;

    public int MinKroblesForIncreasedReward;
    public int MinBpForIncreasedReward;
}

[ProtoRecord]
public partial class TreasuryBoosterLevel
{
    public int Level;
    public float KroblesCapacityMultiplier;
    public float KroblesRefillMultiplier;
}
