/*
 * Checks that the SQLite store of players survives crashes, damaged files and careless handling.
 * Tests open a PlayerStore in a temporary folder, save players, run the upkeep that maintains the
 * backup copy, and then delete, move or damage files before opening the store again. Some copy the
 * files of an open store to another folder, which looks like the folder of a server that was
 * killed. A copy is given an older time wherever the next upkeep should consider replacing it.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Account;
using GameServer.Players;
using Microsoft.Data.Sqlite;

namespace GameServer.Tests;

public sealed class PlayerStoreTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("kroble-store").FullName;

    private string StorePath => Path.Combine(_folder, "players.db");

    /// <summary>
    /// Must match the name that the upkeep gives to its backup, because the tests change the file's
    /// time and compare its content.
    /// </summary>
    private string CopyPath => StorePath + ".copy";

    /// <summary>A power failure may happen at any moment, even while a damaged file is being replaced.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MissingOrEmptyStoresAreRestoredFromTheirBackup(bool isThere)
    {
        TestContent.Load();
        using (var store = PlayerStore.Open(_folder))
        {
            // The first backup is made before the player is added. The player can only be restored
            // if the second upkeep replaces it, and for that the copy must look a day old.
            DoUpkeep();
            Add(store, "device");
            File.SetLastWriteTimeUtc(CopyPath, DateTime.UtcNow.AddDays(-1));
            DoUpkeep();
        }
        File.Delete(StorePath);
        if (isThere)
            File.Create(StorePath).Dispose();
        // The second start shows that the restored store is complete and opens normally, with the
        // same id for the player.
        for (var start = 0; start < 2; start++)
        {
            using var store = PlayerStore.Open(_folder);
            Assert.Equal(1, store.Find(AccountTypeCode.Device, "device")?.Id);
        }
    }

    /// <summary>SQLite ignores the log from the first wrong bit on.</summary>
    [Fact]
    public void ADamagedLogOnlyLosesSavesSinceTheLastUpkeep()
    {
        TestContent.Load();
        var killed = Directory.CreateDirectory(Path.Combine(_folder, "killed")).FullName;
        using (var store = PlayerStore.Open(_folder))
        {
            Add(store, "first");
            // Moves the first player from the log into the main file. The second one is added
            // afterwards and is only in the log.
            DoUpkeep();
            Add(store, "second");
            // The files are copied while the store is open, because closing it would write the log
            // into the main file and leave nothing to damage.
            File.Copy(StorePath, Path.Combine(killed, "players.db"));
            var log = ReadOpen(StorePath + "-wal");
            // The log has a header of 32 bytes, and each frame starts with one of 24, so byte 100
            // is in the page data of the first frame. Its checksum no longer matches, and SQLite
            // drops this frame and all later ones.
            log[100] ^= 1;
            File.WriteAllBytes(Path.Combine(killed, "players.db-wal"), log);
        }
        using var opened = PlayerStore.Open(killed);
        Assert.NotNull(opened.Find(AccountTypeCode.Device, "first"));
        Assert.Null(opened.Find(AccountTypeCode.Device, "second"));
    }

    /// <summary>The log before the wrong bit may be older than the store itself, and must not be applied to it.</summary>
    [Fact]
    public async Task ADamagedLogNeverRestoresOldDataWhilePlayersAreSaved()
    {
        const int SavedKrobles = 30;
        TestContent.Load();
        byte[] saved, log;
        using (var store = PlayerStore.Open(_folder))
        {
            DoUpkeep();
            var saves = Enumerable.Range(0, 10).Select(i => Add(store, $"device {i}")).ToArray();
            // All ten players get the same rising number, so the number in an opened store tells
            // how old its data is.
            var krobles = 0;
            // These 30 saves are finished before the upkeep starts, so a store found after the
            // upkeep may never show less than 30.
            while (krobles < SavedKrobles)
                Save();
            // Saves go on while the upkeep runs on another thread, so that new entries reach the
            // log in the middle of its work.
            for (var upkeep = Task.Run(DoUpkeep, TestContext.Current.CancellationToken); !upkeep.IsCompleted;)
            {
                Save();
                await Task.Delay(20, TestContext.Current.CancellationToken);
            }
            (saved, log) = (ReadOpen(StorePath), ReadOpen(StorePath + "-wal"));

            void Save()
            {
                krobles++;
                foreach (var save in saves)
                    save.Profile.Resources[ResourceType.Krobles] = krobles;
                store.Save(saves);
            }
        }
        // Flips one bit at each eighth of the log. For a log of 80,000 bytes, these are bytes 0,
        // 10,000 and so on up to 70,000. The first hits the header, which makes the whole log
        // invalid, and the others leave a growing valid part before the damage. If the log is
        // empty, the main file must be enough on its own.
        for (var eighth = 0; eighth < 8; eighth++)
        {
            var killed = Directory.CreateDirectory(Path.Combine(_folder, $"killed {eighth}")).FullName;
            File.WriteAllBytes(Path.Combine(killed, "players.db"), saved);
            var damaged = log.ToArray();
            if (log.Length > 0)
                damaged[log.Length * eighth / 8] ^= 1;
            File.WriteAllBytes(Path.Combine(killed, "players.db-wal"), damaged);
            using var opened = PlayerStore.Open(killed);
            // The players were added to an empty store, so their ids are 1 to 10. Newer numbers
            // than 30 are fine, because saving went on during the upkeep.
            Assert.All(Enumerable.Range(1, 10), id => Assert.InRange(opened.Find(id)!.Profile.Resources[ResourceType.Krobles], SavedKrobles, int.MaxValue));
        }
    }

    [Fact]
    public void ADamagedStoreDoesNotReplaceItsLastGoodBackup()
    {
        TestContent.Load();
        using var store = PlayerStore.Open(_folder);
        for (var i = 0; i < 20; i++)
            Add(store, $"device {i}");
        DoUpkeep();
        // The copy looks old enough to be replaced, so only the damage can keep the upkeep from
        // doing it.
        File.SetLastWriteTimeUtc(CopyPath, DateTime.UtcNow.AddDays(-1));
        var copy = File.ReadAllBytes(CopyPath);
        using (var file = new FileStream(StorePath, FileMode.Open, FileAccess.Write, FileShare.ReadWrite))
        {
            // Overwrites the third quarter of the file with zeros and keeps its length. The header
            // at the start stays intact, so the file still looks like a database at first sight.
            // The store is open meanwhile, which is why the stream shares reading and writing.
            file.Position = file.Length / 2;
            file.Write(new byte[file.Length / 4]);
        }
        DoUpkeep();
        Assert.Equal(copy, File.ReadAllBytes(CopyPath));
        // The open store has its log and shared memory files, but no unfinished copy may be left
        // behind.
        Assert.Equal(["players.db", "players.db-shm", "players.db-wal", "players.db.copy"], Directory.GetFiles(_folder).Select(Path.GetFileName).Order());
    }

    /// <summary>Somebody may forget to stop the server before restoring a backup.</summary>
    [Fact]
    public void TheBackupSurvivesIfTheStoreIsMovedWhileTheServerIsRunning()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Open files can't be moved");
        TestContent.Load();
        using (var store = PlayerStore.Open(_folder))
        {
            Add(store, "device");
            DoUpkeep();
            // The copy already holds the player. It is made to look old so that the upkeep after
            // the move is tempted to replace it, though there is no store at the usual path any
            // more.
            File.SetLastWriteTimeUtc(CopyPath, DateTime.UtcNow.AddDays(-1));
            File.Move(StorePath, StorePath + ".moved");
            DoUpkeep();
        }
        using var restored = PlayerStore.Open(_folder);
        Assert.Equal(1, restored.Find(AccountTypeCode.Device, "device")?.Id);
    }

    [Fact]
    public void PlayersWithDamagedDataGetANewProfile()
    {
        TestContent.Load();
        using (var store = PlayerStore.Open(_folder))
            store.Add(AccountTypeCode.Device, "device", NewPlayers.Create(DateTime.UtcNow, new Random(1)));
        // Without pooling, disposing the connection really closes the file, so it can't disturb
        // the store that is opened next.
        using (var damage = new SqliteConnection($"Data Source={Path.Combine(_folder, "players.db")};Pooling=False"))
        {
            damage.Open();
            using var command = damage.CreateCommand();
            // Cutting off the start of the saved data makes it unreadable, while the row and the
            // database itself stay valid.
            command.CommandText = "UPDATE players SET save = substr(save, 2)";
            command.ExecuteNonQuery();
        }
        using var opened = PlayerStore.Open(_folder);
        // The unreadable save counts as not found and doesn't throw. The same device must then be
        // able to register again and be found under the new id.
        Assert.Null(opened.Find(AccountTypeCode.Device, "device"));
        var id = opened.Add(AccountTypeCode.Device, "device", NewPlayers.Create(DateTime.UtcNow, new Random(2)));
        Assert.Equal(id, opened.Find(AccountTypeCode.Device, "device")?.Id);
    }

    /// <summary>The first version of the store marked the policy as accepted by everybody.</summary>
    [Fact]
    public void OldConsentsToThePrivacyPolicyAreResetOnce()
    {
        TestContent.Load();
        using (var store = PlayerStore.Open(_folder))
        {
            foreach (var name in new[] { "device", "damaged" })
            {
                var save = NewPlayers.Create(DateTime.UtcNow, new Random(1));
                save.Profile.PrivacyPolicyVersion = 1;
                store.Add(AccountTypeCode.Device, name, save);
            }
        }
        using (var oldStore = new SqliteConnection($"Data Source={Path.Combine(_folder, "players.db")};Pooling=False"))
        {
            oldStore.Open();
            using var command = oldStore.CreateCommand();
            // The version number makes the store look like an old one. The second player's save is
            // damaged as well, to show that one unreadable save doesn't stop the others from being
            // converted.
            command.CommandText = "PRAGMA user_version = 1; UPDATE players SET save = substr(save, 2) WHERE id = 2";
            command.ExecuteNonQuery();
        }
        using (var store = PlayerStore.Open(_folder))
        {
            var save = store.Find(1)!;
            Assert.Equal(0, save.Profile.PrivacyPolicyVersion);
            // The player accepts the policy again after the reset. The next start must keep this,
            // so the conversion may run only once for each store.
            save.Profile.PrivacyPolicyVersion = 1;
            store.Save(save);
        }
        using var again = PlayerStore.Open(_folder);
        Assert.Equal(1, again.Find(1)!.Profile.PrivacyPolicyVersion);
    }

    [Fact]
    public void ANewStoreIsCreatedIfTheBackupIsDamagedToo()
    {
        TestContent.Load();
        // Text without the SQLite header is no database, so neither the store nor its backup can
        // be opened.
        foreach (var path in new[] { StorePath, CopyPath })
            File.WriteAllText(path, new string('x', 8192));
        using var opened = PlayerStore.Open(_folder);
        Assert.True(opened.Add(AccountTypeCode.Device, "device", NewPlayers.Create(DateTime.UtcNow, new Random(1))) > 0);
        // Both files are set aside under a new name instead of being deleted, so their data could
        // still be examined.
        Assert.Equal(2, Directory.GetFiles(_folder, "*.damaged-*").Length);
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// Adds a new player and returns the same object, so that callers can change it and save it
    /// again. The fixed seed keeps the random part of all these saves equal.
    /// </summary>
    private static PlayerSave Add(PlayerStore store, string token)
    {
        var save = NewPlayers.Create(DateTime.UtcNow, new Random(1));
        store.Add(AccountTypeCode.Device, token, save);
        return save;
    }

    /// <summary>Reads a file of an open store. On Windows, readers must allow it to go on writing.</summary>
    private static byte[] ReadOpen(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        var content = new byte[file.Length];
        file.ReadExactly(content);
        return content;
    }

    /// <summary>Runs the upkeep once, because it finishes its first run before it is disposed.</summary>
    private void DoUpkeep() => new StoreUpkeep(_folder).Dispose();
}
