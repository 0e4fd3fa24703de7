namespace Game.Common.Fight.Helpers;

/// <summary>Picks one element by a number. The first of equal ones wins, and what has no number never does.</summary>
public static class Enumerable
{
    public static T? WithMax<T>(this IEnumerable<T> source, Func<T, float> selector) =>
        source.WithMaxFiltered(static _ => true, selector);

    /// <summary>Only elements whose number passes the filter take part.</summary>
    public static T? WithMaxFiltered<T>(this IEnumerable<T> source, Func<float, bool> filter, Func<T, float> selector)
    {
        ArgumentNullException.ThrowIfNull(source);
        ArgumentNullException.ThrowIfNull(filter);
        ArgumentNullException.ThrowIfNull(selector);
        var (best, bestValue) = (default(T), float.MinValue);
        foreach (var element in source)
        {
            var value = selector(element);
            if (filter(value) && value > bestValue)
                (best, bestValue) = (element, value);
        }
        return best;
    }

    /// <summary>Only elements that the predicate accepts take part.</summary>
    public static T? WithMin<T>(this IEnumerable<T> source, Func<T, float> selector, Func<T, bool>? predicate = null)
    {
        ArgumentNullException.ThrowIfNull(source);
        ArgumentNullException.ThrowIfNull(selector);
        var (best, bestValue) = (default(T), float.MaxValue);
        foreach (var element in source)
        {
            if (predicate?.Invoke(element) == false)
                continue;
            var value = selector(element);
            if (value < bestValue)
                (best, bestValue) = (element, value);
        }
        return best;
    }
}
