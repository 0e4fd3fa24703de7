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
    private readonly (AttributeType Type, Attribute Attribute)[] _attributes;

    /// <param name="types">The attributes that the owner has.</param>
    /// <param name="startValues">The owner's own initial values.</param>
    /// <param name="attributeDefs">The initial values of all other attributes, and the limits of all.</param>
    public AttributeSet(
        IReadOnlyList<AttributeType> types,
        IReadOnlyDictionary<AttributeType, float> startValues,
        IReadOnlyDictionary<AttributeType, AttributeDef> attributeDefs)
    {
        _attributes = new (AttributeType, Attribute)[types.Count];
        for (var i = 0; i < _attributes.Length; i++)
        {
            var def = attributeDefs[types[i]];
            var start = startValues.TryGetValue(types[i], out var ownValue) ? ownValue : def.BaseValue;
            _attributes[i] = (types[i], new Attribute(start, def.MinValue, def.MaxValue));
        }
    }

    /// <summary>Creates the attributes of an item at a level.</summary>
    public static AttributeSet For(BaseInventoryItemWithAttributesDef itemDef, IReadOnlyList<AttributeType> types, int level)
    {
        var attributeSet = new AttributeSet(types, itemDef.AttributeBaseValues, BaseDataFacade.Instance.Attributes);
        attributeSet.AddModifiers(AttributeModifier.Of(itemDef.AttributeModifierDefs, level));
        return attributeSet;
    }

    /// <summary>Returns the value of an attribute, or 0 if the owner doesn't have it.</summary>
    public float GetCurrentValue(AttributeType type) => Find(type)?.CurrentValue ?? 0f;

    public int GetCurrentIntValue(AttributeType type) => Find(type)?.CurrentIntValue ?? 0;

    /// <summary>Adds modifiers. Those of attributes that the owner doesn't have are ignored.</summary>
    public void AddModifiers(IEnumerable<AttributeModifier> modifiers)
    {
        foreach (var modifier in modifiers)
            Find(modifier.AttributeType)?.AddModifier(modifier);
    }

    public void RemoveModifiers(IEnumerable<AttributeModifier> modifiers)
    {
        foreach (var modifier in modifiers)
            Find(modifier.AttributeType)?.RemoveModifier(modifier);
    }

    private Attribute? Find(AttributeType type)
    {
        foreach (var (attributeType, attribute) in _attributes)
        {
            if (attributeType == type)
                return attribute;
        }
        return null;
    }
}
