namespace Core.Client.Utilities;

/// <summary>Tracks live objects by type, and notifies listeners when objects are added or removed.</summary>
public static class Registry
{
    public static void RegistryAdd<T>(T element)
        where T : class
    {
        if (!(Of<T>.Objects ??= new(ReferenceEqualityComparer.Instance)).Add(element))
            return;
        foreach (var listener in Of<T>.Listeners)
            listener.OnRegistryAdd(element);
    }

    /// <summary>Removes an object. Listeners are notified even if it wasn't registered, unless no object of its type ever was.</summary>
    public static void RegistryRemove<T>(T element)
        where T : class
    {
        if (Of<T>.Objects is not { } objects)
            return;
        objects.Remove(element);
        foreach (var listener in Of<T>.Listeners)
            listener.OnRegistryRemove(element);
    }

    /// <summary>Adds a listener, and notifies it at once of all registered objects.</summary>
    public static void RegistrySubscribe<T>(IRegistryListener<T> listener)
        where T : class
    {
        if (!Of<T>.Listeners.Add(listener))
            return;
        foreach (var element in GetAllRegisteredObjects<T>())
            listener.OnRegistryAdd(element);
    }

    public static void RegistryUnsubscribe<T>(IRegistryListener<T> listener)
        where T : class => Of<T>.Listeners.Remove(listener);

    public static T[] GetAllRegisteredObjects<T>()
        where T : class => [.. Of<T>.Objects ?? []];

    private static class Of<T>
        where T : class
    {
        public static readonly HashSet<IRegistryListener<T>> Listeners = [];

        public static HashSet<T>? Objects { get; set; }
    }
}
