using Core.Logging;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;

namespace GameServer.Players;

/// <summary>
/// Limits the damage of a faulty disk. Writes the store's log back every minute, because a wrong bit invalidates the rest of the log, and backs the
/// store up every day. It has its own thread and connection, so that players don't wait for the disk.
/// </summary>
internal sealed class StoreUpkeep : IDisposable
{
    private const int MaxTries = 200;

    // After this many tries without any save in between, the log is truncated, because nobody is there to be delayed.
    private const int MaxIdleTries = 10;

    private static readonly TimeSpan Period = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan RetryPeriod = TimeSpan.FromMilliseconds(10);

    private readonly string _path;
    private readonly string _copy;
    private readonly CancellationTokenSource _end = new();
    private readonly Thread _thread;
    private DateTime _lastCopy;

    /// <param name="folder">The folder of a store that is open.</param>
    public StoreUpkeep(string folder)
    {
        (_path, _copy) = PlayerStore.GetPaths(folder);
        _lastCopy = File.GetLastWriteTimeUtc(_copy).Date;
        _thread = new Thread(Run) { IsBackground = true, Name = "Store" };
        _thread.Start();
    }

    private static ILogger Log => field ??= LogManager.GetLogger<StoreUpkeep>();

    /// <summary>Waits for the write-back or backup in progress.</summary>
    public void Dispose()
    {
        _end.Cancel();
        _thread.Join();
        _end.Dispose();
    }

    private void Run()
    {
        do
        {
            Try(WriteBack, $"The log of {_path} cannot be written back");
            // Set in advance, so that a failed backup isn't repeated every minute, which would keep a full disk full.
            if (_lastCopy == DateTime.UtcNow.Date)
                continue;
            _lastCopy = DateTime.UtcNow.Date;
            Try(Copy, $"{_path} cannot be backed up");
        }
        while (!_end.Token.WaitHandle.WaitOne(Period));
    }

    private static void Try(Action action, string failure)
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            // The next run may succeed.
            Log.Error(failure, exception);
        }
    }

    /// <summary>
    /// Fails if the store was moved or deleted while the server is running. Otherwise, SQLite would create an empty one, which would replace the backup.
    /// </summary>
    private SqliteConnection ConnectToStore() => PlayerStore.Connect(_path, SqliteOpenMode.ReadWrite);

    /// <summary>
    /// Writes the log back until it starts over, which removes any wrong bits. The next save starts it over if nobody has saved while the last pages
    /// were written back: with thousands of players, that takes several tries. Truncating the log is the last resort, because it blocks all saves,
    /// for up to a third of a second after a busy minute.
    /// </summary>
    private void WriteBack()
    {
        using var store = ConnectToStore();
        var length = WriteBack(store, "PASSIVE");
        for (var (tries, idle) = (0, 0); tries < MaxTries && idle < MaxIdleTries; tries++)
        {
            Thread.Sleep(RetryPeriod);
            var previous = length;
            length = WriteBack(store, "PASSIVE");
            if (length >= 0 && length < previous)
                return;
            idle = length == previous ? idle + 1 : 0;
        }
        PlayerStore.Run(store, "PRAGMA busy_timeout = 1000");
        WriteBack(store, "TRUNCATE");
    }

    /// <returns>The length of the log, in pages, or a negative number while another connection writes it back.</returns>
    private static long WriteBack(SqliteConnection store, string how)
    {
        using var command = store.CreateCommand();
        command.CommandText = $"PRAGMA wal_checkpoint({how})";
        using var row = command.ExecuteReader();
        row.Read();
        return row.GetInt64(1);
    }

    private void Copy()
    {
        var draft = _copy + ".new";
        try
        {
            // An interrupted backup may be left.
            File.Delete(draft);
            using (var store = ConnectToStore())
            using (var target = PlayerStore.Connect(draft))
            {
                store.BackupDatabase(target);
                // A copy of a damaged store must not replace the last good backup.
                PlayerStore.Check(target);
            }
            File.Move(draft, _copy, overwrite: true);
        }
        finally
        {
            // If the disk is full, the store needs the space.
            File.Delete(draft);
        }
    }
}
