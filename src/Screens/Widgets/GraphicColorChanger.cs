/*
 * Colors a graphic by name, from a list that is written as text. Setting CurrentColorName parses
 * NamedColors into a dictionary if none is cached, then looks the name up and colors the target.
 */
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Game.Client.Widgets;

/// <summary>Sets a graphic to one of several named colors.</summary>
/// <example><code>
/// text Name …
///   + GraphicColorChanger TargetGraphic=Name NamedColors="Normal:#FFFFFF Die:#A39ABD"
/// </code></example>
public sealed class GraphicColorChanger : TankoBase
{
    private Dictionary<string, Color>? _colorsByName;
    private string _currentColorName = "";

    public Graphic? TargetGraphic { get; set; }

    /// <summary>Names with their colors, separated by spaces.</summary>
    public string NamedColors
    {
        get;
        set
        {
            field = value;
            // Only drops the cache. The graphic keeps its color until another name is set.
            _colorsByName = null;
        }
    } = "";

    /// <summary>The color to show. Unknown names change nothing.</summary>
    [Authored(false)]
    public string CurrentColorName
    {
        get => _currentColorName;
        set
        {
            // The length check lets an empty name through, since that is also the initial state.
            // Repeating the current name, in any casing, does nothing, even if the colors or the
            // target have changed since.
            if (_currentColorName.Length > 0 && _currentColorName.Equals(value, StringComparison.OrdinalIgnoreCase))
                return;
            _currentColorName = value ?? "";
            // Parsing waits until a name is set, so a malformed entry throws here and not when
            // NamedColors is assigned.
            _colorsByName ??= Read(NamedColors);
            if (TargetGraphic is not null && _colorsByName.TryGetValue(_currentColorName, out var color))
                TargetGraphic.Color = color;
        }
    }

    /// <summary>
    /// A name that occurs twice makes ToDictionary throw.
    /// </summary>
    private static Dictionary<string, Color> Read(string colors) => colors
        .Split(' ', StringSplitOptions.RemoveEmptyEntries)
        .Select(static entry => entry.Split(':'))
        .ToDictionary(
            static entry => entry[0],
            static entry => entry.Length == 2 && Color.TryParseHtml(entry[1], out var color)
                ? color
                : throw new FormatException($"{string.Join(':', entry)} is not a name with a color, such as Normal:#FFFFFF"));
}
