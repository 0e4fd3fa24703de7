namespace Engine;

/// <summary>
/// Changes which properties are authored: templates copy them, and animations find them by name. By default, these are the public properties that
/// can be read and written, and public lists, dictionaries and data objects without a setter. The attribute adds a non-public property or, with
/// <c>false</c>, excludes a public one that only holds runtime state. On a class, it makes its objects data objects, which templates copy too;
/// objects of other classes, such as sprites and materials, are shared.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Class)]
public sealed class AuthoredAttribute(bool isAuthored = true) : Attribute
{
    public bool IsAuthored { get; } = isAuthored;
}
