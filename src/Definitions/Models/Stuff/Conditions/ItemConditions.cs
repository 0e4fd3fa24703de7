using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Stuff.Conditions;

public abstract partial class ItemCondition : UserProfileConditionBase
{
    /// <summary>The id of a skin, pedestal, grave, weapon or perk. For CharacterWithLevelGte and CharacterWithRankGte, that of a character.</summary>
    public int ItemId;

    public override void SubstituteParameters(object?[] parameters) => SubstituteParameter(0, parameters, ref ItemId);
}

[ProtoSubtype(UserProfileConditionType.HasItem)]
public partial class HasItemCondition : ItemCondition;

[ProtoSubtype(UserProfileConditionType.DoesNotHaveItem)]
public partial class DoesNotHaveItemCondition : ItemCondition;

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.HasParentItem)]
public partial class HasParentItemCondition : ItemCondition;

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.CanBeUpgraded)]
public partial class CanBeUpgradedCondition : ItemCondition;

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.IsSlotUnlocked)]
public partial class IsSlotUnlockedCondition : ItemCondition;

[ProtoSubtype(UserProfileConditionType.CharacterWithLevelGte)]
public partial class HasCharacterWithLevelGteCondition : ItemCondition
{
    /// <summary>The minimum level, counted from 0.</summary>
    public int Level;

    public override void SubstituteParameters(object?[] parameters)
    {
        base.SubstituteParameters(parameters);
        SubstituteParameter(1, parameters, ref Level);
    }
}

[ProtoSubtype(UserProfileConditionType.CharacterWithRankGte)]
public partial class HasCharacterWithRankGteCondition : ItemCondition
{
    /// <summary>The minimum rank: how many of the CharacterRankDefs the character has reached.</summary>
    public int Rank;

    public override void SubstituteParameters(object?[] parameters)
    {
        base.SubstituteParameters(parameters);
        SubstituteParameter(1, parameters, ref Rank);
    }
}
