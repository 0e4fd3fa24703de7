using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using ContentBuilder.Assets;
using SkiaSharp;
using Svg.Skia;

namespace ContentBuilder.Figures;

/// <summary>A picture that is cropped to its visible pixels, with a border of one empty pixel, so that edges stay smooth when they rotate.</summary>
/// <param name="Width">In pixels.</param>
/// <param name="Height">In pixels.</param>
/// <param name="Pixels">Premultiplied RGBA, bottom row first.</param>
/// <param name="Min">The lower left corner in units of the drawing, y up.</param>
internal sealed record PieceRaster(int Width, int Height, uint[] Pixels, Vector2 Min)
{
    private const int HeaderSize = 16;

    /// <inheritdoc cref="Draw(string, string, Vector4, float)"/>
    /// <param name="cache">The cache for results, so that only changed parts are drawn again, or null.</param>
    public static PieceRaster? Draw(BuildCache? cache, string definitions, string content, Vector4 box, float scale)
    {
        if (cache is null)
            return Draw(definitions, content, box, scale);
        var recipe = string.Create(CultureInfo.InvariantCulture, $"piece {box} {scale}");
        return Read(cache.GetOrCreate(recipe, Encoding.UTF8.GetBytes($"{definitions}\n{content}"), () => Write(Draw(definitions, content, box, scale))));
    }

    /// <param name="definitions">Shared SVG definitions, such as gradients.</param>
    /// <param name="content">The SVG elements to draw.</param>
    /// <param name="box">The viewBox: left, top, width and height, y down.</param>
    /// <param name="scale">Pixels per unit of the drawing.</param>
    /// <returns>The picture, or null if nothing is visible.</returns>
    private static PieceRaster? Draw(string definitions, string content, Vector4 box, float scale)
    {
        // Parts that rest outside of the viewBox may move into it.
        var margin = MathF.Ceiling(0.5f * Math.Max(box.Z, box.W));
        var (left, top) = (MathF.Floor(box.X - margin), MathF.Floor(box.Y - margin));
        var (width, height) = ((int)((box.Z + 2f * margin) * scale), (int)((box.W + 2f * margin) * scale));
        using var svg = new SKSvg();
        svg.FromSvg(string.Create(
            CultureInfo.InvariantCulture,
            $"<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\">{definitions}{content}</svg>"));
        if (svg.Picture is null)
            return null;
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            canvas.Scale(scale);
            canvas.Translate(-left, -top);
            canvas.DrawPicture(svg.Picture);
        }
        var pixels = MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        return Cut(pixels, width, height) is var (x, y, w, h) && w > 0
            ? new PieceRaster(w, h, Copy(pixels, width, height, x, y, w, h), new Vector2(x / scale + left, -((y + h) / scale + top)))
            : null;
    }

    private static byte[] Write(PieceRaster? raster)
    {
        if (raster is null)
            return [];
        var bytes = new byte[HeaderSize + raster.Pixels.Length * sizeof(uint)];
        MemoryMarshal.Write(bytes, new Header(raster.Width, raster.Height, raster.Min));
        MemoryMarshal.AsBytes(raster.Pixels.AsSpan()).CopyTo(bytes.AsSpan(HeaderSize));
        return bytes;
    }

    private static PieceRaster? Read(ReadOnlySpan<byte> bytes)
    {
        if (bytes.IsEmpty)
            return null;
        var (width, height, min) = MemoryMarshal.Read<Header>(bytes);
        return new PieceRaster(width, height, MemoryMarshal.Cast<byte, uint>(bytes[HeaderSize..]).ToArray(), min);
    }

    private static (int X, int Y, int Width, int Height) Cut(ReadOnlySpan<uint> pixels, int width, int height)
    {
        int x0 = width, x1 = -1, y0 = height, y1 = -1;
        for (var y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * width, width);
            var first = row.IndexOfAnyExcept(0u);
            if (first < 0)
                continue;
            (x0, x1) = (Math.Min(x0, first), Math.Max(x1, row.LastIndexOfAnyExcept(0u)));
            (y0, y1) = (Math.Min(y0, y), y);
        }
        return x1 < 0 ? default : (x0 - 1, y0 - 1, x1 - x0 + 3, y1 - y0 + 3);
    }

    private static uint[] Copy(ReadOnlySpan<uint> pixels, int width, int height, int x, int y, int w, int h)
    {
        var result = new uint[w * h];
        var (from, to) = (Math.Max(x, 0), Math.Min(x + w, width));
        for (var row = Math.Max(y, 0); row < Math.Min(y + h, height); row++)
            pixels[(row * width + from)..(row * width + to)].CopyTo(result.AsSpan((y + h - 1 - row) * w + from - x));
        return result;
    }

    private readonly record struct Header(int Width, int Height, Vector2 Min);
}
