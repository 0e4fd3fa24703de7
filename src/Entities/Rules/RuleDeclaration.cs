using System.Reflection;

namespace Game.Common.Entities;

/// <summary>A rule as the build found it: its name, and the members that its getter reads.</summary>
public sealed class RuleDeclaration(string name, Assembly assembly, params string[] reads)
{
    public string Name { get; } = name;

    /// <summary>The getter as the build wrote it, so that it ends at a missing link without an exception.</summary>
    public Delegate? Getter { get; init; }

    internal Assembly Assembly { get; } = assembly;

    internal string[] Reads { get; } = reads;

    internal RuleDeclaration Named(string name) => new(name, Assembly, Reads) { Getter = Getter };
}

/// <summary>What generated getters come to where something is missing.</summary>
public static class Link
{
    public static T Missing<T>(ref bool missing)
    {
        missing = true;
        return default!;
    }
}
