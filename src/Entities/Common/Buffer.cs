/*
 * Keeps items in the first Count slots of a public array that Resize may replace with a larger
 * one, so a held reference to Array can go stale.
 */
namespace Tessivar.Common;

/// <summary>A growing array that can be pooled.</summary>
public sealed class Buffer<T>
{
    private const int InitialSize = 16;

    public int Count;
    public T[] Array = new T[InitialSize];

    public void Add(T item)
    {
        Count++;
        Resize();
        Array[Count - 1] = item;
    }

    public void Clear()
    {
        System.Array.Clear(Array, 0, Count);
        Count = 0;
    }

    public void Refill(ICollection<T> collection)
    {
        Count = collection.Count;
        Resize();
        collection.CopyTo(Array, 0);
    }

    public void Resize()
    {
        // Callers raise Count first, so the 17th Add finds 17 > 16 and grows the array to 34
        // slots.
        if (Count > Array.Length)
            System.Array.Resize(ref Array, 2 * Count);
    }

    /// <summary>Also returns items that are added during the enumeration.</summary>
    public IEnumerator<T> GetEnumerator()
    {
        for (var i = 0; i < Count; i++)
            yield return Array[i];
    }
}
