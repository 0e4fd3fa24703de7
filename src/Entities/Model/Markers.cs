namespace Game.Common.Entities;

/// <summary>
/// A replicated property or signal: the other side of the match hears each change or call. Property ids follow the order of
/// declaration, so all synced members of a class stand in one file.
/// </summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class SyncAttribute : Attribute
{
    /// <summary>Reports each assignment, also one of an equal value.</summary>
    public bool Always { get; init; }
}

/// <summary>A property that is not replicated but read by rules.</summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class TrackedAttribute : Attribute;

/// <summary>With <see cref="SyncAttribute"/> on an <see cref="INetController"/>: the authoritative side does not send it on.</summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class ToServerOnlyAttribute : Attribute;

/// <summary>The property holds the entity's owner.</summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class OwnerAttribute : Attribute;

/// <summary>The entity owns what the property holds and takes it along when it is destroyed.</summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class OwnsAttribute : Attribute;

/// <summary>One end of a pair: setting it makes the other entity's matching property point back.</summary>
[AttributeUsage(AttributeTargets.Property, Inherited = false)]
public sealed class OneToOneAttribute : Attribute;

/// <summary>
/// Says what a member reads where the analysis of rules cannot see it, for instance behind a delegate. Names are members of
/// the declaring class, or carry their type: <c>nameof(Health)</c>, <c>"Game.Common.Fight.Actor.IsDead"</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Method | AttributeTargets.Field, Inherited = false)]
public sealed class ReadsAttribute(params string[] members) : Attribute
{
    public string[] Members { get; } = members;
}

/// <summary>Marks the classes that exist on the client side; derived markers carry the entity's type code.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public abstract class BaseClientEntityAttribute : Attribute;

/// <summary>Marks the classes that exist on the authoritative side; derived markers carry the entity's type code.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public abstract class BaseServerEntityAttribute : Attribute;
