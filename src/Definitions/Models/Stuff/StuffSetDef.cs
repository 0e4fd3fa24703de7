using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Stuff;

/// <summary>Things that are given together.</summary>
[ProtoRecord]
public partial class StuffSetDef
{
    [NotSent]
    public string? Definition;

    public int Id;
    public List<StuffRewardDescription> Stuffs;
}

/// <summary>Things of which one is drawn at random.</summary>
[ProtoRecord]
public partial class RandomSelectionSetDef
{
    [NotSent]
    public string? Definition;

    public int Id;
    public RandomSelectionSetItem[] Items;
}

[ProtoRecord]
public partial class RandomSelectionSetItem
{
    [Range(1, int.MaxValue)] public int StuffId;

    /// <summary>The chance of the item, relative to the others.</summary>
    [Range(0, 10000)] public int Weight = 1;

    /// <summary>The minimum and maximum amount, such as [2, 4].</summary>
    [Range(1, 1000000)] public IntegerInterval AmountInterval = new() { Min = 1, Max = 1 };
}
