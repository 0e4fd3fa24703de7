/*
 * Looks up by reflection, when a component class is first used, how to create it and which frame
 * hooks it overrides, and keeps the result. `SceneObject` gets an entry from `Of` and calls
 * `Create` on it; `FrameLoop.Add` reads the flags, so that a component only enters the lists whose
 * hooks it overrides.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Engine.Properties;
using Engine.Ui;

namespace Engine.Running;

/// <summary>Cached information about a component class: its constructor, and the hooks that it overrides.</summary>
internal sealed class ComponentType
{
    private static readonly ConcurrentDictionary<Type, ComponentType> ComponentTypes = [];

    private readonly Type _type;
    private PropertyTable? _properties;
    private readonly ConstructorInvoker _constructor;

    private ComponentType(Type type)
    {
        // `IsSubclassOf` is false for the class itself, so `Component` is rejected too.
        if (type.IsAbstract || !type.IsSubclassOf(typeof(Component)))
            throw new ArgumentException($"{type} can't be added to an object.", nameof(type));
        _type = type;
        var constructor = type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])
            ?? throw new ArgumentException($"{type} has no constructor without parameters.", nameof(type));
        _constructor = ConstructorInvoker.Create(constructor);
        NeedsRect = type.IsSubclassOf(typeof(UiComponent)) || type == typeof(Canvas);
        HasStart = Overrides(nameof(Component.Start));
        HasUpdate = Overrides(nameof(Component.Update));
        HasAnimate = Overrides(nameof(Component.Animate));
        HasLateUpdate = Overrides(nameof(Component.LateUpdate));
    }

    public PropertyTable Properties => _properties ??= PropertyTable.Of(_type);

    /// <summary>Whether its objects need a rectangle.</summary>
    public bool NeedsRect { get; }

    public bool HasStart { get; }

    public bool HasUpdate { get; }

    public bool HasAnimate { get; }

    public bool HasLateUpdate { get; }

    /// <summary>
    /// If the constructor throws, nothing is cached, and the next call checks the class again.
    /// </summary>
    public static ComponentType Of(Type type) => ComponentTypes.GetOrAdd(type, static type => new ComponentType(type));

    public Component Create() => (Component)_constructor.Invoke()!;

    /// <summary>
    /// An override inherited from an intermediate class counts too, because `DeclaringType` is then
    /// that class. `Component` must declare each hook without parameters, or `GetMethod` returns
    /// null.
    /// </summary>
    private bool Overrides(string hook) => _type
        .GetMethod(hook, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!
        .DeclaringType != typeof(Component);
}
