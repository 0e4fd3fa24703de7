/*
 * Holds the graph of direct dependencies between bundles and expands it into load levels. The
 * constructor walks the whole graph first and rejects cycles and unknown ids; the expansion relies
 * on this, as it would never end on a cycle. The levels go into a stack, so the level added last
 * comes out first.
 */
using System.Collections;

namespace Screens.Resources;

/// <summary>The dependencies between bundles.</summary>
public sealed class ResourceTree
{
    /// <summary>
    /// The caller's dictionary itself, not a copy. It must not change after the constructor has
    /// checked it.
    /// </summary>
    private readonly Dictionary<long, long[]> _dependencies;

    /// <param name="dependencies">The direct dependencies of each bundle. Cycles and missing bundles throw.</param>
    internal ResourceTree(Dictionary<long, long[]> dependencies)
    {
        _dependencies = dependencies;
        var open = new HashSet<long>();
        var checkedIds = new HashSet<long>();
        foreach (var id in dependencies.Keys)
            Check(id, open, checkedIds);
    }

    public IReadOnlyCollection<long> GetDirectDependencies(long fileId) => _dependencies.GetValueOrDefault(fileId, []);

    /// <summary>Returns all dependencies of a bundle in levels, the deepest first, or null if there are none. May contain duplicates.</summary>
    public ResourceDependencyQueue<long>? GetDependencies(long fileId)
    {
        // An unknown id looks the same as a bundle without dependencies.
        var current = GetDirectDependencies(fileId);
        if (current.Count == 0)
            return null;
        var queue = new ResourceDependencyQueue<long>();
        // Each round replaces the level by the dependencies of its members. If 1 needs 2 and 3,
        // and both need 4, the levels are [2, 3] and then [4, 4].
        for (; current.Count > 0; current = [.. current.SelectMany(GetDirectDependencies)])
            queue.AddLevel().AddRange(current);
        return queue;
    }

    private void Check(long id, HashSet<long> open, HashSet<long> checkedIds)
    {
        if (checkedIds.Contains(id))
            return;
        // Ids are never removed from the open set. Finished ones have already returned above, so
        // an id found here is still on the current path, as in 1 → 2 → 1.
        if (!open.Add(id))
            throw new InvalidDataException($"File {id} depends on itself");
        if (!_dependencies.TryGetValue(id, out var needed))
            throw new InvalidDataException($"File {id} is missing, but others depend on it");
        foreach (var other in needed)
            Check(other, open, checkedIds);
        checkedIds.Add(id);
    }
}

/// <summary>Levels of dependencies, last in, first out.</summary>
public sealed class ResourceDependencyQueue<T> : IDisposable, IEnumerable<List<T>>
{
    private readonly Stack<List<T>> _levels = [];

    /// <summary>
    /// Returns the stored list itself, which the caller fills afterwards.
    /// </summary>
    public List<T> AddLevel()
    {
        var level = new List<T>();
        _levels.Push(level);
        return level;
    }

    /// <summary>
    /// Removes the level, unlike enumeration, and throws if there is none.
    /// </summary>
    public List<T> Pop() => _levels.Pop();

    public bool IsEmpty() => _levels.Count == 0;

    public IEnumerator<List<T>> GetEnumerator() => _levels.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose() => _levels.Clear();
}
