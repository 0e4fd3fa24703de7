using System.IO.Compression;

namespace Core.Utils;

/// <summary>
/// Unpacks archives without the times of their entries. Servers make these up, so that equal content gives equal bytes, and some devices can't
/// set the time of a file.
/// </summary>
public static class AndroidZipFileExtensions
{
    private const int BufferSize = 4096;

    /// <summary>Nothing gets out of the directory, whatever the entries are called.</summary>
    public static void ExtractToDirectoryWithoutUpdateLastWriteDate(this ZipArchive source, string destinationDirectoryName, bool overwrite = false)
    {
        ArgumentNullException.ThrowIfNull(source);
        ArgumentNullException.ThrowIfNull(destinationDirectoryName);
        var directory = Directory.CreateDirectory(destinationDirectoryName).FullName;
        if (!Path.EndsInDirectorySeparator(directory))
            directory += Path.DirectorySeparatorChar;
        foreach (var entry in source.Entries)
        {
            var path = Path.GetFullPath(Path.Combine(directory, entry.FullName));
            if (!path.StartsWith(directory, StringComparison.Ordinal))
                throw new IOException("Extracting Zip entry would have resulted in a file outside the specified destination directory.");
            if (Path.GetFileName(path).Length > 0)
            {
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                entry.ExtractToFileWithoutUpdateLastWriteDate(path, overwrite);
            }
            else if (entry.Length > 0)
            {
                throw new IOException("Zip entry name ends in directory separator character but contains data.");
            }
            else
            {
                Directory.CreateDirectory(path);
            }
        }
    }

    /// <param name="source">One file of an archive.</param>
    /// <param name="destinationFileName">Its path from now on.</param>
    /// <param name="overwrite">Otherwise there must be no such file yet.</param>
    public static void ExtractToFileWithoutUpdateLastWriteDate(this ZipArchiveEntry source, string destinationFileName, bool overwrite = false)
    {
        ArgumentNullException.ThrowIfNull(source);
        ArgumentNullException.ThrowIfNull(destinationFileName);
        using var file = new FileStream(destinationFileName, overwrite ? FileMode.Create : FileMode.CreateNew, FileAccess.Write, FileShare.None, BufferSize);
        using var content = source.Open();
        content.CopyTo(file);
    }
}
