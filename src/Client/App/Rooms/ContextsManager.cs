/*
 * Manages the feature contexts of one room at a time. CreateContexts disposes the previous set,
 * sorts the requested classes by the dependencies in their attributes, then creates and
 * initializes them one by one. GetContext searches the same list that DisposeContexts empties.
 */
using Core.Collections;
using Core.Logging;
using Core.Reflection;

namespace Client.App;

/// <summary>The client's access to one server feature, for the lifetime of a room that supports it.</summary>
public interface ICommunicationContext : IReactiveObject, IDisposable
{
    bool IsInitialized { get; }

    void Initialize();
}

/// <summary>Lists the contexts that must be initialized before this one.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class CommunicationContextAttribute(params Type[] dependencies) : Attribute
{
    public Type[] Dependencies { get; } = dependencies;
}

/// <summary>Creates the contexts of a room, finds them by interface, and disposes them.</summary>
public interface IContextsManager
{
    TContext GetContext<TContext>()
        where TContext : class;

    void CreateContexts(IReadOnlySet<Type> contextsTypes);

    void DisposeContexts();
}

/// <param name="createContext">Creates a context by its class.</param>
public sealed class ContextsManager(Func<Type, ICommunicationContext> createContext) : IContextsManager
{
    private readonly List<ICommunicationContext> _contexts = [];

    private static Microsoft.Extensions.Logging.ILogger Log => field ??= LogManager.GetLogger<ContextsManager>();

    /// <summary>
    /// Returns the first context in creation order that implements the type, and throws if there is
    /// none, also before CreateContexts and after DisposeContexts.
    /// </summary>
    public TContext GetContext<TContext>()
        where TContext : class =>
        _contexts.OfType<TContext>().FirstOrDefault()
        ?? throw new NotSupportedException($"Context \"{typeof(TContext)}\" is not supported by current room");

    public void CreateContexts(IReadOnlySet<Type> contextsTypes)
    {
        ArgumentNullException.ThrowIfNull(contextsTypes);
        DisposeContexts();
        // Each edge puts the dependency first: if B declares A, the pair is (A, B), and A is
        // created before B.
        var edges = contextsTypes.SelectMany(static type => GetDependencies(type).Select(dependency => (dependency, type))).ToHashSet();
        var ordered = contextsTypes.TopologicalSort(edges);
        Log.Info("Initialize contexts...");
        foreach (var type in ordered)
        {
            var context = createContext(type);
            Log.Trace($"Context init: {type.TypeName()}");
            context.Initialize();
            // Added only after Initialize, so while a context initializes, GetContext finds those
            // created before it but not the context itself.
            _contexts.Add(context);
        }
    }

    public void DisposeContexts()
    {
        // Empties the list before disposing the copy, so a context that calls back into this class
        // during its disposal finds no half-disposed contexts and can't disturb the loop.
        var contexts = _contexts.ToArray();
        _contexts.Clear();
        foreach (var context in contexts)
            context.Dispose();
    }

    /// <summary>
    /// A class without the attribute has no dependencies. The attribute isn't looked up on base
    /// classes, so a derived context must declare its own.
    /// </summary>
    private static Type[] GetDependencies(Type type) =>
        type.GetCustomAttributes(typeof(CommunicationContextAttribute), false) is [CommunicationContextAttribute mark] ? mark.Dependencies : [];
}
