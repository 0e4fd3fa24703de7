namespace Game.Common.Entities;

/// <summary>An event about one rule on one node.</summary>
public abstract class RuleEvent(string ruleName, Node ruleNode, IEntity? sender) : Event(sender, ruleNode.Metatype.Type)
{
    public string RuleName { get; } = ruleName;

    /// <summary>The node of the rule. The change itself may have happened on another entity, the sender.</summary>
    public Node RuleNode { get; } = ruleNode;

    public override string ToString() => $"{base.ToString()} {RuleName}";
}
