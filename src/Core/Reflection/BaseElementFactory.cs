using System.Reflection;

namespace Core.Reflection;

/// <summary>An attribute with the code by which a factory finds the class.</summary>
public interface IFactoryAttribute<out TCode>
{
    TCode Code { get; }
}

/// <summary>Creates objects of the class whose attribute has a certain code.</summary>
/// <example><code>
/// [GameMode(GameModeCode.FlagCapture)]
/// public sealed class FlagCaptureGameMode : IGameMode;
///
/// var modes = new BaseElementFactory&lt;GameModeCode, GameModeAttribute, IGameMode&gt;(typeof(IGameMode).Assembly);
/// var mode = modes.GetFactoryElement(GameModeCode.FlagCapture);
/// </code></example>
/// <param name="assembly">The assembly to search for classes.</param>
public class BaseElementFactory<TCode, TAttribute, TElement>(Assembly assembly)
    where TCode : notnull
    where TAttribute : Attribute, IFactoryAttribute<TCode>
    where TElement : class
{
    private static readonly AssemblyClassesCache<TCode, TAttribute> Cache = new(static (_, attribute) => attribute.Code);

    private readonly IReadOnlyDictionary<TCode, Type> _types = Cache[assembly];

    /// <summary>Returns null if no class has the code.</summary>
    public Type? GetFactoryElementType(TCode code) => _types.GetValueOrDefault(code);

    /// <inheritdoc cref="GetFactoryElementType"/>
    public TElement? GetFactoryElement(TCode code, params object?[] parameters) =>
        GetFactoryElementType(code) is { } type ? (TElement?)Activator.CreateInstance(type, parameters) : null;
}
