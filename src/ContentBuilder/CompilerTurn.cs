using System.Diagnostics;

namespace ContentBuilder;

/// <summary>
/// Programs that start at the same time compile into the same folder, one after another. The system lets a turn go with the program that
/// has it, however that ends.
/// </summary>
/// <example><code>
/// using (await CompilerTurn.TakeAsync(folder))
///     ContentCompiler.CompileTo(source, folder);
/// </code></example>
public static class CompilerTurn
{
    private const string LockFile = "compiler.lock";

    // As Linux and Macs call it, and as Windows does.
    private static readonly int[] ReadOnlyDisk = [30, unchecked((int)0x80070013)];

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(30);

    public static async Task<IDisposable> TakeAsync(string folder)
    {
        var path = Path.Combine(Directory.CreateDirectory(folder).FullName, LockFile);
        while (true)
        {
            try
            {
                return Open(path, FileOptions.None);
            }
            catch (Exception error) when (error is UnauthorizedAccessException || ReadOnlyDisk.Contains(error.HResult))
            {
                // Somebody else's folder can only be read, which needs no turn as long as it holds what is wanted.
                return Stream.Null;
            }
            catch (IOException) when (File.Exists(path))
            {
                await Task.Delay(Pause);
            }
        }
    }

    /// <param name="path">A file that is there for as long as somebody has the turn.</param>
    /// <param name="patience">Nothing is returned when others haven't finished by then.</param>
    internal static IDisposable? TryTake(string path, TimeSpan patience)
    {
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < patience; Thread.Sleep(Pause))
        {
            try
            {
                return Open(path, FileOptions.DeleteOnClose);
            }
            catch (Exception error) when (ReadOnlyDisk.Contains(error.HResult) || (error is UnauthorizedAccessException && !OperatingSystem.IsWindows()))
            {
                // Nobody has it: the folder is somebody else's.
                return null;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // Others have it, or are just letting it go.
            }
        }
        return null;
    }

    private static FileStream Open(string path, FileOptions options) =>
        new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, bufferSize: 0, options);
}
