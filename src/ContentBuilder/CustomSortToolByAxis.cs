using System.Text.Json.Nodes;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Level;

namespace ContentBuilder;

/// <summary>
/// Draws placed objects above the line through their <c>$center</c> behind everything else on their layer, and the others in front:
/// <code>
/// { "$template": "decor", "DefName": "kite", "Position": [5.6, 8], "$center": [0, 2] }
/// </code>
/// </summary>
internal static class CustomSortToolByAxis
{
    private const string CenterKey = "$center";
    private const int Behind = -9999;
    private const int InFront = 9999;

    public static void Apply(ContentSource source, Faults faults)
    {
        foreach (var level in source.Tables[nameof(DefinitionsDto.LevelDefs)] as JsonArray ?? [])
        {
            foreach (var placed in (level as JsonObject)?[nameof(LevelDef.Objects)] as JsonArray ?? [])
            {
                if (placed is not JsonObject fields || !fields.Remove(CenterKey, out var center))
                    continue;
                if (ReadHeight(center) is { } line && ReadHeight(fields[nameof(LevelDef.ObjectOnLevel.Position)]) is { } height)
                    fields[nameof(LevelDef.ObjectOnLevel.OrderInLayer)] = height > line ? Behind : InFront;
                else
                    faults.Add(source.Describe(nameof(DefinitionsDto.LevelDefs), level), $"{CenterKey} needs two numbers, and so does the Position beside it");
            }
        }
    }

    private static double? ReadHeight(JsonNode? position) =>
        position is JsonArray and [JsonValue, JsonValue y] && y.TryGetValue(out double height) ? height : null;
}
