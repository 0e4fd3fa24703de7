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
/// The players on disk. A transaction that has returned outlives the end of the process, however it comes. Profiles are JSON: a
/// record that has got one more field can still read old ones, which the wire form cannot. Keys out of enums are written by name: where
/// one was renamed or taken out, nobody who has it can be read any more.
/// </summary>
internal sealed partial class PlayerStore : IDisposable
{
    private const int Version = 2;

    // Everybody was said to have accepted the first privacy policy, though nobody had been asked.
    private const string TakeBackConsents = "UPDATE players SET save = json_set(save, '$.Profile.PrivacyPolicyVersion', 0) WHERE json_valid(save);";

    private const string FileName = "players.db";

    // SQLite's codes for a file that is broken, or none of its own.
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

    /// <summary>Opens the store in a folder, or makes one. A damaged one is set aside and never written to; its last copy takes its place.</summary>
    public static PlayerStore Open(string folder)
    {
        var (path, copy) = GetPaths(folder);
        while (true)
        {
            // Lost or emptied with the power of the machine, it would pass for a new one, and so would the next copy.
            if (File.Exists(copy) && new FileInfo(path) is not { Exists: true, Length: > 0 })
            {
                Log.Warn($"The saved players are taken from their copy of {File.GetLastWriteTimeUtc(copy):u}");
                SetAside(path);
                // Moved rather than copied: half a copy could pass for a store, and a damaged one would be tried for ever. Another one is made soon.
                File.Move(copy, path);
            }
            var isNew = !File.Exists(path);
            try
            {
                return OpenFile(path);
            }
            catch (SqliteException exception) when (!isNew && exception.SqliteErrorCode is Corrupt or NotADatabase)
            {
                Log.Error("The saved players cannot be read", exception);
                SetAside(path);
            }
        }
    }

    /// <summary>Of the store in a folder, and of its copy.</summary>
    public static (string Store, string Copy) GetPaths(string folder) => (Path.Combine(folder, FileName), Path.Combine(folder, FileName + ".copy"));

    public static SqliteConnection Connect(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        return connection;
    }

    public static void Run(SqliteConnection connection, string text)
    {
        using var command = connection.CreateCommand();
        command.CommandText = text;
        command.ExecuteNonQuery();
    }

    /// <exception cref="SqliteException">Something of it cannot be read.</exception>
    public static void Check(SqliteConnection connection)
    {
        using var check = connection.CreateCommand();
        check.CommandText = "PRAGMA quick_check(1)";
        if (check.ExecuteScalar() is not "ok")
            throw new SqliteException("The store is damaged", Corrupt);
    }

    /// <summary>The player whose account this is, if there is one.</summary>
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

    /// <summary>Keeps a new player, whose profile gets its id here.</summary>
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

    /// <summary>Another account leads to the player, who knows of it.</summary>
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

    /// <summary>All of them, or none.</summary>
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

    /// <summary>Whether somebody else has this name.</summary>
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

    /// <summary>With the log beside it, which may hold what is missing in the file, and must not be taken for that of another one.</summary>
    private static void SetAside(string path)
    {
        string[] endings = ["", "-wal", "-shm", "-journal"];
        // The copy may be found to be damaged as well, a moment later.
        var (time, number) = (DateTime.UtcNow, 1);
        while (Array.Exists(endings, ending => File.Exists(GetAside() + ending)))
            number++;
        var aside = GetAside();
        foreach (var ending in endings)
        {
            if (File.Exists(path + ending))
                File.Move(path + ending, aside + ending);
        }

        string GetAside() => $"{path}.damaged-{time:yyyyMMdd-HHmmss}-{number}";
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
            // He begins anew instead of never coming in again. What is left of him stays.
            Log.Error($"The saved player {row.GetInt64(0)} cannot be read", exception);
            return null;
        }
    }

    private void Prepare()
    {
        // With a log, a commit is one write, and a process killed in the middle of it leaves the state before. The upkeep writes the log back,
        // so that commits need not, unless it is huge; should they meet, SQLite waits milliseconds, its library 150.
        Run(
            _connection,
            """
            PRAGMA journal_mode = WAL; PRAGMA wal_autocheckpoint = 100000; PRAGMA synchronous = NORMAL;
            PRAGMA busy_timeout = 5000; PRAGMA foreign_keys = ON
            """);
        Check(_connection);
        using var version = Command("PRAGMA user_version");
        var found = (long)version.ExecuteScalar()!;
        if (found > Version)
            throw new InvalidOperationException($"The saved players are of a newer version of the game ({found})");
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
            {(found < 2 ? TakeBackConsents : "")}
            PRAGMA user_version = {Version};
            COMMIT;
            """);
    }

    private void Write(PlayerSave save)
    {
        using var command = Command("UPDATE players SET name = $name, save = $save WHERE id = $id");
        command.Parameters.AddWithValue("$id", save.Profile.Id);
        // SQLite knows no capitals but the English ones.
        command.Parameters.AddWithValue("$name", save.Profile.Name!.ToUpperInvariant());
        command.Parameters.AddWithValue("$save", JsonSerializer.Serialize(save, Format));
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
