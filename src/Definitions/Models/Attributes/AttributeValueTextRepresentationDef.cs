using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Attributes;

/// <summary>The texts that the arsenal shows instead of numbers.</summary>
[ProtoRecord]
public partial class AttributeValueTextRepresentationDef
{
    /// <summary>Only Speed is used. It describes the character's PlayerKrobleSpeed.</summary>
    public Dictionary<AttributeTypeForUi, List<AttributeValueRange>> ValueRanges = [];

    /// <summary>Returns the text of the first range that contains the value, or an empty text.</summary>
    public string GetTextForValue(AttributeTypeForUi attributeType, float value)
    {
        if (!ValueRanges.TryGetValue(attributeType, out var ranges))
            return "";
        foreach (var range in ranges)
        {
            if (range.From < value && value <= range.To)
                return range.Text;
        }
        return "";
    }
}

/// <summary>A range that excludes its lower limit and includes its upper one.</summary>
[ProtoRecord]
public partial class AttributeValueRange
{
    /// <summary>Must be the To of the previous range.</summary>
    public float From = float.NegativeInfinity;

    public float To = float.PositiveInfinity;

    /// <summary>The key of a text.</summary>
    public string Text;
}

/// <summary>The attribute rows of the arsenal.</summary>
public enum AttributeTypeForUi
{
    Undefined = 0,
    Health = 1,
    Stamina = 2,
    Speed = 3,
    Armor = 4,
    BaseFireRate = 5,
    BaseDamage = 6,
    BaseDamageType = 7,
    BaseReloadDuration = 8,
    RageAccumulateRate = 9,
    RageDamage = 10,
    RageDamageType = 11,
    RageReloadDuration = 12,
    PerkDuration = 13,
    PerkCooldown = 14,
    PerkTarget = 15,
    PerkDistance = 16,
}
