/*
 * Builds the bundles of pictures from tiny drawings and checks what the game would load from them.
 * Write puts the sources below "pictures" in a temporary folder, AssetCompiler builds them into
 * Output together with the game's real definitions, and Open loads a bundle of the result.
 * MiddleOf and PixelAt then look up a single pixel, whose colour tells which drawing was used.
 * Other tests build twice to see which bundles are new, or expect a ContentException for faulty
 * sources.
 */
using ContentBuilder.Assets;
using ContentBuilder.Pictures;
using Engine.Assets;
using Engine.Graphics;
using Game.Common.Definitions.Models;

namespace ContentBuilder.Tests.Pictures;

public sealed class PictureTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each case. The definitions are static and
    /// lazy, so they are compiled once, when a test first needs them.
    /// </summary>
    private static readonly Lazy<DefinitionsDto> Design = new(static () => ContentCompiler.Compile(ContentFolder.Original).Definitions);
    private readonly DirectoryInfo _root = Directory.CreateTempSubdirectory("pictures");

    [Fact]
    public void DrawingsAreFoundByTheirNamesAndFolders()
    {
        // Each line gives a name used by code and the drawing for it. "{perk.id}" stands for the
        // id of each perk, and "atlas" directs the lines after it to another atlas, where the same
        // name may have a different drawing.
        Write("interface/names.txt", "Icons-spot = dot // as code calls it\nPerk-{perk.id} = nobody_has_drawn_it\natlas atlases_offers\nIcons-spot = missing");
        Write("interface/first.txt", "");
        Write("interface/missing.svg", Dot("0 0 8 8", "#F00"));
        Write("interface/some/dot.svg", Dot("0 0 8 8", "#0F0"));
        Write("arenas/801_here/ground.svg", Dot("-10 -10 40 20", "#00F"));
        Write("arenas/obstacles/stone.svg", Dot("-10 -10 40 20", "#00F"));
        Write("doors/shut.svg", Dot("0 0 8 8", "#00F"));
        var report = AssetCompiler.CompileTo(_root.FullName, Output, Design.Value);
        // The pattern applies to every perk, but the drawing they lack is listed once.
        Assert.Single(report.Missing, "nobody_has_drawn_it.svg");
        // The number at the start of a folder's name selects the arena. Arena 801 has its ground,
        // while nothing was drawn for 802.
        Assert.DoesNotContain("textures_scenes_801_base_hugeback", report.Missing);
        Assert.Contains("textures_scenes_802_base_hugeback", report.Missing);

        using var bundle = Open("atlases/newcommon");
        var atlas = bundle.Load<SpriteAtlasAsset>("interface");
        // Sprites are found regardless of case: the file is called "dot".
        Assert.Equal(new Color32(0, 255, 0), MiddleOf(atlas, "DOT"));
        Assert.Equal(new Color32(0, 255, 0), MiddleOf(atlas, "Icons-spot"));
        // A name whose drawing doesn't exist gets the picture of "missing.svg", which is red here.
        Assert.Equal(new Color32(255, 0, 0), MiddleOf(atlas, $"Perk-{Design.Value.PerkDefs[0].Id}"));
        Assert.Equal(new Color32(255, 0, 0), MiddleOf(bundle.Load<SpriteAtlasAsset>("atlases_offers"), "Icons-spot"));

        // Objects in arenas are placed by the origin of their drawing, which is in the middle of the dot here.
        using var obstacles = Open("atlases/scenes/obstacles");
        var obstacleAtlas = obstacles.Load<SpriteAtlasAsset>("atlas");
        Assert.Equal(new Color32(0, 0, 255), MiddleOf(obstacleAtlas, "stone"));
        Assert.True(obstacleAtlas.TryGet("stone", out var stone));
        // The drawing is 40 wide and gets 1.5 pixels per unit, which makes 60 pixels; 303 pixels
        // are one unit of the scene.
        Assert.Equal(60f / 303f, stone.Size.X, 0.01f);

        using var arena = Open("textures/scenes/801/base");
        var ground = arena.Load<Texture2D>("ground");
        // Unlike sprites, the ground gets one pixel for each unit of its viewBox.
        Assert.Equal((40, 20), (ground.Width, ground.Height));
        // The viewBox begins at -10,-10, so the centre of the dot is in row 10 and column 10 of a
        // picture that is 40 wide.
        Assert.Equal(new Color32(0, 0, 255), ground.ReadPixels()[10 * 40 + 10]);
    }

    [Fact]
    public void ChangedDrawingsAppearInTheRunningGame()
    {
        Write("interface/names.txt", "");
        Write("interface/first.txt", "");
        Write("interface/dot.svg", Dot("0 0 8 8", "#0F0"));
        Write("interface/missing.svg", Dot("0 0 8 8", "#0F0"));
        Write("interface/wide.svg", Dot("0 0 32 8", "#0F0"));
        Write("arenas/obstacles/stone.svg", Dot("-10 -10 40 20", "#00F"));
        Write("doors/shut.svg", Dot("0 0 8 8", "#00F"));
        AssetCompiler.CompileTo(_root.FullName, Output, Design.Value);
        using var bundle = Open("atlases/newcommon");
        var atlas = bundle.Load<SpriteAtlasAsset>("interface");
        // This sprite is kept across the next build, to see whether objects that the game already
        // holds change too.
        Assert.True(atlas.TryGet("dot", out var shown));

        // The circle becomes a rectangle that fills the whole, larger viewBox, so the sprite no
        // longer fits into its old place in the atlas.
        Write("interface/dot.svg", Dot("0 0 64 64", "#F00").Replace("<circle", "<rect width=\"64\" height=\"64\"", StringComparison.Ordinal));
        Assert.Equal(["atlases/newcommon"], AssetCompiler.CompileTo(_root.FullName, Output, Design.Value).NewBundles);
        bundle.Renew()();
        // 64 units at 1.5 pixels each are 96 pixels.
        Assert.Equal(96f, shown.Rect.Width);
        Assert.Equal(new Color32(255, 0, 0), MiddleOf(atlas, "dot"));
        // The wide drawing didn't change, but its place may have. The pixel is 3 / 1.5 = 2 units
        // from the left edge and inside the circle, so it is green if the old sprite's texture has
        // the new layout.
        Assert.Equal(new Color32(0, 255, 0), shown.Texture.ReadPixels()[PixelAt(atlas, "wide", 3f, 9f)]);
    }

    [Fact]
    public void ARelativePathOfTheContentFolderDoesNotCauseANewBuild()
    {
        Write("interface/names.txt", "");
        Write("interface/first.txt", "");
        Write("interface/missing.svg", Dot("0 0 8 8", "#0F0"));
        // The reference to "../a.svg" is relative to the drawing, so its full path also depends on
        // how the content folder was given.
        Write("interface/b/dot.svg", Dot("0 0 8 8", "#0F0").Replace("<circle", "<use href=\"../a.svg\"/><circle", StringComparison.Ordinal));
        Write("interface/a.svg", Dot("0 0 8 8", "#0F0"));
        Write("arenas/obstacles/stone.svg", Dot("-10 -10 40 20", "#00F"));
        Write("doors/shut.svg", Dot("0 0 8 8", "#00F"));
        AssetCompiler.CompileTo(_root.FullName, Output, Design.Value);
        var other = Path.GetRelativePath(Environment.CurrentDirectory, _root.FullName);
        // The folder is the same and nothing in it has changed, so a different spelling of its
        // path must not make any bundle new.
        Assert.Empty(AssetCompiler.CompileTo(other, Output, Design.Value).NewBundles);
    }

    /// <summary>The first lines of files from other editors.</summary>
    [Theory]
    [InlineData("<!DOCTYPE svg PUBLIC \"-//W3C//DTD SVG 1.1//EN\" \"http://www.w3.org/Graphics/SVG/1.1/DTD/svg11.dtd\"><svg width=\"100%\"", 12)]
    [InlineData("<svg width=\"16px\"", 24)]
    [InlineData("<svg width=\"1in\"", 144)]
    public void DrawingsFromAnyEditorAreAccepted(string start, int width)
    {
        File.WriteAllText(Path.Combine(_root.FullName, "dot.svg"), Dot("0 0 8 8", "#0F0").Replace("<svg", start, StringComparison.Ordinal));
        using var cache = new BuildCache(Output);
        // At 1.5 pixels per unit, the 8 units of the viewBox give 12 pixels if the width is a
        // percentage, 16px give 24, and an inch, which is 96px, gives 144.
        var picture = Picture.Read(SvgDrawing.Read(Path.Combine(_root.FullName, "dot.svg")).Draw(cache, 1.5f));
        // The index is that of the first pixel in the last row. Rows go from bottom to top, so
        // this is the upper left corner, the centre of the circle. The lower left corner is 8
        // units away, outside the radius of 7.
        Assert.Equal((width, new Color32(0, 255, 0)), (picture.Width, picture.Pixels[^picture.Width]));
    }

    [Fact]
    public void DrawingsAreCompiledAgainWhenAReferencedOneChanges()
    {
        Write("interface/names.txt", "");
        Write("interface/first.txt", "");
        Write("interface/missing.svg", Dot("0 0 8 8", "#0F0"));
        // This isn't a drawing and would fail to compile, so the build must skip files that begin
        // with a dot.
        Write("interface/.missing.svg", "notes of an editor");
        Write("arenas/obstacles/stone.svg", Dot("-10 -10 40 20", "#00F"));
        Write(
            "arenas/801_here/ground.svg",
            Dot("0 0 8 8", "#0F0").Replace("<circle", "<use href=\"../obstacles/stone.svg\"/><circle", StringComparison.Ordinal));
        Write("doors/shut.svg", Dot("0 0 8 8", "#00F"));
        AssetCompiler.CompileTo(_root.FullName, Output, Design.Value);
        Write("arenas/obstacles/stone.svg", Dot("-10 -10 40 20", "#F00"));
        // Only the stone was written again, but the ground contains it, so both bundles are new.
        // Sorting makes the comparison independent of the order of the build.
        Assert.Equal(
            ["atlases/scenes/obstacles", "textures/scenes/801/base"],
            AssetCompiler.CompileTo(_root.FullName, Output, Design.Value).NewBundles.Order());
    }

    /// <summary>The game ignores the case of names, and can't load an atlas with duplicates.</summary>
    [Theory]
    [InlineData("interface/some/Missing.svg", "there are 2 drawings called")]
    [InlineData("arenas/obstacles/more/stone.svg", "there are 2 drawings called")]
    [InlineData("arenas/801_there/ground.svg", "801_here and 801_there have the same number")]
    public void DuplicateNamesOfDrawingsAreReported(string file, string message)
    {
        Write("interface/names.txt", "");
        Write("interface/first.txt", "");
        Write("interface/missing.svg", Dot("0 0 8 8", "#0F0"));
        Write("arenas/801_here/ground.svg", Dot("-10 -10 40 20", "#00F"));
        Write("arenas/obstacles/stone.svg", Dot("-10 -10 40 20", "#00F"));
        Write("doors/shut.svg", Dot("0 0 8 8", "#00F"));
        // The other files are valid together, so this one causes the mistake. Its copies are in
        // other folders, as "Missing.svg" beside "missing.svg" would replace it on a file system
        // that ignores case.
        Write(file, Dot("0 0 8 8", "#0F0"));
        Assert.Contains(message, Assert.Throws<ContentException>(() => AssetCompiler.CompileTo(_root.FullName, Output, Design.Value)).Message);
    }

    /// <summary>
    /// Two cases only expect the name of the file, since the rest of the message isn't checked. The
    /// last is too large because 21000 x 29700 units at 1.5 pixels are 31500 x 44550 pixels.
    /// </summary>
    [Theory]
    [InlineData("<svg xmlns=\"http://www.w3.org/2000/svg\"/>", "dot.svg: the drawing has no viewBox")]
    [InlineData("<svg", "dot.svg: ")]
    [InlineData("<svg viewBox=\"0 0 8 8\"><circle r=\"7\"/></svg>", "dot.svg: it must begin with <svg xmlns=")]
    [InlineData("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 8 8\"><g></svg>", "dot.svg: ")]
    [InlineData(
        "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 8 8\">\n<image href=\"cat.png\"/></svg>",
        "dot.svg, line 2: a drawing can't have <image>")]
    [InlineData(
        "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 8 8\"><g style=\"filter:url(#soft)\"/></svg>",
        "dot.svg, line 1: a drawing can't have a filter")]
    [InlineData("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 21000 29700\"/>", "dot.svg: it would be 31500 x 44550 pixels large")]
    public void InvalidDrawingsAreReportedWithTheirName(string text, string message)
    {
        Write("interface/names.txt", "");
        Write("interface/first.txt", "");
        Write("interface/dot.svg", text);
        Write("arenas/obstacles/stone.svg", Dot("-10 -10 40 20", "#00F"));
        Write("doors/shut.svg", Dot("0 0 8 8", "#00F"));
        var exception = Assert.Throws<ContentException>(() => AssetCompiler.CompileTo(_root.FullName, Output, Design.Value));
        Assert.Contains(message, exception.Message);
    }

    public void Dispose() => _root.Delete(true);

    /// <summary>
    /// The output is beside the folder "pictures" and not inside it, so it isn't among the sources,
    /// and Dispose deletes both.
    /// </summary>
    private string Output => Path.Combine(_root.FullName, "out");

    /// <summary>
    /// The circle's centre is the origin. With the box "0 0 8 8" only a quarter of it is visible,
    /// but the middle at 4,4 is about 5.7 from the origin and thus still inside the radius of 7.
    /// </summary>
    private static string Dot(string box, string color) =>
        $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"{box}\"><circle r=\"7\" fill=\"{color}\"/></svg>";

    /// <summary>
    /// Returns the colour at the pivot, which is given in pixels from the corner of the sprite's
    /// rectangle. In arenas this is the origin of the drawing and not the middle of its rectangle.
    /// </summary>
    private static Color32 MiddleOf(SpriteAtlasAsset atlas, string name)
    {
        Assert.True(atlas.TryGet(name, out var sprite));
        var (x, y) = (sprite.Rect.X + sprite.Pivot.X, sprite.Rect.Y + sprite.Pivot.Y);
        return sprite.Texture.ReadPixels()[(int)y * sprite.Texture.Width + (int)x];
    }

    /// <summary>
    /// Returns an index into the pixels of the whole atlas page for a point given in pixels from
    /// the corner of the sprite. It uses the present rectangle, so it must be called again after a
    /// renewal.
    /// </summary>
    private static int PixelAt(SpriteAtlasAsset atlas, string name, float x, float y)
    {
        Assert.True(atlas.TryGet(name, out var sprite));
        return (int)(sprite.Rect.Y + y) * sprite.Texture.Width + (int)(sprite.Rect.X + x);
    }

    private AssetBundle Open(string url) => new(Path.Combine(Output, AssetCompiler.Platform, $"{url}.{AssetCompiler.Locale}"));

    /// <summary>
    /// Replaces a file that exists already, which is how the tests change a drawing between two
    /// builds.
    /// </summary>
    private void Write(string file, string text)
    {
        var path = Path.Combine(_root.FullName, "pictures", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
