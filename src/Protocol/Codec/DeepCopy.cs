/*
 * Builds a new container and passes each element or value through the caller's converter, so the
 * copy is only as deep as that converter makes it. Dictionary keys are taken over as they are.
 */
namespace Game.Common.Protocol;

/// <summary>Copies collections together with their elements.</summary>
public static class DeepCopy
{
    public static T[] Of<T>(T[] source, Converter<T, T> copy) => Array.ConvertAll(source, copy);

    public static List<T> Of<T>(List<T> source, Converter<T, T> copy) => source.ConvertAll(copy);

    public static Dictionary<TKey, T> Of<TKey, T>(Dictionary<TKey, T> source, Converter<T, T> copy)
        where TKey : notnull
    {
        var result = new Dictionary<TKey, T>(source.Count);
        foreach (var (key, item) in source)
            result.Add(key, copy(item));
        return result;
    }

    public static SortedDictionary<TKey, T> Of<TKey, T>(SortedDictionary<TKey, T> source, Converter<T, T> copy)
        where TKey : notnull
    {
        // The new dictionary sorts by the default comparer, whatever comparer the source uses.
        var result = new SortedDictionary<TKey, T>();
        foreach (var (key, item) in source)
            result.Add(key, copy(item));
        return result;
    }
}
