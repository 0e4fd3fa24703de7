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

/// <summary>A drawing that becomes one picture.</summary>
/// <param name="File">For messages.</param>
/// <param name="Source">The text of the file.</param>
/// <param name="Box">What of it is shown: left, top, width and height, y down.</param>
/// <param name="Scale">How large a unit of the drawing is meant to be: the root's width may differ from that of the viewBox.</param>
internal sealed record SvgDrawing(string File, byte[] Source, Vector4 Box, float Scale)
{
    private const int StripHeight = 256;

    // Older graphics cards take no more.
    private const int LargestSide = 8192;

    // Some editors begin with a document type, which names a file on the web: nobody asks for that.
    private static readonly XmlReaderSettings AnyEditor = new() { DtdProcessing = DtdProcessing.Parse, XmlResolver = null };

    // Of lengths, in pixels.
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
            // Slips farther down are found here as well.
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
        return Units.TryGetValue(text[number.Length..], out var unit) ? ClipFile.ReadNumber(number) * unit : throw new FormatException($"\"{text}\" is no length");
    }

    /// <summary>The same with its origin in the middle, for things that are placed by their middle.</summary>
    public SvgDrawing Center()
    {
        var x = Math.Max(Math.Abs(Box.X), Math.Abs(Box.X + Box.Z));
        var y = Math.Max(Math.Abs(Box.Y), Math.Abs(Box.Y + Box.W));
        return this with { Box = new Vector4(-x, -y, 2f * x, 2f * y) };
    }

    /// <summary>How many pixels it takes, which is known before it is drawn.</summary>
    /// <param name="scale">Pixels for each unit of the drawing.</param>
    public (int Width, int Height) GetSize(float scale)
    {
        scale *= Scale;
        var (width, height) = (MathF.Round(Box.Z * scale), MathF.Round(Box.W * scale));
        return Math.Max(width, height) <= LargestSide
            ? (Math.Max((int)width, 1), Math.Max((int)height, 1))
            : throw new ContentException($"{File}: it would be {width} x {height} pixels large, and {LargestSide} are the most");
    }

    /// <summary>The picture as it lies in a bundle.</summary>
    /// <param name="workshop">Keeps the result.</param>
    /// <param name="scale">Pixels for each unit of the drawing.</param>
    public byte[] Draw(Workshop workshop, float scale) =>
        workshop.Make(GetRecipe(scale), Source, () => Draw(scale).Pack(), isPacked: true);

    /// <summary>Besides its source, all that decides what it looks like.</summary>
    /// <param name="scale">Pixels for each unit of the drawing.</param>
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
        // An arena alone would keep one core busy for a second.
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
