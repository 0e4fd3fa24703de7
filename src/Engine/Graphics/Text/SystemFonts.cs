namespace Engine.Graphics;

/// <summary>The fonts that are installed on the machine, for characters that the program's fonts don't have.</summary>
internal static class SystemFonts
{
    // Sans-serif typefaces for Korean, Japanese or many scripts, by their file names on common systems, best first. On each system, one with all
    // Japanese characters is first: Korean ones lack half of them, so that words would mix two typefaces.
    private static readonly string[] Preferred =
    [
        "YuGothM", "malgun", "meiryo", "msgothic", "msyh",
        "Hiragino Sans GB", "AppleSDGothicNeo", "Arial Unicode",
        "NotoSansCJK-Regular", "NotoSansJP-Regular", "ipag", "TakaoGothic", "VL-Gothic-Regular", "NotoSansKR-Regular", "NanumGothic",
        "DroidSansFallbackFull", "DroidSansFallback", "wqy-microhei", "NotoSans-Regular", "DejaVuSans",
    ];

    private static readonly Lazy<Queue<string>> Files = new(FindFiles);
    private static readonly List<Font> Opened = [];

    /// <summary>Returns a font with the character, or null. Fonts are opened one by one until one has it.</summary>
    public static Font? Find(int codepoint)
    {
        lock (Opened)
        {
            if (Opened.Find(font => font.Has(codepoint)) is { } opened)
                return opened;
            while (Files.Value.TryDequeue(out var path))
            {
                try
                {
                    var font = Font.Create(Path.GetFileNameWithoutExtension(path), File.ReadAllBytes(path));
                    Opened.Add(font);
                    if (font.Has(codepoint))
                        return font;
                }
                catch (Exception e)
                    when (e is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException or IndexOutOfRangeException)
                {
                    // Ignore fonts that can't be read, and try the next one.
                }
            }
            return null;
        }
    }

    private static Queue<string> FindFiles()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        string[] folders =
        [
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
            "/System/Library/Fonts", "/Library/Fonts",
            "/usr/share/fonts", "/usr/local/share/fonts", Path.Combine(home, ".local/share/fonts"), Path.Combine(home, ".fonts"),
        ];
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        var fontFiles = folders
            .Where(folder => folder.Length > 0 && Directory.Exists(folder))
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*.?t?", options))
            .Select(path => (Path: path, Rank: Array.FindIndex(Preferred, name => IsNamed(path, name))))
            .Where(file => file.Rank >= 0)
            .OrderBy(file => file.Rank)
            .Select(file => file.Path);
        return new Queue<string>(fontFiles.Distinct());

        static bool IsNamed(string path, string name) =>
            Path.GetFileNameWithoutExtension(path).Equals(name, StringComparison.OrdinalIgnoreCase);
    }
}
