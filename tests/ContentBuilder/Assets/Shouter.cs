/*
 * Finds a bundle for each folder and turns the files in it into texts in capitals. The files are
 * listed when a bundle is found, but read only when its drafts are enumerated. The conversion is
 * handed to workshop.Make as a function, and Shout counts in _made how often it was really called.
 */
using System.Text;
using ContentBuilder.Assets;
using Engine.Assets;

namespace ContentBuilder.Tests.Assets;

/// <summary>Makes a bundle of each folder, and a text in capitals of each file in it.</summary>
internal sealed class Shouter : IAssetSource
{
    private const string Kind = "upper";
    private int _made;

    /// <summary>
    /// Registers how bytes of this kind are read back, before the first Shouter is created.
    /// </summary>
    static Shouter() => AssetReaders.Add(Kind, static (_, _, bytes) => Encoding.UTF8.GetString(bytes));

    /// <summary>How often it had to do something.</summary>
    public int Made => _made;

    public IEnumerable<BundleDraft> Find(string contentFolder) => Directory.GetDirectories(contentFolder).Select(folder =>
    {
        var url = Path.GetFileName(folder);
        var files = Directory.GetFiles(folder);
        return new BundleDraft(url, files, workshop => files.Order().Select(file =>
        {
            var source = File.ReadAllBytes(file);
            var name = Path.GetFileName(file);
            return new AssetDraft($"{url}_{name}", name, Kind, workshop.Make("shout", source, () => Shout(file, source)));
        }));
    });

    /// <summary>
    /// Counts before it looks at the text, so failed calls are counted too. The exact text "bad"
    /// causes the error that tests need.
    /// </summary>
    private byte[] Shout(string file, byte[] source)
    {
        Interlocked.Increment(ref _made);
        var text = Encoding.UTF8.GetString(source);
        return text == "bad" ? throw new ContentException($"{file} is bad") : Encoding.UTF8.GetBytes(text.ToUpperInvariant());
    }
}
