namespace Core.Rx;

/// <summary>
/// Adds each operation of the interface that has no body and that the class does not declare: a call of the same name on the target.
/// A static class gets extension methods for all of them.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class ForwardsAttribute(Type contract, string target) : Attribute
{
    public Type Contract => contract;

    public string Target => target;
}
