/*
 * Packs a colour into four bytes, converting from the float form with clamping and rounding, and
 * multiplies colours channel by channel.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine.Graphics;

/// <summary>A colour with one byte per channel, in the memory layout of pixels and vertices.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Color32(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Color32 White = new(255, 255, 255);

    public static explicit operator Color32(Color c)
    {
        // NaN becomes 0.
        var channels = Vector128.Max(Unsafe.BitCast<Color, Vector128<float>>(c), Vector128<float>.Zero);
        channels = Vector128.Min(channels, Vector128<float>.One);
        // The conversion truncates, so adding a half rounds to nearest: 0.5 gives 127.5, then 128,
        // while 1 gives 255.5 and stays 255.
        var bytes = Vector128.ConvertToInt32(channels * 255f + Vector128.Create(0.5f));
        return new Color32((byte)bytes[0], (byte)bytes[1], (byte)bytes[2], (byte)bytes[3]);
    }

    public static Color32 operator *(Color32 a, Color32 b) =>
        new(Multiply(a.R, b.R), Multiply(a.G, b.G), Multiply(a.B, b.B), Multiply(a.A, b.A));

    /// <summary>
    /// Adding 127 rounds to nearest: 128 * 127 gives 64 instead of 63, and 255 leaves the other
    /// factor unchanged.
    /// </summary>
    private static byte Multiply(byte a, byte b) => (byte)((a * b + 127) / 255);
}
