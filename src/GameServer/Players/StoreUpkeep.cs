using Core.Logging;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;

namespace GameServer.Players;

/// <summary>
/// Keeps small what a faulty disk can cost. Each minute the log of the store is written back, as all of it is lost from its first wrong bit
/// on; each day the store is copied. It has a thread and a connection of its own: nobody who plays waits for the disk.
/// </summary>
internal sealed class StoreUpkeep : IDisposable
{
    private const int MostTries = 200;

    // So many in a row without anything new: nobody is there to be held up.
    private const int QuietTries = 10;

    private static readonly TimeSpan Period = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan TimeBetweenTries = TimeSpan.FromMilliseconds(10);

    private readonly string _path;
    private readonly string _copy;
    private readonly CancellationTokenSource _end = new();
    private readonly Thread _thread;
    private DateTime _lastCopy;

    /// <param name="folder">Of a store that is open.</param>
    public StoreUpkeep(string folder)
    {
        (_path, _copy) = PlayerStore.GetPaths(folder);
        _lastCopy = File.GetLastWriteTimeUtc(_copy).Date;
        _thread = new Thread(Run) { IsBackground = true, Name = "Store" };
        _thread.Start();
    }

    private static ILogger Log => field ??= LogManager.GetLogger<StoreUpkeep>();

    /// <summary>What it has begun is finished.</summary>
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
            // A disk that is full today is not filled again each minute.
            if (_lastCopy == DateTime.UtcNow.Date)
                continue;
            _lastCopy = DateTime.UtcNow.Date;
            Try(Copy, $"{_path} cannot be copied");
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
            // The next minute may do better.
            Log.Error(failure, exception);
        }
    }

    /// <summary>
    /// Only a log that begins anew has no wrong bits left. Whoever saves next begins it, if nobody has saved while its last pages were written
    /// back: with thousands of players that takes some tries. To empty it would hold them up, by a third of a second after a busy minute.
    /// </summary>
    private void WriteBack()
    {
        using var store = PlayerStore.Connect(_path);
        var length = WriteBack(store, "PASSIVE");
        for (var (tries, quiet) = (0, 0); tries < MostTries && quiet < QuietTries; tries++)
        {
            Thread.Sleep(TimeBetweenTries);
            var former = length;
            length = WriteBack(store, "PASSIVE");
            if (length >= 0 && length < former)
                return;
            quiet = length == former ? quiet + 1 : 0;
        }
        PlayerStore.Run(store, "PRAGMA busy_timeout = 1000");
        WriteBack(store, "TRUNCATE");
    }

    /// <returns>How long the log was, in pages; below 0 while somebody else writes it back.</returns>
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
            // One that was cut off.
            File.Delete(draft);
            using (var store = PlayerStore.Connect(_path))
            using (var target = PlayerStore.Connect(draft))
            {
                store.BackupDatabase(target);
                // Damage is copied, too, and would take the place of the last good copy.
                PlayerStore.Check(target);
            }
            File.Move(draft, _copy, overwrite: true);
        }
        finally
        {
            // On a full disk players need the room.
            File.Delete(draft);
        }
    }
}
