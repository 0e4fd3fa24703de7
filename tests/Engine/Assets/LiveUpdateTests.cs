using System.IO.Compression;
using Engine.Assets;
using Engine.Graphics;
using Engine.Rendering;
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
        bundle.Renew()();
        Write(Fill("page", Green), Fill("other", Red));
        bundle.Renew()();
        Assert.Equal(Green, page.ReadPixels()[0]);
    });

    [Fact]
    public void SpritesThatMoveToANewPageKeepTheirPictureAndGetLaterChanges() => window.Run(() =>
    {
        Write(Fill("first", Red), Place("first", [("dot", 8)], []));
        using var bundle = new AssetBundle(_path);
        Assert.True(bundle.Load<SpriteAtlasAsset>("atlas").TryGet("dot", out var dot));
        foreach (var color in new[] { Red, Green })
        {
            Write(Fill("first", Blue), Fill("second", color), Place("second", [("dot", 8)], []));
            bundle.Renew()();
            Assert.Equal(color, dot.Texture.ReadPixels()[0]);
        }
    });

    [Fact]
    public void AChangedNameOfADrawingDoesNotAffectItsOtherNames() => window.Run(() =>
    {
        Write(Fill("page", Red), Place("page", [("flame", 8), ("spot", 4)], new() { ["Icons-hot"] = "flame", ["Icons-burnt"] = "flame" }));
        using var bundle = new AssetBundle(_path);
        var atlas = bundle.Load<SpriteAtlasAsset>("atlas");
        Assert.True(atlas.TryGet("Icons-hot", out var shown));

        Write(Fill("page", Red), Place("page", [("flame", 7), ("spot", 3)], new() { ["Icons-hot"] = "flame", ["Icons-burnt"] = "spot" }));
        bundle.Renew()();
        Assert.Equal(7f, shown.Rect.Width);
        Assert.True(atlas.TryGet("Icons-burnt", out var burnt));
        Assert.Equal(3f, burnt.Rect.Width);

        // The drawing is renamed.
        Write(Fill("page", Red), Place("page", [("fire", 6), ("spot", 2)], new() { ["Icons-hot"] = "fire", ["Icons-burnt"] = "spot" }));
        bundle.Renew()();
        Assert.Equal((6f, 2f), (shown.Rect.Width, burnt.Rect.Width));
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

    public void Dispose() => File.Delete(_path);

    private static (string, byte[]) Fill(string name, Color32 color) =>
        ($"{name}.picture", new Picture(8, 8, [.. Enumerable.Repeat(color, 64)]).Write());

    private static (string, byte[]) Place(string page, (string Name, int Width)[] sprites, Dictionary<string, string> names)
    {
        var placed = Array.ConvertAll(sprites, static sprite => new AtlasSprite(sprite.Name, 0, 0, 0, sprite.Width, 8, 0.5f, 0.5f, 100f));
        return ("atlas.atlas", new AtlasFile([page], placed, names).Write());
    }

    private void Write(params (string Name, byte[] Content)[] files)
    {
        File.Delete(_path);
        using var archive = ZipFile.Open(_path, ZipArchiveMode.Create);
        foreach (var (name, content) in files)
        {
            using var entry = archive.CreateEntry(name).Open();
            entry.Write(content);
        }
    }
}
