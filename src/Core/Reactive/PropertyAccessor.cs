using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace Core.Reactive;

/// <summary>Finds out which property a lambda reads, from its source text; each text is looked at once.</summary>
public static class PropertyAccessor<TSelf>
{
    private static readonly ConcurrentDictionary<string, string> Names = [];

    public static string NameOf(string accessor) => Names.GetOrAdd(accessor, static accessor =>
    {
        var member = PropertyAccessor.Member.Match(accessor);
        if (!member.Success)
            throw new ArgumentException("MemberExpression is expected.");
        var name = member.Groups["name"].Value;
        // An interface does not list what it inherits.
        var types = typeof(TSelf).GetInterfaces().Prepend(typeof(TSelf));
        return types.SelectMany(static type => type.GetProperties()).Any(property => property.Name == name)
            ? name
            : throw new ArgumentException("Property was not found.");
    });
}

internal static partial class PropertyAccessor
{
    /// <summary>The member of <c>x => x.Member</c>. A longer path matches too and is no property's name.</summary>
    [GeneratedRegex(@"^(static\s+)?\(?([\w.:<>?, ]+\s)?(?<self>\w+)\)?\s*=>\s*\k<self>\s*\.\s*(?<name>[\w.]+)!?$", RegexOptions.ExplicitCapture)]
    public static partial Regex Member { get; }
}
