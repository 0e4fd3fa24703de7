using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Ads;

[ProtoRecord]
public partial class AdsDef
{
    /// <summary>The places where a rewarded video can be watched.</summary>
    public Dictionary<AdRewardPointCode, AdPointConfig> Points;

    /// <summary>The goods given as store gifts, in turn.</summary>
    public List<int> StoreGiftGoodIds = [];

    /// <summary>The reward for a video after a match.</summary>
    public AdBattleRewardConfig BattleReward;
}

[ProtoRecord]
public partial class AdPointConfig
{
    /// <summary>0 for no limit.</summary>
    public int CountPerDay;
}

[ProtoRecord]
public partial class AdBattleRewardConfig
{
    /// <summary>The krobles that each video brings at once.</summary>
    public int FixedKrobles;

    /// <summary>The battle points that each video brings at once.</summary>
    public int FixedBp;

    /// <summary>The number of matches with a bonus for each video.</summary>
    public int BonusCount;

    /// <summary>The bonus on the krobles and battle points of a match, rounded down. VIPs always get it.</summary>
    public int BonusPercent;
}
