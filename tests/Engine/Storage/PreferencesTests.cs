/*
 * Checks Preferences against real files: values must survive restarts, locks, crashes, damage and
 * several instances at once. A typical test writes through one instance, whose disposal stores
 * what is still unsaved, and reads the result through a second one on the same path. In between,
 * the tests prepare trouble by hand, in the file itself or in its neighbours ending in .new,
 * .copy, .lock and .broken. Where a CapturedLog is opened, it collects the logged lines so that
 * they can be counted.
 */
using System.Text;
using Engine.Storage;
using Engine.Tests.Window;

namespace Engine.Tests.Storage;

public sealed class PreferencesTests : IDisposable
{
    /// <summary>
    /// xUnit creates an instance of the class for each test case, so no two cases share a folder.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    private string FilePath => Path.Combine(_folder, "preferences.json");

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void ValuesAreKeptAfterARestart()
    {
        using (var preferences = new Preferences(FilePath))
        {
            // A letter outside ASCII and quotation marks show that encoding and escaping work in
            // both directions.
            preferences.SetString("Name", "Ёж \"1\"");
            preferences.SetInt("Count", -5);
            preferences.SetInt("Gone", 1);
            preferences.Remove("Gone");
        }
        using var again = new Preferences(FilePath);
        Assert.Equal(("Ёж \"1\"", -5, 7, ""), (again.GetString("Name"), again.GetInt("Count"), again.GetInt("Gone", 7), again.GetString("Gone")));
        // Both keys exist but hold the other type. The getters must then return the default, as
        // for a missing key, instead of converting or throwing.
        Assert.Equal((0, "none"), (again.GetInt("Name"), again.GetString("Count", "none")));
        Assert.True(again.Contains("Name") && !again.Contains("Gone"));
    }

    [Fact]
    public async Task ChangesAreWrittenAutomatically()
    {
        using var preferences = new Preferences(FilePath);
        preferences.SetInt("Count", 1);
        // Neither Save nor Dispose has run yet, so only the automatic write can create the file.
        // The loop waits at most 1200 × 50 ms, which is one minute.
        for (var i = 0; i < 1200 && !File.Exists(FilePath); i++)
            await Task.Delay(50, TestContext.Current.CancellationToken);
        using var other = new Preferences(FilePath);
        Assert.Equal(1, other.GetInt("Count"));
    }

    [Fact]
    public void ProgramsKeepEachOthersChanges()
    {
        // Both instances start before the file exists, so the second has not loaded "Mine" when it
        // stores "Yours" and must merge with what is on the disk. It is disposed first; the first
        // instance then closes without unsaved changes and must not put back its older state.
        using (var first = new Preferences(FilePath))
        using (var second = new Preferences(FilePath))
        {
            first.SetInt("Mine", 1);
            first.Save();
            second.SetInt("Yours", 2);
        }
        using var again = new Preferences(FilePath);
        Assert.Equal((1, 2), (again.GetInt("Mine"), again.GetInt("Yours")));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(FilePath));
    }

    [Fact]
    public void ACrashWhileWritingKeepsTheOldFile()
    {
        using (var preferences = new Preferences(FilePath))
            preferences.SetInt("Count", 1);
        // This is the state after a crash in the middle of a write: the new text is cut off, while
        // the real file is still whole.
        File.WriteAllText(FilePath + ".new", "{ \"Count\": ");
        // As if an administrator had left it behind.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(FilePath + ".new", UnixFileMode.None);
        // The leftover must neither be read in place of the file nor block the next write,
        // although its mode forbids opening it.
        using (var preferences = new Preferences(FilePath))
        {
            Assert.Equal(1, preferences.GetInt("Count"));
            preferences.SetInt("Count", 2);
        }
        using var again = new Preferences(FilePath);
        Assert.Equal(2, again.GetInt("Count"));
    }

    [Fact]
    public void ChangesAreKeptWhileTheFileIsLocked()
    {
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
        {
            preferences.SetInt("Count", 1);
            preferences.Save();
            // Backups and virus scanners lock files for a moment.
            using (new FileStream(FilePath, FileMode.Open, FileAccess.Read, FileShare.None))
            {
                // This Save can't reach the file, so the change has to stay pending. The stream is
                // closed before the preferences are disposed, and that disposal writes it.
                preferences.SetInt("Other", 2);
                preferences.Save();
            }
        }
        using var again = new Preferences(FilePath);
        Assert.Equal((1, 2), (again.GetInt("Count"), again.GetInt("Other")));
    }

    [Fact]
    public async Task ChangesAreWrittenOnceTheFileIsUnlocked()
    {
        using var log = new CapturedLog();
        using var preferences = new Preferences(FilePath);
        preferences.SetInt("Count", 1);
        preferences.Save();
        using (new FileStream(FilePath, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            preferences.SetInt("Count", 2);
            // The first logged line proves that an automatic write has failed during the lock.
            // Only then is the file released, after 10 seconds at the latest.
            for (var i = 0; i < 200 && log.Lines.Count == 0; i++)
                await Task.Delay(50, TestContext.Current.CancellationToken);
        }
        // Nothing calls Save again, so the 2 can only arrive through a repeated automatic write.
        for (var i = 0; i < 200 && !File.ReadAllText(FilePath).Contains('2'); i++)
            await Task.Delay(50, TestContext.Current.CancellationToken);
        Assert.Contains("2", File.ReadAllText(FilePath));
        // However often the write was tried during the lock, it may be logged only once.
        Assert.Single(log.Lines);
    }

    [Fact]
    public void AnUnwritableFileIsLoggedButThrowsNoException()
    {
        using var log = new CapturedLog();
        // The folder "gone" doesn't exist. Save and Dispose both meet the same failure, but
        // together they may log one line only.
        using (var preferences = new Preferences(Path.Combine(_folder, "gone", "preferences.json")))
        {
            preferences.SetInt("Count", 1);
            preferences.Save();
        }
        Assert.Single(log.Lines);
    }

    [Fact]
    public void AFileThatWasUnreadableKeepsItsValue()
    {
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
            preferences.SetString("Account", "old");
        Preferences later;
        string account;
        using (new FileStream(FilePath, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            // The file exists but can't be read now, so the instance doesn't know "old" and hands
            // out "new" for the time being.
            later = new Preferences(FilePath);
            account = later.GetOrAddString("Account", "new");
        }
        using (later)
        {
            // The game does this as soon as the server has accepted the account.
            later.SetString("Account", account);
            // Another key changes too, so that a write is due. It must store Count and still leave
            // "old" in place, although "new" has been set explicitly.
            later.SetInt("Count", 1);
        }
        using var again = new Preferences(FilePath);
        Assert.Equal(("new", "old", 1), (account, again.GetString("Account"), again.GetInt("Count")));
    }

    [Fact]
    public void NewValuesAreStoredAfterAnotherProgramHasHeldTheLock()
    {
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
        {
            preferences.SetInt("Count", 1);
            preferences.Save();
            string account;
            // FileMode.Open throws if the file is missing, so this also relies on the lock file
            // staying behind after Save.
            using (new FileStream(FilePath + ".lock", FileMode.Open, FileAccess.ReadWrite, FileShare.None))
                account = preferences.GetOrAddString("Account", "new");
            // The game does this as soon as the server has accepted the account.
            preferences.SetString("Account", account);
        }
        using var again = new Preferences(FilePath);
        Assert.Equal("new", again.GetString("Account"));
    }

    [Fact]
    public void DamagedFilesAreLoggedAndRenamed()
    {
        using var log = new CapturedLog();
        File.WriteAllText(FilePath, "{ \"Count\": ");
        using (var preferences = new Preferences(FilePath))
            preferences.SetInt("Other", 2);
        Assert.Single(log.Lines);
        // The damaged text must be kept unchanged under the other name, while the new value goes
        // into a fresh file.
        Assert.Equal("{ \"Count\": ", File.ReadAllText(FilePath + ".broken"));
        using var again = new Preferences(FilePath);
        Assert.Equal(2, again.GetInt("Other"));
    }

    /// <summary>The account may still be found in either of them.</summary>
    [Fact]
    public void ADamagedFileAndItsDamagedCopyAreBothKept()
    {
        using var log = new CapturedLog();
        // The two texts differ in their last characters, so the assertions can tell which file was
        // renamed to which name.
        File.WriteAllText(FilePath, "{ \"Account\": \"old\", ");
        File.WriteAllText(FilePath + ".copy", "{ \"Account\": \"old\"");
        using (var preferences = new Preferences(FilePath))
            preferences.SetString("Account", "new");
        Assert.Equal("{ \"Account\": \"old\", ", File.ReadAllText(FilePath + ".broken"));
        Assert.Equal("{ \"Account\": \"old\"", File.ReadAllText(FilePath + ".copy.broken"));
        using var again = new Preferences(FilePath);
        Assert.Equal("new", again.GetString("Account"));
    }

    /// <summary>The file contains the account, without which the player loses all progress.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("{ \"Account\": ")]
    [InlineData("{ \"Account\": \"\xFF\" }")]
    [InlineData("{ \"Account\": \"\\uD800\" }")]
    public void TheAccountSurvivesAMissingOrDamagedFile(string? left)
    {
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
            preferences.SetString("Account", "old");
        // The second round shows that the repair and the write after it have left behind another
        // copy that can be used.
        for (var i = 0; i < 2; i++)
        {
            File.Delete(FilePath);
            if (left is not null)
                File.WriteAllText(FilePath, left, Encoding.Latin1);
            using (new Preferences(FilePath))
            {
            }
            using var again = new Preferences(FilePath);
            Assert.Equal("old", again.GetString("Account"));
            // The value differs in each round (1, then 2), so there is a change to write when the
            // instance is disposed at the end of the round.
            again.SetInt("Count", i + 1);
        }
        // A missing file is no reason to log. A damaged one is logged once per round, although two
        // instances are opened in each, because the second finds it repaired.
        Assert.Equal(left is null ? 0 : 2, log.Lines.Count);
    }

    [Fact]
    public void TheAccountSurvivesWhenSeveralProgramsRepairTheFileAtTheSameTime()
    {
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
            preferences.SetString("Account", "old");
        var content = File.ReadAllText(FilePath);
        for (var i = 0; i < 20; i++)
        {
            // The good copy is put back before the file is damaged, so each round starts with
            // exactly one usable source.
            File.WriteAllText(FilePath + ".copy", content);
            File.WriteAllText(FilePath, "{ \"Account\": ");
            // Parallel.For returns after all iterations and throws if one of them has failed, so
            // the assertions inside count. One instance also writes while the others may still be
            // repairing.
            Parallel.For(0, 100, program =>
            {
                using var preferences = new Preferences(FilePath);
                Assert.Equal("old", preferences.GetString("Account"));
                if (program == 0)
                    preferences.SetInt("Count", i);
            });
        }
    }

    /// <summary>This happens if the game was run as administrator. It can't be tested as administrator, who may read every file.</summary>
    [Fact]
    public void TheAccountSurvivesAnUnreadableFile()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess, "This user can read every file.");
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
            preferences.SetString("Account", "old");
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(FilePath, UnixFileMode.None);
        // Mode None makes opening the file fail even for its owner. The new count must still end
        // up together with the old account.
        using (var again = new Preferences(FilePath))
            again.SetInt("Count", 1);
        using var later = new Preferences(FilePath);
        Assert.Equal(("old", 1), (later.GetString("Account"), later.GetInt("Count")));
    }

    /// <summary>A full disk or a crash damages the copy. If it replaced the file, nobody could restore the account.</summary>
    [Fact]
    public void ADamagedCopyDoesNotReplaceAnUnreadableFile()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess, "This user can read every file.");
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
            preferences.SetString("Account", "old");
        var content = File.ReadAllText(FilePath);
        // An empty copy can't supply the account, so neither source is usable while the file is
        // unreadable.
        File.WriteAllText(FilePath + ".copy", "");
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(FilePath, UnixFileMode.None);
        using (var again = new Preferences(FilePath))
            again.GetOrAddString("Account", "new");
        // Reading is allowed again only for the comparison below. The text must be exactly the old
        // one, without "new" or any other change.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(FilePath, UnixFileMode.UserRead);
        Assert.Equal(content, File.ReadAllText(FilePath));
    }

    [Fact]
    public void ChangesAreNotWrittenAgainIfOnlyTheCopyFails()
    {
        using var log = new CapturedLog();
        // A folder in the place of the copy makes writing the copy fail, while the file itself can
        // be written.
        Directory.CreateDirectory(FilePath + ".copy");
        using (var preferences = new Preferences(FilePath))
        {
            preferences.SetInt("Count", 1);
            preferences.Save();
            Assert.Contains("1", File.ReadAllText(FilePath));
            // If the failed copy had left the change pending, Dispose would write it again and the
            // deleted file would reappear.
            File.Delete(FilePath);
        }
        Assert.False(File.Exists(FilePath));
        Assert.Single(log.Lines);
    }
}
