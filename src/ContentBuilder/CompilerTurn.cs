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

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(30);

    public static async Task<IDisposable> TakeAsync(string folder)
    {
        var path = GetPath(folder);
        while (true)
        {
            if (TryOpen(path) is { } turn)
                return turn;
            await Task.Delay(Pause);
        }
    }

    /// <summary>Nothing when others haven't finished by then.</summary>
    internal static IDisposable? TryTake(string folder, TimeSpan patience)
    {
        var path = GetPath(folder);
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < patience; Thread.Sleep(Pause))
        {
            if (TryOpen(path) is { } turn)
                return turn;
        }
        return null;
    }

    private static string GetPath(string folder) => Path.Combine(Directory.CreateDirectory(folder).FullName, LockFile);

    private static FileStream? TryOpen(string path)
    {
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException) when (File.Exists(path))
        {
            return null;
        }
    }
}
