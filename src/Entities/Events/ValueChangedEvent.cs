namespace Game.Common.Entities;

/// <summary>A change of a rule's value. The object is reused after its delivery: don't store it.</summary>
public abstract class ValueChangedEvent(string ruleName, Node ruleNode) : RuleEvent(ruleName, ruleNode, ruleNode.Entity)
{
    public abstract object? OldValue { get; }

    public abstract object? NewValue { get; }

    public override string ToString() => $"{base.ToString()} {RuleName} {OldValue ?? "null"}->{NewValue ?? "null"}";
}

public sealed class ValueChangedEvent<TValue>(string ruleName, Node ruleNode) : ValueChangedEvent(ruleName, ruleNode)
{
    public override object? OldValue => Old;

    public override object? NewValue => New;

    /// <summary>The old value without boxing.</summary>
    public TValue Old { get; private set; } = default!;

    /// <summary>The new value without boxing.</summary>
    public TValue New { get; private set; } = default!;

    internal void Fill(IEntity sender, TValue oldValue, TValue newValue)
    {
        Sender = sender;
        Old = oldValue;
        New = newValue;
    }
}
