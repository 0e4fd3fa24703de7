namespace Game.Common.Fight.Helpers;

/// <summary>
/// Finds the element with the highest or lowest value. The first of equal ones is returned, and elements whose value is NaN never are.
/// </summary>
public static class Enumerable
{
    public static T? WithMax<T>(this IEnumerable<T> source, Func<T, float> selector) =>
        source.WithMaxFiltered(static _ => true, selector);

    /// <summary>Returns the element with the highest value, out of those whose value passes the filter.</summary>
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

    /// <summary>Returns the element with the lowest value, out of those that meet the predicate.</summary>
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
