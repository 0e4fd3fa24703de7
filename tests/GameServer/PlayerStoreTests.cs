using Game.Common.Entities.Account;
using GameServer.Players;
using Microsoft.Data.Sqlite;

namespace GameServer.Tests;

public sealed class PlayerStoreTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("kroble-store").FullName;

    /// <summary>The machine may lose its power at any moment, also while a damaged file is being replaced.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheCopyTakesThePlaceOfAStoreThatIsGone(bool isThere)
    {
        TestContent.Load();
        var (path, yesterday) = (Path.Combine(_folder, "players.db"), DateTime.UtcNow.AddDays(-1));
        using (var store = PlayerStore.Open(_folder))
            store.Add(AccountTypeCode.Device, "device", NewPlayers.Create(yesterday, new Random(1)));
        File.SetLastWriteTimeUtc(path + ".copy", yesterday);
        PlayerStore.Open(_folder).Dispose();
        File.SetLastWriteTimeUtc(path + ".copy", yesterday);
        File.Delete(path);
        if (isThere)
            File.Create(path).Dispose();
        for (var start = 0; start < 2; start++)
        {
            using var store = PlayerStore.Open(_folder);
            Assert.Equal(1, store.Find(AccountTypeCode.Device, "device")?.Id);
        }
    }

    [Fact]
    public void WhoeverCannotBeReadAnyMoreBeginsAnew()
    {
        TestContent.Load();
        using (var store = PlayerStore.Open(_folder))
            store.Add(AccountTypeCode.Device, "device", NewPlayers.Create(DateTime.UtcNow, new Random(1)));
        using (var damage = new SqliteConnection($"Data Source={Path.Combine(_folder, "players.db")};Pooling=False"))
        {
            damage.Open();
            using var command = damage.CreateCommand();
            command.CommandText = "UPDATE players SET save = substr(save, 2)";
            command.ExecuteNonQuery();
        }
        using var opened = PlayerStore.Open(_folder);
        Assert.Null(opened.Find(AccountTypeCode.Device, "device"));
        var id = opened.Add(AccountTypeCode.Device, "device", NewPlayers.Create(DateTime.UtcNow, new Random(2)));
        Assert.Equal(id, opened.Find(AccountTypeCode.Device, "device")?.Id);
    }

    /// <summary>So it was stored for everybody at first.</summary>
    [Fact]
    public void AConsentThatNobodyGaveIsTakenBackOnce()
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
        using (var former = new SqliteConnection($"Data Source={Path.Combine(_folder, "players.db")};Pooling=False"))
        {
            former.Open();
            using var command = former.CreateCommand();
            command.CommandText = "PRAGMA user_version = 1; UPDATE players SET save = substr(save, 2) WHERE id = 2";
            command.ExecuteNonQuery();
        }
        using (var store = PlayerStore.Open(_folder))
        {
            var save = store.Find(1)!;
            Assert.Equal(0, save.Profile.PrivacyPolicyVersion);
            save.Profile.PrivacyPolicyVersion = 1;
            store.Save(save);
        }
        using var again = PlayerStore.Open(_folder);
        Assert.Equal(1, again.Find(1)!.Profile.PrivacyPolicyVersion);
    }

    [Fact]
    public void WithADamagedCopyTooAllBeginAnew()
    {
        TestContent.Load();
        PlayerStore.Open(_folder).Dispose();
        foreach (var file in new[] { "players.db", "players.db.copy" })
            File.WriteAllText(Path.Combine(_folder, file), new string('x', 8192));
        using var opened = PlayerStore.Open(_folder);
        Assert.True(opened.Add(AccountTypeCode.Device, "device", NewPlayers.Create(DateTime.UtcNow, new Random(1))) > 0);
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);
}
