namespace Game.Common.Entities;

/// <summary>A signal was called.</summary>
public class SignalEvent(string ruleName, Node ruleNode, IEntity sender) : RuleEvent(ruleName, ruleNode, sender)
{
    /// <summary>The argument of the call, nothing for a signal without one.</summary>
    public object? Arguments { get; init; }
}
