/*
 * Checks the records of called methods that KnownMethods keeps for each part of the game in the
 * "compiled" folder. Each test gets its own temporary user folder, which is deleted afterwards.
 */
using Engine.Hosting;
using Engine.Storage;

namespace Engine.Tests.Hosting;

public sealed class KnownMethodsTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    public KnownMethodsTests() => UserFolder.Path = _folder.FullName;

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void CalledMethodsAreRecordedWhenTheNextPartBegins()
    {
        Assert.SkipWhen(Environment.ProcessorCount == 1, "The runtime only compiles in advance if there is another core.");
        var recorded = _folder.CreateSubdirectory("compiled").FullName;
        File.WriteAllText(Path.Combine(recorded, "match"), "damaged");
        KnownMethods.Prepare("lobby");
        // Beginning "match" completes the record of "lobby", which must be on disk as soon as this
        // call returns.
        KnownMethods.Prepare("match");
        Assert.NotEmpty(File.ReadAllBytes(Path.Combine(recorded, "lobby")));
        Assert.False(File.Exists(Path.Combine(recorded, "match")), "A damaged file that crashes the program must not do so at every start.");
    }

    /// <summary>The game still has to open its window, to tell the player that the disk is full.</summary>
    [Fact]
    public void PartsBeginWithoutRecordsIfTheirFolderCannotBeCreated()
    {
        // A file with the folder's name prevents its creation. The test passes if Prepare doesn't
        // throw.
        File.WriteAllText(Path.Combine(_folder.FullName, "compiled"), "");
        KnownMethods.Prepare("start");
    }
}
