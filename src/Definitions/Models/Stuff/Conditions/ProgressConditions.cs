using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Stuff.Conditions;

[ProtoSubtype(UserProfileConditionType.ResourceAmountGte)]
public partial class ResourceAmountGteCondition : UserProfileConditionBase
{
    public ResourceType ResourceType;
    public int Value;

    public override void SubstituteParameters(object?[] parameters)
    {
        SubstituteParameter(0, parameters, ref ResourceType);
        SubstituteParameter(1, parameters, ref Value);
    }
}

/// <summary>The player lacks the pass of the current season.</summary>
[ProtoSubtype(UserProfileConditionType.NoCurrentSeasonBp)]
public partial class NoCurrentSeasonBpCondition : UserProfileConditionBase
{
    public override void SubstituteParameters(object?[] parameters)
    {
    }
}

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.BpSeasonPeriod)]
public partial class BpSeasonPeriodCondition : UserProfileConditionBase
{
    public int SeasonId;
    public string? TillEndMax;
    public string? TillEndMin;

    public override void SubstituteParameters(object?[] parameters)
    {
        SubstituteParameter(0, parameters, ref TillEndMax);
        SubstituteParameter(1, parameters, ref TillEndMin);
        SubstituteParameter(2, parameters, ref SeasonId);
    }
}

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.VipExpired)]
public partial class VipExpiredCondition : UserProfileConditionBase
{
    public float DaysAgo;

    public override void SubstituteParameters(object?[] parameters) => SubstituteParameter(0, parameters, ref DaysAgo);
}

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.DeathCountGte)]
public partial class DeathCountGteCondition : EventUserProfileCondition
{
    public int Count;

    public override void SubstituteParameters(object?[] parameters)
    {
        SubstituteParameter(0, parameters, ref Count);
        SubstituteParameter(1, parameters, ref Days);
    }
}
