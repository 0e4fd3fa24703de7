using System.Globalization;
using Engine.Input;

namespace Engine.Graphics;

/// <summary>
/// Appends text with tags to a layout. <c>&lt;size=40&gt;</c>, <c>&lt;size=120%&gt;</c>, <c>&lt;color=#FFCC00&gt;</c> and
/// <c>&lt;voffset=-.2em&gt;</c> apply up to their end tag. <c>&lt;br&gt;</c> breaks the line, <c>&lt;sprite="Sheet" name="Icon"&gt;</c> inserts a
/// sprite, and <c>&lt;icon=kroble&gt;</c> one that is larger than the letters. <c>&lt;key=W&gt;</c> inserts the label of that key on the player's
/// keyboard. <c>&lt;plural=5|card|cards&gt;</c> selects the word for a number: the first of two is for 1; three are for 1 and 21, for 2 to 4, and
/// for 5, as in Slavic languages. Unknown tags are shown as text.
/// </summary>
public static class TextMarkup
{
    /// <summary>The size of icons relative to letters. Icons need more room to be recognizable.</summary>
    private const float IconSize = 1.4f;

    /// <summary>Appends a text and applies its tags.</summary>
    public static void Append(TextLayout layout, ReadOnlySpan<char> text, in TextStyle style)
    {
        var state = new State { Style = style, Base = style };
        while (!text.IsEmpty)
        {
            var open = text.IndexOf('<');
            if (open < 0)
                break;
            var length = text[open..].IndexOf('>');
            if (length < 0)
                break;
            var tag = text.Slice(open + 1, length - 1);
            var before = state;
            if (!state.Apply(tag, out var inserted))
            {
                // This isn't a tag, but one may begin right after the bracket.
                layout.Append(text[..(open + 1)], before.Style);
                text = text[(open + 1)..];
                continue;
            }
            if (open > 0)
                layout.Append(text[..open], before.Style);
            if (inserted is Sprite sprite)
                layout.Append(sprite, tag.StartsWith("icon") ? state.Style with { Size = state.Style.Size * IconSize } : state.Style);
            else if (inserted is string line)
                layout.Append(line, state.Style);
            text = text[(open + length + 1)..];
        }
        layout.Append(text, state.Style);
    }

    /// <param name="value">A formatted number and the words for it.</param>
    private static string ChoosePlural(ReadOnlySpan<char> value)
    {
        var parts = value.ToString().Split('|');
        var count = 0;
        foreach (var digit in parts[0].Where(char.IsAsciiDigit))
            count = (count * 10 + digit - '0') % 1_000_000;
        var form = parts.Length switch
        {
            <= 2 => 0,
            3 => count == 1 ? 0 : 1,
            _ when count % 100 is >= 11 and <= 14 => 2,
            _ => (count % 10) switch { 1 => 0, >= 2 and <= 4 => 1, _ => 2 },
        };
        return parts[form + 1];
    }

    private static Sprite FindSprite(ReadOnlySpan<char> tag) => FindIcon(Quoted(tag, "name="), Quoted(tag, "sprite="));

    private static Sprite FindIcon(string name, string sheet)
    {
        if (SpriteLibrary.TryFind(name, out var icon))
            return icon;
        GraphicsLog.ErrorOnce($"Text icon {name} of {sheet} wasn't found.");
        return Sprite.Missing;
    }

    private static string Quoted(ReadOnlySpan<char> tag, string key)
    {
        var start = tag.IndexOf(key, StringComparison.OrdinalIgnoreCase);
        if (start < 0)
            return "";
        var value = tag[(start + key.Length)..].TrimStart();
        if (!value.StartsWith('"'))
            return "";
        value = value[1..];
        var end = value.IndexOf('"');
        return end < 0 ? "" : value[..end].ToString();
    }

    private struct State
    {
        public TextStyle Style;
        public TextStyle Base;

        public bool Apply(ReadOnlySpan<char> tag, out object? inserted)
        {
            inserted = null;
            var equals = tag.IndexOf('=');
            var name = equals < 0 ? tag : tag[..equals];
            var value = equals < 0 ? default : tag[(equals + 1)..];
            switch (name)
            {
                case "br":
                    inserted = "\n";
                    return true;
                case "sprite":
                    inserted = FindSprite(tag);
                    return true;
                case "icon" when !value.IsEmpty:
                    inserted = FindIcon(value.ToString(), "the interface");
                    return true;
                case "key" when KeyNames.TryFind(value, out var key):
                    inserted = KeyNames.Of(key);
                    return true;
                case "plural" when value.Contains('|'):
                    inserted = ChoosePlural(value);
                    return true;
                case "/size":
                    Style = Style with { Size = Base.Size };
                    return true;
                case "/color":
                    Style = Style with { Color = Base.Color };
                    return true;
                case "/voffset":
                    Style = Style with { Rise = Base.Rise };
                    return true;
                case "size" when value.EndsWith('%') && TryRead(value[..^1], out var percent):
                    Style = Style with { Size = Base.Size * percent / 100f };
                    return true;
                case "size" when TryRead(value, out var size):
                    Style = Style with { Size = size };
                    return true;
                case "color" when Color.TryParseHtml(value, out var color):
                    Style = Style with { Color = (Color32)color with { A = (byte)(color.A * Base.Color.A) } };
                    return true;
                case "voffset" when value.EndsWith("em") && TryRead(value[..^2], out var ems):
                    Style = Style with { Rise = Base.Rise + ems * Style.Size };
                    return true;
                case "voffset" when TryRead(value, out var rise):
                    Style = Style with { Rise = Base.Rise + rise };
                    return true;
                default:
                    return false;
            }
        }

        private static bool TryRead(ReadOnlySpan<char> text, out float value) =>
            float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value) && float.IsFinite(value);
    }
}
