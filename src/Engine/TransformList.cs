/*
 * Gives read-only access to a list that its owner goes on changing: the struct holds a reference
 * to the list instead of a copy, and treats null as empty.
 */
using System.Collections;

namespace Engine;

/// <summary>Children or roots in their order. They may change while they are walked; the walk sees what is there when it comes by.</summary>
public readonly struct TransformList : IReadOnlyList<Transform>
{
    private readonly List<Transform>? _items;

    internal TransformList(List<Transform>? items) => _items = items;

    public int Count => _items?.Count ?? 0;

    public Transform this[int index] => _items is null ? throw new ArgumentOutOfRangeException(nameof(index)) : _items[index];

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<Transform> IEnumerable<Transform>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator : IEnumerator<Transform>
    {
        private readonly TransformList _list;
        private int _next;

        internal Enumerator(TransformList list) => _list = list;

        public Transform Current { get; private set; } = null!;

        readonly object IEnumerator.Current => Current;

        /// <summary>
        /// Compares with the current count at each step, so an item appended during the walk is
        /// still reached. If the item at index 1 is removed in its turn, _next is already 2, and
        /// the item that moves from 2 to 1 is passed over.
        /// </summary>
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
