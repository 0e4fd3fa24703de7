namespace Game.Common.Entities;

/// <summary>The event type, entity type and rule of an event or a subscription.</summary>
internal readonly record struct EventIndexKey(Type EventType, Type ForType, string? RuleName)
{
    /// <summary>Whether events with this key reach subscriptions with the other one.</summary>
    public bool Satisfies(in EventIndexKey subscription) =>
        (RuleName is null || RuleName == subscription.RuleName)
        && EventType.IsDerivedFrom(subscription.EventType)
        && ForType.IsDerivedFrom(subscription.ForType);

    public override string ToString() =>
        $"Evt: {EventType.GetReadableName()}, For: {ForType.GetReadableName()}, Rule: {RuleName}";
}
