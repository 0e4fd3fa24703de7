using System.Text;
using ContentBuilder.Assets;
using Engine.Assets;

namespace ContentBuilder.Tests.Assets;

/// <summary>Compiles each folder into a bundle, and each file in it into a text in upper case.</summary>
internal sealed class UpperCaseSource : IAssetSource
{
    private const string Kind = "upper";
    private int _compiledCount;

    static UpperCaseSource() => AssetReaders.Add(Kind, static (_, _, bytes) => Encoding.UTF8.GetString(bytes));

    /// <summary>The number of texts that were compiled, not taken from the cache.</summary>
    public int CompiledCount => _compiledCount;

    public IEnumerable<BundleDraft> Find(string contentFolder) => Directory.GetDirectories(contentFolder).Select(folder =>
    {
        var url = Path.GetFileName(folder);
        var files = Directory.GetFiles(folder);
        return new BundleDraft(url, files, cache => files.Order().Select(file =>
        {
            var source = File.ReadAllBytes(file);
            var name = Path.GetFileName(file);
            return new AssetDraft($"{url}_{name}", name, Kind, cache.GetOrCreate("shout", source, () => ToUpperCase(file, source)));
        }));
    });

    private byte[] ToUpperCase(string file, byte[] source)
    {
        Interlocked.Increment(ref _compiledCount);
        var text = Encoding.UTF8.GetString(source);
        return text == "bad" ? throw new ContentException($"{file} is bad") : Encoding.UTF8.GetBytes(text.ToUpperInvariant());
    }
}
