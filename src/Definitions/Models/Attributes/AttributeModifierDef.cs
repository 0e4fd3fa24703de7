using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Attributes;

/// <summary>A change to one attribute that grows with the level of the item that brings it.</summary>
[ProtoRecord]
public partial class AttributeModifierDef
{
    public int Id;
    public AttributeModifierType ModifierType;
    public AttributeType AttributeType;

    /// <summary>By level of the owner; at least one value, and the last one holds for every higher level.</summary>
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

/// <summary>Modifiers that are laid on an enemy together for a while.</summary>
[ProtoRecord]
public partial class AttributeBoosterDef
{
    public int Id;
    public List<int> AttributeModifiers;
}
