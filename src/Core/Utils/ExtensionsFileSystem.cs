namespace Core.Utils;

public static class ExtensionsFileSystem
{
    public enum PathSeparator
    {
        ForwardSlash = '/',
        BackSlash = '\\',
    }

    /// <param name="path">The path; it may contain separators of both kinds.</param>
    /// <param name="separator">The separator to use in the result.</param>
    /// <param name="endSeparator">Whether the result ends with a separator.</param>
    public static string NormalizeSeparators(this string path, PathSeparator separator, bool endSeparator)
    {
        if (string.IsNullOrEmpty(path))
            throw new ArgumentException(path + " should be a valid path.");
        var normalized = separator switch
        {
            PathSeparator.ForwardSlash => path.Replace('\\', '/'),
            PathSeparator.BackSlash => path.Replace('/', '\\'),
            _ => throw new ArgumentOutOfRangeException(nameof(separator)),
        };
        return (normalized.EndsWith((char)separator), endSeparator) switch
        {
            (false, true) => normalized + (char)separator,
            (true, false) => normalized[..^1],
            _ => normalized,
        };
    }

    /// <summary>Returns the relative path from a directory to a path. A path without an extension counts as a directory.</summary>
    public static string GetRelativeFilePath(this string fullPath, string basePath, PathSeparator separator)
    {
        CheckPath(fullPath, isValid: !string.IsNullOrEmpty(fullPath));
        CheckPath(basePath, isValid: !string.IsNullOrEmpty(basePath));
        var isDirectory = !Path.HasExtension(fullPath.Replace('\\', '/'));
        // Forward slashes, since Uri accepts backslashes only after a drive letter.
        var from = basePath.NormalizeSeparators(PathSeparator.ForwardSlash, endSeparator: true);
        var to = fullPath.NormalizeSeparators(PathSeparator.ForwardSlash, isDirectory);
        CheckPath(to, Uri.TryCreate(to, UriKind.Absolute, out var toUri));
        CheckPath(from, Uri.TryCreate(from, UriKind.Absolute, out var fromUri));
        return Uri.UnescapeDataString(fromUri!.MakeRelativeUri(toUri!).ToString()).NormalizeSeparators(separator, isDirectory);
    }

    private static void CheckPath(string path, bool isValid)
    {
        if (!isValid)
            throw new ArgumentException(path + " should be a valid absolute path.");
    }
}
