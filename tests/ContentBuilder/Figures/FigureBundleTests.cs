/*
 * Compiles drawn figures into bundles, loads them again and checks the model that the game would
 * get. Each test writes its drawings below the folder "figures" in a temporary directory, runs
 * AssetCompiler with a FigureSource and opens the bundle named after the drawing or its folder.
 * The tests cover the larger pictures for menus, the parts left out of them, the parts a player's
 * figure must have, and the exchange of a drawing while its animation runs.
 */
using System.Text;
using ContentBuilder.Assets;
using ContentBuilder.Figures;
using Engine;
using Engine.Assets;
using Engine.Skeletons;
using Formats.Skeletons;
using Game.Common.Definitions.Models;

namespace ContentBuilder.Tests.Figures;

/// <summary>
/// SkeletonAnimation.Create puts an object into the scene of the process, so these tests belong to
/// the collection that doesn't run in parallel.
/// </summary>
[Collection(nameof(SceneManager))]
public sealed class FigureBundleTests : IDisposable
{
    private const string Drawing = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240"><g id="head"><path d="M20 20h200v200h-200z" fill="red"/></g></svg>
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    [Fact]
    public void CharactersHaveABackAndSharperPicturesForMenus()
    {
        var figures = Directory.CreateDirectory(Path.Combine(_folder, "figures", "characters")).FullName;
        // The part before ".front" or ".back" names the figure, and both files become one asset.
        // Its name is in lower case, although the files begin with a capital.
        File.WriteAllText(Path.Combine(figures, "Ann_default.front.svg"), Drawing);
        File.WriteAllText(Path.Combine(figures, "Ann_default.back.svg"), Drawing);
        var output = Path.Combine(_folder, "out");
        AssetCompiler.CompileTo(_folder, output, [new FigureSource()], ["skeltas_characters_ann_default"]);

        var path = Path.Combine(output, AssetCompiler.Platform, $"skeltas/characters/ann_default.{AssetCompiler.Locale}");
        using var bundle = new AssetBundle(path);
        var figure = bundle.Load<SkeltaModelInformer>("characters_ann_default");
        // Bone 0 is the root that the compiler adds, so the first group of the drawing is bone 1.
        Assert.Equal("head", SkeletonFile.ReadSkeleton(figure.JsonBack!).Bones[1].Name);
        // Measure gives the pixels that a picture takes up in the atlas, SizeOf the size at which
        // it is shown. Only the first may differ between the usual and the large model.
        var (usual, large) = (Measure(figure), Measure(figure.Large));
        Assert.InRange(large.Width, usual.Width * 1.6f, usual.Width * 2.2f);
        // The resolution doesn't affect the size, except for the pixels at the edges.
        Assert.InRange(SizeOf(figure), 200f, 206f);
        Assert.InRange(SizeOf(figure.Large), 200f, 206f);

        static AtlasRect Measure(SkeltaModelInformer figure) => SkeletonFile.ReadAtlas(figure.AtlasFront).Pictures[0];

        static float SizeOf(SkeltaModelInformer figure) => SkeletonFile.ReadSkeleton(figure.JsonFront).Pieces[0].Size.X;
    }

    [Fact]
    public void PicturesForMenusOmitPartsThatMenusNeverShow()
    {
        var figures = Directory.CreateDirectory(Path.Combine(_folder, "figures", "characters")).FullName;
        // The groups of the gun are empty, so they become bones without pieces and don't appear in
        // the lists of slots and pieces below.
        var armed = Drawing.Replace("</svg>", """<g id="gun_bone"><g id="gun"/><g id="gun_rage"/><g id="target_gun"/></g></svg>""", StringComparison.Ordinal);
        var body = armed.Replace("</svg>", """<g id="ink"><g picture="blot"><path d="M0 0h20v20h-20z"/></g></g></svg>""", StringComparison.Ordinal);
        File.WriteAllText(Path.Combine(figures, "ann.front.svg"), body);
        File.WriteAllText(Path.Combine(figures, "ann.back.svg"), armed);
        var output = Path.Combine(_folder, "out");
        // The def requires a part "ink" in the front drawing and also excludes it from menus. The
        // back has no ink and compiles nevertheless.
        var player = new PlayerDef { SlotNames = new() { [PlayerSkeletonSlot.Shit1] = "ink" }, ExcludedSkeltaSlotsForUi = ["ink"] };
        AssetCompiler.CompileTo(_folder, output, [new FigureSource(player)], []);

        using var bundle = new AssetBundle(Path.Combine(output, AssetCompiler.Platform, $"skeltas/characters/ann.{AssetCompiler.Locale}"));
        var figure = bundle.Load<PlayerSkeltaModelInformer>("characters_ann");
        // Slots have the name of their group, pictures that of the attribute "picture" if there is
        // one. Hence the slot "ink" holds the picture "blot".
        Assert.Equal("""{"head":["head"],"ink":["blot"]}""", Encoding.UTF8.GetString(figure.SlotsJsonFront));
        Assert.Equal(["head", "blot"], NamePieces(figure, isBack: false));
        Assert.Equal(["head"], NamePieces(figure.Large, isBack: false));
        // Menus only show the front. In case one ever needs the back, it gets that of matches.
        Assert.Equal(["head"], NamePieces(figure.Large, isBack: true));
        // The large model refers to the same texture object for its back, so the back isn't stored
        // twice.
        Assert.Same(figure.TextureFront, figure.Large.TextureBack);

        // Without the parts for ink and for aiming, a running match would fail.
        player.SlotNames[PlayerSkeletonSlot.Shit2] = "more ink";
        // Both drawings are wrong now: the def asks for "more ink" in the front, and the back has
        // lost its "target_gun". One exception must report both.
        File.WriteAllText(Path.Combine(figures, "ann.back.svg"), armed.Replace("target_gun", "muzzle", StringComparison.Ordinal));
        var error = Assert.Throws<ContentException>(() => AssetCompiler.CompileTo(_folder, output, [new FigureSource(player)], []));
        Assert.Contains("ann.front.svg: it has no \"more ink\"", error.Message, StringComparison.Ordinal);
        Assert.Contains("ann.back.svg: it has no \"target_gun\"", error.Message, StringComparison.Ordinal);

        static IEnumerable<string> NamePieces(SkeltaModelInformer figure, bool isBack) =>
            figure.Unpack(isBack, 1f).Data.Pieces.Select(static piece => piece.Name);
    }

    [Fact]
    public void AnimationsContinueWhenTheirDrawingChanges()
    {
        var figures = Directory.CreateDirectory(Path.Combine(_folder, "figures", "graves")).FullName;
        var output = Path.Combine(_folder, "out");
        Save("", 8);
        File.WriteAllText(Path.Combine(figures, "graves.clips"), "clip slide length=1\n  head move=\"0:0,0 1:100,0\" ease=linear\n");
        AssetCompiler.CompileTo(_folder, output, [new FigureSource()], []);
        using var bundle = new AssetBundle(Path.Combine(output, AssetCompiler.Platform, $"skeltas/graves/all.{AssetCompiler.Locale}"));
        var figure = SkeletonAnimation.Create(bundle.Load<SkeltaModelInformer>("graves_stone").Unpack(isBack: false, 1f));
        // Other tests advance the time.
        figure.IsMoving = false;
        var skeleton = figure.Skeleton!;
        // The clip moves the head by 100 within 1 s at an even speed, so it has moved by 50 after
        // half a second.
        skeleton.Set(0, "slide", isLoop: false);
        skeleton.SetSkin("gold");
        skeleton.Advance(0.5f);
        var before = skeleton.GetBonePosition("head");

        // The tail comes before the head in the new drawing, which shifts the head from bone 1 to
        // bone 2. Clip, time and skin therefore only survive if they aren't tied to the old
        // indices.
        Save("""<g id="tail" joint="0,0"><path d="M0 0h8v8h-8z"/></g>""", 80);
        AssetCompiler.CompileTo(_folder, output, [new FigureSource()], []);
        // Renew returns a delegate, and the second pair of parentheses runs it. The skeleton
        // created before then shows the new drawing.
        bundle.Renew()();
        Assert.Equal(before, skeleton.GetBonePosition("head"));
        // The gold head now reaches from about 50 to 130 and the tail from 0 to 8, about 130
        // together. If the skin had been lost, the plain head would end near 58.
        Assert.InRange(skeleton.Bounds.Width, 80f, 140f);
        // A further quarter of a second adds 25, so the clip continues from its old time instead
        // of starting again.
        skeleton.Advance(0.25f);
        Assert.Equal(before.X + 25f, skeleton.GetBonePosition("head").X, 0.01f);
        // The scene outlives this test, so the object must be removed by hand.
        figure.SceneObject.DestroyNow();

        // Only the gold picture depends on the width; the plain one stays 8 wide, which lets the
        // bounds tell the skins apart.
        void Save(string tail, int width) => File.WriteAllText(Path.Combine(figures, "stone.svg"), $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240">{tail}
            <g id="head" joint="4,4"><g id="plain" skin="plain"><path d="M0 0h8v8h-8z"/></g>
            <g id="gold" skin="gold"><path d="M0 0h{width}v8h-{width}z"/></g></g></svg>
            """);
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);
}
