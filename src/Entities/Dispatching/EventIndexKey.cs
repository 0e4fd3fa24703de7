namespace Game.Common.Entities;

/// <summary>What an event is about, or what a subscription waits for.</summary>
internal readonly record struct EventIndexKey(Type EventType, Type ForType, string? RuleName)
{
    /// <summary>Whether an event of this key reaches subscriptions of the other one.</summary>
    public bool Satisfies(in EventIndexKey subscription) =>
        (RuleName is null || RuleName == subscription.RuleName)
        && EventType.IsDerivedFrom(subscription.EventType)
        && ForType.IsDerivedFrom(subscription.ForType);

    public override string ToString() =>
        $"Evt: {EventType.GetReadableName()}, For: {ForType.GetReadableName()}, Rule: {RuleName}";
}
