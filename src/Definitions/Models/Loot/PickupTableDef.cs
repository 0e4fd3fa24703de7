using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Loot;

/// <summary>A loot table. Each use draws one row from each group.</summary>
[ProtoRecord]
public partial class PickupTableDef
{
    public int Id;
    public List<PickupItemDef> Items;
}

[ProtoRecord]
public partial class PickupItemDef
{
    public short PickupDefId;
    public byte Group;
    [Range(0, 10000)] public short Weight;

    /// <summary>With 0 or less, the row gives nothing.</summary>
    [Range(0, 100)] public short Amount;
}
