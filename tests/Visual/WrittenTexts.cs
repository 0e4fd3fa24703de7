/*
 * Compiles the game content on first use and answers lookups for all instances from one static
 * table, keyed by language and then by text key.
 */
using System.Text.Json;
using System.Text.RegularExpressions;
using ContentBuilder;
using Core.Client.UI;
using Game.Server.Definitions;

namespace Visual;

/// <summary>The game's texts, independent of a player's settings.</summary>
public sealed class WrittenTexts : ILocalizer
{
    public const string English = "English";

    private static readonly Lazy<Dictionary<string, Dictionary<string, string>>> Texts = new(static () =>
    {
        var compiled = Path.Combine(AppContext.BaseDirectory, "content");
        ContentCompiler.CompileTo(ContentCompiler.FindFolder(AppContext.BaseDirectory), compiled);
        return JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(File.ReadAllText(Path.Combine(compiled, GameContent.TextsFile)))!;
    });

    /// <summary>The language of all instances.</summary>
    public static string Language { get; set; } = English;

    public static IEnumerable<string> Languages => Texts.Value.Keys;

    /// <summary>
    /// A whole-key match wins; otherwise names in double braces are replaced, so "{{A}} 5" becomes
    /// "Yes 5" if A is "Yes", and unknown names stay as written.
    /// </summary>
    public string Localize(string? key) => key is null ? "" : Find(key)
        ?? Regex.Replace(key, @"\{\{(\w+)\}\}", static match => Find(match.Groups[1].Value) ?? match.Value);

    /// <summary>
    /// English fills in for a missing language or key; null means English lacks the key too.
    /// </summary>
    private static string? Find(string key) =>
        Texts.Value.GetValueOrDefault(Language)?.GetValueOrDefault(key) ?? Texts.Value[English].GetValueOrDefault(key);
}
