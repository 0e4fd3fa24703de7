/*
 * Checks that a failed load leaves a bundle usable: loading fails while another handle locks the
 * archive, and the same bundle must deliver the asset once that handle is closed.
 */
using System.IO.Compression;
using Engine.Assets;
using Engine.Graphics;

namespace Engine.Tests.Assets;

public class AssetBundleTests
{
    [Fact]
    public void AssetsCanBeLoadedAfterAFailedAttempt()
    {
        var path = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        try
        {
            using (var archive = ZipFile.Open(path, ZipArchiveMode.Create))
            {
                using var entry = archive.CreateEntry("dot.picture").Open();
                entry.Write(new Picture(1, 1, [Color32.White]).Write());
            }
            using var bundle = new AssetBundle(path);
            // FileShare.None refuses other handles, so Load meets an IOException when it reads the
            // archive.
            using (new FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
                Assert.ThrowsAny<IOException>(() => bundle.Load("dot"));
            Assert.Same(bundle.Load("dot"), bundle.Load<Texture2D>("dot"));
        }
        finally
        {
            File.Delete(path);
        }
    }
}
