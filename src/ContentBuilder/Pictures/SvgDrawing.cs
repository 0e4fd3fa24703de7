using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using System.Xml;
using System.Xml.Linq;
using ContentBuilder.Assets;
using ContentBuilder.Figures;
using Engine.Assets;
using Engine.Graphics;
using SkiaSharp;
using Svg.Skia;

namespace ContentBuilder.Pictures;

/// <summary>A drawing that is compiled into a single picture.</summary>
/// <param name="File">The name of the file, for messages.</param>
/// <param name="Source">The text of the file, including the files that it refers to.</param>
/// <param name="Box">The visible area: left, top, width and height, y down.</param>
/// <param name="Scale">The intended size of a drawing unit: the root element's width may differ from that of the viewBox.</param>
internal sealed record SvgDrawing(string File, byte[] Source, Vector4 Box, float Scale)
{
    private const int StripHeight = 256;

    // The limit of older graphics cards.
    private const int LargestSide = 8192;

    // Some editors write a document type with a URL, which isn't downloaded.
    private static readonly XmlReaderSettings AnyEditor = new() { DtdProcessing = DtdProcessing.Parse, XmlResolver = null };

    // The units of lengths, in pixels.
    private static readonly Dictionary<string, float> Units =
        new() { [""] = 1f, ["px"] = 1f, ["pt"] = 96f / 72f, ["pc"] = 16f, ["mm"] = 96f / 25.4f, ["cm"] = 96f / 2.54f, ["in"] = 96f };

    private static ReadOnlySpan<byte> OtherFile => ".svg\""u8;

    public static SvgDrawing Read(string path)
    {
        var source = System.IO.File.ReadAllBytes(path);
        var file = Path.GetFileName(path);
        try
        {
            if (source.AsSpan().IndexOf(OtherFile) >= 0)
                source = Encoding.UTF8.GetBytes(Drawing.LoadWhole(path).ToString(SaveOptions.DisableFormatting));
            using var reader = XmlReader.Create(new MemoryStream(source), AnyEditor);
            reader.MoveToContent();
            Drawing.RequireSvg(XName.Get(reader.LocalName, reader.NamespaceURI));
            float[] box =
            [
                .. (reader.GetAttribute("viewBox") ?? throw new ContentException($"{file}: the drawing has no viewBox"))
                    .Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(ClipFile.ReadNumber),
            ];
            if (box is not [_, _, > 0f, > 0f])
                throw new ContentException($"{file}: the viewBox isn't left, top, width and height");
            var width = reader.GetAttribute("width") is { } text && !text.EndsWith('%') ? ReadLength(text) : box[2];
            if (width <= 0f)
                throw new ContentException($"{file}: it has no width");
            // Also finds mistakes in the rest of the file.
            while (reader.Read())
                Drawing.RequireUsable(path, reader.LocalName, reader.GetAttribute("filter"), reader.GetAttribute("style"), (IXmlLineInfo)reader);
            return new SvgDrawing(file, source, new Vector4(box), width / box[2]);
        }
        catch (Exception exception) when (exception is XmlException or FormatException or IOException)
        {
            throw new ContentException($"{file}: {exception.Message}", exception);
        }
    }

    private static float ReadLength(string text)
    {
        var number = text.TrimEnd([.. "abcdefghijklmnopqrstuvwxyz"]);
        return Units.TryGetValue(text[number.Length..], out var unit)
            ? ClipFile.ReadNumber(number) * unit
            : throw new FormatException($"\"{text}\" is not a length");
    }

    /// <summary>Returns the drawing with its visible area enlarged until the origin is in the middle. The game places pictures by their centre.</summary>
    public SvgDrawing Center()
    {
        var x = Math.Max(Math.Abs(Box.X), Math.Abs(Box.X + Box.Z));
        var y = Math.Max(Math.Abs(Box.Y), Math.Abs(Box.Y + Box.W));
        return this with { Box = new Vector4(-x, -y, 2f * x, 2f * y) };
    }

    /// <summary>Returns the size in pixels, without drawing anything.</summary>
    /// <param name="scale">The enlargement; 1 draws the picture at its intended size.</param>
    public (int Width, int Height) GetSize(float scale)
    {
        scale *= Scale;
        var (width, height) = (MathF.Round(Box.Z * scale), MathF.Round(Box.W * scale));
        return Math.Max(width, height) <= LargestSide
            ? (Math.Max((int)width, 1), Math.Max((int)height, 1))
            : throw new ContentException($"{File}: it would be {width} x {height} pixels large, but {LargestSide} is the maximum");
    }

    /// <summary>Returns the compressed picture for a bundle.</summary>
    /// <param name="cache">The cache for results.</param>
    /// <param name="scale">The enlargement; 1 draws the picture at its intended size.</param>
    public byte[] Draw(BuildCache cache, float scale) =>
        cache.GetOrCreate(GetRecipe(scale), Source, () => Draw(scale).Pack(), isPacked: true);

    /// <summary>Returns everything that affects the picture, besides its source.</summary>
    /// <param name="scale">The enlargement; 1 draws the picture at its intended size.</param>
    public string GetRecipe(float scale) => string.Create(CultureInfo.InvariantCulture, $"svg {Box} {scale * Scale}");

    private Picture Draw(float scale)
    {
        var (width, height) = GetSize(scale);
        var root = XDocument.Load(new MemoryStream(Source)).Root!;
        root.SetAttributeValue("viewBox", string.Create(CultureInfo.InvariantCulture, $"{Box.X} {Box.Y} {Box.Z} {Box.W}"));
        root.SetAttributeValue("width", Box.Z);
        root.SetAttributeValue("height", Box.W);
        using var svg = new SKSvg();
        var picture = svg.FromSvg(root.ToString(SaveOptions.DisableFormatting)) ?? throw new ContentException($"{File}: it can't be drawn");
        var pixels = new Color32[width * height];
        // Drawn in parallel, because an arena takes a second on one core.
        int[] strips = [.. Enumerable.Range(0, (height + StripHeight - 1) / StripHeight).Select(static strip => strip * StripHeight)];
        strips.SelectOnAllCores(top =>
        {
            var rows = Math.Min(StripHeight, height - top);
            using var bitmap = new SKBitmap(new SKImageInfo(width, rows, SKColorType.Rgba8888, SKAlphaType.Premul));
            using (var canvas = new SKCanvas(bitmap))
            {
                canvas.Clear(SKColors.Transparent);
                canvas.Translate(0f, -top);
                canvas.Scale(width / Box.Z, height / Box.W);
                canvas.DrawPicture(picture);
            }
            var source = MemoryMarshal.Cast<byte, Color32>(bitmap.GetPixelSpan());
            for (var y = 0; y < rows; y++)
                source.Slice(y * width, width).CopyTo(pixels.AsSpan((height - 1 - top - y) * width));
            return rows;
        });
        return new Picture(width, height, pixels);
    }
}
