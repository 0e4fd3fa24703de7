using Engine.Storage;

namespace Engine.Tests.Storage;

public class UserFolderTests
{
    /// <summary>As at schools, where nobody may write at home.</summary>
    [Fact]
    public void WhoeverCannotWriteAtHomeGetsAFolderForThisTime()
    {
        // Nobody writes there, not even who may write everywhere.
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have no such place.");
        var folder = UserFolder.Open("/sys/KrobleArena");
        File.WriteAllText(Path.Combine(folder, "preferences.json"), "{}");
        Assert.True(UserFolder.IsTemporary);
        Directory.Delete(folder, recursive: true);
    }
}
