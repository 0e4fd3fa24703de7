using System.Text.Json;
using System.Text.Json.Nodes;

namespace ContentBuilder;

/// <summary>
/// All files of the content as one tree. Each file holds rows of any tables; a row may start from a template, and names stand for
/// ids:
/// <code>
/// // enemies/fat.json
/// {
///   "EnemyViewDefs": [{ "$template": "zombie", "$name": "Fat", "Id": 12, "Scale": 1.4 }],
/// }
/// // elsewhere: "EnemyViewDefId": "@EnemyViewDefs/Fat"
/// </code>
/// </summary>
internal sealed class ContentSource
{
    private const string NameKey = "$name";
    private const string TemplateKey = "$template";
    private const string TemplatesKey = "$templates";

    private static readonly JsonDocumentOptions Options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private readonly Dictionary<string, int> _ids = [];
    private readonly Dictionary<string, (JsonObject Body, string File)> _templates = [];
    private readonly Dictionary<JsonNode, string> _files = new(ReferenceEqualityComparer.Instance);

    private ContentSource()
    {
    }

    /// <summary>The rows of each table, or its single record.</summary>
    public JsonObject Tables { get; } = [];

    public static ContentSource Read(string folder)
    {
        var source = new ContentSource();
        var parts = new List<(string File, JsonObject Content)>();
        foreach (var path in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var file = Path.GetRelativePath(folder, path).Replace('\\', '/');
            parts.Add((file, Parse(file, File.ReadAllText(path))));
        }
        if (parts.Count == 0)
            throw new ContentException($"There is no content in {folder}");
        foreach (var (file, content) in parts)
            source.TakeTemplates(file, content);
        foreach (var (file, content) in parts)
            source.Merge(file, content);
        foreach (var (table, content) in source.Tables)
        {
            foreach (var row in content is JsonArray rows ? rows : [])
                source.NameRow(table, row!);
        }
        foreach (var (table, content) in source.Tables)
        {
            foreach (var row in content is JsonArray rows ? rows.ToArray() : [content])
                source.Resolve(row!, source.Describe(table, row!));
        }
        return source;
    }

    /// <summary>File and row, for messages.</summary>
    public string Describe(string table, JsonNode row)
    {
        var name = row is JsonObject fields && (fields[NameKey] ?? fields["Name"] ?? fields["Id"] ?? fields["LocationId"] ?? fields["Type"]) is { } found
            ? $" {found}"
            : "";
        return $"{_files.GetValueOrDefault(row, "content")}: {table}{name}";
    }

    private static JsonObject Parse(string file, string text)
    {
        try
        {
            return JsonNode.Parse(text, documentOptions: Options) as JsonObject ?? throw new ContentException($"{file}: an object with tables is expected");
        }
        catch (JsonException exception)
        {
            throw new ContentException($"{file}, line {exception.LineNumber + 1}: {exception.Message}", exception);
        }
    }

    private void TakeTemplates(string file, JsonObject content)
    {
        if (!content.Remove(TemplatesKey, out var templates))
            return;
        foreach (var (name, body) in templates!.AsObject().ToArray())
        {
            if (!_templates.TryAdd(name, (body!.AsObject(), file)))
                throw new ContentException($"{file}: the template \"{name}\" stands in {_templates[name].File} too");
        }
    }

    private void Merge(string file, JsonObject content)
    {
        foreach (var (table, value) in content.ToArray())
        {
            content.Remove(table);
            if (value is not JsonArray rows)
            {
                if (value is null || !Tables.TryAdd(table, value))
                    throw new ContentException($"{file}: {table} is empty or stands in another file too");
                _files[value] = file;
                continue;
            }
            if (Tables[table] is not JsonArray all)
                Tables[table] = all = [];
            foreach (var row in rows.ToArray())
            {
                rows.Remove(row);
                var filled = row is null ? throw new ContentException($"{file}: {table} has an empty row") : Fill(row, $"{file}: {table}");
                all.Add(filled);
                _files[filled] = file;
            }
        }
    }

    /// <summary>Puts the templates of a tree under what the tree says itself.</summary>
    private JsonNode Fill(JsonNode node, string place)
    {
        switch (node)
        {
            case JsonArray items:
                for (var i = 0; i < items.Count; i++)
                {
                    if (items[i] is { } item)
                        items[i] = Detached(Fill(item, place));
                }
                return items;
            case JsonObject fields:
                var template = fields.Remove(TemplateKey, out var named) ? FindTemplate(named!.GetValue<string>(), place) : null;
                foreach (var (name, value) in fields.ToArray())
                {
                    if (value is not null)
                        fields[name] = Detached(Fill(value, place));
                }
                return template is null ? fields : Overlay(template, fields);
            default:
                return node;
        }
    }

    private JsonObject FindTemplate(string name, string place) => _templates.TryGetValue(name, out var template)
        ? Fill(template.Body.DeepClone(), place).AsObject()
        : throw new ContentException($"{place}: there is no template \"{name}\"");

    private static JsonObject Overlay(JsonObject below, JsonObject above)
    {
        foreach (var (name, value) in above.ToArray())
        {
            above.Remove(name);
            below[name] = value is JsonObject inner && below[name] is JsonObject covered ? Detached(Overlay(covered, inner)) : value;
        }
        return below;
    }

    private static JsonNode Detached(JsonNode node) => node.Parent is null ? node : node.DeepClone();

    private void NameRow(string table, JsonNode row)
    {
        if (row is not JsonObject fields)
            return;
        var place = Describe(table, row);
        fields.Remove(NameKey, out var ownName);
        if ((ownName ?? fields["Name"]) is not JsonValue named || fields["Id"] is not JsonValue id)
            return;
        if (!_ids.TryAdd($"@{table}/{named.GetValue<string>()}", id.GetValue<int>()))
            throw new ContentException($"{place}: the name is taken by another row");
    }

    private void Resolve(JsonNode node, string place)
    {
        if (node is JsonArray items)
        {
            for (var i = 0; i < items.Count; i++)
            {
                if (FindId(items[i], place) is { } id)
                    items[i] = id;
            }
        }
        else if (node is JsonObject fields)
        {
            foreach (var (name, value) in fields.ToArray())
            {
                if (FindId(value, $"{place}, {name}") is { } id)
                    fields[name] = id;
            }
        }
    }

    /// <summary>The id in place of a name; other values are gone through.</summary>
    private int? FindId(JsonNode? value, string place)
    {
        if (value is JsonValue text && text.TryGetValue<string>(out var name) && name.StartsWith('@'))
            return _ids.TryGetValue(name, out var id) ? id : throw new ContentException($"{place}: there is no {name}");
        if (value is not null)
            Resolve(value, place);
        return null;
    }
}
