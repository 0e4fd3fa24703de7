using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Core.Client.UI;
using Engine.Input;

namespace ContentBuilder;

/// <summary>The texts for players by language and key.</summary>
internal sealed partial class TextTable
{
    /// <summary>The language that replaces missing translations.</summary>
    private const string MainLanguage = "English";

    private static readonly JsonSerializerOptions Format = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private static readonly string[] Languages = Enum.GetNames<SystemLanguage>();

    private readonly SortedDictionary<string, SortedDictionary<string, string>> _languages = new(StringComparer.Ordinal);

    public static TextTable Read(string folder, Faults faults)
    {
        var table = new TextTable();
        foreach (var (file, languages) in SourceFiles.Read(folder, faults))
        {
            foreach (var (language, content) in languages)
            {
                // The game would never request an unknown language.
                faults.Require(Languages.Contains(language), $"texts/{file}: {language}", $"is not one of {string.Join(", ", Languages)}");
                if (content is JsonObject texts)
                    table.Add($"texts/{file}: {language}", language, texts, faults);
                else
                    faults.Add($"texts/{file}: {language}", "an object is expected");
            }
        }
        return table;
    }

    /// <summary>Checks that translations have the same placeholders and tags as the English texts, and that all tags are valid.</summary>
    public void Compare(Faults faults)
    {
        var main = _languages.GetValueOrDefault(MainLanguage) ?? [];
        foreach (var (language, texts) in _languages)
        {
            var forms = 0;
            foreach (var (key, text) in texts)
            {
                var languageAndKey = $"texts: {language}, {key}";
                if (!main.TryGetValue(key, out var original))
                {
                    faults.Add(languageAndKey, $"there is no such text in {MainLanguage}");
                    continue;
                }
                // Translators sometimes leave a text empty, and players would see nothing.
                if (string.IsNullOrWhiteSpace(text) && original.Length > 0)
                {
                    faults.Add(languageAndKey, $"is empty; missing texts are shown in {MainLanguage}");
                    continue;
                }
                faults.Require(
                    Find(Argument(), text).Distinct().SequenceEqual(Find(Argument(), original).Distinct()),
                    languageAndKey,
                    $"has other numbers in braces than in {MainLanguage}");
                faults.Require(
                    Find(Mark(), text).SequenceEqual(Find(Mark(), original)),
                    languageAndKey,
                    $"has other tags or line breaks than in {MainLanguage}");
                faults.Require(!Unclosed().IsMatch(text), languageAndKey, "has a tag without its >");
                foreach (var name in Key().Matches(text).Select(static key => key.Groups[1].Value))
                    faults.Require(KeyNames.TryFind(name, out _), languageAndKey, $"there is no key {name}");
                foreach (var plural in Plural().Matches(text).Select(static plural => plural.Groups[1].Value.Split('|')))
                {
                    // The first part is the number.
                    var isSound = plural is [['{', _, '}'], _, _] or [['{', _, '}'], _, _, _] && (forms == 0 || forms == plural.Length);
                    faults.Require(isSound, languageAndKey, "a plural needs a number in braces and two or three words, as many as all others of its language");
                    forms = plural.Length;
                }
            }
        }
    }

    /// <summary>Returns the missing translations, which players see in English.</summary>
    public IEnumerable<string> FindMissing() =>
        from language in _languages
        where language.Key != MainLanguage
        from key in _languages[MainLanguage].Keys
        where !language.Value.ContainsKey(key)
        select $"{language.Key}: {key}";

    public bool Contains(string key) => _languages.TryGetValue(MainLanguage, out var texts) && texts.ContainsKey(key);

    /// <summary>Returns the English text, or an empty string.</summary>
    public string Find(string key) => _languages.GetValueOrDefault(MainLanguage)?.GetValueOrDefault(key) ?? "";

    /// <summary>Copies a text to another key, unless that has one of its own.</summary>
    public void Share(string key, string other)
    {
        // Where a translation of its own text is missing, players see that text in English, not the translation of another one.
        if (Contains(other))
            return;
        foreach (var texts in _languages.Values)
        {
            if (texts.TryGetValue(key, out var text))
                texts.TryAdd(other, text);
        }
    }

    /// <summary>Saves the texts in the format that clients load.</summary>
    public void Save(string path) => File.WriteAllText(path, JsonSerializer.Serialize(_languages, Format));

    private static int? CountArguments(string text)
    {
        try
        {
            return CompositeFormat.Parse(text).MinimumArgumentCount;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    private void Add(string file, string language, JsonObject texts, Faults faults)
    {
        if (!_languages.TryGetValue(language, out var all))
            _languages.Add(language, all = new(StringComparer.Ordinal));
        foreach (var (key, node) in texts)
        {
            if (node is not JsonValue value || !value.TryGetValue(out string? text))
                faults.Add($"{file}, {key}", "a text is expected");
            else if (CountArguments(text) is null)
                faults.Add($"{file}, {key}", "has a brace that does not belong to a number such as {0}");
            else if (!all.TryAdd(key, SpaceAtPunctuation().Replace(text, "\u00A0")))
                faults.Add($"{file}, {key}", "is also defined in another file");
        }
    }

    private static IEnumerable<string> Find(Regex pattern, string text) =>
        pattern.Matches(text).Select(static match => match.Value).Order(StringComparer.Ordinal);

    /// <summary>Spaces next to punctuation that must not be separated by a line break, as in French.</summary>
    [GeneratedRegex(@" (?=[!?:;%»…]|\.\.\.)|(?<=«) ")]
    private static partial Regex SpaceAtPunctuation();

    [GeneratedRegex(@"\{\d+")]
    private static partial Regex Argument();

    [GeneratedRegex(@"<(?!plural=)[^<>]+>|\n")]
    private static partial Regex Mark();

    [GeneratedRegex("</?[a-z][^>]*(<|$)")]
    private static partial Regex Unclosed();

    [GeneratedRegex("<key=([^>]*)>")]
    private static partial Regex Key();

    [GeneratedRegex("<plural=([^>]*)>")]
    private static partial Regex Plural();
}
