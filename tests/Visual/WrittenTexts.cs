using System.Text.Json;
using System.Text.RegularExpressions;
using ContentBuilder;
using Core.Client.UI;

namespace Visual;

/// <summary>The texts as they are written, without the settings of a player.</summary>
public sealed class WrittenTexts : ILocalizer
{
    private static readonly JsonSerializerOptions Options = new() { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private readonly Dictionary<string, string> _texts = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(
        File.ReadAllText(Path.Combine(ContentCompiler.FindFolder(AppContext.BaseDirectory), "texts", "en.json")), Options)!["English"];

    public string Localize(string? key) => key is null ? "" : _texts.GetValueOrDefault(key)
        ?? Regex.Replace(key, @"\{\{(\w+)\}\}", match => _texts.GetValueOrDefault(match.Groups[1].Value, match.Value));
}
