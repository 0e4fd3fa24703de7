namespace Game.Common.Entities;

/// <summary>An event about one rule on one node.</summary>
public abstract class RuleEvent : Event
{
    protected RuleEvent()
    {
    }

    protected RuleEvent(string ruleName, Node ruleNode, IEntity sender)
        : base(sender, ruleNode.Metatype.Type)
    {
        RuleName = ruleName;
        RuleNode = ruleNode;
    }

    public string RuleName { get; private protected set; } = "";

    /// <summary>The node whose rule it is about; the change itself may have been on another entity, the sender.</summary>
    public Node RuleNode { get; private protected set; } = null!;

    public override string ToString() => $"{base.ToString()} {RuleName}";
}
