using ContentBuilder.Assets;
using ContentBuilder.Pictures;
using Engine.Assets;
using Formats.Skeletons;

namespace ContentBuilder.Figures;

/// <summary>Bundles of figures: one for each character and enemy, and one for each folder of smaller things.</summary>
internal sealed class FigureSource : IAssetSource
{
    // Menus show characters at several times the size that they have in a match.
    private const float LargeScale = 1.5f;
    private const string LargeEnding = "_large";

    private static readonly string[] FoldersOfSingles = ["characters", "enemies", "interactive", "ui"];

    public IEnumerable<BundleDraft> Find(string contentFolder) => FigureFiles.Find(contentFolder).GroupBy(GetUrl).Select(static group =>
    {
        FigureFiles[] figures = [.. group];
        var hasLarge = figures[0].Name.StartsWith("characters/", StringComparison.Ordinal);
        return new BundleDraft(group.Key, [.. figures.SelectMany(static files => files.All).Distinct()], workshop => Compile(figures, hasLarge, workshop));
    });

    private static string GetUrl(FigureFiles files)
    {
        var folder = files.Name.Split('/')[0];
        if (folder == files.Name)
            return "core/missing/skeltas";
        return FoldersOfSingles.Contains(folder) ? $"skeltas/{files.Name}" : $"skeltas/{folder}/all";
    }

    private static IEnumerable<AssetDraft> Compile(FigureFiles[] figures, bool hasLarge, Workshop workshop)
    {
        foreach (var asset in Compile(figures, PictureSource.WorldScale, "", hasLarge, workshop))
            yield return asset;
        if (!hasLarge)
            yield break;
        foreach (var asset in Compile(figures, LargeScale, LargeEnding, hasLarge: false, workshop))
            yield return asset;
    }

    private static IEnumerable<AssetDraft> Compile(FigureFiles[] figures, float scale, string ending, bool hasLarge, Workshop workshop)
    {
        var (compiled, page) = FigureCompiler.Compile(figures, scale, workshop);
        var pageName = $"page{ending}";
        yield return new AssetDraft(null, pageName, page.Picture);
        var atlas = SkeletonFile.Write(page.Atlas);
        foreach (var figure in compiled)
        {
            var name = figure.Files.Name.Replace('/', '_') + ending;
            var file = new FigureFile(
                pageName,
                atlas,
                SkeletonFile.Write(figure.Front),
                figure.Back is null ? null : SkeletonFile.Write(figure.Back),
                hasLarge ? name + LargeEnding : null);
            yield return new AssetDraft(ending.Length == 0 ? figure.Files.ResourceId : null, name, AssetKinds.Figure, file.Write());
        }
    }
}
