namespace Game.Common.Entities;

/// <summary>
/// Marks a replicated property or signal, whose changes or calls are sent to the other side of the match. Property ids follow the order of
/// declaration, so all synced members of a class must be in one file.
/// </summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class SyncAttribute : Attribute
{
    /// <summary>Whether to report every assignment, even of an equal value.</summary>
    public bool Always { get; init; }
}

/// <summary>Marks a property that isn't replicated, but read by rules.</summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class TrackedAttribute : Attribute;

/// <summary>Marks a <see cref="SyncAttribute"/> property of an <see cref="INetController"/> that the server doesn't forward.</summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class ToServerOnlyAttribute : Attribute;

/// <summary>Marks the property that holds the entity's owner.</summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class OwnerAttribute : Attribute;

/// <summary>Marks a property whose value the entity owns. It is destroyed together with the entity.</summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class OwnsAttribute : Attribute;

/// <summary>Marks one end of a one-to-one relation: setting it makes the other entity's property point back.</summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class OneToOneAttribute : Attribute;

/// <summary>
/// Declares what a member reads if the source generator can't see it, for example behind a delegate. Names are members of the declaring
/// class or contain their type: <c>nameof(Health)</c>, <c>"Game.Common.Fight.Actor.IsDead"</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Method | AttributeTargets.Field, Inherited = false)]
public sealed class ReadsAttribute(params string[] members) : Attribute
{
    public string[] Members { get; } = members;
}

/// <summary>Marks classes that exist on clients. Derived attributes contain the entity's type code.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public abstract class BaseClientEntityAttribute : Attribute;

/// <summary>Marks classes that exist on the server. Derived attributes contain the entity's type code.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public abstract class BaseServerEntityAttribute : Attribute;
