namespace Engine;

/// <summary>
/// Public properties of a component that can be read and written are its authored values: templates copy them, and view files set
/// them by name. This attribute makes the exceptions: put on a hidden property it adds it, and with <c>false</c> on a public one it
/// leaves it out, for what belongs to the running object alone. On a class it says that its objects are data of whoever holds them
/// and are copied along; objects of other classes, like sprites and materials, stay shared.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Class)]
public sealed class AuthoredAttribute(bool isAuthored = true) : Attribute
{
    public bool IsAuthored { get; } = isAuthored;
}
