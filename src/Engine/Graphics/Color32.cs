using System.Runtime.InteropServices;

namespace Engine.Graphics;

/// <summary>A colour of four bytes in the order that pixels and vertices carry them.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Color32(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Color32 White = new(255, 255, 255);

    public static explicit operator Color32(Color c) => new(ToByte(c.r), ToByte(c.g), ToByte(c.b), ToByte(c.a));

    // NaN becomes 0.
    private static byte ToByte(float value) => value > 0f ? (byte)(Math.Min(value, 1f) * 255f + 0.5f) : (byte)0;
}
