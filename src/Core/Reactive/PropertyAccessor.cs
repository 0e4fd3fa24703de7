using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace Core.Reactive;

/// <summary>Finds the name of the property that a lambda reads, from the lambda's source text. Results are cached.</summary>
public static class PropertyAccessor<TSelf>
{
    private static readonly ConcurrentDictionary<string, string> Names = [];

    public static string NameOf(string accessor) => Names.GetOrAdd(accessor, static accessor =>
    {
        var member = PropertyAccessor.Member.Match(accessor);
        if (!member.Success)
            throw new ArgumentException("MemberExpression is expected.");
        var name = member.Groups["name"].Value;
        // GetProperties doesn't return the inherited properties of an interface.
        var types = typeof(TSelf).GetInterfaces().Prepend(typeof(TSelf));
        return types.SelectMany(static type => type.GetProperties()).Any(property => property.Name == name)
            ? name
            : throw new ArgumentException("Property was not found.");
    });
}

internal static partial class PropertyAccessor
{
    /// <summary>Matches <c>x => x.Member</c>. A longer path matches too, but is then rejected, since no property has such a name.</summary>
    [GeneratedRegex(@"^(static\s+)?\(?([\w.:<>?, ]+\s)?(?<self>\w+)\)?\s*=>\s*\k<self>\s*\.\s*(?<name>[\w.]+)!?$", RegexOptions.ExplicitCapture)]
    public static partial Regex Member { get; }
}
