using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using Core.Logging;
using Game.Common.Entities.Account;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;

namespace GameServer.Players;

/// <summary>
/// The player database. Committed transactions survive a crash of the process. Profiles are JSON, because old ones can still be read when a record
/// has got a new field, unlike in the wire format. Enum keys are stored by name: players who have a key that was renamed or removed can't be read.
/// </summary>
internal sealed partial class PlayerStore : IDisposable
{
    private const int Version = 2;

    // Version 1 of the store marked the privacy policy as accepted by everybody, although nobody had been asked.
    private const string TakeBackConsents = "UPDATE players SET save = json_set(save, '$.Profile.PrivacyPolicyVersion', 0) WHERE json_valid(save);";

    private const string FileName = "players.db";

    // SQLite's error codes for a damaged file, and for one that isn't a database.
    private const int Corrupt = 11;
    private const int NotADatabase = 26;

    private static readonly JsonSerializerOptions Format = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.Never,
    };

    private readonly SqliteConnection _connection;

    private PlayerStore(string path) => _connection = Connect(path);

    private static ILogger Log => field ??= LogManager.GetLogger<PlayerStore>();

    /// <summary>
    /// Opens or creates the store in a folder. A damaged one is renamed, and replaced by its last backup, or by an empty store if there is none.
    /// </summary>
    public static PlayerStore Open(string folder)
    {
        var (path, copy) = GetPaths(folder);
        while (true)
        {
            // A power failure may leave the file missing or empty. It would pass for a new store, and soon replace the backup.
            if (File.Exists(copy) && new FileInfo(path) is not { Exists: true, Length: > 0 })
            {
                Log.Warn($"Restoring the players from the backup of {File.GetLastWriteTimeUtc(copy):u}");
                RenameDamaged(path);
                // Moved, not copied: half a copy could pass for a store, and a damaged backup would be restored again and again. The next backup
                // comes soon.
                File.Move(copy, path);
            }
            var isNew = !File.Exists(path);
            try
            {
                return OpenFile(path);
            }
            catch (SqliteException exception) when (!isNew && exception.SqliteErrorCode is Corrupt or NotADatabase)
            {
                Log.Error("The player store is damaged", exception);
                RenameDamaged(path);
            }
        }
    }

    /// <summary>Returns the paths of the store in a folder and of its backup.</summary>
    public static (string Store, string Copy) GetPaths(string folder) => (Path.Combine(folder, FileName), Path.Combine(folder, FileName + ".copy"));

    public static SqliteConnection Connect(string path, SqliteOpenMode mode = SqliteOpenMode.ReadWriteCreate)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Mode = mode, Pooling = false }.ToString());
        connection.Open();
        return connection;
    }

    public static void Run(SqliteConnection connection, string text)
    {
        using var command = connection.CreateCommand();
        command.CommandText = text;
        command.ExecuteNonQuery();
    }

    /// <exception cref="SqliteException">The store is damaged.</exception>
    public static void Check(SqliteConnection connection)
    {
        using var check = connection.CreateCommand();
        check.CommandText = "PRAGMA quick_check(1)";
        if (check.ExecuteScalar() is not "ok")
            throw new SqliteException("The store is damaged", Corrupt);
    }

    /// <summary>Returns the player with this account, or null.</summary>
    public (long Id, PlayerSave Save)? Find(AccountTypeCode account, string token)
    {
        using var command = Command("SELECT p.id, p.save FROM accounts a JOIN players p ON p.id = a.player WHERE a.type = $type AND a.token = $token");
        command.Parameters.AddWithValue("$type", (int)account);
        command.Parameters.AddWithValue("$token", Hash(token));
        return Read(command);
    }

    public PlayerSave? Find(long id)
    {
        using var command = Command("SELECT id, save FROM players WHERE id = $id");
        command.Parameters.AddWithValue("$id", id);
        return Read(command)?.Save;
    }

    /// <summary>Stores a new player, whose profile gets its id here.</summary>
    public long Add(AccountTypeCode account, string token, PlayerSave save)
    {
        using var transaction = _connection.BeginTransaction();
        using (var command = Command("INSERT INTO players (save) VALUES ('') RETURNING id"))
            save.Profile.Id = (long)command.ExecuteScalar()!;
        Link(account, token, save.Profile.Id);
        Write(save);
        transaction.Commit();
        return save.Profile.Id;
    }

    /// <summary>Links another account to a player, and stores the player in the same transaction.</summary>
    public void Link(AccountTypeCode account, string token, PlayerSave save)
    {
        using var transaction = _connection.BeginTransaction();
        Link(account, token, save.Profile.Id);
        Write(save);
        transaction.Commit();
    }

    public void Link(AccountTypeCode account, string token, long player)
    {
        using var command = Command("INSERT OR REPLACE INTO accounts (type, token, player) VALUES ($type, $token, $player)");
        command.Parameters.AddWithValue("$type", (int)account);
        command.Parameters.AddWithValue("$token", Hash(token));
        command.Parameters.AddWithValue("$player", player);
        command.ExecuteNonQuery();
    }

    /// <summary>Stores players in one transaction.</summary>
    public void Save(params IEnumerable<PlayerSave> saves)
    {
        using var transaction = _connection.BeginTransaction();
        foreach (var save in saves)
            Write(save);
        transaction.Commit();
    }

    public void Delete(long id)
    {
        using var transaction = _connection.BeginTransaction();
        foreach (var text in new[] { "DELETE FROM accounts WHERE player = $id", "DELETE FROM rivals WHERE player = $id", "DELETE FROM players WHERE id = $id" })
        {
            using var command = Command(text);
            command.Parameters.AddWithValue("$id", id);
            command.ExecuteNonQuery();
        }
        transaction.Commit();
    }

    /// <summary>Whether another player has this name.</summary>
    public bool IsTaken(string name, long exceptId)
    {
        using var command = Command("SELECT EXISTS (SELECT 1 FROM players WHERE name = $name COLLATE NOCASE AND id <> $id)");
        command.Parameters.AddWithValue("$name", name.ToUpperInvariant());
        command.Parameters.AddWithValue("$id", exceptId);
        return (long)command.ExecuteScalar()! != 0;
    }

    public void Dispose() => _connection.Dispose();

    private static PlayerStore OpenFile(string path)
    {
        var store = new PlayerStore(path);
        try
        {
            store.Prepare();
            return store;
        }
        catch
        {
            store.Dispose();
            throw;
        }
    }

    /// <summary>Renames a damaged store and its log. The log may contain what the file lacks, and must not be applied to another one.</summary>
    private static void RenameDamaged(string path)
    {
        string[] endings = ["", "-wal", "-shm", "-journal"];
        // The backup may be damaged as well, and get here within the same second.
        var (time, number) = (DateTime.UtcNow, 1);
        while (Array.Exists(endings, ending => File.Exists(GetNewPath() + ending)))
            number++;
        var newPath = GetNewPath();
        foreach (var ending in endings)
        {
            if (File.Exists(path + ending))
                File.Move(path + ending, newPath + ending);
        }

        string GetNewPath() => $"{path}.damaged-{time:yyyyMMdd-HHmmss}-{number}";
    }

    private static byte[] Hash(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));

    private static (long Id, PlayerSave Save)? Read(SqliteCommand command)
    {
        using var row = command.ExecuteReader();
        if (!row.Read())
            return null;
        try
        {
            return (row.GetInt64(0), JsonSerializer.Deserialize<PlayerSave>(row.GetString(1), Format)!);
        }
        catch (JsonException exception)
        {
            // The player gets a new profile, instead of never being able to sign in again. The damaged one is kept.
            Log.Error($"The saved player {row.GetInt64(0)} cannot be read", exception);
            return null;
        }
    }

    private void Prepare()
    {
        // With a write-ahead log, a commit is a single write, and an interrupted one has no effect. The upkeep writes the log back, so commits don't
        // have to, unless it is huge. If both collide, busy_timeout tries again after a few milliseconds, but the .NET library only after 150 ms.
        Run(
            _connection,
            """
            PRAGMA journal_mode = WAL; PRAGMA wal_autocheckpoint = 100000; PRAGMA synchronous = NORMAL;
            PRAGMA busy_timeout = 5000; PRAGMA foreign_keys = ON
            """);
        Check(_connection);
        using var version = Command("PRAGMA user_version");
        var storedVersion = (long)version.ExecuteScalar()!;
        if (storedVersion > Version)
            throw new InvalidOperationException($"The player store is from a newer version of the game ({storedVersion})");
        Run(
            _connection,
            $"""
            BEGIN;
            CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT, save TEXT NOT NULL);
            CREATE INDEX IF NOT EXISTS names ON players (name COLLATE NOCASE);
            CREATE TABLE IF NOT EXISTS accounts (
                type INTEGER NOT NULL, token BLOB NOT NULL, player INTEGER NOT NULL REFERENCES players (id), PRIMARY KEY (type, token)) WITHOUT ROWID;
            CREATE INDEX IF NOT EXISTS owners ON accounts (player);
            CREATE TABLE IF NOT EXISTS rivals (
                week INTEGER NOT NULL, league INTEGER NOT NULL, team INTEGER NOT NULL, player INTEGER NOT NULL, entry TEXT NOT NULL,
                PRIMARY KEY (week, league, team, player)) WITHOUT ROWID;
            CREATE UNIQUE INDEX IF NOT EXISTS weeks ON rivals (player, week);
            {(storedVersion < 2 ? TakeBackConsents : "")}
            PRAGMA user_version = {Version};
            COMMIT;
            """);
    }

    private void Write(PlayerSave save)
    {
        using var command = Command("UPDATE players SET name = $name, save = CAST($save AS TEXT) WHERE id = $id");
        command.Parameters.AddWithValue("$id", save.Profile.Id);
        // SQLite only ignores the case of English letters.
        command.Parameters.AddWithValue("$name", save.Profile.Name!.ToUpperInvariant());
        // As UTF-8, because a string would be converted to it for SQLite. With thousands of players, that was a tenth of all allocated memory.
        command.Parameters.AddWithValue("$save", JsonSerializer.SerializeToUtf8Bytes(save, Format));
        command.ExecuteNonQuery();
        WriteRival(save);
    }

    private SqliteCommand Command(string text)
    {
        var command = _connection.CreateCommand();
        command.CommandText = text;
        return command;
    }
}
