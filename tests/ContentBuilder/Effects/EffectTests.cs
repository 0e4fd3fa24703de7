/*
 * Compiles short effect texts and a drawn sheet into a real asset bundle, plays the effects in a
 * host without a window and checks what they show over time. Compile writes the sources into a
 * temporary folder and opens the bundle built from them, Start instantiates one effect of it, and
 * GetColors tells which pictures are visible. The tests that play effects create the host first,
 * because its steps advance the time. Faulty texts already fail inside Compile, so their test
 * needs no host.
 */
using ContentBuilder.Assets;
using ContentBuilder.Effects;
using Engine;
using Engine.Assets;
using Engine.Effects;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Skeletons;

namespace ContentBuilder.Tests.Effects;

// These tests use the scene that the whole process shares.
[Collection(nameof(SceneManager))]
public sealed class EffectTests : IDisposable
{
    /// <summary>
    /// The flash is a single red circle, while the ball consists of two pieces: the group "rim" and
    /// the loose green circle on top. That is why GetColors returns two colours for a ball, the
    /// rim's first.
    /// </summary>
    private const string Sheet = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1000 200">
        <g id="flash" joint="100,100"><g transform="translate(100,100)"><circle r="40" fill="#FF0000"/></g></g>
        <g id="ball" joint="500,100"><g transform="translate(500,100)"><g id="rim" fill="#5ED6FF"><circle r="50"/></g><circle r="20" fill="#00FF00"/></g></g>
        </svg>
        """;

    private readonly DirectoryInfo _root = Directory.CreateTempSubdirectory("effects");

    [Fact]
    public void EffectsShowEachPictureDuringItsTime()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        // The replacement indents the template's ball with a tab, so that both kinds of
        // indentation are compiled. A template may name a picture that the sheet lacks, like
        // "smoke" here, whereas the same line directly in an effect is a mistake.
        using var bundle = Compile("""
            template throw end=0.2
              flash for=0.1
              ball at=0.1
              smoke at=0.2                       // the sheet has none
            effect throw like=throw from=sheet
            effect hit from=sheet
              flash for=0.1 scale="0:0.5 0.1:1"
            effect empty
            """.Replace("  ball", "\tball", StringComparison.Ordinal));
        var thrown = Start(bundle, "throw");
        Assert.Equal([new Color32(255, 0, 0)], GetColors(thrown));
        Assert.InRange(thrown.SceneObject.GetComponent<SkeletonAnimation>()!.Bounds.Width, 80f / 303f, 90f / 303f);
        // The first frame shows the start of an effect, however long the frame takes.
        host.Step(0.05f);
        Assert.Equal([new Color32(255, 0, 0)], GetColors(thrown));
        // Now the flash, which lasts 0.1 s, is over, and the ball, which begins at 0.1 s, has
        // taken its place.
        host.Step(0.11f);
        Assert.Equal([new Color32(0x5E, 0xD6, 0xFF), new Color32(0, 255, 0)], GetColors(thrown));
        // This exchanges the blue of the rim for orange and leaves the green alone. GetColors
        // reads the texture of the current model, so a mere tint while drawing would not satisfy
        // the next check.
        thrown.IsOthers = true;
        Assert.Equal([new Color32(0xFF, 0x9B, 0x4A), new Color32(0, 255, 0)], GetColors(thrown));
        // The ball has no "for", so the effect goes on until Stop. After that it still plays for
        // the 0.2 s of "end": it is alive after 0.1 s and gone after 0.1 + 0.11 = 0.21 s.
        host.Step(60f);
        Assert.True(thrown.IsPlaying);
        thrown.Stop();
        host.Step(0.1f);
        Assert.True(thrown.IsPlaying);
        host.Step(0.11f);
        Assert.False(thrown.IsPlaying);
        thrown.Play();
        Assert.Equal([new Color32(255, 0, 0)], GetColors(thrown));

        var hit = Start(bundle, "hit");
        Assert.Equal((0.1f, false), (hit.Duration, hit.IsLasting));
        host.Step(0.05f);
        Assert.True(hit.IsPlaying);
        // Both steps together make 0.11 s, more than the duration of 0.1 s, so this effect ends
        // without a call of Stop.
        host.Step(0.06f);
        Assert.False(hit.IsPlaying);
        Assert.Empty(GetColors(Start(bundle, "empty")));
    }

    [Fact]
    public void AnimationsOfAnEffectDontAffectOthersWithTheSamePicture()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        using var bundle = Compile("""
            template hit
              ball for=1
            effect Hit like=hit from=sheet
                ball scale="0:0.5"
            effect other like=hit from=sheet
            effect borrowed end=0
              sheet/ball scale="0:0.5"
            """);
        // Dividing by 303 turns pixels into units of the scene, so this multiplication gives
        // pixels again. The ball is 100 wide, 104 with its empty edge, and 52 at half the scale.
        // The name "hit" finds the effect "Hit", as case doesn't matter.
        var sizes = new[] { "hit", "other", "borrowed" }.Select(name => Start(bundle, name).SceneObject.GetComponent<SkeletonAnimation>()!.Bounds.Width * 303f);
        // The sizes include the empty pixels around the pictures.
        Assert.Equal([52f, 104f, 52f], sizes.Select(static size => MathF.Round(size)));
    }

    [Theory]
    [InlineData("effect a from=sheet\n  smoke", "line 2: the sheet has no \"smoke\"")]
    [InlineData("effect a from=nothing\n  flash", "there is no sheet \"nothing\"")]
    [InlineData("  flash", "an effect must come first")]
    [InlineData("effect a from=sheet\n  flash scael=\"0:1\"", "\"scael\" is not one of")]
    [InlineData("effect a\neffect A", "there is an effect \"a\" already")]
    [InlineData("effect a from=sheet\n  ball\n    rmi turn=\"0:1\"", "line 3: \"ball\" has no part \"rmi\"")]
    [InlineData("effect a from=sheet\n  ball turn=\"0:5\" loop=true", "line 2: a loop must be longer than 0 s")]
    [InlineData("effect a from=sheet\n  ball for=-1", "line 2: \"at\" can't be negative")]
    public void MistakesInEffectsAreReportedWithTheirLine(string text, string message) =>
        Assert.Contains(message, Assert.Throws<ContentException>(() => Compile(text)).Message, StringComparison.Ordinal);

    public void Dispose() => _root.Delete(true);

    private static Effect Start(AssetBundle bundle, string name) =>
        ((ITemplateAsset)bundle.Load(name)).Template.Instantiate().GetComponent<Effect>()!;

    /// <summary>Returns the colours in the middle of all visible pictures.</summary>
    private static Color32[] GetColors(Effect effect)
    {
        var skeleton = effect.SceneObject.GetComponent<SkeletonAnimation>()!.Skeleton!;
        var page = skeleton.Model.Texture;
        var pixels = page.ReadPixels();
        var colors = new List<Color32>();
        foreach (var piece in skeleton.Pieces)
        {
            // X and Y are one corner of the picture and Z and W the opposite one, as fractions of
            // the page. Their mean times the page's size is the pixel in the middle, and the row
            // times the width plus the column is its index.
            var area = skeleton.Model.Places[piece.Index];
            colors.Add(pixels[(int)((area.Y + area.W) / 2f * page.Height) * page.Width + (int)((area.X + area.Z) / 2f * page.Width)]);
        }
        return [.. colors];
    }

    private AssetBundle Compile(string text)
    {
        var folder = Directory.CreateDirectory(Path.Combine(_root.FullName, "effects")).FullName;
        File.WriteAllText(Path.Combine(folder, "sheet.svg"), Sheet);
        File.WriteAllText(Path.Combine(folder, "common.svg"), Sheet);
        File.WriteAllText(Path.Combine(folder, "some.effects"), text);
        var output = Path.Combine(_root.FullName, "out");
        AssetCompiler.CompileTo(_root.FullName, output, [new EffectBundleSource()], []);
        return new AssetBundle(Path.Combine(output, AssetCompiler.Platform, "fxs/prefabs/battle.default"));
    }
}
