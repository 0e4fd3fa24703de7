using System.Collections.Concurrent;

namespace Game.Common.Entities;

/// <summary>The metatypes of all entity classes, shared by all matches of the process.</summary>
public static class MetatypeCache
{
    private static readonly ConcurrentDictionary<Type, Metatype> Cache = [];

    // Types to build later, with their property ids, in the order of registration.
    private static readonly OrderedDictionary<Type, IReadOnlyDictionary<string, int>?> Queue = [];

    /// <summary>The lock for all changes of metatypes and rules. Metatypes and joints can be read without it.</summary>
    internal static Lock Gate { get; } = new();

    internal static ICollection<Metatype> Built => Cache.Values;

    public static Metatype Get(Type type, IReadOnlyDictionary<string, int>? propertyIds = null)
    {
        if (Cache.TryGetValue(type, out var metatype))
            return metatype;
        lock (Gate)
            return Cache.TryGetValue(type, out metatype) ? metatype : Build(type, propertyIds);
    }

    /// <summary>Registers a type to be built by <see cref="Dequeue"/> or on first use; an earlier registration stays.</summary>
    public static void Lazy(Type type, IReadOnlyDictionary<string, int>? propertyIds)
    {
        lock (Gate)
        {
            if (!Cache.ContainsKey(type))
                Queue.TryAdd(type, propertyIds);
        }
    }

    public static void Lazy(IEnumerable<Type> types)
    {
        lock (Gate)
        {
            foreach (var type in types)
                Lazy(type, null);
        }
    }

    /// <summary>Builds the given types now.</summary>
    public static void Ensure(IEnumerable<Type> types)
    {
        lock (Gate)
        {
            foreach (var type in types)
                Get(type);
        }
    }

    /// <summary>Builds one registered type, so that start-up can spread the work over several frames. Returns whether there are more.</summary>
    public static bool Dequeue()
    {
        lock (Gate)
        {
            if (Queue.Count > 0)
                Get(Queue.GetAt(0).Key);
            return Queue.Count > 0;
        }
    }

    public static void DequeueAll()
    {
        while (Dequeue())
        {
        }
    }

    private static Metatype Build(Type type, IReadOnlyDictionary<string, int>? propertyIds)
    {
        if (Queue.Remove(type, out var waitingIds))
            propertyIds ??= waitingIds;
        var metatype = new Metatype(type, propertyIds);
        RuleRegistry.Join(metatype);
        Cache[type] = metatype;
        return metatype;
    }
}
