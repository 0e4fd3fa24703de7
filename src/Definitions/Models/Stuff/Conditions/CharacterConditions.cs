using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Stuff.Conditions;

public abstract partial class CharacterCondition : UserProfileConditionBase
{
    public int CharacterId;

    public override void SubstituteParameters(object?[] parameters) => SubstituteParameter(0, parameters, ref CharacterId);
}

[ProtoSubtype(UserProfileConditionType.HasCharacter)]
public partial class HasCharacterCondition : CharacterCondition;

[ProtoSubtype(UserProfileConditionType.DoesNotHaveCharacter)]
public partial class DoesNotHaveCharacterCondition : CharacterCondition;

[ProtoSubtype(UserProfileConditionType.ReceivedCharacterAfter)]
public partial class ReceivedCharacterAfterCondition : CharacterCondition
{
    public string? TimeAgo;

    public override void SubstituteParameters(object?[] parameters)
    {
        base.SubstituteParameters(parameters);
        SubstituteParameter(1, parameters, ref TimeAgo);
    }
}

public abstract partial class CharacterEventCondition : EventUserProfileCondition
{
    public int CharacterId;

    public override void SubstituteParameters(object?[] parameters)
    {
        SubstituteParameter(0, parameters, ref CharacterId);
        SubstituteParameter(1, parameters, ref Days);
    }
}

[ProtoSubtype(UserProfileConditionType.BoughtCharacter)]
public partial class BoughtCharacterCondition : CharacterEventCondition;

[ProtoSubtype(UserProfileConditionType.MostUsedCharacter)]
public partial class MostUsedCharacterCondition : CharacterEventCondition;

[ProtoSubtype(UserProfileConditionType.CustomizationBought)]
public partial class CustomizationBoughtCondition : CharacterEventCondition;

[ProtoSubtype(UserProfileConditionType.CustomizationChanged)]
public partial class CustomizationChangedCondition : EventUserProfileCondition
{
    public int CharacterId;
    public int Count;

    public override void SubstituteParameters(object?[] parameters)
    {
        SubstituteParameter(0, parameters, ref CharacterId);
        SubstituteParameter(1, parameters, ref Count);
        SubstituteParameter(2, parameters, ref Days);
    }
}

[ProtoSubtype(UserProfileConditionType.UpgradedCharacter)]
public partial class UpgradedCharacterCondition : EventUserProfileCondition
{
    public int CharacterId;
    public int Level;

    public override void SubstituteParameters(object?[] parameters)
    {
        SubstituteParameter(0, parameters, ref CharacterId);
        SubstituteParameter(1, parameters, ref Level);
        SubstituteParameter(2, parameters, ref Days);
    }
}

[ProtoSubtype(UserProfileConditionType.LostNTimesInARow)]
public partial class LostNTimesInARowCondition : EventUserProfileCondition
{
    public int N;
    public int CharacterId;

    public override void SubstituteParameters(object?[] parameters)
    {
        SubstituteParameter(0, parameters, ref CharacterId);
        SubstituteParameter(1, parameters, ref N);
        SubstituteParameter(2, parameters, ref Days);
    }
}
