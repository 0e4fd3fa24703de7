using Engine.Hosting;
using Engine.Storage;

namespace Engine.Tests.Hosting;

public sealed class KnownMethodsTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    public KnownMethodsTests() => UserFolder.Path = _folder.FullName;

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void APartIsRememberedWhenTheNextOneBeginsAndNotBegunAgain()
    {
        Assert.SkipWhen(Environment.ProcessorCount == 1, "The runtime compiles ahead only where there is another core.");
        var folder = Path.Combine(_folder.FullName, "compiled");
        KnownMethods.Prepare("lobby");
        Assert.Empty(Directory.GetFiles(folder));
        KnownMethods.Prepare("match");
        var lobby = Assert.Single(Directory.GetFiles(folder));
        Assert.Equal(("lobby", true), (Path.GetFileName(lobby), new FileInfo(lobby).Length > 0));

        // Otherwise the match would be over for the runtime.
        KnownMethods.Prepare("lobby");
        Assert.Single(Directory.GetFiles(folder));
    }
}
