using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

/// <summary>A section of the shop.</summary>
[ProtoRecord]
public partial class StoreGroupDef
{
    public StoreGroupType GroupType;

    /// <summary>
    /// In display order. DailyReward and VipDailyReward give one of them per day, in turn, and Skins sells some of them each day. Offers needs none:
    /// it contains the goods of SpecialOfferDefs.
    /// </summary>
    public int[] GoodIds;
}

public enum StoreGroupType : byte
{
    Undefined = 0,
    Offers = 1,
    DailyReward = 2,
    Chests = 3,
    SoftCurrency = 4,
    HardCurrency = 5,
    Skins = 6,
    KrobleMultipliers = 7,
    BpMultipliers = 8,
    Championships = 9,
    VipDailyReward = 10,
}
