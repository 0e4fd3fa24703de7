/*
 * Checks zip extraction through real files in a temporary folder. Unpack builds an archive in
 * memory and extracts it into Target, a subfolder of _folder, so that entries escaping from Target
 * still land where a test can find them. Dispose then removes the whole folder.
 */
using System.IO.Compression;
using Core.Utils;

namespace Core.Tests.Utils;

public sealed class ZipTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so no two cases share a folder.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    private string Target => Path.Combine(_folder, "target");

    [Fact]
    public void ExtractedFilesGetTheCurrentTime()
    {
        Unpack(("a/b.txt", "new"), ("empty/", ""));
        var file = Path.Combine(Target, "a", "b.txt");
        Assert.Equal("new", File.ReadAllText(file));
        Assert.True(File.GetLastWriteTimeUtc(file) > new DateTime(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc));
        Assert.True(Directory.Exists(Path.Combine(Target, "empty")));
    }

    /// <summary>
    /// "../target2/" leads to a sibling whose path also begins with the text of Target, which a
    /// plain prefix comparison would accept. "folder/" is a directory entry that carries content.
    /// </summary>
    [Theory]
    [InlineData("../outside.txt")]
    [InlineData("../target2/outside.txt")]
    [InlineData("folder/")]
    [InlineData("known.txt")]
    public void InvalidEntriesThrowAndChangeNothing(string name)
    {
        Directory.CreateDirectory(Target);
        var extracted = Path.Combine(Target, "known.txt");
        File.WriteAllText(extracted, "old");
        Assert.ThrowsAny<IOException>(() => Unpack((name, "new")));
        // Searching from _folder, not Target, also finds a file written outside the target.
        Assert.Equal([extracted], Directory.GetFiles(_folder, "*.txt", SearchOption.AllDirectories));
        Assert.Equal("old", File.ReadAllText(extracted));
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private void Unpack(params (string Name, string Text)[] files)
    {
        using var stream = new MemoryStream();
        using (var archive = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (name, text) in files)
            {
                var entry = archive.CreateEntry(name);
                // The time must be set before Open, because an entry in Create mode refuses the
                // change once it has been opened for writing.
                entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var writer = new StreamWriter(entry.Open());
                writer.Write(text);
            }
        }
        // The first archive must be disposed by now, since disposal writes the central directory;
        // leaveOpen keeps the stream usable for this second archive.
        using var source = new ZipArchive(stream, ZipArchiveMode.Read);
        source.ExtractToDirectoryWithoutUpdateLastWriteDate(Target);
    }
}
