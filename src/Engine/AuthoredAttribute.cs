namespace Engine;

/// <summary>
/// Marks exceptions to the authored properties of components. Templates copy authored properties, and view files set them by name. By default these
/// are all public properties that can be read and written. The attribute adds a hidden property or, with <c>false</c>, excludes a public one that
/// only holds runtime state. On a class, it means that templates copy its objects too; those of other classes, such as sprites and materials, are
/// shared.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Class)]
public sealed class AuthoredAttribute(bool isAuthored = true) : Attribute
{
    public bool IsAuthored { get; } = isAuthored;
}
