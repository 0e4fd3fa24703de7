using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>The price of one level. The first of the CharacterUpgradeDefs is never paid, because characters start with that level.</summary>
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

/// <summary>A group of matching costumes, pedestals and graves. At most three of them may fit the same character.</summary>
[ProtoRecord]
public partial class CustomizationCollectionDef
{
    public int Id;

    /// <summary>Whether the wardrobe marks the collection with a crown.</summary>
    public bool IsExclusive;

    /// <summary>The label of the collection in the wardrobe, and its color.</summary>
    public RarenessCode Rareness = RarenessCode.Regular;

    /// <summary>Not used.</summary>
    public int Order;
}
