namespace Engine.Graphics;

/// <summary>The fonts of the machine, for scripts that those of the program lack. Which there are differs everywhere.</summary>
internal static class SystemFonts
{
    // Plain typefaces with Korean, Japanese or many scripts, best first, as the common systems name their files. Korean ones have half of the
    // Japanese letters as well: words would be written in two hands.
    private static readonly string[] Preferred =
    [
        "YuGothM", "malgun", "meiryo", "msgothic", "msyh",
        "Hiragino Sans GB", "AppleSDGothicNeo", "Arial Unicode",
        "NotoSansCJK-Regular", "NotoSansJP-Regular", "ipag", "TakaoGothic", "VL-Gothic-Regular", "NotoSansKR-Regular", "NanumGothic",
        "DroidSansFallbackFull", "DroidSansFallback", "wqy-microhei", "NotoSans-Regular", "DejaVuSans",
    ];

    private static readonly Lazy<Queue<string>> Files = new(FindFiles);
    private static readonly List<Font> Opened = [];

    /// <summary>A font with the character; fonts are opened only until one has it.</summary>
    public static Font? Find(int codepoint)
    {
        lock (Opened)
        {
            if (Opened.Find(font => font.Has(codepoint)) is { } known)
                return known;
            while (Files.Value.TryDequeue(out var path))
            {
                try
                {
                    var font = Font.Create(Path.GetFileNameWithoutExtension(path), File.ReadAllBytes(path));
                    Opened.Add(font);
                    if (font.Has(codepoint))
                        return font;
                }
                catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException or IndexOutOfRangeException)
                {
                    // One of many; the next may do.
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
        var found = folders
            .Where(folder => folder.Length > 0 && Directory.Exists(folder))
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*.?t?", options))
            .Select(path => (Path: path, Rank: Array.FindIndex(Preferred, name => IsNamed(path, name))))
            .Where(file => file.Rank >= 0)
            .OrderBy(file => file.Rank)
            .Select(file => file.Path);
        return new Queue<string>(found.Distinct());

        static bool IsNamed(string path, string name) =>
            Path.GetFileNameWithoutExtension(path).Equals(name, StringComparison.OrdinalIgnoreCase);
    }
}
