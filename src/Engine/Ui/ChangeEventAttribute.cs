namespace Engine.Ui;

/// <summary>Names the event that a control raises when this property changes, so that two-way bindings can follow it.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ChangeEventAttribute(string eventName) : Attribute
{
    public string EventName { get; } = eventName;
}
