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
    public ChestType ChestType;
    public RarenessCode Rareness = RarenessCode.Regular;
}

[ProtoRecord]
public partial class ChestItem
{
    [Range(1, int.MaxValue)] public int StuffId;
    public int Group;
    [Range(1, 10000)] public int Weight;
    [Range(1, 1000000)] public IntegerInterval AmountInterval = new() { Min = 1, Max = 1 };
}

/// <summary>Chests that are given one after another.</summary>
[ProtoRecord]
public partial class ChestSequenceDef
{
    [NotSent]
    public string? Definition;

    public int Id;
    public bool IsCommon;
    public ChestType ChestType;
    public List<int> ChestIds;
    public int NextSequenceId = -1;
    public int PreviousSequenceId = -1;
    public RarenessCode Rareness = RarenessCode.Regular;
}

/// <summary>The look of one type of chest.</summary>
[ProtoRecord]
public partial class ChestTypeDef
{
    public ChestType Type;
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
