/*
 * Calls the marked methods of components and finds their arguments among extras, loggers and the
 * container. Two paths meet in the private Inject: a walk through an object tree, which can bring
 * extras, and the registry's report of a queued component, which has none. IsInjected makes sure
 * that whichever path comes first is the only one for a queued component.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Autofac;
using Core.Client.Utilities;
using Engine;

namespace Core.Client.Vellum;

/// <summary>
/// Injects components by calling their methods with <see cref="TankoInjectAttribute"/>: those of a view together with the view, others when they
/// awake.
/// </summary>
public sealed class TankoInjector : IRegistryListener<ITankoQueueForInject>, IDisposable
{
    /// <summary>
    /// Shared by all injectors, because the marked methods depend only on the component's class.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, MethodInfo[]> Methods = [];

    private readonly IComponentContext _container;

    public TankoInjector(IComponentContext container)
    {
        _container = container;
        Registry.RegistrySubscribe(this);
    }

    /// <summary>Injects the components of an object and its children, including inactive ones. Extras take precedence over the container.</summary>
    public void Inject(SceneObject root, params object[] extras)
    {
        foreach (var component in root.GetComponentsInChildren<Component>(includeInactive: true))
            Inject(component, extras);
    }

    public void OnRegistryAdd(ITankoQueueForInject element)
    {
        if (!element.IsInjected)
            Inject((Component)element, []);
    }

    public void OnRegistryRemove(ITankoQueueForInject element)
    {
    }

    public void Dispose() => Registry.RegistryUnsubscribe(this);

    private void Inject(Component component, object[] extras)
    {
        if (component is ITankoQueueForInject queued)
        {
            if (queued.IsInjected)
                return;
            // Set before the methods run, so that a nested call for the same component returns at
            // once.
            queued.IsInjected = true;
        }
        foreach (var method in Methods.GetOrAdd(component.GetType(), FindMethods))
        {
            var arguments = method.GetParameters().Select(parameter => Find(parameter.ParameterType, component, extras));
            method.Invoke(component, [.. arguments]);
        }
    }

    /// <summary>
    /// Reflection returns inherited methods too, except private ones of base classes.
    /// </summary>
    private static MethodInfo[] FindMethods(Type type) =>
    [
        .. type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(static method => method.IsDefined(typeof(TankoInjectAttribute))),
    ];

    /// <summary>
    /// An extra fits if it is an instance of the parameter's type, so interfaces and base classes
    /// match as well; the first fit wins.
    /// </summary>
    private object Find(Type type, Component component, object[] extras) =>
        Array.Find(extras, type.IsInstanceOfType)
        ?? (type == typeof(Microsoft.Extensions.Logging.ILogger) ? Logging.LogManager.GetLogger(component.GetType()) : _container.Resolve(type));
}
