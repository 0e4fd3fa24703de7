using Core.Reflection;
using Screens.Events;

namespace Core.Client.Vellum.GameEventSystem;

/// <summary>The class of a game event, as content files name it: by its short name, or by its full name if the short one is ambiguous.</summary>
public sealed class GameEventType(string type)
{
    private static readonly Lazy<ILookup<string, Type>> Types = new(static () => AppDomain.CurrentDomain
        .GetTypesDerivingFromWithBaseAssemblyFilter(typeof(IGameEvent), includeBaseType: false, includeAbstract: false)
        .SelectMany(static type => new[] { (type.Name, type), (type.FullName!, type) })
        .ToLookup(static entry => entry.Item1, static entry => entry.Item2));

    private Type? _cachedType;

    public Type Type => _cachedType ??= Find();

    public override string ToString() => type;

    private Type Find()
    {
        if (string.IsNullOrEmpty(type))
            throw new InvalidOperationException("Game Event Type is not specified.");
        var matches = Types.Value[type].ToArray();
        return matches.Length == 1 ? matches[0] : throw new InvalidOperationException($"Game Event Type is not valid: {type}");
    }
}
