using Core.Reflection;
using Screens.Events;

namespace Core.Client.Vellum.GameEventSystem;

/// <summary>Names a class of events in content: by its name, or with the namespace where others have the same.</summary>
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
        var found = Types.Value[type].ToArray();
        return found.Length == 1 ? found[0] : throw new InvalidOperationException($"Game Event Type is not valid: {type}");
    }
}
