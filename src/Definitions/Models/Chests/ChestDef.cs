using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Chests;

[ProtoRecord]
public partial class ChestDef
{
    [NotSent]
    public string? Definition;

    public int Id;
    public List<ChestItem> Items;

    /// <summary>Determines the name, look and sounds of the chest. ChestTypeDefs must contain it.</summary>
    public ChestType ChestType;

    /// <summary>Only affects how the chest is shown.</summary>
    public RarenessCode Rareness = RarenessCode.Regular;
}

[ProtoRecord]
public partial class ChestItem
{
    [Range(1, int.MaxValue)] public int StuffId;

    /// <summary>The chest contains one item of each group.</summary>
    public int Group;

    /// <summary>The chance of the item, relative to the others of its group.</summary>
    [Range(1, 10000)] public int Weight;

    /// <summary>The minimum and maximum amount, such as [2, 4].</summary>
    [Range(1, 1000000)] public IntegerInterval AmountInterval = new() { Min = 1, Max = 1 };
}

/// <summary>Chests that are given one after another.</summary>
[ProtoRecord]
public partial class ChestSequenceDef
{
    [NotSent]
    public string? Definition;

    public int Id;

    /// <summary>Not used.</summary>
    public bool IsCommon;

    /// <summary>Replaces the names, looks and sounds of the individual chests. ChestTypeDefs must contain it.</summary>
    public ChestType ChestType;

    /// <summary>After the last chest, the sequence starts again.</summary>
    public List<int> ChestIds;

    /// <summary>Not used.</summary>
    public int NextSequenceId = -1;

    /// <summary>Not used.</summary>
    public int PreviousSequenceId = -1;

    /// <summary>Only affects how the chests are shown.</summary>
    public RarenessCode Rareness = RarenessCode.Regular;
}

/// <summary>The look of one type of chest.</summary>
[ProtoRecord]
public partial class ChestTypeDef
{
    public ChestType Type;

    /// <summary>A skin in figures/ui/chests.svg.</summary>
    public string? ChestSkinName;
}

public enum ChestType
{
    Regular = 0,
    Big = 1,
    Epic = 2,
    Customize = 3,
    ChampionshipRegular = 4,
    ChampionshipBig = 5,
    ChampionshipEpic = 6,
}
