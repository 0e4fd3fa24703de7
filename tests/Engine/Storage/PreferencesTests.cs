using Engine.Storage;
using Engine.Tests.Window;

namespace Engine.Tests.Storage;

public sealed class PreferencesTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    private string FilePath => Path.Combine(_folder, "preferences.json");

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void ValuesOutliveTheProgram()
    {
        using (var preferences = new Preferences(FilePath))
        {
            preferences.SetString("Name", "Ёж \"1\"");
            preferences.SetInt("Count", -5);
            preferences.SetInt("Gone", 1);
            preferences.Remove("Gone");
        }
        using var again = new Preferences(FilePath);
        Assert.Equal(("Ёж \"1\"", -5, 7, ""), (again.GetString("Name"), again.GetInt("Count"), again.GetInt("Gone", 7), again.GetString("Gone")));
        Assert.Equal((0, "none"), (again.GetInt("Name"), again.GetString("Count", "none")));
        Assert.True(again.Contains("Name") && !again.Contains("Gone"));
    }

    [Fact]
    public async Task AChangeReachesTheFileByItself()
    {
        using var preferences = new Preferences(FilePath);
        preferences.SetInt("Count", 1);
        for (var i = 0; i < 1200 && !File.Exists(FilePath); i++)
            await Task.Delay(50, TestContext.Current.CancellationToken);
        using var other = new Preferences(FilePath);
        Assert.Equal(1, other.GetInt("Count"));
    }

    [Fact]
    public void TwoProgramsKeepWhatTheOtherOneRemembers()
    {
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
    public void ACrashWhileWritingLeavesTheOldFile()
    {
        using (var preferences = new Preferences(FilePath))
            preferences.SetInt("Count", 1);
        File.WriteAllText(FilePath + ".new", "{ \"Count\": ");
        using (var preferences = new Preferences(FilePath))
        {
            Assert.Equal(1, preferences.GetInt("Count"));
            preferences.SetInt("Count", 2);
        }
        using var again = new Preferences(FilePath);
        Assert.Equal(2, again.GetInt("Count"));
    }

    [Fact]
    public void WhoeverHoldsTheFileForAMomentLosesNobodyAnything()
    {
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
        {
            preferences.SetInt("Count", 1);
            preferences.Save();
            // As backups and virus scanners do.
            using (new FileStream(FilePath, FileMode.Open, FileAccess.Read, FileShare.None))
            {
                preferences.SetInt("Other", 2);
                preferences.Save();
            }
        }
        using var again = new Preferences(FilePath);
        Assert.Equal((1, 2), (again.GetInt("Count"), again.GetInt("Other")));
    }

    [Fact]
    public async Task AChangeReachesTheFileOnceItIsFree()
    {
        using var log = new CapturedLog();
        using var preferences = new Preferences(FilePath);
        preferences.SetInt("Count", 1);
        preferences.Save();
        using (new FileStream(FilePath, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            preferences.SetInt("Count", 2);
            for (var i = 0; i < 200 && log.Lines.Count == 0; i++)
                await Task.Delay(50, TestContext.Current.CancellationToken);
        }
        for (var i = 0; i < 200 && !File.ReadAllText(FilePath).Contains('2'); i++)
            await Task.Delay(50, TestContext.Current.CancellationToken);
        Assert.Contains("2", File.ReadAllText(FilePath));
        Assert.Single(log.Lines);
    }

    [Fact]
    public void WhereNothingCanBeWrittenTheProgramEndsAllTheSame()
    {
        using var log = new CapturedLog();
        using (var preferences = new Preferences(Path.Combine(_folder, "gone", "preferences.json")))
        {
            preferences.SetInt("Count", 1);
            preferences.Save();
        }
        Assert.Single(log.Lines);
    }

    [Fact]
    public void WhatStandsInForAFileThatCannotBeReadNeverReplacesIt()
    {
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
            preferences.SetString("Account", "old");
        Preferences later;
        string account;
        using (new FileStream(FilePath, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            later = new Preferences(FilePath);
            account = later.GetOrAddString("Account", "new");
        }
        using (later)
        {
            // As soon as the server has accepted it.
            later.SetString("Account", account);
            later.SetInt("Count", 1);
        }
        using var again = new Preferences(FilePath);
        Assert.Equal(("new", "old", 1), (account, again.GetString("Account"), again.GetInt("Count")));
    }

    [Fact]
    public void WhatIsNewOutlivesAnotherProgramThatWritesForLong()
    {
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
        {
            preferences.SetInt("Count", 1);
            preferences.Save();
            string account;
            using (new FileStream(FilePath + ".lock", FileMode.Open, FileAccess.ReadWrite, FileShare.None))
                account = preferences.GetOrAddString("Account", "new");
            // As soon as the server has accepted it.
            preferences.SetString("Account", account);
        }
        using var again = new Preferences(FilePath);
        Assert.Equal("new", again.GetString("Account"));
    }

    [Fact]
    public void ABrokenFileIsToldAndPutAside()
    {
        using var log = new CapturedLog();
        File.WriteAllText(FilePath, "{ \"Count\": ");
        using (var preferences = new Preferences(FilePath))
            preferences.SetInt("Other", 2);
        Assert.Single(log.Lines);
        Assert.Equal("{ \"Count\": ", File.ReadAllText(FilePath + ".broken"));
        using var again = new Preferences(FilePath);
        Assert.Equal(2, again.GetInt("Other"));
    }

    /// <summary>The account of the player stands there, and with it all that he has won.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("{ \"Account\": ")]
    public void ADamagedFileCostsNobodyHisAccount(string left)
    {
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
            preferences.SetString("Account", "old");
        for (var i = 0; i < 2; i++)
        {
            File.WriteAllText(FilePath, left);
            using (new Preferences(FilePath))
            {
            }
            using var again = new Preferences(FilePath);
            Assert.Equal("old", again.GetString("Account"));
            again.SetInt("Count", i + 1);
        }
        Assert.Equal(2, log.Lines.Count);
    }

    /// <summary>An administrator has written it anew. He may read everything, so that this can only be seen as somebody else.</summary>
    [Fact]
    public void WhoMayNotReadHisFileAnyMoreKeepsHisAccount()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess, "Nothing is forbidden here");
        using var log = new CapturedLog();
        using (var preferences = new Preferences(FilePath))
            preferences.SetString("Account", "old");
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(FilePath, UnixFileMode.None);
        using (var again = new Preferences(FilePath))
            again.SetInt("Count", 1);
        using var later = new Preferences(FilePath);
        Assert.Equal(("old", 1), (later.GetString("Account"), later.GetInt("Count")));
    }

    [Fact]
    public void WhatIsWrittenIsNotWrittenAgainForWantOfACopy()
    {
        using var log = new CapturedLog();
        Directory.CreateDirectory(FilePath + ".copy");
        using (var preferences = new Preferences(FilePath))
        {
            preferences.SetInt("Count", 1);
            preferences.Save();
            Assert.Contains("1", File.ReadAllText(FilePath));
            File.Delete(FilePath);
        }
        Assert.False(File.Exists(FilePath));
        Assert.Single(log.Lines);
    }
}
