using System.Runtime.InteropServices;

namespace Engine.Graphics;

/// <summary>A colour of four bytes in the order that pixels and vertices carry them.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Color32(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Color32 White = new(255, 255, 255);

    public static explicit operator Color32(Color c) => new(ToByte(c.R), ToByte(c.G), ToByte(c.B), ToByte(c.A));

    public static Color32 operator *(Color32 a, Color32 b) =>
        new(Multiply(a.R, b.R), Multiply(a.G, b.G), Multiply(a.B, b.B), Multiply(a.A, b.A));

    private static byte Multiply(byte a, byte b) => (byte)((a * b + 127) / 255);

    // NaN becomes 0.
    private static byte ToByte(float value) => value > 0f ? (byte)(Math.Min(value, 1f) * 255f + 0.5f) : (byte)0;
}
