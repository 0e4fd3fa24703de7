/*
 * Caps a comparable value at an upper bound: 7 with max 5 gives 5.
 */
namespace Core.Utils;

public static class ExtensionsMath
{
    public static T ClampMax<T>(this T value, T max)
        where T : IComparable<T> => value.CompareTo(max) < 0 ? value : max;
}
