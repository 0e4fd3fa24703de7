using Engine.Storage;

namespace Engine.Tests.Storage;

public class UserFolderTests
{
    /// <summary>At some schools, users can't write to their home directories.</summary>
    [Fact]
    public void AReadOnlyUserFolderIsReplacedByATemporaryCopy()
    {
        // Nobody can create files in this folder of the system, not even root.
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have no such folder.");
        var folder = UserFolder.Open("/sys/kernel/cgroup");
        Assert.All(Directory.GetFiles(folder), static file => Assert.False(new FileInfo(file).IsReadOnly));
        File.WriteAllText(Path.Combine(folder, "preferences.json"), "{}");
        Assert.True(UserFolder.IsTemporary);
        UserFolder.Clear();
        Assert.False(Directory.Exists(folder));
    }

    /// <summary>An exception would look like a crash when the player closes the game.</summary>
    [Fact]
    public void ATemporaryFolderThatCannotBeDeletedIsLeft()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && !Environment.IsPrivilegedProcess, "Root can delete any folder.");
        var folder = new DirectoryInfo(UserFolder.Open("/sys/kernel/cgroup"));
        File.WriteAllText(Path.Combine(folder.FullName, "preferences.json"), "{}");
        folder.Attributes |= FileAttributes.ReadOnly;
        UserFolder.Clear();
        folder.Attributes &= ~FileAttributes.ReadOnly;
        folder.Delete(recursive: true);
    }

    /// <summary>Without a folder, the game couldn't even open the window that reports the full disk.</summary>
    [Fact]
    public void AFullDiskDoesNotReplaceTheUserFolder()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have no such folder.");
        Assert.Equal("/proc", UserFolder.Open("/proc"));
        Assert.False(UserFolder.IsTemporary);
    }
}
