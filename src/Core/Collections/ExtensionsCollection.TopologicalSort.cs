namespace Core.Collections;

public static partial class ExtensionsCollection
{
    /// <inheritdoc cref="TopologicalSort{T}(IEnumerable{T}, ISet{ValueTuple{T, T}}, Func{T, T, bool})"/>
    public static List<T> TopologicalSort<T>(this IEnumerable<T> nodes, ISet<(T Item1, T Item2)> edges) =>
        nodes.TopologicalSort(edges, EqualityComparer<T>.Default.Equals);

    /// <summary>
    /// Orders nodes so that the first of each edge comes before the second. A node that has just become free to follow comes before
    /// those that were free already; start-up relies on it.
    /// </summary>
    /// <param name="nodes">All nodes; their order decides where the edges leave it open.</param>
    /// <param name="edges">Used up on the way.</param>
    /// <param name="comparer">Whether two are the same node.</param>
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
    /// The nodes that may come next, in numbered places. The lowest place is taken first, and a place that has been left is filled
    /// again before a new one is opened.
    /// </summary>
    private sealed class ReadySet<T>
    {
        private readonly PriorityQueue<T, int> _nodes = new();
        private readonly HashSet<T> _members = [];
        private readonly Stack<int> _leftPlaces = [];
        private int _end;

        public void Add(T node)
        {
            if (_members.Add(node))
                _nodes.Enqueue(node, _leftPlaces.TryPop(out var place) ? place : _end++);
        }

        public bool TryTake(out T node)
        {
            if (!_nodes.TryDequeue(out node!, out var place))
                return false;
            _members.Remove(node);
            _leftPlaces.Push(place);
            if (_nodes.Count == 0)
            {
                _leftPlaces.Clear();
                _end = 0;
            }
            return true;
        }
    }
}
