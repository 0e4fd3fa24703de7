using System.ComponentModel.DataAnnotations;
using Core.Logging;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>Something a player can own and equip. All kinds of items share one id space.</summary>
[ProtoRecord]
public abstract partial class BaseInventoryItemDef
{
    [NotSent]
    public string? Definition;

    public int Id { get; set; }

    /// <summary>The design name; the text keys of weapons and perks are made of it.</summary>
    public string Name;

    /// <summary>Not yet available to players.</summary>
    public bool IsHiddenInArsenal;

    public WayOfReceiving WayOfReceiving;
    public RarenessCode Rareness = RarenessCode.Regular;

    /// <summary>The good that sells the item by itself; 0 when none does.</summary>
    public int DirectBuyGoodId;

    public abstract InventoryItemType ItemType { get; }
}

/// <summary>An item that brings attributes into a match.</summary>
[ProtoRecord]
public abstract partial class BaseInventoryItemWithAttributesDef : BaseInventoryItemDef
{
    private Dictionary<AttributeType, AttributeModifierDef>? _attributeModifierDefs;

    /// <summary>Modifiers by the attribute they are meant for.</summary>
    public Dictionary<AttributeType, int> AttributeModifierIds;

    /// <summary>Where the item's own attributes start; the others start from their definition.</summary>
    public Dictionary<AttributeType, float> AttributeBaseValues;

    public List<AttributeType>? AttributesForArsenal;

    /// <summary>By the attribute that each modifier itself names. Unknown ones are left out.</summary>
    public IReadOnlyDictionary<AttributeType, AttributeModifierDef> AttributeModifierDefs => _attributeModifierDefs ??= FindModifiers();

    private Dictionary<AttributeType, AttributeModifierDef> FindModifiers()
    {
        var found = new Dictionary<AttributeType, AttributeModifierDef>();
        foreach (var id in AttributeModifierIds.Values)
        {
            if (BaseDataFacade.Instance.AttributeModifiers.TryGetValue(id, out var modifier))
                found.TryAdd(modifier.AttributeType, modifier);
            else
                LogManager.GetLogger(GetType()).Error($"{Name} goes without the unknown attribute modifier {id}");
        }
        return found;
    }
}

/// <summary>A cosmetic item with levels of its own.</summary>
[ProtoRecord]
public abstract partial class BaseUpgradableItemDef : BaseInventoryItemDef
{
    public int UpgradeLevelsDefId;
    [Range(0, 100)] public int MaxLevel;

    /// <summary>0 for an item outside every collection.</summary>
    public int CollectionId;

    public ItemUpgradeLevelsDef UpgradeLevelsDef => BaseDataFacade.Instance.ItemUpgradeLevelsDefs[UpgradeLevelsDefId];
}

public enum WayOfReceiving
{
    Undefined = 0,
    TrophyRoad = 1,
    Chest = 2,
    Offer = 3,
    KroblePass = 4,
    Championship = 5,
    DailyLoginReward = 6,
}
