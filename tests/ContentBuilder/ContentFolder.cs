/*
 * Gives a test its own temporary copy of the JSON and view files, with the subfolders kept, so
 * that edits never touch the original. Creating it copies the files and disposing deletes them, so
 * hold it in a using declaration.
 */
namespace ContentBuilder.Tests;

/// <summary>A copy of the game's content without drawings and sounds, which tests can modify.</summary>
internal sealed class ContentFolder : IDisposable
{
    public static readonly string Original = ContentCompiler.FindFolder(AppContext.BaseDirectory);

    private readonly DirectoryInfo _root = Directory.CreateTempSubdirectory("content");

    public ContentFolder()
    {
        string[] patterns = ["*.json", "*.view"];
        foreach (var source in patterns.SelectMany(static pattern => Directory.EnumerateFiles(Original, pattern, SearchOption.AllDirectories)))
        {
            var copy = GetPath(System.IO.Path.GetRelativePath(Original, source));
            Directory.CreateDirectory(System.IO.Path.GetDirectoryName(copy)!);
            File.Copy(source, copy);
        }
    }

    public string Path => _root.FullName;

    /// <summary>
    /// Replaces all occurrences of the text. The check beforehand makes a test fail when the
    /// content no longer has the text, instead of running on unchanged content.
    /// </summary>
    public void Replace(string file, string text, string by)
    {
        var content = File.ReadAllText(GetPath(file));
        Assert.Contains(text, content);
        File.WriteAllText(GetPath(file), content.Replace(text, by));
    }

    public void Dispose() => _root.Delete(true);

    private string GetPath(string file) => System.IO.Path.Combine(Path, file);
}
