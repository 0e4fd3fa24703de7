using System.Diagnostics.CodeAnalysis;
using Core.Utils;

namespace Game.Common.ABTest;

/// <summary>A player's group in each A/B test. The server sends it as <c>dynamic_shop:b,skip_meta_tutor:a</c>.</summary>
public sealed class AbTestGroupCollection
{
    private readonly Dictionary<string, string> _groups = [];

    /// <param name="values">The groups as the server sends them. Malformed entries are ignored.</param>
    public AbTestGroupCollection(string? values = null)
    {
        foreach (var entry in (values ?? "").Split(','))
        {
            if (entry.Split(':') is [var name, var group])
                Set(name.Trim(), group.Trim());
        }
    }

    public bool IsEmpty => _groups.Count == 0;

    public IReadOnlyCollection<string> Names => _groups.Keys;

    public bool TryGetValue(string name, [MaybeNullWhen(false)] out string group) => _groups.TryGetValue(name, out group);

    public void Set(string name, string value) => _groups[name] = value;

    public bool Remove(string name) => _groups.Remove(name);

    /// <summary>Returns the groups in the server's format, or null if the player is in no test.</summary>
    public string? Serialize() => IsEmpty ? null : _groups.Select(static pair => $"{pair.Key}:{pair.Value}").JoinC();
}
