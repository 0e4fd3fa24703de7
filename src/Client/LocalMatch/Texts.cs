using System.Text.Json;
using Core.Client.UI;

namespace Client.LocalMatch;

/// <summary>The texts of one language.</summary>
public sealed class Texts : ILocalizer
{
    private readonly Dictionary<string, string> _texts;

    /// <param name="path">The file with all languages.</param>
    /// <param name="language">Its name there.</param>
    public Texts(string path, string language = "English")
    {
        using var stream = File.OpenRead(path);
        _texts = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(stream)?.GetValueOrDefault(language) ?? [];
    }

    public string Localize(string? key) => key is null ? "" : _texts.GetValueOrDefault(key, key);
}
