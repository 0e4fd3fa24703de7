using System.Numerics;

namespace Engine.Graphics;

/// <summary>A texture with the distance fields of many glyphs, which are added on first use.</summary>
internal sealed class GlyphPage() : Texture(Size, Size)
{
    public const int Size = 1024;

    /// <summary>The maximum distance from an outline that the fields store, in texels.</summary>
    public const int Spread = 8;

    private static readonly List<GlyphPage> Pages = [];

    private readonly byte[] _texels = new byte[Size * Size];
    private readonly RectPacker _packer = new(Size, Size);
    private int _firstChangedRow = Size;
    private int _lastChangedRow = -1;

    internal override bool HasMipmaps => false;

    private protected override bool IsUploadPending => _lastChangedRow >= 0;

    /// <summary>Adds a distance field, bottom row first, and returns its place.</summary>
    public static (GlyphPage Page, Vector4 Uv) Add(ReadOnlySpan<byte> field, int width, int height)
    {
        // A gap of one texel keeps neighbours from showing through when the texture is filtered.
        if (Pages.Count == 0 || !Pages[^1]._packer.TryAdd(width + 1, height + 1, out var x, out var y))
        {
            Pages.Add(new GlyphPage { Name = $"Glyphs {Pages.Count + 1}" });
            if (!Pages[^1]._packer.TryAdd(width + 1, height + 1, out x, out y))
                throw new ArgumentException($"A glyph of {width} x {height} texels doesn't fit a page.");
        }

        var page = Pages[^1];
        for (var row = 0; row < height; row++)
            field.Slice(row * width, width).CopyTo(page._texels.AsSpan((y + row) * Size + x));
        page._firstChangedRow = Math.Min(page._firstChangedRow, y);
        page._lastChangedRow = Math.Max(page._lastChangedRow, y + height - 1);
        return (page, new Vector4(x, y, x + width, y + height) / Size);
    }

    private protected override unsafe void Upload(bool isNew)
    {
        Gl.PixelStorei(Gl.UnpackAlignment, 1);
        fixed (byte* texels = _texels)
        {
            if (isNew)
            {
                Gl.TexImage2D(Gl.Texture2D, 0, Gl.R8, Size, Size, 0, Gl.Red, Gl.UnsignedByte, texels);
            }
            else
            {
                var rows = _lastChangedRow - _firstChangedRow + 1;
                Gl.TexSubImage2D(
                    Gl.Texture2D, 0, 0, _firstChangedRow, Size, rows, Gl.Red, Gl.UnsignedByte, texels + _firstChangedRow * Size);
            }
        }
        (_firstChangedRow, _lastChangedRow) = (Size, -1);
    }
}
