using System.Diagnostics;
using Engine.Storage;

namespace Desktop;

/// <summary>
/// A server sends a player's first game away when he comes again, so he has one seat in each world. The system lets it go with the program,
/// however that ends.
/// </summary>
internal static class PlayerSeat
{
    // Whoever starts the game again right after he has closed it finds the former one still saving.
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);

    /// <param name="world">Players of one are not those of another.</param>
    /// <returns>Nothing while another window has it.</returns>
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
                if (Stopwatch.GetElapsedTime(start) > Patience)
                    return null;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // Nobody has it: the disk is full, or the file an administrator's.
                return Stream.Null;
            }
        }
    }
}
