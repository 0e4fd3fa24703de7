using System.Reflection;

namespace Game.Common.Entities;

/// <summary>A rule found by the source generator: its name, and the members that its getter reads.</summary>
public sealed class RuleDeclaration(string name, Assembly assembly, params string[] reads)
{
    public string Name { get; } = name;

    /// <summary>
    /// The generated getter, which returns the default value instead of throwing if something on its path is null. If there is none, the rule
    /// uses the listener's own getter.
    /// </summary>
    public Delegate? Getter { get; init; }

    internal Assembly Assembly { get; } = assembly;

    internal string[] Reads { get; } = reads;

    internal RuleDeclaration Named(string name) => new(name, Assembly, Reads) { Getter = Getter };
}

/// <summary>Called by generated getters if something on their path is null.</summary>
public static class Link
{
    public static T Missing<T>(ref bool missing)
    {
        missing = true;
        return default!;
    }
}
