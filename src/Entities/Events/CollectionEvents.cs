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

/// <summary>A replicated collection changed; the sender is the collection.</summary>
public abstract class CollectionEvent(string ruleName, Node ruleNode, PrimitiveCollection? sender)
    : RuleEvent(ruleName, ruleNode, sender);

/// <summary>It changed as a whole.</summary>
public sealed class CollectionSimpleEvent(string ruleName, Node ruleNode, PrimitiveCollection? sender)
    : CollectionEvent(ruleName, ruleNode, sender)
{
    public CollectionEventType EventType { get; init; }
}

/// <summary>One item came or went.</summary>
public sealed class ItemEvent(string ruleName, Node ruleNode, DynamicJointInfo joint, PrimitiveCollection sender)
    : CollectionEvent(ruleName, ruleNode, sender)
{
    public ItemEventType EventType { get; init; }

    /// <summary>The position in a list, 0 otherwise.</summary>
    public int Index { get; init; }

    public object? Item { get; init; }

    /// <summary>The key in a dictionary.</summary>
    public object? Key { get; init; }

    public DynamicJointInfo Joint { get; } = joint;
}
