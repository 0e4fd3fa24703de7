using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Attributes;

/// <summary>Where an attribute starts when its owner says nothing of its own, and the bounds of its current value.</summary>
[ProtoRecord]
public partial class AttributeDef
{
    public AttributeType Type;
    public float BaseValue;
    public float MinValue;
    public float MaxValue;
    public string ArsenalFormat = "{0:D}";
}
