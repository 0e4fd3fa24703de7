using System.Diagnostics;
using Engine.Storage;

namespace Desktop;

/// <summary>
/// Keeps players from starting the game twice, because the server would disconnect the first one. The system releases the lock when the game exits
/// or crashes.
/// </summary>
internal static class InstanceLock
{
    // A game that was just closed may still be saving.
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(3);

    /// <param name="world">The name or address of the server. Each server has its own players.</param>
    /// <returns>The lock, or null if the game is open in another window.</returns>
    public static IDisposable? TryTake(string world)
    {
        var path = Path.Combine(UserFolder.Path, $"{Uri.EscapeDataString(world)}.lock");
        for (var start = Stopwatch.GetTimestamp(); ; Thread.Sleep(50))
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (File.Exists(path))
            {
                if (Stopwatch.GetElapsedTime(start) > Timeout)
                    return null;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // The lock file can't be created or opened, for example on a full disk. The game starts without a lock then.
                return Stream.Null;
            }
        }
    }
}
