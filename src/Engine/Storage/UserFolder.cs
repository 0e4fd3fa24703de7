namespace Engine.Storage;

/// <summary>The folder for the data of the user, such as preferences, logs, downloads and the players of the local server.</summary>
public static class UserFolder
{
    // The error code of Unix for a read-only disk.
    private const int ReadOnlyDisk = 30;

    private static string? _path;
    private static string? _temporary;

    /// <summary>The path of the folder, which exists and is writable unless the disk is full. Tests set another one first.</summary>
    public static string Path
    {
        get => _path ??= Open(FindPath());
        set => _path = Directory.CreateDirectory(value).FullName;
    }

    /// <summary>Whether the folder is temporary, because the normal one isn't writable.</summary>
    public static bool IsTemporary => _temporary is not null;

    /// <summary>Deletes the folder at the end of the program if it is temporary.</summary>
    public static void Clear()
    {
        if (_temporary is not { } folder)
            return;
        _temporary = null;
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (Exception exception) when (exception is UnauthorizedAccessException or IOException)
        {
            // A file may still be in use.
        }
    }

    /// <summary>Returns the folder, or a temporary copy of it if it isn't writable.</summary>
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
            // The disk is full. The game has to open nevertheless, to tell the player why it can't run.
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
                // The copy inherits this attribute from the original.
                copy.IsReadOnly = false;
            }
            catch (Exception exception) when (exception is UnauthorizedAccessException or IOException)
            {
                // If the game was once run as administrator, the user may not be allowed to read some files.
            }
        }
    }

    private static string FindPath()
    {
        var parent = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        // Users without a home directory have no such folder.
        return System.IO.Path.Combine(parent.Length > 0 ? parent : AppContext.BaseDirectory, "KrobleArena");
    }
}
