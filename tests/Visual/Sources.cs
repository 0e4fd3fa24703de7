using ContentBuilder;
using ContentBuilder.Assets;
using ContentBuilder.Pictures;
using Engine.Assets;
using Engine.Graphics;
using Engine.Views;
using Game.Common.Definitions.Models;

namespace Visual;

/// <summary>The source files of views and drawings, so that changes are visible as soon as they are saved.</summary>
public sealed class Sources
{
    private static readonly TimeSpan Interval = TimeSpan.FromSeconds(0.3);

    private readonly string _content;
    private AssetBundle? _bundle;
    private DateTime _drawn;
    private DateTime _read;
    private DateTime _nextLook;

    private Sources(string content) => _content = content;

    /// <summary>The names of the drawings, for tests that don't need their pictures.</summary>
    public ISpriteSource Names => new DrawnNames(Path.Combine(Pictures, "interface"));

    private string Views => Path.Combine(_content, "views");

    private string Examples => Path.Combine(_content, "..", "tests", "Visual");

    private string Pictures => Path.Combine(_content, "pictures");

    /// <returns>Null if the program isn't below the folder with the sources.</returns>
    public static Sources? Find()
    {
        try
        {
            return new Sources(ContentCompiler.FindFolder(AppContext.BaseDirectory));
        }
        catch (ContentException)
        {
            return null;
        }
    }

    /// <summary>Whether a file has been saved since the views were read.</summary>
    public bool HaveChanged()
    {
        if (DateTime.UtcNow < _nextLook)
            return false;
        _nextLook = DateTime.UtcNow + Interval;
        return Newest(Views, "*.view") > _read || Newest(Examples, "*.view") > _read || Newest(Pictures, "*.svg") > _drawn;
    }

    public ViewLibrary Read()
    {
        var drawn = Newest(Pictures, "*.svg");
        if (drawn > _drawn)
            Draw();
        (_drawn, _read) = (drawn, DateTime.UtcNow);
        var views = ViewLibrary.Load(Views);
        foreach (var path in Directory.EnumerateFiles(Path.Combine(Examples, "Examples"), "*.view"))
            views.Add(Path.GetFileName(path), File.ReadAllText(path));
        return views;
    }

    private static DateTime Newest(string folder, string pattern) => Directory.EnumerateFiles(folder, pattern, SearchOption.AllDirectories)
        .Where(static path => !path.Contains($"{Path.DirectorySeparatorChar}bin{Path.DirectorySeparatorChar}", StringComparison.Ordinal))
        .Select(File.GetLastWriteTimeUtc)
        .DefaultIfEmpty()
        .Max();

    private void Draw()
    {
        // The program's own folder, into which no other version of the program writes.
        var output = Path.Combine(AppContext.BaseDirectory, "pictures");
        AssetCompiler.CompileTo(_content, output, [new Interface(ContentCompiler.Compile(_content).Definitions)], []);
        if (_bundle is not null)
        {
            SpriteLibrary.Remove(_bundle.Load<SpriteAtlasAsset>("interface"));
            _bundle.Dispose();
        }
        _bundle = new AssetBundle(Path.Combine(output, AssetCompiler.Platform, $"{Interface.Url}.{AssetCompiler.Locale}"));
        SpriteLibrary.Add(_bundle.Load<SpriteAtlasAsset>("interface"));
    }

    /// <summary>The assets of the interface's pictures only.</summary>
    private sealed class Interface(DefinitionsDto design) : IAssetSource
    {
        public const string Url = "atlases/newcommon";

        public IEnumerable<BundleDraft> Find(string contentFolder) =>
            new PictureSource(design).Find(contentFolder).Where(static draft => draft.Url == Url);
    }
}
