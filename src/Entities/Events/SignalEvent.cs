namespace Game.Common.Entities;

/// <summary>A call of a signal.</summary>
public abstract class SignalEvent(string ruleName, Node ruleNode) : RuleEvent(ruleName, ruleNode, ruleNode.Entity)
{
    /// <summary>The argument of the call, null for a signal without one.</summary>
    public abstract object? Arguments { get; }
}

public sealed class SignalEvent<TArgs>(string ruleName, Node ruleNode) : SignalEvent(ruleName, ruleNode)
{
    public override object? Arguments => Argument;

    /// <summary>The argument without boxing.</summary>
    public TArgs Argument { get; private set; } = default!;

    internal void Fill(IEntity sender, TArgs argument)
    {
        Sender = sender;
        Argument = argument;
    }
}
