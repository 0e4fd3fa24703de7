/*
 * Offers the effects folder as a single bundle and compiles it when the build calls the delegate
 * of the draft. Compile reads the texts, lets one EffectCompiler draw all pictures in advance, and
 * then yields for each text file a page picture followed by the effects that refer to it by name.
 * A content folder without effects gives no bundle.
 */
using ContentBuilder.Assets;
using ContentBuilder.Figures;
using Engine.Assets;
using Formats.Skeletons;

namespace ContentBuilder.Effects;

/// <summary>Compiles all effects of matches into one bundle, with a texture page for each file.</summary>
internal sealed class EffectBundleSource : IAssetSource
{
    private const string IdPrefix = "fxs_prefabs_battle_";
    private const string StandIn = "empty";

    // A low resolution is enough, because most effects are only visible for a moment.
    private const float Scale = 0.5f;

    public IEnumerable<BundleDraft> Find(string contentFolder)
    {
        var folder = Path.Combine(contentFolder, "effects");
        if (!Directory.Exists(folder))
            yield break;
        string[] texts = [.. SourceFiles.Enumerate(folder, "*.effects")];
        yield return new BundleDraft(
            "fxs/prefabs/battle", [.. texts, .. Drawing.FindFiles(SourceFiles.Enumerate(folder, "*.svg"))], cache => Compile(folder, texts, cache));
    }

    private static IEnumerable<AssetDraft> Compile(string folder, string[] texts, BuildCache cache)
    {
        var compiler = new EffectCompiler(folder, Scale, cache);
        // The order of the files must stay that of the texts, because the loop below names the
        // page of files[i] after texts[i].
        EffectFile[] files = [.. texts.Select(EffectFile.Read)];
        // Names must be unique across all files, since ids are built from them alone. The first
        // repeated name ends the build.
        foreach (var same in files.SelectMany(static file => file.Effects).GroupBy(static effect => effect.Name).Where(static group => group.Count() > 1))
            throw new ContentException($"{same.Last().FileAndLine}: there is an effect \"{same.Key}\" already");
        compiler.Prepare([.. files.SelectMany(static file => file.Effects)]);
        for (var i = 0; i < files.Length; i++)
        {
            var page = new FigurePage();
            // ConvertAll runs at once, so all pieces are on the page before it is packed. A lazy
            // query would add them too late.
            var effects = files[i].Effects.ConvertAll(effect => (effect.Name, Data: SkeletonFile.Write(compiler.Compile(effect, page))));
            var packed = page.Pack();
            var (pageName, atlas) = ($"page_{Path.GetFileNameWithoutExtension(texts[i])}", SkeletonFile.Write(packed.Atlas));
            yield return new AssetDraft(null, pageName, packed.Picture);
            foreach (var (name, data) in effects)
            {
                yield return new AssetDraft(IdPrefix + name, name, AssetKinds.Effect, new FigureFile(new FigureSide(pageName, data, atlas)).Write())
                {
                    // Missing effects and objects are replaced by an empty one.
                    OtherIds = name == StandIn ? [$"{AssetCompiler.StandInPrefix}fxs", $"{AssetCompiler.StandInPrefix}prefabs"] : [],
                };
            }
        }
    }
}
