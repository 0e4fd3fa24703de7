namespace Engine.Ui;

/// <summary>Names the event of a control that tells of changes of this property, so that bindings can follow them back.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ToldByAttribute(string eventName) : Attribute
{
    public string EventName { get; } = eventName;
}
