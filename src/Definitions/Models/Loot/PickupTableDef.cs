using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Loot;

/// <summary>A loot table. Each use draws one row from each group.</summary>
[ProtoRecord]
public partial class PickupTableDef
{
    /// <summary>Code refers to the tables 1006 (krobles of the first match) and 1023 (the flag) by their ids.</summary>
    public int Id;

    public List<PickupItemDef> Items;
}

[ProtoRecord]
public partial class PickupItemDef
{
    public short PickupDefId;

    /// <summary>Each use of the table draws one row from each group.</summary>
    public byte Group;

    /// <summary>The chance relative to the other rows of the group.</summary>
    [Range(0, 10000)] public short Weight;

    /// <summary>With 0 or less, the row gives nothing.</summary>
    [Range(0, 100)] public short Amount;
}
