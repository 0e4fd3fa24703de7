/*
 * Packs random rectangles into a square and records an owner for each pixel, which exposes
 * overlaps and measures the filled share. The fixed seed keeps the sizes the same.
 */
using Engine.Graphics;

namespace Engine.Tests.Graphics;

public class RectPackerTests
{
    [Fact]
    public void RectanglesFitWithoutOverlapAndWithLittleWaste()
    {
        const int Size = 256;
        var random = new Random(3);
        var packer = new RectPacker(Size, Size);
        var owners = new int[Size * Size];
        var used = 0;
        for (var owner = 1; owner < 500; owner++)
        {
            var (width, height) = (random.Next(5, 30), random.Next(5, 30));
            // Refusals are expected, as the loop offers roughly twice the available area.
            if (!packer.TryAdd(width, height, out var x, out var y))
                continue;
            for (var i = 0; i < width * height; i++)
            {
                // Owners start at 1, so 0 means a free pixel.
                ref var pixelOwner = ref owners[(y + i / width) * Size + x + i % width];
                Assert.Equal(0, pixelOwner);
                pixelOwner = owner;
            }
            used += width * height;
        }
        Assert.InRange(used, Size * Size * 0.8, Size * Size);
        Assert.False(packer.TryAdd(Size + 1, 1, out _, out _));
    }
}
