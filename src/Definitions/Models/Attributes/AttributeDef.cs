using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Attributes;

/// <summary>The default base value of an attribute, and the limits of its current value.</summary>
[ProtoRecord]
public partial class AttributeDef
{
    public AttributeType Type;
    public float BaseValue;

    /// <summary>
    /// Must be above 0 for PlayerArmor, PlayerKrobleSpeed, PlayerOthersPerkDuration and EnemyArmor, because the game divides by them.
    /// </summary>
    public float MinValue;

    public float MaxValue;

    /// <summary>Not used.</summary>
    public string ArsenalFormat = "{0:D}";
}
