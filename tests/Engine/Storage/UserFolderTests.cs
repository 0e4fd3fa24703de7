using Engine.Storage;

namespace Engine.Tests.Storage;

public class UserFolderTests
{
    /// <summary>As at schools, where nobody may write at home.</summary>
    [Fact]
    public void WhoeverCannotWriteAtHomeHasACopyForThisTime()
    {
        // Nobody makes files there, not even who may write everywhere.
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have no such place.");
        var folder = UserFolder.Open("/sys/kernel/cgroup");
        Assert.All(Directory.GetFiles(folder), static file => Assert.False(new FileInfo(file).IsReadOnly));
        File.WriteAllText(Path.Combine(folder, "preferences.json"), "{}");
        Assert.True(UserFolder.IsTemporary);
        UserFolder.Clear();
        Assert.False(Directory.Exists(folder));
    }
}
