using ContentBuilder.Assets;
using ContentBuilder.Figures;
using Engine.Assets;
using Engine.Skeletons;
using Formats.Skeletons;

namespace ContentBuilder.Tests.Figures;

public sealed class FigureBundleTests : IDisposable
{
    private const string Drawing = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240"><g id="head"><path d="M20 20h200v200h-200z" fill="red"/></g></svg>
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    [Fact]
    public void TheGameReadsBothSidesAndFinerPicturesForMenus()
    {
        var figures = Directory.CreateDirectory(Path.Combine(_folder, "figures", "characters")).FullName;
        File.WriteAllText(Path.Combine(figures, "Ann_default.front.svg"), Drawing);
        File.WriteAllText(Path.Combine(figures, "Ann_default.back.svg"), Drawing);
        var output = Path.Combine(_folder, "out");
        AssetCompiler.CompileTo(_folder, output, [new FigureSource()], ["skeltas_characters_ann_default"]);

        var path = Path.Combine(output, AssetCompiler.Platform, $"skeltas/characters/ann_default.{AssetCompiler.Locale}");
        using var bundle = new AssetBundle(path);
        var figure = bundle.Load<SkeltaModelInformer>("characters_ann_default");
        Assert.Equal("head", SkeletonFile.ReadSkeleton(figure.JsonBack!).Bones[1].Name);
        var (usual, large) = (Measure(figure), Measure(figure.Large));
        Assert.InRange(large.Width, usual.Width * 1.6f, usual.Width * 2.2f);
        // However fine, it is as large as it was drawn, but for the pixels at its edge.
        Assert.InRange(SizeOf(figure), 200f, 206f);
        Assert.InRange(SizeOf(figure.Large), 200f, 206f);

        static AtlasRect Measure(SkeltaModelInformer figure) => SkeletonFile.ReadAtlas(figure.AtlasFront).Pictures[0];

        static float SizeOf(SkeltaModelInformer figure) => SkeletonFile.ReadSkeleton(figure.JsonFront).Pieces[0].Size.X;
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);
}
