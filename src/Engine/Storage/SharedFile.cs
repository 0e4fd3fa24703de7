namespace Engine.Storage;

/// <summary>Files that several threads or programs use at once: on Windows nobody replaces what somebody else reads at this moment.</summary>
public static class SharedFile
{
    private const int MostTries = 100;

    public static byte[] Read(string path) => WaitFor(path, File.ReadAllBytes);

    /// <summary>In one step, so that nobody ever reads half of it.</summary>
    /// <param name="path">What is replaced, if it is there.</param>
    /// <param name="draft">Takes its place.</param>
    public static void Replace(string path, string draft) => WaitFor(draft, draft =>
    {
        File.Move(draft, path, overwrite: true);
        return path;
    });

    /// <summary>Whoever else has the file open is done soon.</summary>
    internal static T WaitFor<T>(string path, Func<string, T> open)
    {
        for (var tries = 0; ; tries++)
        {
            try
            {
                return open(path);
            }
            catch (Exception error) when (tries < MostTries && File.Exists(path) && IsHeld(error))
            {
                Thread.Sleep(10);
            }
        }
    }

    // Windows also says so of what somebody else reads at this moment.
    private static bool IsHeld(Exception error) => error is IOException || (error is UnauthorizedAccessException && OperatingSystem.IsWindows());
}
