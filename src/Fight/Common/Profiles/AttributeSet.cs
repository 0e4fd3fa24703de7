using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;

namespace Game.Common.Fight.AttributeSystem;

public interface IAttributeSet
{
    float GetCurrentValue(AttributeType type);

    int GetCurrentIntValue(AttributeType type);

    void AddModifiers(IEnumerable<AttributeModifier> modifiers);

    void RemoveModifiers(IEnumerable<AttributeModifier> modifiers);
}

/// <summary>The attributes of one owner: a player, a weapon, a perk or an enemy.</summary>
public sealed class AttributeSet : IAttributeSet
{
    private readonly Dictionary<AttributeType, IAttribute> _attributes = [];

    /// <param name="types">What the owner has.</param>
    /// <param name="startValues">Where its own attributes start.</param>
    /// <param name="attributeDefs">Where the others start, and the bounds of all.</param>
    public AttributeSet(
        IEnumerable<AttributeType> types,
        IReadOnlyDictionary<AttributeType, float> startValues,
        IReadOnlyDictionary<AttributeType, AttributeDef> attributeDefs)
    {
        foreach (var type in types)
        {
            var def = attributeDefs[type];
            var start = startValues.TryGetValue(type, out var own) ? own : def.BaseValue;
            _attributes.Add(type, new Attribute(start, def.MinValue, def.MaxValue));
        }
    }

    /// <summary>The attributes that an item gives at its level.</summary>
    public static AttributeSet For(BaseInventoryItemWithAttributesDef itemDef, IEnumerable<AttributeType> types, int level)
    {
        var attributeSet = new AttributeSet(types, itemDef.AttributeBaseValues, BaseDataFacade.Instance.Attributes);
        attributeSet.AddModifiers(AttributeModifier.Of(itemDef.AttributeModifierDefs, level));
        return attributeSet;
    }

    /// <summary>0 for an attribute that the owner does not have.</summary>
    public float GetCurrentValue(AttributeType type) => _attributes.TryGetValue(type, out var attribute) ? attribute.CurrentValue : 0f;

    public int GetCurrentIntValue(AttributeType type) =>
        _attributes.TryGetValue(type, out var attribute) ? attribute.CurrentIntValue : 0;

    /// <summary>Modifiers of attributes that the owner does not have change nothing.</summary>
    public void AddModifiers(IEnumerable<AttributeModifier> modifiers)
    {
        foreach (var modifier in modifiers)
            _attributes.GetValueOrDefault(modifier.AttributeType)?.AddModifier(modifier);
    }

    public void RemoveModifiers(IEnumerable<AttributeModifier> modifiers)
    {
        foreach (var modifier in modifiers)
            _attributes.GetValueOrDefault(modifier.AttributeType)?.RemoveModifier(modifier);
    }
}
