using System.Diagnostics.CodeAnalysis;

namespace Core.Utils;

public static class StringExtensions
{
    /// <summary>Joins the values. A value that is null becomes an empty string.</summary>
    [return: NotNullIfNotNull(nameof(values))]
    public static string? Join<T>(this IEnumerable<T>? values, string? separator = null) =>
        values is null ? null : string.Join(separator, values);

    [return: NotNullIfNotNull(nameof(values))]
    public static string? JoinC<T>(this IEnumerable<T>? values) => values.Join(",");

    /// <summary>Joins the values, one per line.</summary>
    [return: NotNullIfNotNull(nameof(values))]
    public static string? JoinL<T>(this IEnumerable<T>? values) => values.Join(Environment.NewLine);

    public static string Format([StringSyntax(StringSyntaxAttribute.CompositeFormat)] this string format, params object?[] args) =>
        string.Format(format, args);
}
