namespace Game.Common.Entities;

/// <summary>A place in an entity that holds a value: a property, or an item of a replicated collection.</summary>
public abstract class JointInfo(int id) : IEquatable<JointInfo>
{
    public int Id { get; } = id;

    public abstract Type PropertyType { get; }

    public abstract string Name { get; }

    /// <summary>The names of the rules that read this joint.</summary>
    public IEnumerable<string> AffectedNames => RuleRegistry.NamesIn(this);

    /// <summary>Returns one word of the <see cref="RuleBits"/> of all rules that read this joint.</summary>
    internal abstract ulong RulesIn(int word);

    public static bool operator ==(JointInfo? a, JointInfo? b) => a?.Equals(b) ?? b is null;

    public static bool operator !=(JointInfo? a, JointInfo? b) => !(a == b);

    public abstract object? GetValue(IEntity entity);

    public abstract void SetValue(IEntity entity, object? value);

    public abstract bool Equals(JointInfo? other);

    public override bool Equals(object? obj) => Equals(obj as JointInfo);

    public abstract override int GetHashCode();

    public override string ToString() => $"{PropertyType.FullName} {Name}";
}
