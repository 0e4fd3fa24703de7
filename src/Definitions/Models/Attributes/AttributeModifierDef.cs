using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Attributes;

/// <summary>A change of an attribute, which depends on a level: usually that of the character.</summary>
[ProtoRecord]
public partial class AttributeModifierDef
{
    public int Id;

    /// <summary>
    /// How the values change the attribute, which is (base value + sum of ValueSum) × (1 + sum of SummedMultiplier) × each FinalMultiplier.
    /// OverrideBaseValue replaces the base value.
    /// </summary>
    public AttributeModifierType ModifierType;

    public AttributeType AttributeType;

    /// <summary>The value for each level, starting with the lowest. At least one is required; the last one applies to all higher levels.</summary>
    public float[] LevelValues;
}

public enum AttributeModifierType
{
    None = 0,
    ValueSum = 1,
    SummedMultiplier = 2,
    FinalMultiplier = 3,
    OverrideBaseValue = 4,
}

/// <summary>Modifiers that are applied to an enemy together, for a limited time.</summary>
[ProtoRecord]
public partial class AttributeBoosterDef
{
    public int Id;

    /// <summary>Ids of AttributeModifiers, whose values depend on the level of the perk. Only attributes of enemies have an effect.</summary>
    public List<int> AttributeModifiers;
}
