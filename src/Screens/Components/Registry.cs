namespace Core.Client.Utilities;

/// <summary>Live objects by a type under which they are announced, for those who take care of all of a kind.</summary>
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

    /// <summary>Also told of an object that wasn't there, unless none ever was.</summary>
    public static void RegistryRemove<T>(T element)
        where T : class
    {
        if (Of<T>.Objects is not { } objects)
            return;
        objects.Remove(element);
        foreach (var listener in Of<T>.Listeners)
            listener.OnRegistryRemove(element);
    }

    /// <summary>The listener hears at once of every object that is there already.</summary>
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
