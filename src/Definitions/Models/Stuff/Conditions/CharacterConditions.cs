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

/// <summary>The server can't check this condition, so offers can't use it.</summary>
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

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.BoughtCharacter)]
public partial class BoughtCharacterCondition : CharacterEventCondition;

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.MostUsedCharacter)]
public partial class MostUsedCharacterCondition : CharacterEventCondition;

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.CustomizationBought)]
public partial class CustomizationBoughtCondition : CharacterEventCondition;

/// <summary>The server can't check this condition, so offers can't use it.</summary>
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

    /// <summary>The minimum level, counted from 0.</summary>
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
    /// <summary>The minimum number of matches since the last win. Only the last 20 matches count.</summary>
    public int N;

    /// <summary>Only matches with this character count; 0 for all.</summary>
    public int CharacterId;

    public override void SubstituteParameters(object?[] parameters)
    {
        SubstituteParameter(0, parameters, ref CharacterId);
        SubstituteParameter(1, parameters, ref N);
        SubstituteParameter(2, parameters, ref Days);
    }
}
