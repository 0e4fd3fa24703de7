/*
 * Represents colours as four floats that drawing code can scale, multiply and blend, and reads
 * them from text. Conversions link it with the byte-sized Color32 and with Vector4, whose
 * arithmetic Lerp borrows. TryParseHtml looks for a known name first and then reads hexadecimal
 * digits; both routes build a Color32 that is converted on assignment. Nothing here clamps the
 * channels, so arithmetic may leave the range from 0 to 1.
 */
using System.Globalization;
using System.Numerics;

namespace Engine.Graphics;

/// <summary>A colour with red, green, blue and alpha, each from 0 to 1.</summary>
public struct Color(float r, float g, float b, float a = 1f) : IEquatable<Color>
{
    /// <summary>
    /// The conversion to Color32 reinterprets the struct as a vector of four floats, so these must
    /// remain its only instance fields, in this order.
    /// </summary>
    public float R = r;
    public float G = g;
    public float B = b;
    public float A = a;

    public static Color White => new(1f, 1f, 1f);

    public static Color Black => new(0f, 0f, 0f);

    public static Color Clear => default;

    public static Color Red => new(1f, 0f, 0f);

    public static Color Green => new(0f, 1f, 0f);

    public static Color Blue => new(0f, 0f, 1f);

    public static implicit operator Color(Color32 c) => new(c.R / 255f, c.G / 255f, c.B / 255f, c.A / 255f);

    public static implicit operator Vector4(Color c) => new(c.R, c.G, c.B, c.A);

    public static implicit operator Color(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color operator *(Color c, float f) => new(c.R * f, c.G * f, c.B * f, c.A * f);

    /// <summary>
    /// Goes through float.Equals, so a NaN channel equals another NaN, unlike with the == of
    /// floats.
    /// </summary>
    public static bool operator ==(Color left, Color right) => left.Equals(right);

    public static bool operator !=(Color left, Color right) => !left.Equals(right);

    public static Color Lerp(Color a, Color b, float t) => Vector4.Lerp(a, b, Math.Clamp(t, 0f, 1f));

    /// <summary>Parses "#RGB", "#RGBA", "#RRGGBB" or "#RRGGBBAA", with or without the hash, and common colour names.</summary>
    public static bool TryParseHtml(ReadOnlySpan<char> text, out Color color)
    {
        text = text.Trim();
        // A failed lookup leaves white in the result, which the caller also gets when the parsing
        // below fails.
        if (TryGetNamed(text, out color))
            return true;
        var digits = text.StartsWith('#') ? text[1..] : text;
        if (digits.Length is not (3 or 4 or 6 or 8) || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, null, out var value))
            return false;
        var isShort = digits.Length < 6;
        // Without alpha digits, an opaque alpha is appended: ABC becomes ABCF, and 123456 becomes
        // 123456FF.
        if (digits.Length is 3 or 6)
            value = isShort ? value << 4 | 0xF : value << 8 | 0xFF;
        // Each digit of the short form is doubled: F means FF.
        color = isShort
            ? new Color32(Twice(value >> 12), Twice(value >> 8), Twice(value >> 4), Twice(value))
            : new Color32((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
        return true;

        // The mask drops the digits to the left, and 17 is 0x11, so A (10) gives 170, which is
        // 0xAA.
        static byte Twice(uint digit) => (byte)((digit & 0xF) * 17);
    }

    public readonly Color WithAlpha(float alpha) => new(R, G, B, alpha);

    public readonly bool Equals(Color other) => R.Equals(other.R) && G.Equals(other.G) && B.Equals(other.B) && A.Equals(other.A);

    public override readonly bool Equals(object? obj) => obj is Color other && Equals(other);

    public override readonly int GetHashCode() => HashCode.Combine(R, G, B, A);

    public override readonly string ToString() => $"({R}, {G}, {B}, {A})";

    private static bool TryGetNamed(ReadOnlySpan<char> name, out Color color)
    {
        foreach (var (colorName, value) in Names)
        {
            if (name.Equals(colorName, StringComparison.OrdinalIgnoreCase))
            {
                color = value;
                return true;
            }
        }
        color = White;
        return false;
    }

    /// <summary>
    /// Here green is half as bright as Color.Green, which equals lime.
    /// </summary>
    private static readonly (string Name, Color32 Value)[] Names =
    [
        ("white", new(255, 255, 255)), ("black", new(0, 0, 0)), ("red", new(255, 0, 0)), ("green", new(0, 128, 0)),
        ("blue", new(0, 0, 255)), ("yellow", new(255, 255, 0)), ("orange", new(255, 165, 0)), ("purple", new(128, 0, 128)),
        ("cyan", new(0, 255, 255)), ("magenta", new(255, 0, 255)), ("grey", new(128, 128, 128)), ("silver", new(192, 192, 192)),
        ("lime", new(0, 255, 0)), ("navy", new(0, 0, 128)), ("teal", new(0, 128, 128)), ("brown", new(165, 42, 42)),
    ];
}
