namespace Game.Common.Entities;

// The subscriptions that this entity has made, and those that name it as their target.
public sealed partial class Node
{
    private List<Subscription>? _made;
    private List<Subscription>? _targeting;

    internal void AddMade(Subscription subscription) => (_made ??= []).Add(subscription);

    internal void AddTargeting(Subscription subscription) => (_targeting ??= []).Add(subscription);

    /// <summary>Adds a subscription to a rule of this entity. Without such a rule, no event could ever reach it.</summary>
    internal void AddPersonal(Subscription subscription)
    {
        if (subscription.RuleName is { } ruleName && Metatype.Rules.TryGetValue(ruleName, out var rule))
            ContainerOf(rule.Id).Add(subscription);
    }

    internal void EndListening() => End(_made);

    internal void EndBeingTarget() => End(_targeting);

    internal void PurgeSubscriptions()
    {
        _made?.RemoveAll(static subscription => subscription.Removed);
        if (_targeting is null)
            return;
        _targeting.RemoveAll(static subscription => subscription.Removed);
        if (_containers is null)
            return;
        foreach (var container in _containers)
            container.Purge();
    }

    private static void End(List<Subscription>? subscriptions)
    {
        if (subscriptions is null)
            return;
        foreach (var subscription in subscriptions)
            subscription.Remove();
    }
}
