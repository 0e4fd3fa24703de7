/*
 * Holds an RGBA colour with float channels, together with named colours and arithmetic for mixing
 * them. The operators work on each channel, alpha included, and don't clamp, so white + white has
 * 2 in all four.
 */
namespace Game.Client.Fight.DebugDrawing;

/// <summary>A colour for debug drawings.</summary>
public readonly record struct Color(float r, float g, float b, float a)
{
    public static readonly Color red = new(1f, 0f, 0f, 1f);
    public static readonly Color green = new(0f, 1f, 0f, 1f);
    public static readonly Color blue = new(0f, 0f, 1f, 1f);
    public static readonly Color white = new(1f, 1f, 1f, 1f);
    public static readonly Color black = new(0f, 0f, 0f, 1f);
    public static readonly Color yellow = new(1f, 235f / 255f, 4f / 255f, 1f);
    public static readonly Color orange = new(1f, 0.5f, 0f, 1f);
    public static readonly Color cyan = new(0f, 1f, 1f, 1f);
    public static readonly Color magenta = new(1f, 0f, 1f, 1f);
    public static readonly Color gray = new(0.5f, 0.5f, 0.5f, 1f);
    /// <summary>
    /// Must stay below gray: static fields are initialised in textual order, and a copy taken
    /// earlier would be all zeros.
    /// </summary>
    public static readonly Color grey = gray;
    public static readonly Color clear;

    /// <summary>
    /// The weights add up to 1, so white gives 1 and black 0. Alpha is ignored.
    /// </summary>
    public float grayscale => 0.299f * r + 0.587f * g + 0.114f * b;

    public static Color operator +(Color left, Color right) => new(left.r + right.r, left.g + right.g, left.b + right.b, left.a + right.a);

    public static Color operator -(Color left, Color right) => new(left.r - right.r, left.g - right.g, left.b - right.b, left.a - right.a);

    public static Color operator *(Color left, Color right) => new(left.r * right.r, left.g * right.g, left.b * right.b, left.a * right.a);

    public static Color operator *(Color color, float factor) => new(color.r * factor, color.g * factor, color.b * factor, color.a * factor);

    public static Color operator *(float factor, Color color) => color * factor;

    public static Color operator /(Color color, float divisor) => new(color.r / divisor, color.g / divisor, color.b / divisor, color.a / divisor);

    /// <summary>
    /// The share is limited to 0 to 1, so the result stays between both colours. Halfway from
    /// orange to red, green is 0.5 + (0 - 0.5) * 0.5 = 0.25.
    /// </summary>
    public static Color Lerp(Color from, Color to, float share) => from + (to - from) * Mathf.Clamp(share, 0f, 1f);

    public override int GetHashCode() =>
        unchecked((((((r.GetHashCode() * 397) ^ g.GetHashCode()) * 397) ^ b.GetHashCode()) * 397) ^ a.GetHashCode());

    public override string ToString() => $"{r};{g};{b};{a}";
}
