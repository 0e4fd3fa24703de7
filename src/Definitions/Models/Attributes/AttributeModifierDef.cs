using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Attributes;

/// <summary>A change of an attribute, which depends on a level: usually that of the character.</summary>
[ProtoRecord]
public partial class AttributeModifierDef
{
    public int Id;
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
    public List<int> AttributeModifiers;
}
