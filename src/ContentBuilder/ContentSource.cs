using System.Text.Json.Nodes;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;

namespace ContentBuilder;

/// <summary>
/// All files of the game design as one tree. Each file contains rows of any tables. A row can be based on a template, and names can be written
/// instead of ids:
/// <code>
/// // enemies/fat.json
/// {
///   "EnemyViewDefs": [{ "$template": "big enemy", "Id": 5, "Name": "Fat", "AoeEffectRadius": 1.5 }],
/// }
/// // elsewhere: "EnemyViewDefId": "@EnemyViewDefs/Fat"
/// </code>
/// </summary>
internal sealed class ContentSource
{
    /// <summary>The name by which other rows refer to a row that has no name, or whose name isn't unique.</summary>
    public const string NameKey = "$name";

    private const string TemplateKey = "$template";
    private const string LikeKey = "$like";
    private const string TemplatesKey = "$templates";

    // Templates that use another one twice grow exponentially with each level of nesting.
    private const int MaxTemplatesPerRow = 10000;

    /// <summary>The tables whose rows players can get.</summary>
    private static readonly Dictionary<string, StuffTypeCode> StuffTables = new()
    {
        [nameof(DefinitionsDto.WeaponDefs)] = StuffTypeCode.Inventory,
        [nameof(DefinitionsDto.PerkDefs)] = StuffTypeCode.Inventory,
        [nameof(DefinitionsDto.PedestalDefs)] = StuffTypeCode.Inventory,
        [nameof(DefinitionsDto.GraveDefs)] = StuffTypeCode.Inventory,
        [nameof(DefinitionsDto.CharacterSkinDefs)] = StuffTypeCode.Inventory,
        [nameof(DefinitionsDto.CharacterDefs)] = StuffTypeCode.Character,
        [nameof(DefinitionsDto.LicenceDefs)] = StuffTypeCode.Licence,
        [nameof(DefinitionsDto.StuffSetDefs)] = StuffTypeCode.StuffSet,
        [nameof(DefinitionsDto.ChestDefs)] = StuffTypeCode.Chest,
        [nameof(DefinitionsDto.ChestSequenceDefs)] = StuffTypeCode.ChestSequence,
        [nameof(DefinitionsDto.RandomSelectionSetDefs)] = StuffTypeCode.RandomSelectionSet,
    };

    private readonly Faults _faults;
    private readonly Dictionary<string, int> _ids = [];
    private readonly Dictionary<string, (JsonObject Body, string File)> _templates = [];
    private readonly HashSet<string> _openTemplates = [];
    private readonly Dictionary<JsonNode, string> _files = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<JsonNode, string> _pathsInTemplates = new(ReferenceEqualityComparer.Instance);
    private int _templatesOfRow;

    private ContentSource(Faults faults)
    {
        _faults = faults;
        NameStuff(StuffTypeCode.Resources, Enum.GetValues<ResourceType>());
        NameStuff(StuffTypeCode.GameMode, Enum.GetValues<GameModeCode>());
        NameStuff(StuffTypeCode.Feature, Enum.GetValues<FeatureCode>());
        foreach (var single in (StuffTypeCode[])[StuffTypeCode.Treasury, StuffTypeCode.UniversalCard, StuffTypeCode.BattlePassTier])
            _ids.Add($"@stuff/{single}", StuffModel.StuffId(single, SlotCode.Any, 0));
    }

    /// <summary>The rows of each table, or its single record.</summary>
    public JsonObject Tables { get; } = [];

    public static ContentSource Read(string folder, Faults faults)
    {
        var source = new ContentSource(faults);
        var files = SourceFiles.Read(folder, faults);
        // Files that can't be read would cause an error wherever their content is used.
        if (faults.HasAny)
            return source;
        foreach (var (file, content) in files)
            source.TakeTemplates(file, content);
        foreach (var (file, content) in files)
            source.Merge(file, content);
        foreach (var (table, content) in source.Tables)
        {
            if (content is JsonArray rows)
            {
                source.CopyLikes(table, rows);
                SortById(rows);
                source.CheckKeys(table, [.. rows.OfType<JsonObject>()]);
            }
            source.NameRows(table, content);
        }
        return source;
    }

    /// <summary>Returns the file, the table and the name of a row, for messages.</summary>
    public string Describe(string table, JsonNode? row)
    {
        var file = row is null ? "design" : _files.GetValueOrDefault(row, "design");
        var name = row is JsonObject fields ? fields[NameKey] ?? fields["Name"] ?? GetKey(fields) : null;
        return name is null ? $"{file}: {table}" : $"{file}: {table} {name}";
    }

    /// <summary>Returns the place of a node in a template, or null. Mistakes in templates are reported there, not where they are used.</summary>
    public string? DescribeInTemplate(JsonNode? node) => node is null ? null : _pathsInTemplates.GetValueOrDefault(node);

    /// <summary>
    /// Finds the id for a reference such as "@WeaponDefs/water_pistol". Everything that players can get also has a stuff id, such as
    /// "@stuff/Krobles", "@stuff/ChestDefs/small" and "@cards/CharacterDefs/nappo".
    /// </summary>
    public bool TryResolve(string reference, out int id)
    {
        if (_ids.TryGetValue(reference, out id))
            return true;
        // These two have numbers, but no rows of their own.
        foreach (var kind in (StuffTypeCode[])[StuffTypeCode.BattlePassPremium, StuffTypeCode.TreasuryBooster])
        {
            var prefix = $"@stuff/{kind}/";
            if (!reference.StartsWith(prefix, StringComparison.Ordinal) || !int.TryParse(reference[prefix.Length..], out var number))
                continue;
            id = StuffModel.StuffId(kind, SlotCode.Any, number);
            return true;
        }
        return false;
    }

    private static JsonNode? GetKey(JsonObject row) => row["Id"] ?? row["Mode"] ?? row["LocationId"] ?? row["Type"] ?? row["GoodId"];

    private static JsonObject Overlay(JsonObject below, JsonObject above)
    {
        foreach (var (name, value) in above.ToArray())
        {
            above.Remove(name);
            if (value is JsonObject inner && below[name] is JsonObject covered)
                Overlay(covered, inner);
            else
                below[name] = value;
        }
        return below;
    }

    /// <summary>Sorts rows by id. The game uses the first row of some tables, which must not depend on the names of files.</summary>
    private static void SortById(JsonArray rows)
    {
        var sorted = rows
            .OrderBy(static row => (row as JsonObject)?["Id"] is JsonValue value && value.TryGetValue(out int id) ? id : 0)
            .ToArray();
        rows.Clear();
        foreach (var row in sorted)
            rows.Add(row);
    }

    private void NameStuff<T>(StuffTypeCode code, T[] values)
        where T : struct, Enum
    {
        foreach (var value in values)
            _ids.TryAdd($"@stuff/{value}", StuffModel.StuffId(code, SlotCode.Any, Convert.ToInt32(value)));
    }

    private void TakeTemplates(string file, JsonObject content)
    {
        if (!content.Remove(TemplatesKey, out var templates))
            return;
        if (templates is not JsonObject named)
        {
            _faults.Add(file, $"{TemplatesKey} must be an object");
            return;
        }
        foreach (var (name, body) in named)
        {
            if (body is not JsonObject fields)
                _faults.Add(file, $"the template \"{name}\" must be an object");
            else if (!_templates.TryAdd(name, (fields, file)))
                _faults.Add(file, $"the template \"{name}\" is defined in {_templates[name].File}, too");
        }
    }

    private void Merge(string file, JsonObject content)
    {
        foreach (var (table, value) in content.ToArray())
        {
            content.Remove(table);
            if (value is not JsonArray rows)
            {
                var record = value is null ? null : Fill(value, $"{file}: {table}");
                if (record is null || !Tables.TryAdd(table, record))
                    _faults.Add($"{file}: {table}", "is empty or also defined in another file");
                else
                    _files[record] = file;
                continue;
            }
            if (Tables[table] is { } single and not JsonArray)
            {
                _faults.Add($"{file}: {table}", $"is a list here and a single record in {_files[single]}");
                continue;
            }
            if (Tables[table] is not JsonArray all)
                Tables[table] = all = [];
            foreach (var row in rows.ToArray())
            {
                rows.Remove(row);
                if (row is null)
                {
                    _faults.Add($"{file}: {table}", "has an empty row");
                    continue;
                }
                _templatesOfRow = 0;
                var filled = Fill(row, $"{file}: {table}");
                all.Add(filled);
                _files[filled] = file;
            }
        }
    }

    /// <summary>Replaces the names of templates in a tree by their content, without overwriting what the tree itself defines.</summary>
    private JsonNode Fill(JsonNode node, string fileAndTable)
    {
        switch (node)
        {
            case JsonArray items:
                for (var i = 0; i < items.Count; i++)
                {
                    if (items[i] is { } item && Fill(item, fileAndTable) is var filled && filled != item)
                        items[i] = filled;
                }
                return items;
            case JsonObject fields:
                var template = fields.Remove(TemplateKey, out var named) ? FindTemplate(named, fileAndTable) : null;
                foreach (var (name, value) in fields.ToArray())
                {
                    if (value is not null && Fill(value, fileAndTable) is var filled && filled != value)
                        fields[name] = filled;
                }
                return template is null ? fields : Overlay(template, fields);
            default:
                return node;
        }
    }

    /// <summary>Copies the missing fields of rows from the row that they name in <c>$like</c>.</summary>
    private void CopyLikes(string table, JsonArray rows)
    {
        foreach (var row in rows.OfType<JsonObject>())
            Copy(row, []);

        void Copy(JsonObject row, JsonObject[] copies)
        {
            if (!row.Remove(LikeKey, out var like))
                return;
            // The original can be a copy itself, but not of this row.
            copies = [.. copies, row];
            var original = rows.OfType<JsonObject>().Except(copies).FirstOrDefault(other => $"{other[NameKey] ?? other["Name"]}" == $"{like}");
            if (original is null)
            {
                _faults.Add(Describe(table, row), $"there is no row \"{like}\" to copy");
                return;
            }
            Copy(original, copies);
            foreach (var (name, value) in original)
            {
                if (name != NameKey && !row.ContainsKey(name))
                    row.Add(name, value?.DeepClone());
            }
        }
    }

    private JsonObject? FindTemplate(JsonNode? named, string fileAndTable)
    {
        var name = $"{named}";
        if (!_templates.TryGetValue(name, out var template))
        {
            _faults.Add(DescribeInTemplate(named) ?? fileAndTable, $"there is no template \"{name}\"");
            return null;
        }
        if (++_templatesOfRow > MaxTemplatesPerRow)
        {
            if (_templatesOfRow == MaxTemplatesPerRow + 1)
                _faults.Add(fileAndTable, $"uses more than {MaxTemplatesPerRow} templates");
            return null;
        }
        if (!_openTemplates.Add(name))
        {
            _faults.Add(fileAndTable, $"the template \"{name}\" uses itself");
            return null;
        }
        var body = template.Body.DeepClone().AsObject();
        RememberPaths(body, $"{template.File}: the template \"{name}\", ");
        var filled = Fill(body, fileAndTable).AsObject();
        _openTemplates.Remove(name);
        return filled;
    }

    /// <summary>Remembers the paths of all nodes of a template, before other templates and rows take them over.</summary>
    private void RememberPaths(JsonNode node, string path)
    {
        var children = node is JsonObject fields ? fields : (node as JsonArray ?? []).Select(static (item, index) => KeyValuePair.Create($"{index + 1}", item));
        foreach (var (name, child) in children)
        {
            if (child is null)
                continue;
            _pathsInTemplates.Add(child, path + name);
            RememberPaths(child, $"{path}{name}.");
        }
    }

    private void CheckKeys(string table, List<JsonObject> rows)
    {
        var taken = new Dictionary<string, string>();
        // The rows of some tables have no keys, and others have several possible ones: a quest has a type and an id.
        var isKeyed = rows.Exists(static row => GetKey(row) is not null);
        var hasIds = rows.Exists(static row => row.ContainsKey("Id"));
        foreach (var row in rows)
        {
            var rowName = Describe(table, row);
            if ((hasIds ? row["Id"] : GetKey(row)) is { } key)
            {
                if (!taken.TryAdd($"{key} {row["Slot"]}", rowName))
                    _faults.Add(rowName, $"{key} is taken by {taken[$"{key} {row["Slot"]}"]}{FindFree(rows, row["Id"])}");
            }
            else if (isKeyed)
            {
                _faults.Add(rowName, "has no id");
            }
        }
    }

    private static string FindFree(List<JsonObject> rows, JsonNode? taken)
    {
        if (!int.TryParse($"{taken}", out var id))
            return "";
        var takenIds = rows.Select(static row => $"{row["Id"]}").ToHashSet();
        while (takenIds.Contains($"{id}"))
            id++;
        return $", {id} is free for the new one";
    }

    private void NameRows(string table, JsonNode? content)
    {
        // Some tables are a single record of names and their numbers.
        foreach (var (name, value) in content as JsonObject ?? [])
        {
            if (value is JsonValue number && number.TryGetValue(out int id))
                _ids.TryAdd($"@{table}/{name}", id);
        }

        foreach (var row in content is JsonArray rows ? rows.OfType<JsonObject>() : [])
        {
            if ((row[NameKey] ?? row["Name"])?.ToString() is not { } name || row["Id"] is not JsonValue value || !value.TryGetValue(out int id))
                continue;
            if (!_ids.TryAdd($"@{table}/{name}", id))
                _faults.Add(Describe(table, row), "the name is taken by another row");
            if (!StuffTables.TryGetValue(table, out var code))
                continue;
            _ids.TryAdd($"@stuff/{table}/{name}", StuffModel.StuffId(code, SlotCode.InventorySelf, id));
            if (code is StuffTypeCode.Inventory or StuffTypeCode.Character)
                _ids.TryAdd($"@cards/{table}/{name}", StuffModel.StuffId(code, SlotCode.InventoryCard, id));
        }
    }
}
