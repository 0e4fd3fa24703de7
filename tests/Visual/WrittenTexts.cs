using System.Text.Json;
using System.Text.RegularExpressions;
using ContentBuilder;
using Core.Client.UI;
using Game.Server.Definitions;

namespace Visual;

/// <summary>The texts as they are written, without the settings of a player.</summary>
public sealed class WrittenTexts : ILocalizer
{
    private static readonly Lazy<Dictionary<string, string>> Texts = new(static () =>
    {
        var compiled = Path.Combine(AppContext.BaseDirectory, "content");
        ContentCompiler.CompileTo(ContentCompiler.FindFolder(AppContext.BaseDirectory), compiled);
        return JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(File.ReadAllText(Path.Combine(compiled, GameContent.TextsFile)))!["English"];
    });

    public string Localize(string? key) => key is null ? "" : Texts.Value.GetValueOrDefault(key)
        ?? Regex.Replace(key, @"\{\{(\w+)\}\}", static match => Texts.Value.GetValueOrDefault(match.Groups[1].Value, match.Value));
}
