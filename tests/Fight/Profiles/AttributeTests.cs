/*
 * Checks how modifiers change the value of an attribute and how a level selects the value of a
 * modifier. The helper Modifier builds them from a type, a level and a list of values.
 */
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Fight.AttributeSystem;
using static Game.Common.Definitions.Models.Attributes.AttributeModifierType;
using Attribute = Game.Common.Fight.AttributeSystem.Attribute;

namespace Fight.Tests.Profiles;

public class AttributeTests
{
    /// <summary>
    /// Sums come first, then one plus all summed multipliers, then the final ones: (100 + 20) * 1.5
    /// * 2 = 360. Two summed multipliers of 0.2 give 140, not 144. Results are held between 5 and
    /// 1000.
    /// </summary>
    public static TheoryData<float, (AttributeModifierType, float)[]> Values => new()
    {
        { 360f, [(ValueSum, 20f), (SummedMultiplier, 0.5f), (FinalMultiplier, 2f)] },
        { 140f, [(SummedMultiplier, 0.2f), (SummedMultiplier, 0.2f)] },
        { 5f, [(SummedMultiplier, -1.5f)] },
        { 5f, [(FinalMultiplier, 0f), (FinalMultiplier, 3f)] },
        { 1000f, [(FinalMultiplier, 50f)] },
        { 60f, [(ValueSum, 10f), (OverrideBaseValue, 50f)] },
    };

    [Theory]
    [MemberData(nameof(Values))]
    public void ModifiersAreCombinedWithinTheLimits(float expected, (AttributeModifierType, float)[] modifiers)
    {
        var attribute = new Attribute(100f, 5f, 1000f);
        var added = Array.ConvertAll(modifiers, static modifier => Modifier(modifier.Item1, 0, modifier.Item2));
        attribute.AddModifiers(added);
        Assert.Equal(expected, attribute.CurrentValue, 0.001f);
        attribute.RemoveModifiers(added);
        // An overridden base value of 50 remains after its modifier is removed.
        Assert.Equal(modifiers.Any(static modifier => modifier.Item1 == OverrideBaseValue) ? 50f : 100f, attribute.CurrentValue, 0.001f);
    }

    /// <summary>
    /// Levels count from 0, and those outside the list take its first or last value.
    /// </summary>
    [Theory]
    [InlineData(-1, 1f)]
    [InlineData(1, 2f)]
    [InlineData(7, 3f)]
    public void TheLevelDeterminesTheValueOfAModifier(int level, float expected) =>
        Assert.Equal(expected, Modifier(ValueSum, level, 1f, 2f, 3f).Value);

    private static AttributeModifier Modifier(AttributeModifierType type, int level, params float[] values) =>
        new(level, new AttributeModifierDef { ModifierType = type, LevelValues = values });
}
