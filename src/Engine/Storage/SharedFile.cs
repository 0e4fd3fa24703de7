namespace Engine.Storage;

/// <summary>
/// Access to files that several threads or programs use at the same time. Windows, for example, doesn't replace a file while it is being read.
/// </summary>
public static class SharedFile
{
    private const int MaxTries = 100;

    public static byte[] Read(string path) => OpenWithRetries(path, File.ReadAllBytes);

    /// <summary>Replaces a file atomically, so that readers never get a part of it.</summary>
    /// <param name="path">The file to replace, if it exists.</param>
    /// <param name="draft">The new file, which is moved to the path.</param>
    public static void Replace(string path, string draft) => OpenWithRetries(draft, draft =>
    {
        File.Move(draft, path, overwrite: true);
        return path;
    });

    /// <summary>Opens a file, and retries for about a second while another program uses it.</summary>
    internal static T OpenWithRetries<T>(string path, Func<string, T> open)
    {
        for (var tries = 0; ; tries++)
        {
            try
            {
                return open(path);
            }
            catch (Exception error) when (tries < MaxTries && File.Exists(path) && IsInUse(error))
            {
                Thread.Sleep(10);
            }
        }
    }

    // On Windows, access is also denied to files that are in use.
    private static bool IsInUse(Exception error) => error is IOException || (error is UnauthorizedAccessException && OperatingSystem.IsWindows());
}
