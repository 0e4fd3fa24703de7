using Core.Collections;
using Core.Logging;
using Core.Reflection;

namespace Client.App;

/// <summary>The server-side state of one feature, as long as the room lives that supports it.</summary>
public interface ICommunicationContext : IReactiveObject, IDisposable
{
    bool IsInitialized { get; }

    void Initialize();
}

/// <summary>Names the contexts that must be ready before this one in the same room.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class CommunicationContextAttribute(params Type[] dependencies) : Attribute
{
    public Type[] Dependencies { get; } = dependencies;
}

/// <summary>Makes the contexts of one room, finds them by interface, and disposes them with it.</summary>
public interface IContextsManager
{
    TContext GetContext<TContext>()
        where TContext : class;

    void CreateContexts(IReadOnlySet<Type> contextsTypes);

    void DisposeContexts();
}

/// <param name="createContext">Gives a new context of a class.</param>
public sealed class ContextsManager(Func<Type, ICommunicationContext> createContext) : IContextsManager
{
    private readonly List<ICommunicationContext> _contexts = [];

    private static Microsoft.Extensions.Logging.ILogger Log => field ??= LogManager.GetLogger<ContextsManager>();

    public TContext GetContext<TContext>()
        where TContext : class =>
        _contexts.OfType<TContext>().FirstOrDefault()
        ?? throw new NotSupportedException($"Context \"{typeof(TContext)}\" is not supported by current room");

    public void CreateContexts(IReadOnlySet<Type> contextsTypes)
    {
        ArgumentNullException.ThrowIfNull(contextsTypes);
        DisposeContexts();
        var edges = contextsTypes.SelectMany(static type => GetDependencies(type).Select(dependency => (dependency, type))).ToHashSet();
        var ordered = contextsTypes.TopologicalSort(edges);
        Log.Info("Initialize contexts...");
        foreach (var type in ordered)
        {
            var context = createContext(type);
            Log.Trace($"Context init: {type.TypeName()}");
            context.Initialize();
            _contexts.Add(context);
        }
    }

    public void DisposeContexts()
    {
        var contexts = _contexts.ToArray();
        _contexts.Clear();
        foreach (var context in contexts)
            context.Dispose();
    }

    private static Type[] GetDependencies(Type type) =>
        type.GetCustomAttributes(typeof(CommunicationContextAttribute), false) is [CommunicationContextAttribute mark] ? mark.Dependencies : [];
}
