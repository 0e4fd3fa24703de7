namespace Game.Common.Entities;

/// <summary>A signal was called.</summary>
public abstract class SignalEvent(string ruleName, Node ruleNode) : RuleEvent(ruleName, ruleNode, ruleNode.Entity)
{
    /// <summary>The argument of the call, nothing for a signal without one.</summary>
    public abstract object? Arguments { get; }
}

public sealed class SignalEvent<TArgs>(string ruleName, Node ruleNode) : SignalEvent(ruleName, ruleNode)
{
    public override object? Arguments => Argument;

    /// <summary>The argument with its type.</summary>
    public TArgs Argument { get; private set; } = default!;

    internal void Fill(IEntity sender, TArgs argument)
    {
        Sender = sender;
        Argument = argument;
    }
}
