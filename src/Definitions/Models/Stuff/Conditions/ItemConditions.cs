using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Stuff.Conditions;

public abstract partial class ItemCondition : UserProfileConditionBase
{
    public int ItemId;

    public override void SubstituteParameters(object?[] parameters) => SubstituteParameter(0, parameters, ref ItemId);
}

[ProtoSubtype(UserProfileConditionType.HasItem)]
public partial class HasItemCondition : ItemCondition;

[ProtoSubtype(UserProfileConditionType.DoesNotHaveItem)]
public partial class DoesNotHaveItemCondition : ItemCondition;

[ProtoSubtype(UserProfileConditionType.HasParentItem)]
public partial class HasParentItemCondition : ItemCondition;

[ProtoSubtype(UserProfileConditionType.CanBeUpgraded)]
public partial class CanBeUpgradedCondition : ItemCondition;

[ProtoSubtype(UserProfileConditionType.IsSlotUnlocked)]
public partial class IsSlotUnlockedCondition : ItemCondition;

[ProtoSubtype(UserProfileConditionType.CharacterWithLevelGte)]
public partial class HasCharacterWithLevelGteCondition : ItemCondition
{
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
    public int Rank;

    public override void SubstituteParameters(object?[] parameters)
    {
        base.SubstituteParameters(parameters);
        SubstituteParameter(1, parameters, ref Rank);
    }
}
