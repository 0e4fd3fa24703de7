using System.ComponentModel.DataAnnotations;
using Core.Logging;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>An item that players can own and equip. Ids are unique across all types of items.</summary>
[ProtoRecord]
public abstract partial class BaseInventoryItemDef
{
    [NotSent]
    public string? Definition;

    public int Id { get; set; }

    /// <summary>The name in the design. The text keys of weapons and perks contain it.</summary>
    public string Name;

    /// <summary>Whether the item isn't available to players yet.</summary>
    public bool IsHiddenInArsenal;

    /// <summary>
    /// Where players find the item. Screens show this, but it doesn't put the item there. Weapons and perks with Undefined come with the level that
    /// unlocks their slot.
    /// </summary>
    public WayOfReceiving WayOfReceiving;

    /// <summary>Decides the item's label and color on screens, not how often players find it. None isn't allowed.</summary>
    public RarenessCode Rareness = RarenessCode.Regular;

    /// <summary>The good that sells only this item; 0 if there is none.</summary>
    public int DirectBuyGoodId;

    public abstract InventoryItemType ItemType { get; }
}

/// <summary>An item with attributes for matches.</summary>
[ProtoRecord]
public abstract partial class BaseInventoryItemWithAttributesDef : BaseInventoryItemDef
{
    private Dictionary<AttributeType, AttributeModifierDef>? _attributeModifierDefs;

    /// <summary>Modifiers by the attribute they are meant for.</summary>
    public Dictionary<AttributeType, int> AttributeModifierIds;

    /// <summary>The base values of the item's own attributes. Other attributes use the value in their definition.</summary>
    public Dictionary<AttributeType, float> AttributeBaseValues;

    /// <summary>Not used.</summary>
    public List<AttributeType>? AttributesForArsenal;

    /// <summary>The modifiers by the attribute in their own definition. Unknown modifiers are left out.</summary>
    public IReadOnlyDictionary<AttributeType, AttributeModifierDef> AttributeModifierDefs => _attributeModifierDefs ??= FindModifiers();

    private Dictionary<AttributeType, AttributeModifierDef> FindModifiers()
    {
        var modifiers = new Dictionary<AttributeType, AttributeModifierDef>();
        foreach (var id in AttributeModifierIds.Values)
        {
            if (BaseDataFacade.Instance.AttributeModifiers.TryGetValue(id, out var modifier))
                modifiers.TryAdd(modifier.AttributeType, modifier);
            else
                LogManager.GetLogger(GetType()).Error($"{Name} has the unknown attribute modifier {id}");
        }
        return modifiers;
    }
}

/// <summary>A cosmetic item with levels of its own.</summary>
[ProtoRecord]
public abstract partial class BaseUpgradableItemDef : BaseInventoryItemDef
{
    /// <summary>The prices of the levels, from ItemUpgradeLevelsDefs. They need at least one row more than MaxLevel.</summary>
    public int UpgradeLevelsDefId;

    /// <summary>Level 1 is the item itself. At the maximum level, further cards become krobles.</summary>
    [Range(0, 100)] public int MaxLevel;

    /// <summary>0 if the item doesn't belong to a collection.</summary>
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
