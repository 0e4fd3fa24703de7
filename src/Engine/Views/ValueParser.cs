/*
 * Converts the text of an attribute to the type of the property that receives it. Parse chooses by
 * type and calls itself for nullable types and the items of arrays; Number, Numbers and ToCurve
 * also serve callers that know the type already. Numbers are read with the invariant culture, so a
 * view file means the same on every system. The FormatExceptions thrown here name no line:
 * ClipReader and ViewBuilder add it.
 */
using System.Globalization;
using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Views;

/// <summary>Reads property values as view files write them: "12,4", "#FFCC00", "Inter-Bold", "0:0 0.5:1".</summary>
internal static class ValueParser
{
    /// <summary>
    /// Canvas units in one pixel, about 1.903: "24px" becomes 45.675.
    /// </summary>
    private const float UnitsPerPixel = 2436f / 1280f;

    public static object? Parse(Type type, string text)
    {
        // Must come first, because a nullable type matches none of the tests for plain types
        // below. For int?, "none" gives null and "5" gives 5.
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return text == "none" ? null : Parse(inner, text);
        if (type == typeof(string))
            return text;
        // Spaces around the bars are dropped, and each item is read like a single value of the
        // element type.
        if (type.IsSZArray)
            return ToArray(type.GetElementType()!, text.Split('|', StringSplitOptions.TrimEntries));
        if (type == typeof(bool))
            return bool.Parse(text);
        if (type == typeof(int))
            return int.Parse(text, CultureInfo.InvariantCulture);
        if (type == typeof(float))
            return Number(text);
        if (type.IsEnum)
        {
            // Names are case-sensitive. Enum.TryParse also accepts numbers and several names
            // joined by commas.
            return Enum.TryParse(type, text, out var value)
                ? value
                : throw new FormatException($"{text} isn't one of {string.Join(", ", Enum.GetNames(type))}");
        }
        // One number counts for both axes: "12" gives (12, 12). Split returns at least one part,
        // so the default isn't reached.
        if (type == typeof(Vector2))
            return Numbers(text) is [var x, .. var rest] ? new Vector2(x, rest is [var y, ..] ? y : x) : default;
        if (type == typeof(Vector3))
        {
            // A missing third number is 0, unlike in Vector2, where a missing number repeats the
            // first.
            return Numbers(text) is [var x, var y, .. var rest]
                ? new Vector3(x, y, rest is [var z, ..] ? z : 0f)
                : throw new FormatException("Two or three numbers are needed");
        }
        if (type == typeof(Edges))
            return ToEdges(Numbers(text));
        if (type == typeof(Color))
            return ToColor(text);
        if (type == typeof(Font))
        {
            // For an unknown name, Find returns the default font.
            return Font.Find(text) is var font && font.Name.Equals(text, StringComparison.OrdinalIgnoreCase)
                ? font
                : throw new FormatException($"There is no font {text}");
        }
        if (type == typeof(Sprite))
            return text == "none" ? null : ToSprite(text);
        if (type == typeof(Material))
        {
            // Each call creates a new material, so nodes that name the same shader don't share
            // one.
            return Shader.Find(text) is var shader && shader != Shader.Missing
                ? new Material(shader)
                : throw new FormatException($"There is no shader {text}");
        }
        if (type == typeof(AnimationCurve))
            return ToCurve(text);
        if (type == typeof(Gradient))
            return new Gradient([.. Keys(text).Select(key => (key.Time, ToColor(key.Value)))]);
        // Every type that view files can write needs a branch above.
        throw new FormatException($"Values of {type.Name} can't be written in view files");
    }

    /// <summary>Reads a number in canvas units, or in pixels of a screen of 1280 × 720: "24px".</summary>
    public static float Number(string text) => text.EndsWith("px", StringComparison.Ordinal)
        ? float.Parse(text.AsSpan(0, text.Length - 2), CultureInfo.InvariantCulture) * UnitsPerPixel
        : float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>Reads several numbers. "px" at the end applies to all of them: "12,8px".</summary>
    public static float[] Numbers(string text) =>
    [
        .. text.Split(',').Select(part =>
            Number(text.EndsWith("px", StringComparison.Ordinal) && !part.EndsWith("px", StringComparison.Ordinal) ? part + "px" : part)),
    ];

    /// <summary>Reads a curve of straight lines between keys, written as "time:value" and separated by spaces or semicolons.</summary>
    public static AnimationCurve ToCurve(string text)
    {
        // Keys is evaluated lazily. The array runs it once and lets Slope look at neighbouring
        // keys by index.
        var keys = Keys(text).Select(key => (key.Time, Value: Number(key.Value))).ToArray();
        var frames = new Keyframe[keys.Length];
        // Each key gets the slope of the segment before it and of the one after it, which keeps
        // the segments straight. In "0:0 0.5:1 1:1" the middle key gets 2 and 0.
        for (var i = 0; i < keys.Length; i++)
            frames[i] = new Keyframe(keys[i].Time, keys[i].Value, Slope(i - 1), Slope(i));
        return new AnimationCurve(frames);

        // Flat before the first key and after the last one. Two keys at the same time make a step;
        // testing for that avoids a division by zero.
        float Slope(int from) => from < 0 || from + 1 >= keys.Length || keys[from + 1].Time <= keys[from].Time
            ? 0f
            : (keys[from + 1].Value - keys[from].Value) / (keys[from + 1].Time - keys[from].Time);
    }

    /// <summary>Reads an array whose items are separated by a vertical bar.</summary>
    private static Array ToArray(Type type, string[] items)
    {
        // Created with the element type, because an object[] couldn't be assigned to a property of
        // type float[].
        var array = Array.CreateInstance(type, items.Length);
        for (var i = 0; i < items.Length; i++)
            array.SetValue(Parse(type, items[i]), i);
        return array;
    }

    private static Sprite ToSprite(string name)
    {
        // Tests of logic run without pictures.
        if (SpriteLibrary.IsEmpty || SpriteLibrary.Contains(name))
            return SpriteLibrary.Find(name);
        // For a mistyped name, up to five pictures are suggested whose names contain it or are
        // contained in it.
        var similar = SpriteLibrary.Names.Where(known => known.Contains(name, StringComparison.OrdinalIgnoreCase)
            || name.Contains(known, StringComparison.OrdinalIgnoreCase)).Take(5).ToArray();
        throw new FormatException($"There is no picture {name}{(similar.Length > 0 ? $"; there is {string.Join(", ", similar)}" : "")}");
    }

    /// <summary>Reads a colour, optionally with an opacity: "white@0.5".</summary>
    private static Color ToColor(string text)
    {
        var at = text.IndexOf('@');
        if (!Color.TryParseHtml(at < 0 ? text : text.AsSpan(0, at), out var color))
            throw new FormatException($"{text} isn't a colour");
        return at < 0 ? color : color.WithAlpha(Number(text[(at + 1)..]));
    }

    /// <summary>Reads one number for all sides, two (left and right, bottom and top), or four (left, bottom, right, top).</summary>
    private static Edges ToEdges(float[] numbers) => numbers switch
    {
        [var all] => new Edges(all),
        [var x, var y] => new Edges(x, y, x, y),
        [var left, var bottom, var right, var top] => new Edges(left, bottom, right, top),
        _ => throw new FormatException("One, two or four numbers are needed"),
    };

    private static IEnumerable<(float Time, string Value)> Keys(string text)
    {
        // Repeated separators do no harm, but a value can't contain a space or semicolon itself.
        foreach (var key in text.Split([' ', ';'], StringSplitOptions.RemoveEmptyEntries))
        {
            var colon = key.IndexOf(':');
            if (colon < 0)
                throw new FormatException($"{key} isn't written as time:value");
            // Split at the first colon, so the rest of the key belongs to the value.
            yield return (Number(key[..colon]), key[(colon + 1)..]);
        }
    }
}
