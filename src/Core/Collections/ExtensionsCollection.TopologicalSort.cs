namespace Core.Collections;

public static partial class ExtensionsCollection
{
    /// <inheritdoc cref="TopologicalSort{T}(IEnumerable{T}, ISet{ValueTuple{T, T}}, Func{T, T, bool})"/>
    public static List<T> TopologicalSort<T>(this IEnumerable<T> nodes, ISet<(T Item1, T Item2)> edges) =>
        nodes.TopologicalSort(edges, EqualityComparer<T>.Default.Equals);

    /// <summary>
    /// Sorts nodes so that the first node of each edge comes before the second. If placing a node makes others ready, the first of these goes
    /// ahead of all that were ready before; the order of the start-up steps relies on this.
    /// </summary>
    /// <param name="nodes">All nodes. Their order decides where the edges don't.</param>
    /// <param name="edges">The edges. The method removes them from the set.</param>
    /// <param name="comparer">Whether two nodes are equal.</param>
    public static List<T> TopologicalSort<T>(this IEnumerable<T> nodes, ISet<(T Item1, T Item2)> edges, Func<T, T, bool> comparer)
    {
        var sorted = new List<T>();
        var ready = new ReadySet<T>();
        foreach (var node in nodes)
        {
            if (IsFree(node))
                ready.Add(node);
        }

        while (ready.TryTake(out var node))
        {
            sorted.Add(node);
            foreach (var edge in edges.Where(edge => comparer(edge.Item1, node)).ToArray())
            {
                edges.Remove(edge);
                if (IsFree(edge.Item2))
                    ready.Add(edge.Item2);
            }
        }

        return edges.Count == 0
            ? sorted
            : throw new InvalidOperationException($"Cycle references where found!{Environment.NewLine}{string.Join(',', edges)}");

        bool IsFree(T node) => !edges.Any(edge => comparer(edge.Item2, node));
    }

    /// <summary>
    /// The nodes without unplaced predecessors, in numbered slots. The lowest slot is taken first, and free slots are reused before new ones
    /// are added.
    /// </summary>
    private sealed class ReadySet<T>
    {
        private readonly PriorityQueue<T, int> _nodes = new();
        private readonly HashSet<T> _members = [];
        private readonly Stack<int> _freeSlots = [];
        private int _slotCount;

        public void Add(T node)
        {
            if (_members.Add(node))
                _nodes.Enqueue(node, _freeSlots.TryPop(out var slot) ? slot : _slotCount++);
        }

        public bool TryTake(out T node)
        {
            if (!_nodes.TryDequeue(out node!, out var slot))
                return false;
            _members.Remove(node);
            _freeSlots.Push(slot);
            if (_nodes.Count == 0)
            {
                _freeSlots.Clear();
                _slotCount = 0;
            }
            return true;
        }
    }
}
