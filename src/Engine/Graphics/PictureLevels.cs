using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Graphics;

/// <summary>
/// The pixels of a texture and its mipmaps, until they are uploaded. They are in native memory, because the managed heap would keep the space
/// long after the upload: over 300 MB for the atlases of the interface.
/// </summary>
internal sealed unsafe class PictureLevels : IDisposable
{
    private const uint EvenBytes = 0x00FF00FF;

    private Color32* _pixels;

    /// <param name="hasSmaller">Whether to make room for mipmaps.</param>
    public PictureLevels(int width, int height, bool hasSmaller)
    {
        (Width, Height) = (width, height);
        Count = hasSmaller ? BitOperations.Log2((uint)Math.Max(width, height)) + 1 : 1;
        _pixels = (Color32*)NativeMemory.Alloc((nuint)Find(Count).Start, (nuint)sizeof(Color32));
    }

    ~PictureLevels() => Free();

    public int Width { get; }

    public int Height { get; }

    public int Count { get; }

    /// <summary>The pixels of a level, bottom row first, premultiplied by alpha.</summary>
    public Span<Color32> this[int level]
    {
        get
        {
            ObjectDisposedException.ThrowIf(_pixels is null, this);
            var (start, width, height) = Find(level);
            return new Span<Color32>(_pixels + start, width * height);
        }
    }

    public static (int Width, int Height) Halve(int width, int height) => (Math.Max(width / 2, 1), Math.Max(height / 2, 1));

    /// <summary>Creates the mipmaps from level 0, on any thread. A software renderer would block the drawing thread for 0.1 s per page.</summary>
    public PictureLevels MakeSmaller()
    {
        var (width, height) = (Width, Height);
        for (var level = 1; level < Count; level++)
        {
            Halve(this[level - 1], this[level], width, height);
            (width, height) = Halve(width, height);
        }
        return this;
    }

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        NativeMemory.Free(_pixels);
        _pixels = null;
    }

    private (long Start, int Width, int Height) Find(int level)
    {
        var start = 0L;
        var (width, height) = (Width, Height);
        for (; level > 0; level--)
        {
            start += (long)width * height;
            (width, height) = Halve(width, height);
        }
        return (start, width, height);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Halve(ReadOnlySpan<Color32> pixels, Span<Color32> halved, int width, int height)
    {
        var (newWidth, newHeight) = Halve(width, height);
        var (right, up) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
        var source = MemoryMarshal.Cast<Color32, uint>(pixels);
        var target = MemoryMarshal.Cast<Color32, uint>(halved);
        for (var y = 0; y < newHeight; y++)
        {
            var lower = source.Slice(2 * y * width, width);
            var upper = source.Slice(2 * y * width + up, width);
            for (var x = 0; x < newWidth; x++)
                target[y * newWidth + x] = Mix(lower[2 * x], lower[2 * x + right], upper[2 * x], upper[2 * x + right]);
        }
    }

    // Averages four colours, two channels at a time.
    private static uint Mix(uint a, uint b, uint c, uint d)
    {
        const uint Half = 0x00020002;
        var even = (a & EvenBytes) + (b & EvenBytes) + (c & EvenBytes) + (d & EvenBytes) + Half;
        var odd = (a >> 8 & EvenBytes) + (b >> 8 & EvenBytes) + (c >> 8 & EvenBytes) + (d >> 8 & EvenBytes) + Half;
        return (even >> 2 & EvenBytes) | (odd >> 2 & EvenBytes) << 8;
    }
}
