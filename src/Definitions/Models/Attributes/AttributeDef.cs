using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Attributes;

/// <summary>The default base value of an attribute, and the limits of its current value.</summary>
[ProtoRecord]
public partial class AttributeDef
{
    public AttributeType Type;
    public float BaseValue;
    public float MinValue;
    public float MaxValue;
    public string ArsenalFormat = "{0:D}";
}
