using System.Diagnostics.CodeAnalysis;
using System.Text.RegularExpressions;
using Engine.Graphics;

namespace Visual;

/// <summary>Provides white sprites for all names that have a drawing, so that tests find wrong names without drawing anything.</summary>
internal sealed partial class DrawnNames : ISpriteSource
{
    private readonly HashSet<string> _drawings;
    private readonly List<Regex> _otherNames = [];

    /// <param name="folder">The folder with the drawings of the interface and "names.txt", which has additional names for them.</param>
    public DrawnNames(string folder)
    {
        _drawings = Directory.EnumerateFiles(folder, "*.svg", SearchOption.AllDirectories)
            .Select(static path => Path.GetFileNameWithoutExtension(path))
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
        // The sections for other atlases follow at the end. Their names only apply there.
        foreach (var line in File.ReadLines(Path.Combine(folder, "names.txt")).TakeWhile(static line => !line.StartsWith("atlas ", StringComparison.Ordinal)))
        {
            if (line.Split("//")[0].Split('=') is [var name, _])
                _otherNames.Add(new Regex($"^{Placeholder().Replace(Regex.Escape(name.Trim()), "\\w+")}$", RegexOptions.IgnoreCase));
        }
    }

    public string Name => "Drawn";

    public IEnumerable<string> SpriteNames => _drawings;

    public bool TryGet(string name, [NotNullWhen(true)] out Sprite? sprite)
    {
        sprite = _drawings.Contains(name) || _otherNames.Exists(other => other.IsMatch(name)) ? Sprite.White : null;
        return sprite is not null;
    }

    // Finds placeholders in escaped names, such as "\{perk\.id}".
    [GeneratedRegex(@"\\\{[^}]*\}")]
    private static partial Regex Placeholder();
}
