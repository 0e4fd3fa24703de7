using Game.Common.Definitions.Models.Attributes;

namespace Game.Common.Fight.AttributeSystem;

/// <summary>A modifier with its value for the owner's level.</summary>
public sealed class AttributeModifier(int level, AttributeModifierDef modifierDef)
{
    public AttributeModifierType ModifierType => modifierDef.ModifierType;

    public AttributeType AttributeType => modifierDef.AttributeType;

    public float Value { get; } = modifierDef.LevelValues[Math.Max(0, Math.Min(level, modifierDef.LevelValues.Length - 1))];

    /// <summary>Returns the modifiers of an item at a level.</summary>
    public static AttributeModifier[] Of(IReadOnlyDictionary<AttributeType, AttributeModifierDef> modifierDefs, int level) =>
        [.. modifierDefs.Values.Select(modifierDef => new AttributeModifier(level, modifierDef))];
}
