using System.IO.Compression;
using Engine.Assets;
using Engine.Graphics;
using Engine.Tests.Window;
using Picture = Engine.Assets.Picture;

namespace Engine.Tests.Assets;

/// <summary>Bundles whose file changes while the game runs.</summary>
public sealed class LiveUpdateTests(WindowFixture window) : IDisposable
{
    private static readonly Color32 Red = new(255, 0, 0);
    private static readonly Color32 Green = new(0, 255, 0);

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

    public void Dispose() => File.Delete(_path);

    private static (string, byte[]) Fill(string name, Color32 color) =>
        ($"{name}.picture", new Picture(8, 8, [.. Enumerable.Repeat(color, 64)]).Write());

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
