using System.IO.Compression;

namespace Core.Utils;

/// <summary>
/// Extracts archives without setting the times of the files. Servers write made-up times, so that equal content gives equal archives, and
/// some devices can't set file times.
/// </summary>
public static class AndroidZipFileExtensions
{
    private const int BufferSize = 4096;

    /// <summary>Extracts all files. Throws if an entry would be written outside of the directory.</summary>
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

    /// <param name="source">The file in the archive.</param>
    /// <param name="destinationFileName">The path to extract it to.</param>
    /// <param name="overwrite">Whether to replace an existing file; throws if not.</param>
    public static void ExtractToFileWithoutUpdateLastWriteDate(this ZipArchiveEntry source, string destinationFileName, bool overwrite = false)
    {
        ArgumentNullException.ThrowIfNull(source);
        ArgumentNullException.ThrowIfNull(destinationFileName);
        using var file = new FileStream(destinationFileName, overwrite ? FileMode.Create : FileMode.CreateNew, FileAccess.Write, FileShare.None, BufferSize);
        using var content = source.Open();
        content.CopyTo(file);
    }
}
