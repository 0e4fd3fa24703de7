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

    /// <summary>The price of the next level, for each level. Level 0 is that of items that the player doesn't own yet.</summary>
    public List<UpgradeRequirementsDef> LevelRequirements;
}

[ProtoRecord]
public partial class CharacterRankDef
{
    [NotSent]
    public string? Definition;

    /// <summary>The reputation at which the rank ends.</summary>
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
