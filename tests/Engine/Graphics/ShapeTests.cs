/*
 * Draws strokes and sprites on a black background and probes single points. StrokeBuilder turns
 * points into triangles for the batcher, while sprites go through Batcher.Sprite in its simple,
 * tiled and sliced modes. Coordinates run from 0 to 100 with y pointing up.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Tests.Window;

namespace Engine.Tests.Graphics;

public class ShapeTests(WindowFixture window)
{
    private static readonly Color HalfTransparent = new(1f, 1f, 1f, 0.5f);

    [Fact]
    public void TransparentLinesHaveTheSameOpacityAtCornersAndEnds() => window.Run(() =>
    {
        var strokes = new StrokeBuilder();
        var picture = Picture.Draw(
            batcher =>
            {
                Draw(batcher, [new(10, 60), new(30, 90), new(50, 60), new(70, 90)], new Stroke(8, 8, HalfTransparent, HalfTransparent, false, 8, 8));
                Draw(batcher, [new(10, 10), new(10, 40), new(40, 40), new(40, 10)], new Stroke(6, 6, HalfTransparent, HalfTransparent, true, 0, 5));
                Draw(batcher, [new(60, 10), new(80, 10), new(80, 40), new(60, 40)], new Stroke(4, 4, HalfTransparent, HalfTransparent, true));
                Draw(batcher, [new(90, 10), new(90, 90)], new Stroke(0, 10, Color.White, new Color(0, 1, 0), false, 4));
                Draw(batcher, [new(52, 5), new(95, 3)], new Stroke(0.5f, 0.5f, Color.White, Color.White));
            },
            800);
        // The probes cover ends, corners, straight parts and, at x 7.5, the cap beyond the first
        // point. White at half opacity gives 128 on black. Where two pieces of a line overlapped,
        // it would be about 191.
        foreach (var (x, y) in new[] { (10, 60), (30, 90), (50, 60), (70, 90), (20, 75), (7.5f, 60), (10, 10), (10, 40), (25, 40), (40, 10), (80, 10) })
            picture.Shows(x, y, new Color32(128, 128, 128));
        picture.Shows(25, 25, new Color32(0, 0, 0));
        // At y 88 a linear fade from white to green is 78 / 80 done, which leaves about 6 in red
        // and blue, near the 10 given here.
        picture.Shows(90, 88, new Color32(10, 255, 10), 12);

        // The calls share one StrokeBuilder, so each result goes to the batcher before the next
        // Build.
        void Draw(Batcher batcher, Vector2[] points, Stroke stroke)
        {
            strokes.Build(points, stroke, batcher.PixelSize);
            batcher.Triangles(Texture2D.White, strokes.Vertices, strokes.Indices, Matrix3x2.Identity, Ink.Stroke);
        }
    });

    [Fact]
    public void PicturesKeepTheirColoursWhenTheyAreDrawnSmall() => window.Run(() =>
    {
        // Left half red, right half half-transparent white, in a size that can't be halved evenly.
        var pixels = Enumerable.Range(0, 101 * 67).Select(static i => i % 101 < 50 ? new Color32(255, 0, 0) : new Color32(255, 255, 255, 128)).ToArray();
        var sprite = new Sprite("Small_test", new Texture2D(101, 67, pixels), new Rect(0, 0, 101, 67), new Vector2(0.5f), 1f, default);
        var picture = Picture.Draw(batcher => batcher.Sprite(sprite, SpriteDrawMode.Simple, new Rect(10, 10, 16, 12), Matrix3x2.Identity, Color32.White), 100);
        // The colours meet near x 18, as 50 of 101 columns are red. Both probes stay clear of that
        // edge, so red must be pure and the white half must give 128 on black.
        picture.Shows(13, 15, new Color32(255, 0, 0), 4);
        picture.Shows(23, 15, new Color32(128, 128, 128), 4);
    });

    [Fact]
    public void SpritesAreTiledFromTheBottomLeftAndSlicedByTheirBorders() => window.Run(() =>
    {
        // Red, green
        // blue, white
        Color32[] pixels = [new(0, 0, 255), Color32.White, new(255, 0, 0), new(0, 255, 0)];
        var small = pixels;
        // Enlarges each of the four pixels to a block of 20 × 20. Rows start at the bottom, so the
        // array begins with blue and white. For example, i = 39 is column 39 of row 0 and gets
        // index 0 × 2 + 1, white.
        var texture = new Texture2D(40, 40, Enumerable.Range(0, 1600).Select(i => small[i / 40 / 20 * 2 + i % 40 / 20]).ToArray());
        var sprite = new Sprite("Tile_test", texture, new Rect(0, 0, 40, 40), new Vector2(0.5f), 1f, new Vector4(10, 10, 10, 10));
        var picture = Picture.Draw(
            batcher =>
            {
                // A tile is 40 wide, so a second one starts at 40 and is cut off at 50. That is
                // why x 45 shows blue again and x 52 stays black.
                batcher.Sprite(sprite, SpriteDrawMode.Tiled, new Rect(0, 0, 50, 50), Matrix3x2.Identity, Color32.White);
                // The probes at 57 and 98 lie within the 10 unit borders, so each must show the
                // colour of its own corner.
                batcher.Sprite(sprite, SpriteDrawMode.Sliced, new Rect(55, 55, 45, 45), Matrix3x2.Identity, Color32.White);
                // With its pivot in the middle, the sprite covers 70 to 90 by 10 to 30 after the
                // translation, so (75, 25) falls into its upper left quarter, which is red.
                batcher.Sprite(sprite, SpriteDrawMode.Simple, sprite.Place(new Vector2(20, 20)), Matrix3x2.CreateTranslation(80, 20), Color32.White);
            },
            400);
        picture.Shows(5, 5, pixels[0]);
        picture.Shows(30, 30, pixels[3]);
        picture.Shows(45, 5, pixels[0]);
        picture.Shows(5, 45, pixels[0]);
        picture.Shows(52, 5, new Color32(0, 0, 0));
        picture.Shows(57, 57, pixels[0]);
        picture.Shows(98, 98, pixels[3]);
        picture.Shows(98, 57, pixels[1]);
        picture.Shows(75, 25, pixels[2]);
    });
}
