namespace Core.Utils;

public static class ExtensionsUri
{
    /// <summary>Appends a query with the parameters that have a name and a value. The caller has to escape them.</summary>
    public static string MakeQueryUrl(this string url, params (string? Name, object? Value)[]? parameters)
    {
        var query =
            from parameter in parameters ?? []
            let text = parameter.Value?.ToString()
            where !string.IsNullOrEmpty(parameter.Name) && !string.IsNullOrEmpty(text)
            select $"{parameter.Name}={text}";
        var joined = string.Join('&', query);
        return joined.Length == 0 ? url : $"{url}?{joined}";
    }
}
