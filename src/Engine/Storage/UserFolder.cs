namespace Engine.Storage;

/// <summary>Where the program keeps what belongs to its user: preferences, logs, downloads.</summary>
public static class UserFolder
{
    private static string? _path;

    /// <summary>Exists. Tests give it another place before anything is kept there.</summary>
    public static string Path
    {
        get => _path ??= Directory.CreateDirectory(FindPath()).FullName;
        set => _path = Directory.CreateDirectory(value).FullName;
    }

    private static string FindPath()
    {
        var parent = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        // Users without a home have none.
        return System.IO.Path.Combine(parent.Length > 0 ? parent : AppContext.BaseDirectory, "KrobleArena");
    }
}
