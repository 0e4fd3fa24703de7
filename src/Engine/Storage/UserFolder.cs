namespace Engine.Storage;

/// <summary>Where the program keeps what belongs to its user: preferences, logs, downloads.</summary>
public static class UserFolder
{
    // What Unix answers where a disk can only be read.
    private const int ReadOnlyDisk = 30;

    private static string? _path;
    private static string? _temporary;

    /// <summary>Exists, and can be written to. Tests give it another place before anything is kept there.</summary>
    public static string Path
    {
        get => _path ??= Open(FindPath());
        set => _path = Directory.CreateDirectory(value).FullName;
    }

    /// <summary>What is kept there is for this time only.</summary>
    public static bool IsTemporary => _temporary is not null;

    /// <summary>At the end of the program: nobody else would ever clear away what was for this time only.</summary>
    public static void Clear()
    {
        if (_temporary is not { } folder)
            return;
        _temporary = null;
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (IOException)
        {
            // Something is still being written there.
        }
    }

    /// <summary>The folder, or one for this time with all that can be read there, where nothing can be written.</summary>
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
            _temporary = Directory.CreateTempSubdirectory("KrobleArena").FullName;
            if (Directory.Exists(path))
                Copy(path, _temporary);
            return _temporary;
        }
        catch (IOException) when (Directory.Exists(path))
        {
            // The disk is full. Whoever can't do without it says so in the game.
            return path;
        }
    }

    private static void Copy(string source, string target)
    {
        foreach (var file in Directory.EnumerateFiles(source, "*", new EnumerationOptions { RecurseSubdirectories = true }))
        {
            var copy = new FileInfo(System.IO.Path.Combine(target, System.IO.Path.GetRelativePath(source, file)));
            copy.Directory!.Create();
            try
            {
                File.Copy(file, copy.FullName);
                // It comes with the file.
                copy.IsReadOnly = false;
            }
            catch (Exception exception) when (exception is UnauthorizedAccessException or IOException)
            {
                // Whoever has started the game as an administrator once has files there that only he can read.
            }
        }
    }

    private static string FindPath()
    {
        var parent = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        // Users without a home have none.
        return System.IO.Path.Combine(parent.Length > 0 ? parent : AppContext.BaseDirectory, "KrobleArena");
    }
}
