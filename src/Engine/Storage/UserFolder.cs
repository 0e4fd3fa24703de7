namespace Engine.Storage;

/// <summary>Where the program keeps what belongs to its user: preferences, logs, downloads.</summary>
public static class UserFolder
{
    // What Unix answers where a disk can only be read.
    private const int ReadOnlyDisk = 30;

    private static string? _path;

    /// <summary>Exists, and can be written to. Tests give it another place before anything is kept there.</summary>
    public static string Path
    {
        get => _path ??= Open(FindPath());
        set => _path = Directory.CreateDirectory(value).FullName;
    }

    /// <summary>What is kept there is for this time only.</summary>
    public static bool IsTemporary { get; private set; }

    /// <summary>The folder, or one for this time with all that it holds, where nothing can be written.</summary>
    internal static string Open(string path)
    {
        try
        {
            var folder = Directory.CreateDirectory(path).FullName;
            File.Create(System.IO.Path.Combine(folder, System.IO.Path.GetRandomFileName()), 1, FileOptions.DeleteOnClose).Dispose();
            return folder;
        }
        catch (Exception exception) when (exception is UnauthorizedAccessException or IOException { HResult: ReadOnlyDisk })
        {
            IsTemporary = true;
            var folder = Directory.CreateTempSubdirectory("KrobleArena");
            if (Directory.Exists(path))
                Copy(new DirectoryInfo(path), folder);
            return folder.FullName;
        }
    }

    private static void Copy(DirectoryInfo source, DirectoryInfo target)
    {
        foreach (var file in source.EnumerateFiles())
            file.CopyTo(System.IO.Path.Combine(target.FullName, file.Name));
        foreach (var folder in source.EnumerateDirectories())
            Copy(folder, target.CreateSubdirectory(folder.Name));
    }

    private static string FindPath()
    {
        var parent = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        // Users without a home have none.
        return System.IO.Path.Combine(parent.Length > 0 ? parent : AppContext.BaseDirectory, "KrobleArena");
    }
}
