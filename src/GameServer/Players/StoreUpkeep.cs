using Core.Logging;
using Microsoft.Extensions.Logging;

namespace GameServer.Players;

/// <summary>
/// Keeps small what a faulty disk can cost. Each minute the log of the store is written back, as all of it is lost from its first wrong bit
/// on; each day the store is copied. It has a thread and a connection of its own: nobody who plays waits for the disk.
/// </summary>
internal sealed class StoreUpkeep : IDisposable
{
    private static readonly TimeSpan Period = TimeSpan.FromMinutes(1);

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
            Try(WriteBack, "The log of the saved players cannot be written back");
            // A disk that is full today is not filled again each minute.
            if (_lastCopy == DateTime.UtcNow.Date)
                continue;
            _lastCopy = DateTime.UtcNow.Date;
            Try(Copy, "The saved players cannot be copied");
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

    private void WriteBack()
    {
        using var store = PlayerStore.Connect(_path);
        // The second one holds up whoever saves, so it finds hardly anything left to write. Only an emptied log has no wrong bits.
        PlayerStore.Run(store, "PRAGMA busy_timeout = 1000; PRAGMA wal_checkpoint(PASSIVE); PRAGMA wal_checkpoint(TRUNCATE)");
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
