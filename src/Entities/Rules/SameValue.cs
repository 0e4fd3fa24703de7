/*
 * Decides whether a rule's value has changed, so that a rebuilt list with equal items doesn't
 * count as a change.
 */
using System.Collections;

namespace Game.Common.Entities;

/// <summary>Compares two values of a rule with <c>Equals</c>, but sequences item by item.</summary>
internal static class SameValue<TValue>
{
    /// <summary>
    /// False for int, which spares Test the type check, but true for object, which may hold a list.
    /// </summary>
    private static readonly bool CanBeSequence =
        typeof(TValue) != typeof(string)
        && (typeof(IEnumerable).IsAssignableFrom(typeof(TValue)) || (!typeof(TValue).IsValueType && !typeof(TValue).IsSealed));

    public static bool Test(TValue a, TValue b)
    {
        if (CanBeSequence && a is IEnumerable items and not string && !ReferenceEquals(a, b))
            return b is not null && EnumerableExtensions.EnumerableEqual(items, (IEnumerable)b);
        return EqualityComparer<TValue>.Default.Equals(a, b);
    }
}
