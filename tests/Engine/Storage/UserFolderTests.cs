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

    /// <summary>A window tells him why he can't play; without the folder there would be none.</summary>
    [Fact]
    public void WhoeverHasAFullDiskKeepsHisFolder()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have no such place.");
        Assert.Equal("/proc", UserFolder.Open("/proc"));
        Assert.False(UserFolder.IsTemporary);
    }
}
