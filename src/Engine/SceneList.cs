using System.Collections;

namespace Engine;

/// <summary>
/// An ordered list of children, root objects or components. It may change while it is enumerated: the enumerator continues with the changed list.
/// </summary>
public readonly struct SceneList<T> : IReadOnlyList<T>
    where T : class
{
    private readonly List<T>? _items;

    internal SceneList(List<T>? items) => _items = items;

    public int Count => _items?.Count ?? 0;

    public T this[int index] => _items is null ? throw new ArgumentOutOfRangeException(nameof(index)) : _items[index];

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator : IEnumerator<T>
    {
        private readonly SceneList<T> _list;
        private int _next;

        internal Enumerator(SceneList<T> list) => _list = list;

        public T Current { get; private set; } = null!;

        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            if (_next >= _list.Count)
                return false;
            Current = _list[_next++];
            return true;
        }

        public void Reset() => _next = 0;

        public readonly void Dispose()
        {
        }
    }
}
