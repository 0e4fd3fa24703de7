/*
 * Rewrites a temporary archive under a live AssetBundle and checks that objects handed out earlier
 * take on the new content. A change takes two steps: Write deletes and recreates the file, then
 * bundle.Renew()() obtains a delegate and runs it at once. Fill and Place build the entries for
 * Write. The tests of one instance share _path, a random name, and Dispose removes that file
 * afterwards.
 */
using System.IO.Compression;
using Engine.Assets;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Storage;
using Engine.Tests.Ui;
using Engine.Tests.Window;
using Engine.Ui;
using Picture = Engine.Assets.Picture;

namespace Engine.Tests.Assets;

/// <summary>Bundles whose file changes while the game runs.</summary>
public sealed class LiveUpdateTests(WindowFixture window) : IDisposable
{
    private static readonly Color32 Red = new(255, 0, 0);
    private static readonly Color32 Green = new(0, 255, 0);
    private static readonly Color32 Blue = new(0, 0, 255);

    private readonly string _path = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());

    [Fact]
    public void AssetsAreUpdatedAfterTheyWereRemovedAndRestored() => window.Run(() =>
    {
        Write(Fill("page", Red), Fill("other", Red));
        using var bundle = new AssetBundle(_path);
        var page = bundle.Load<Texture2D>("page");
        Write(Fill("other", Red));
        // This renewal sees an archive without page, so the texture in hand has to outlive a time
        // without a source.
        bundle.Renew()();
        Write(Fill("page", Green), Fill("other", Red));
        bundle.Renew()();
        // page is still the reference from before the removal, so green shows that the object
        // itself was refilled.
        Assert.Equal(Green, page.ReadPixels()[0]);
    });

    [Fact]
    public void SpritesThatMoveToANewPageKeepTheirPictureAndGetLaterChanges() => window.Run(() =>
    {
        Write(Fill("first", Red), Place("first", [("dot", 8)], []));
        using var bundle = new AssetBundle(_path);
        Assert.True(bundle.Load<SpriteAtlasAsset>("atlas").TryGet("dot", out var dot));
        // The first pass moves dot from page first to page second, and the second pass only
        // recolours second. First is blue by then, so a sprite that stayed on its old page would
        // show blue.
        foreach (var color in new[] { Red, Green })
        {
            Write(Fill("first", Blue), Fill("second", color), Place("second", [("dot", 8)], []));
            bundle.Renew()();
            Assert.Equal(color, dot.Texture.ReadPixels()[0]);
        }
    });

    /// <summary>Screens keep the sprites that they have found by name.</summary>
    [Fact]
    public void SpritesFollowTheirNamesWhenDrawingsAreReplacedRemovedAndRestored() => window.Run(() =>
    {
        Write(Fill("page", Red), Place("page", [("flame", 8), ("spot", 4)], new() { ["Icons-hot"] = "flame", ["Icons-burnt"] = "flame" }));
        using var bundle = new AssetBundle(_path);
        var atlas = bundle.Load<SpriteAtlasAsset>("atlas");
        // The sprites are looked up once. The later checks read these same objects in the order
        // flame, Icons-hot, Icons-burnt.
        Sprite[] shown = [.. new[] { "flame", "Icons-hot", "Icons-burnt" }.Select(name => atlas.TryGet(name, out var sprite) ? sprite : Sprite.White)];

        Update([("flame", 7), ("spot", 3)], hot: "flame", burnt: "spot");
        Assert.Equal([7f, 7f, 3f], shown.Select(static sprite => sprite.Rect.Width));

        Update([("spot", 3)], hot: "spot", burnt: "spot");
        // flame has left the atlas and falls back to the missing texture, while Icons-hot follows
        // its name to spot, 3 wide.
        Assert.Equal([Texture2D.Missing.Width, 3f, 3f], shown.Select(static sprite => sprite.Rect.Width));
        Assert.Same(Texture2D.Missing, shown[0].Texture);

        // The width 6 is new, so a sprite that kept its earlier 7 or 8 would be noticed.
        Update([("flame", 6), ("spot", 3)], hot: "flame", burnt: "spot");
        Assert.Equal([6f, 6f, 3f], shown.Select(static sprite => sprite.Rect.Width));

        void Update((string, int)[] drawings, string hot, string burnt)
        {
            Write(Fill("page", Red), Place("page", drawings, new() { ["Icons-hot"] = hot, ["Icons-burnt"] = burnt }));
            bundle.Renew()();
        }
    });

    [Fact]
    public void ChangedBackgroundsReplaceTheScaledCopiesOfSoftwareRenderers() => window.Run(() =>
    {
        using var stage = new CanvasStage(WindowFixture.Width, WindowFixture.Height);
        stage.Canvas.Camera!.TargetTexture = null;
        Write(Fill("page", Red));
        using var bundle = new AssetBundle(_path);
        var image = stage.Add<Image>(0, 0, WindowFixture.Width, WindowFixture.Height);
        image.Sprite = new Sprite(bundle.Load<Texture2D>("page"));
        image.Covers = true;
        stage.Step();
        Assert.Equal(Red, Shoot());
        // No stage.Step follows this change, so rendering alone has to pick up the new picture.
        Write(Fill("page", Green));
        bundle.Renew()();
        Assert.Equal(Green, Shoot());

        static Color32 Shoot()
        {
            RenderWorld.Render();
            GraphicsDevice.SetTarget(null);
            return GraphicsDevice.ReadTarget()[0];
        }
    });

    public void Dispose() => Delete();

    private static (string, byte[]) Fill(string name, Color32 color) =>
        ($"{name}.picture", new Picture(8, 8, [.. Enumerable.Repeat(color, 64)]).Write());

    /// <summary>
    /// The sprites differ only in name and width, which is why the tests tell them apart by
    /// Rect.Width. names maps additional names to sprites, such as Icons-hot to flame.
    /// </summary>
    private static (string, byte[]) Place(string page, (string Name, int Width)[] sprites, Dictionary<string, string> names)
    {
        var placed = Array.ConvertAll(sprites, static sprite => new AtlasSprite(sprite.Name, 0, 0, 0, sprite.Width, 8, 0.5f, 0.5f, 100f));
        return ("atlas.atlas", new AtlasFile([page], placed, names).Write());
    }

    /// <summary>Waits until no picture is read from the file in the background, because Windows doesn't delete files in use.</summary>
    private void Delete() => SharedFile.OpenWithRetries(_path, static path =>
    {
        // File.Delete accepts a missing file, which the first Write of a test relies on.
        File.Delete(path);
        return path;
    });

    private void Write(params (string Name, byte[] Content)[] files)
    {
        // ZipArchiveMode.Create throws if the file exists, so the old archive has to go first.
        Delete();
        using var archive = ZipFile.Open(_path, ZipArchiveMode.Create);
        foreach (var (name, content) in files)
        {
            using var entry = archive.CreateEntry(name).Open();
            entry.Write(content);
        }
    }
}
