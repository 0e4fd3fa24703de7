using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>The price of one level.</summary>
[ProtoRecord]
public partial class UpgradeRequirementsDef
{
    public int CardsAmount;
    public int KroblesAmount;
}

[ProtoRecord]
public partial class ItemUpgradeLevelsDef
{
    [NotSent]
    public string? Definition;

    public int Id;

    /// <summary>By level, from 0 for an item not yet owned to the highest.</summary>
    public List<UpgradeRequirementsDef> LevelRequirements;
}

[ProtoRecord]
public partial class CharacterRankDef
{
    [NotSent]
    public string? Definition;

    /// <summary>Where the rank ends.</summary>
    public int Reputation;
}

[ProtoRecord]
public partial class CustomizationCollectionDef
{
    public int Id;
    public bool IsExclusive;
    public RarenessCode Rareness = RarenessCode.Regular;
    public int Order;
}
