using Game.Common.Entities.Collections;

namespace Game.Common.Entities;

public enum CollectionEventType
{
    Cleared = 0,
}

public enum ItemEventType
{
    Added = 0,
    Removed = 1,
}

/// <summary>A change of a replicated collection, which is the sender.</summary>
public abstract class CollectionEvent(string ruleName, Node ruleNode, PrimitiveCollection? sender)
    : RuleEvent(ruleName, ruleNode, sender);

/// <summary>A change of a whole collection.</summary>
public sealed class CollectionSimpleEvent(string ruleName, Node ruleNode, PrimitiveCollection? sender)
    : CollectionEvent(ruleName, ruleNode, sender)
{
    public CollectionEventType EventType { get; init; }
}

/// <summary>An item was added to a collection or removed from it.</summary>
public sealed class ItemEvent(string ruleName, Node ruleNode, DynamicJointInfo joint, PrimitiveCollection sender)
    : CollectionEvent(ruleName, ruleNode, sender)
{
    public ItemEventType EventType { get; init; }

    /// <summary>The index in a list. 0 for other collections, and in events of <see cref="PrimitiveCollection.GetItemEventByJoint"/>.</summary>
    public int Index { get; init; }

    public object? Item { get; init; }

    /// <summary>The key in a dictionary, null for other collections.</summary>
    public object? Key { get; init; }

    public DynamicJointInfo Joint { get; } = joint;
}
