/*
 * Turns circles, rings, polygons, arrows, lines and labels into calls on a Batcher. Begin stores
 * the batcher that the later draw calls use, so it has to come before them. Rings and outlines go
 * through Line and the shared stroke builder, filled polygons and arrows through the private Fill
 * and its ready index table, and discs through a rounded box. Text keeps finished layouts in a
 * cache, so that a label drawn again needs no new one.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Ui;
using Polygon = Game.Common.Base.Polygon;

namespace Client.LocalMatch;

/// <summary>Plain shapes and labels, in world units.</summary>
internal sealed class Painter
{
    /// <summary>
    /// One step between corners is 10 degrees. Ring counts its points in these steps.
    /// </summary>
    private const int CircleCorners = 36;
    private const int CachedTexts = 256;

    private static readonly Font Bold = Font.Find("Inter-Bold");
    private static readonly Color32 Dark = new(42, 26, 69);

    private static readonly Vector2[] Circle =
    [
        .. Enumerable.Range(0, CircleCorners).Select(static i => new Vector2(
            MathF.Sin(i * MathF.Tau / CircleCorners), MathF.Cos(i * MathF.Tau / CircleCorners))),
    ];

    /// <summary>
    /// Triangles 0-1-2, 0-2-3 and so on, 62 in all. That is enough for 64 points; with more, the
    /// slice taken in Fill would run past the end and throw.
    /// </summary>
    private static readonly ushort[] Fan = [.. Enumerable.Range(1, 62).SelectMany(static i => new[] { (ushort)0, (ushort)i, (ushort)(i + 1) })];

    private Batcher _batcher = null!;
    private readonly StrokeBuilder _strokes = new();
    /// <summary>
    /// The colour isn't part of the key: layouts are built in white, and the colour is given with
    /// each draw.
    /// </summary>
    private readonly Dictionary<(string, float, TextAlignment), TextLayout> _texts = [];

    /// <summary>Draws over what the batcher has got so far, in its units.</summary>
    public void Begin(Batcher batcher) => _batcher = batcher;

    public void Box(Vector2 min, Vector2 size, Color32 color) => _batcher.Quad(
        Texture2D.White, min, new Vector2(size.X, 0f), new Vector2(0f, size.Y), new Vector4(0f, 0f, 1f, 1f), color);

    public void Disc(Vector2 center, float radius, Color32 color) => Disc(center, radius, color, color);

    /// <summary>One colour above runs into another one below.</summary>
    public void Disc(Vector2 center, float radius, Color32 top, Color32 bottom, float blur = 0f)
    {
        Span<UiVertex> vertices = stackalloc UiVertex[RoundBox.VertexCount];
        var area = new Rect(center.X - radius, center.Y - radius, radius * 2f, radius * 2f);
        var parameters = blur > 0f ? new Color32(0, RoundBox.Share(blur), 0) : default;
        // The corner radius is half the side of the area, which makes the rounded box a circle.
        // With radius 2 and blur 0.5, the last argument is the pixel size plus 1.
        RoundBox.Write(vertices, area, radius, bottom, top, parameters, _batcher.PixelSize + radius * blur);
        _batcher.Quads(Texture2D.White, vertices, Matrix3x2.Identity, Ink.Corner, Color32.White);
    }

    public void Ring(Vector2 center, float radius, float width, Color32 color, float share = 1f)
    {
        if (share <= 0f)
            return;
        // An arc of n steps needs n + 1 points: share 0.5 gives 18 + 1 = 19, from straight +Y over
        // +X to -Y. A full ring would get 37, but is cut to 36 because the loop closes itself.
        // Tiny shares still get the two points that a line needs.
        var count = Math.Clamp((int)(CircleCorners * share) + 1, 2, CircleCorners);
        Span<Vector2> points = stackalloc Vector2[count];
        for (var i = 0; i < count; i++)
            points[i] = center + Circle[i] * radius;
        Line(points, width, color, share >= 1f);
    }

    public void Outline(Polygon polygon, float width, Color32 color)
    {
        Span<Vector2> points = stackalloc Vector2[polygon.Points.Length];
        Copy(polygon, default, points);
        Line(points, width, color, true);
    }

    /// <summary>For convex outlines.</summary>
    public void Fill(Polygon polygon, Game.Common.Base.Vector2 position, Color32 color)
    {
        Span<Vector2> points = stackalloc Vector2[polygon.Points.Length];
        Copy(polygon, position, points);
        Fill(points, color);
    }

    public void Arrow(Vector2 tip, Vector2 direction, float size, Color32 color)
    {
        // The direction should have length 1, or the arrow grows with it. For tip (0, 0),
        // direction (0, 1) and size 1, the back is (0, -1) and the side (-0.45, 0).
        var (back, side) = (tip - direction * size, new Vector2(-direction.Y, direction.X) * size * 0.45f);
        // The tip has to come first. The notch at the back makes the shape concave, and only a fan
        // that starts on the arrow's axis fills it correctly.
        Fill([tip, back - side, back + direction * size * 0.3f, back + side], color);
    }

    public void Line(Vector2 from, Vector2 to, float width, Color32 color) => Line([from, to], width, color, false);

    public void Line(ReadOnlySpan<Vector2> points, float width, Color32 color, bool isLoop)
    {
        _strokes.Build(points, new Stroke(width, width, color, color, isLoop, CornerVertices: 1), _batcher.PixelSize);
        _batcher.Triangles(Texture2D.White, _strokes.Vertices, _strokes.Indices, Matrix3x2.Identity, Ink.Stroke);
    }

    /// <summary>The place is the middle of the text's lower edge, or its left or right end.</summary>
    public void Text(string text, Vector2 place, float size, Color32 color, TextAlignment alignment = TextAlignment.Center)
    {
        var key = (text, size, alignment);
        if (!_texts.TryGetValue(key, out var layout))
        {
            // Texts that keep changing would let the cache grow without end. At 256 entries it is
            // emptied as a whole, and labels still in use are laid out again.
            if (_texts.Count >= CachedTexts)
                _texts.Clear();
            layout = new TextLayout();
            layout.Append(text, new TextStyle(Bold, size, Color32.White));
            layout.Finish(alignment);
            _texts.Add(key, layout);
        }
        var shift = alignment switch
        {
            TextAlignment.Left => 0f,
            TextAlignment.Right => layout.Size.X,
            _ => layout.Size.X / 2f,
        };
        // The layout hangs down from its upper left corner. A centred text 2 wide and 0.5 high at
        // (10, 3) starts at (9, 3.5).
        var corner = place + new Vector2(-shift, layout.Size.Y);
        // An outline, so that it can be read on any ground.
        for (var i = 0; i < 8; i++)
        {
            // Eight dark copies, 45 degrees apart and shifted by 9% of the text size. They go
            // first, so that the coloured text covers their middle.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8f);
            _batcher.Text(layout, Matrix3x2.CreateTranslation(corner + new Vector2(cos, sin) * size * 0.09f), Dark);
        }
        _batcher.Text(layout, Matrix3x2.CreateTranslation(corner), color);
    }

    private static void Copy(Polygon polygon, Game.Common.Base.Vector2 position, Span<Vector2> points)
    {
        for (var i = 0; i < points.Length; i++)
            points[i] = new Vector2(polygon.Points[i].x + position.x, polygon.Points[i].y + position.y);
    }

    private void Fill(ReadOnlySpan<Vector2> points, Color32 color)
    {
        // Fewer than three points have no area, and a single one would ask for a slice of negative
        // length.
        if (points.Length < 3)
            return;
        Span<Vertex> vertices = stackalloc Vertex[points.Length];
        for (var i = 0; i < points.Length; i++)
            vertices[i] = new Vertex(points[i], new Vector2(0.5f, 0.5f), color);
        // n points make n - 2 triangles: a square takes the first 6 indices, 0-1-2 and 0-2-3.
        _batcher.Triangles(Texture2D.White, vertices, Fan.AsSpan(0, (points.Length - 2) * 3), Matrix3x2.Identity);
    }
}
