using System.Text.RegularExpressions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;

namespace ContentBuilder.Pictures;

/// <summary>
/// Reads the names that the game uses for drawings of the interface:
/// <code>
/// Icons-dead_by_fire = flame                              // in every atlas
/// Perks-icon_perk_{perk.id} = perk_{perk.name}            // once for every perk that has no line of its own above
///
/// atlas atlases_specifics_characters                      // the following names only apply there
/// {character.id} = face_{character.name}
/// </code>
/// </summary>
internal sealed partial class NameTable
{
    private const string AtlasWord = "atlas ";
    private readonly Dictionary<string, Dictionary<string, string>> _atlases = [];

    private NameTable() => _atlases.Add("", new(StringComparer.OrdinalIgnoreCase));

    /// <summary>The atlases that have names of their own.</summary>
    public IEnumerable<string> Atlases => _atlases.Keys.Where(static atlas => atlas.Length > 0);

    /// <param name="rows">The result of <see cref="GetRows"/>.</param>
    public static NameTable Read(string path, IReadOnlyDictionary<string, (string Id, string Name)[]> rows)
    {
        var table = new NameTable();
        var faults = new Faults();
        var names = table._atlases[""];
        var number = 0;
        foreach (var line in File.ReadLines(path))
        {
            number++;
            var text = line.Split("//")[0].Trim();
            var fileAndLine = $"{Path.GetFileName(path)}, line {number}";
            if (text.StartsWith(AtlasWord, StringComparison.Ordinal))
            {
                var atlas = text[AtlasWord.Length..].Trim();
                if (!table._atlases.TryGetValue(atlas, out names!))
                    table._atlases.Add(atlas, names = new(StringComparer.OrdinalIgnoreCase));
            }
            else if (text.Split('=', StringSplitOptions.TrimEntries) is [{ Length: > 0 } name, { Length: > 0 } drawing])
            {
                foreach (var (other, shown) in Expand(name, drawing, rows, fileAndLine, faults))
                {
                    if (Field().Match(other + shown) is { Success: true } unknown)
                        faults.Add(fileAndLine, $"{unknown.Value} is neither the id nor the name of what the line is for");
                    else
                        faults.Require(names.TryAdd(other, shown) || other != name, fileAndLine, $"\"{other}\" has a drawing already");
                }
            }
            else
            {
                faults.Require(text.Length == 0, fileAndLine, "lines are written as: NAME = DRAWING");
            }
        }
        faults.ThrowIfAny();
        return table;
    }

    /// <summary>Returns the ids and names that replace fields such as {perk.id}, by kind.</summary>
    public static Dictionary<string, (string Id, string Name)[]> GetRows(DefinitionsDto design)
    {
        var characters = design.CharacterDefs.ToDictionary(static character => character.Id, static character => character.Name);
        return new()
        {
            ["character"] = [.. design.CharacterDefs.Select(static character => ($"{character.Id}", character.Name))],
            // The game adds 100 to the id for a picture of the whole character.
            ["figure"] = [.. design.CharacterDefs.Select(static character => ($"{character.Id + 100}", character.Name))],
            ["skin"] = [.. design.CharacterSkinDefs.Select(skin => ($"{skin.Id}", GetName(skin)))],
            ["pedestal"] = [.. design.PedestalDefs.Select(static pedestal => ($"{pedestal.Id % 1000}", pedestal.Name))],
            ["grave"] = [.. design.GraveDefs.Select(static grave => ($"{grave.Id % 1000}", grave.Name))],
            ["portrait"] = [.. design.CharacterSkinDefs.SelectMany(GetPortraits)],
            ["weapon"] = [.. design.WeaponDefs.Select(static weapon => ($"{weapon.Id}", weapon.Name))],
            ["perk"] = [.. design.PerkDefs.Select(static perk => ($"{perk.Id}", perk.Name))],
            ["season"] = [.. design.BattlePassDef.Seasons.Select(static season => ($"{season.Id}", $"{season.Id}"))],
        };

        string GetName(CharacterSkinDef skin) => skin.Name == "default" ? characters[skin.CharacterId] : $"{characters[skin.CharacterId]}_{skin.Name}";

        // The second of the four digits of a skin's id counts the skins of its character. The first skin can also be requested without it.
        IEnumerable<(string Id, string Name)> GetPortraits(CharacterSkinDef skin)
        {
            var (character, skinNumber) = ((skin.Id / 1000 * 1000) + (skin.Id % 100), skin.Id % 1000 / 100);
            if (skinNumber == 1)
                yield return ($"{character}", GetName(skin));
            yield return ($"{character}skin{skinNumber}", GetName(skin));
        }
    }

    /// <summary>Returns the names of an atlas, including those that apply to all atlases.</summary>
    public IEnumerable<KeyValuePair<string, string>> GetNames(string atlas) => _atlases.TryGetValue(atlas, out var names) && atlas.Length > 0
        ? names.Concat(_atlases[""].Where(pair => !names.ContainsKey(pair.Key)))
        : _atlases[""];

    /// <summary>Whether a name is defined for this atlas itself, not for all atlases.</summary>
    public bool IsOwn(string atlas, string name) => _atlases[atlas].ContainsKey(name);

    private static IEnumerable<(string Name, string Drawing)> Expand(
        string name, string drawing, IReadOnlyDictionary<string, (string Id, string Name)[]> rows, string fileAndLine, Faults faults)
    {
        var field = Field().Match(name);
        if (!field.Success)
            return [(name, drawing)];
        var kind = field.Groups[1].Value;
        if (rows.TryGetValue(kind, out var all))
            return all.Select(row => (Fill(name, row), Fill(drawing, row)));
        faults.Add(fileAndLine, $"\"{kind}\" is not one of {string.Join(", ", rows.Keys)}");
        return [];

        string Fill(string text, (string Id, string Name) row) => text
            .Replace($"{{{kind}.id}}", row.Id, StringComparison.Ordinal)
            .Replace($"{{{kind}.name}}", row.Name, StringComparison.Ordinal);
    }

    [GeneratedRegex(@"\{(\w+)\.\w+\}")]
    private static partial Regex Field();
}
