namespace Core.Rx;

/// <summary>
/// Makes the source generator implement the missing members of an interface by calling the methods of the same names on the target.
/// A static class gets extension methods for all members instead.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class ForwardsAttribute(Type contract, string target) : Attribute
{
    public Type Contract => contract;

    public string Target => target;
}
