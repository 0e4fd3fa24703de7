using System.Diagnostics.CodeAnalysis;
using Core.Coroutines;

namespace Core.Collections;

public static partial class ExtensionsCollection
{
    public static TValue? GetOrDefault<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dict, TKey key) =>
        dict.TryGetValue(key, out var value) ? value : default;

    /// <summary>Returns the item at the index, clamped to the valid range, or the default value if the list is empty.</summary>
    public static T? GetClampedOrDefault<T>(this IReadOnlyList<T> items, int index) =>
        items.Count == 0 ? default : items[Math.Clamp(index, 0, items.Count - 1)];

    /// <summary>Returns -1 if the value isn't found or the array is null.</summary>
    public static int IndexOf<T>(this T[]? array, T value) => array is null ? -1 : Array.IndexOf(array, value);

    /// <inheritdoc cref="IndexOf{T}(T[], T)"/>
    public static int IndexOf<T>(this T[]? array, Predicate<T> predicate) => array is null ? -1 : Array.FindIndex(array, predicate);

    public static bool Contains<T>(this T[]? array, Predicate<T> predicate) => array.IndexOf(predicate) >= 0;

    public static IEnumerable<T> NotNull<T>(this IEnumerable<T?> source)
        where T : class => source.OfType<T>();

    public static IEnumerable<T> NotNull<T>(this IEnumerable<T?> source)
        where T : struct => source.OfType<T>();

    [return: NotNullIfNotNull(nameof(list))]
    public static List<T>? DeepClone<T>(this List<T>? list)
        where T : IDeepCloneable<T> => list?.ConvertAll(static item => item.DeepClone());

    [return: NotNullIfNotNull(nameof(array))]
    public static T[]? DeepClone<T>(this T[]? array)
        where T : IDeepCloneable<T> => array switch
        {
            null => null,
            [] => [],
            _ => Array.ConvertAll(array, static item => item.DeepClone()),
        };

    public static SortedDictionary<TKey, TElement> ToSortedDictionary<TSource, TKey, TElement>(
        this IEnumerable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector)
        where TKey : notnull
    {
        ArgumentNullException.ThrowIfNull(source);
        ArgumentNullException.ThrowIfNull(keySelector);
        ArgumentNullException.ThrowIfNull(elementSelector);
        var sorted = new SortedDictionary<TKey, TElement>();
        foreach (var item in source)
            sorted.Add(keySelector(item), elementSelector(item));
        return sorted;
    }

    /// <summary>Adds the key to the set if the value is true, and removes it if not.</summary>
    /// <returns>Whether the set has changed.</returns>
    public static bool Toggle<T>(this ISet<T> set, T key, bool value) => value ? set.Add(key) : set.Remove(key);

    /// <summary>Runs a coroutine to its end at once. Its waits are skipped, and coroutines that it joins don't run.</summary>
    public static void Iterate(this IEnumerator<YieldData> coroutine, bool dispose)
    {
        while (coroutine.MoveNext())
        {
        }
        if (dispose)
            coroutine.Dispose();
    }
}
