using System.Text.Json;
using System.Text.Json.Nodes;

namespace ContentBuilder;

/// <summary>The files that people edit: JSON with comments.</summary>
internal static class SourceFiles
{
    private static readonly JsonDocumentOptions Options = new()
    {
        CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        AllowDuplicateProperties = false,
    };

    /// <summary>In an order that does not depend on the machine.</summary>
    public static IEnumerable<string> Enumerate(string folder) =>
        Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal);

    public static List<(string File, JsonObject Content)> Read(string folder, Faults faults)
    {
        var files = new List<(string File, JsonObject Content)>();
        foreach (var path in Enumerate(folder))
        {
            var file = Path.GetRelativePath(folder, path).Replace('\\', '/');
            try
            {
                if (JsonNode.Parse(File.ReadAllText(path), documentOptions: Options) is JsonObject content)
                    files.Add((file, content));
                else
                    faults.Add(file, "an object is expected");
            }
            catch (JsonException exception)
            {
                faults.Add(exception.LineNumber is { } line ? $"{file}, line {line + 1}" : file, exception.Message);
            }
        }
        return files;
    }
}
