using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Graphics;

/// <summary>Smaller copies of a picture. Software renderers take a tenth of a second to make those of one page, on the thread that draws.</summary>
internal static class Mipmaps
{
    private const uint EverySecond = 0x00FF00FF;

    /// <summary>The picture itself and each smaller copy, down to a single pixel.</summary>
    /// <param name="pixels">Multiplied by their opacity.</param>
    /// <param name="width">Pixels in a row.</param>
    /// <param name="height">Number of rows.</param>
    public static Color32[][] Make(Color32[] pixels, int width, int height)
    {
        var levels = new List<Color32[]> { pixels };
        while (width > 1 || height > 1)
        {
            pixels = Halve(pixels, width, height);
            (width, height) = Halve(width, height);
            levels.Add(pixels);
        }
        return [.. levels];
    }

    public static (int Width, int Height) Halve(int width, int height) => (Math.Max(width / 2, 1), Math.Max(height / 2, 1));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Color32[] Halve(Color32[] pixels, int width, int height)
    {
        var (newWidth, newHeight) = Halve(width, height);
        var halved = new Color32[newWidth * newHeight];
        var (right, up) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
        var source = MemoryMarshal.Cast<Color32, uint>(pixels);
        var target = MemoryMarshal.Cast<Color32, uint>(halved.AsSpan());
        for (var y = 0; y < newHeight; y++)
        {
            var lower = source.Slice(2 * y * width, width);
            var upper = source.Slice(2 * y * width + up, width);
            for (var x = 0; x < newWidth; x++)
                target[y * newWidth + x] = Mix(lower[2 * x], lower[2 * x + right], upper[2 * x], upper[2 * x + right]);
        }
        return halved;
    }

    // Two channels at a time.
    private static uint Mix(uint a, uint b, uint c, uint d)
    {
        const uint Half = 0x00020002;
        var even = (a & EverySecond) + (b & EverySecond) + (c & EverySecond) + (d & EverySecond) + Half;
        var odd = (a >> 8 & EverySecond) + (b >> 8 & EverySecond) + (c >> 8 & EverySecond) + (d >> 8 & EverySecond) + Half;
        return (even >> 2 & EverySecond) | (odd >> 2 & EverySecond) << 8;
    }
}
