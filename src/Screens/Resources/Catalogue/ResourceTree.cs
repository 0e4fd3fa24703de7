using System.Collections;

namespace Screens.Resources;

/// <summary>Which bundles need which others.</summary>
public sealed class ResourceTree
{
    private readonly Dictionary<long, long[]> _dependencies;

    /// <param name="dependencies">What each bundle needs itself.</param>
    internal ResourceTree(Dictionary<long, long[]> dependencies)
    {
        _dependencies = dependencies;
        var open = new HashSet<long>();
        var sound = new HashSet<long>();
        foreach (var id in dependencies.Keys)
            Check(id, open, sound);
    }

    public IReadOnlyCollection<long> GetDirectDependencies(long fileId) => _dependencies.GetValueOrDefault(fileId, []);

    /// <summary>Everything that a bundle needs, level by level; none when it needs nothing. What is needed twice stands there twice.</summary>
    public ResourceDependencyQueue<long>? GetDependencies(long fileId)
    {
        var current = GetDirectDependencies(fileId);
        if (current.Count == 0)
            return null;
        var queue = new ResourceDependencyQueue<long>();
        for (; current.Count > 0; current = [.. current.SelectMany(GetDirectDependencies)])
            queue.AddLevel().AddRange(current);
        return queue;
    }

    private void Check(long id, HashSet<long> open, HashSet<long> sound)
    {
        if (sound.Contains(id))
            return;
        if (!open.Add(id))
            throw new InvalidDataException($"File {id} needs itself");
        if (!_dependencies.TryGetValue(id, out var needed))
            throw new InvalidDataException($"There is no file {id}, but others need it");
        foreach (var other in needed)
            Check(other, open, sound);
        sound.Add(id);
    }
}

/// <summary>Levels of dependencies. The one that was added last comes out first.</summary>
public sealed class ResourceDependencyQueue<T> : IDisposable, IEnumerable<List<T>>
{
    private readonly Stack<List<T>> _levels = [];

    public List<T> AddLevel()
    {
        var level = new List<T>();
        _levels.Push(level);
        return level;
    }

    public List<T> Pop() => _levels.Pop();

    public bool IsEmpty() => _levels.Count == 0;

    public IEnumerator<List<T>> GetEnumerator() => _levels.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose() => _levels.Clear();
}
