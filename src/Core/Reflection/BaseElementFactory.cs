using System.Reflection;

namespace Core.Reflection;

/// <summary>An attribute that names what its class is made for.</summary>
public interface IFactoryAttribute<out TCode>
{
    TCode Code { get; }
}

/// <summary>Makes the objects of a family whose classes are chosen by the code in their attribute.</summary>
/// <example><code>
/// [GameMode(GameModeCode.Duel)]
/// public sealed class Duel : GameMode;
///
/// var modes = new BaseElementFactory&lt;GameModeCode, GameModeAttribute, GameMode&gt;(typeof(GameMode).Assembly);
/// var mode = modes.GetFactoryElement(GameModeCode.Duel);
/// </code></example>
/// <param name="assembly">The module whose classes are considered.</param>
public class BaseElementFactory<TCode, TAttribute, TElement>(Assembly assembly)
    where TCode : notnull
    where TAttribute : Attribute, IFactoryAttribute<TCode>
    where TElement : class
{
    private static readonly AssemblyClassesCache<TCode, TAttribute> Cache = new(static (_, attribute) => attribute.Code);

    private readonly IReadOnlyDictionary<TCode, Type> _types = Cache[assembly];

    /// <summary>Nothing when no class has the code.</summary>
    public Type? GetFactoryElementType(TCode code) => _types.GetValueOrDefault(code);

    /// <inheritdoc cref="GetFactoryElementType"/>
    public TElement? GetFactoryElement(TCode code, params object?[] parameters) =>
        GetFactoryElementType(code) is { } type ? (TElement?)Activator.CreateInstance(type, parameters) : null;
}
