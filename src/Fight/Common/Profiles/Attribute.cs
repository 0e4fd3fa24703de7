/*
 * Computes a number from a base value and the modifiers applied to it, and keeps it within fixed
 * limits. No list of modifiers is stored: Apply folds each one into running totals, and Recompute
 * then refreshes the cached CurrentValue. Removal applies the inverse to the same totals, so
 * callers must pass a modifier with the type and value they added before.
 */
using Game.Common.Definitions.Models.Attributes;

namespace Game.Common.Fight.AttributeSystem;

public interface IAttribute
{
    float CurrentValue { get; }

    int CurrentIntValue { get; }

    void AddModifier(AttributeModifier modifier);

    void AddModifiers(IEnumerable<AttributeModifier> modifiers);

    void RemoveModifier(AttributeModifier modifier);

    void RemoveModifiers(IEnumerable<AttributeModifier> modifiers);
}

/// <summary>A value that modifiers can change, temporarily or for good.</summary>
public sealed class Attribute : IAttribute
{
    // Smaller factors count as 0. They are only counted, because a multiplication by 0 couldn't be undone when the modifier is removed.
    private const float MinFactor = 0.01f;

    private readonly float _minValue;
    private readonly float _maxValue;
    private float _baseValue;
    private float _valueSum;
    /// <summary>
    /// Starts at 1, so 0.2 and 0.3 add up to a factor of 1.5. It may fall below 0 here. Only
    /// Recompute cuts it off, so that a removal still undoes its addition.
    /// </summary>
    private float _summedMultiplier = 1f;
    private float _finalMultiplier = 1f;
    private int _zeroMultiplyCount;

    public Attribute(float startValue, float minValue, float maxValue)
    {
        _baseValue = startValue;
        (_minValue, _maxValue) = (minValue, maxValue);
        Recompute();
    }

    public float CurrentValue { get; private set; }

    /// <summary>
    /// Cuts off the fraction, so 99.9 gives 99.
    /// </summary>
    public int CurrentIntValue => (int)CurrentValue;

    public void AddModifier(AttributeModifier modifier)
    {
        Apply(modifier, true);
        Recompute();
    }

    public void AddModifiers(IEnumerable<AttributeModifier> modifiers)
    {
        foreach (var modifier in modifiers)
            Apply(modifier, true);
        Recompute();
    }

    public void RemoveModifier(AttributeModifier modifier)
    {
        Apply(modifier, false);
        Recompute();
    }

    public void RemoveModifiers(IEnumerable<AttributeModifier> modifiers)
    {
        foreach (var modifier in modifiers)
            Apply(modifier, false);
        Recompute();
    }

    private void Apply(AttributeModifier modifier, bool isAdded)
    {
        var value = modifier.Value;
        switch (modifier.ModifierType)
        {
            case AttributeModifierType.ValueSum:
                _valueSum += isAdded ? value : -value;
                break;
            case AttributeModifierType.SummedMultiplier:
                _summedMultiplier += isAdded ? value : -value;
                break;
            // Must stay above the general case, which would divide by this value on removal.
            // Negative factors are counted here too.
            case AttributeModifierType.FinalMultiplier when value < MinFactor:
                _zeroMultiplyCount += isAdded ? 1 : -1;
                break;
            case AttributeModifierType.FinalMultiplier:
                _finalMultiplier = isAdded ? _finalMultiplier * value : _finalMultiplier / value;
                break;
            // The old base value isn't kept, so removing such a modifier changes nothing.
            case AttributeModifierType.OverrideBaseValue when isAdded:
                _baseValue = value;
                break;
        }
    }

    /// <summary>
    /// With base 100, sum 20, summed multiplier 1.5 and final multiplier 2, the raw value is 360,
    /// and a maximum of 300 makes it 300. A counted zero factor gives 0, which a higher minimum
    /// still raises.
    /// </summary>
    private void Recompute()
    {
        var raw = _zeroMultiplyCount >= 1
            ? 0f
            : (_baseValue + _valueSum) * Mathf.Max(0f, _summedMultiplier) * _finalMultiplier;
        CurrentValue = Mathf.Max(_minValue, Mathf.Min(raw, _maxValue));
    }
}
