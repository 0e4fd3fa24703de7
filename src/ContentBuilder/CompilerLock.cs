using System.Diagnostics;

namespace ContentBuilder;

/// <summary>
/// Makes programs that start at the same time compile into the same folder one after another. The system releases the lock when its program exits or
/// crashes.
/// </summary>
/// <example><code>
/// using (await CompilerLock.TakeAsync(folder))
///     ContentCompiler.CompileTo(source, folder);
/// </code></example>
public static class CompilerLock
{
    private const string LockFile = "compiler.lock";

    // The error codes of Linux and macOS, and of Windows.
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
                // The folder is read-only, so it can be used without a lock if its content is up to date.
                return Stream.Null;
            }
            catch (IOException) when (File.Exists(path))
            {
                await Task.Delay(Pause);
            }
        }
    }

    /// <param name="path">The path of the lock file, which is deleted when the lock is disposed.</param>
    /// <param name="timeout">The maximum time to wait for others. Returns null after that.</param>
    internal static IDisposable? TryTake(string path, TimeSpan timeout)
    {
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < timeout; Thread.Sleep(Pause))
        {
            try
            {
                return Open(path, FileOptions.DeleteOnClose);
            }
            catch (Exception error) when (ReadOnlyDisk.Contains(error.HResult) || (error is UnauthorizedAccessException && !OperatingSystem.IsWindows()))
            {
                // The folder is read-only for this program, so waiting wouldn't help.
                return null;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // Others hold the lock, or are just releasing it.
            }
        }
        return null;
    }

    private static FileStream Open(string path, FileOptions options) =>
        new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, bufferSize: 0, options);
}
