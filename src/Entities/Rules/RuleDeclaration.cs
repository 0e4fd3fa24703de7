using System.Reflection;

namespace Game.Common.Entities;

/// <summary>A rule as the build found it: its name, and the members that its getter reads.</summary>
public sealed class RuleDeclaration(string name, Assembly assembly, params string[] reads)
{
    public string Name { get; } = name;

    internal Assembly Assembly { get; } = assembly;

    internal string[] Reads { get; } = reads;

    internal RuleDeclaration Named(string name) => new(name, Assembly, Reads);
}
