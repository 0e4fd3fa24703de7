using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace ContentBuilder;

/// <summary>Reads the files that authors edit: JSON with comments.</summary>
internal static class SourceFiles
{
    private static readonly JsonDocumentOptions Options = new()
    {
        CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        AllowDuplicateProperties = false,
    };

    private static readonly UTF8Encoding Utf8 = new(false, true);

    /// <summary>
    /// Returns files in an order that doesn't depend on the file system. Skips hidden ones, which editors and systems create next to others.
    /// </summary>
    public static IEnumerable<string> Enumerate(string folder, string pattern = "*.json", SearchOption depth = SearchOption.AllDirectories) =>
        Directory.EnumerateFiles(folder, pattern, depth).Where(static path => !Path.GetFileName(path).StartsWith('.')).Order(StringComparer.Ordinal);

    public static List<(string File, JsonObject Content)> Read(string folder, Faults faults, SearchOption depth = SearchOption.AllDirectories)
    {
        var files = new List<(string File, JsonObject Content)>();
        foreach (var path in Enumerate(folder, depth: depth))
        {
            var file = Path.GetRelativePath(folder, path).Replace('\\', '/');
            try
            {
                if (JsonNode.Parse(File.ReadAllText(path, Utf8), documentOptions: Options) is not JsonObject content)
                    faults.Add(file, "an object is expected");
                else if (FindBrokenText(content) is { } broken)
                    faults.Add($"{file}: {broken}", "contains an incomplete character");
                else
                    files.Add((file, content));
            }
            catch (DecoderFallbackException)
            {
                faults.Add(file, "is not written in UTF-8");
            }
            catch (JsonException exception)
            {
                if (exception.LineNumber is { } line)
                    faults.Add($"{file}, line {line + 1}", Explain(exception.Message));
                else if (FindDuplicateName(File.ReadAllBytes(path)) is { } twice)
                    faults.Add($"{file}, line {twice.Line}", $"{twice.Name} is defined twice");
                else
                    faults.Add(file, exception.Message);
            }
        }
        return files;
    }

    /// <summary>Removes the line number, which starts at 0, and explains decimal commas, after which the parser expects a field.</summary>
    private static string Explain(string message) =>
        message.Split(" LineNumber:")[0] + (message is ['\'', >= '0' and <= '9', ..] ? " Numbers are written with a point: 1.5" : "");

    /// <summary>Finds the duplicate name. The parser reports neither its line nor all of its letters, and many names start alike.</summary>
    private static (string Name, int Line)? FindDuplicateName(byte[] json)
    {
        var start = json.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Encoding.UTF8.Preamble.Length : 0;
        var reader = new Utf8JsonReader(json.AsSpan(start), new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        var open = new Stack<HashSet<string>>();
        while (reader.Read())
        {
            if (reader.TokenType == JsonTokenType.StartObject)
                open.Push([]);
            else if (reader.TokenType == JsonTokenType.EndObject)
                open.Pop();
            else if (reader.TokenType == JsonTokenType.PropertyName && Encoding.UTF8.GetString(reader.ValueSpan) is var name && !open.Peek().Add(name))
                return (name, json.AsSpan(0, start + (int)reader.TokenStartIndex).Count((byte)'\n') + 1);
        }
        return null;
    }

    /// <summary>Returns the path to a text with half of a surrogate pair, or null. The parser accepts it, but the text can't be read.</summary>
    private static string? FindBrokenText(JsonNode? node)
    {
        try
        {
            switch (node)
            {
                case JsonObject fields:
                    foreach (var (name, value) in fields)
                    {
                        if (FindBrokenText(value) is { } inner)
                            return inner.Length == 0 ? name : $"{name}, {inner}";
                    }
                    return null;
                case JsonArray items:
                    return items.Select(FindBrokenText).FirstOrDefault(static inner => inner is not null);
                default:
                    (node as JsonValue)?.TryGetValue<string>(out _);
                    return null;
            }
        }
        catch (InvalidOperationException)
        {
            return "";
        }
    }
}
