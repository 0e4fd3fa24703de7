/*
 * Gives the figure compiler small drawings and clips, most of them with one mistake, and compares
 * the whole message with the expected one. The helper Compile writes a drawing and its clips into
 * a temporary folder and calls FigureCompiler directly, which wraps mistakes in an
 * AggregateException. The test with a deleted figure uses AssetCompiler instead, since it depends
 * on what an earlier build left in the output folder, and gets a plain ContentException. The
 * remaining tests show what correct sources become: bones, pieces, skins and clips.
 */
using ContentBuilder.Assets;
using ContentBuilder.Figures;

namespace ContentBuilder.Tests.Figures;

public sealed class FigureMistakeTests : IDisposable
{
    private const string Drawing = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20">
        <g id="body" joint="10,10"><path d="M5 5h10v10h-10z" fill="red"/><g id="hat" skin="king"><path d="M5 2h10v3h-10z"/></g></g>
        </svg>
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    [Theory]
    [InlineData("clip idle length=1\n  tail turn=\"0:0 1:5\"", "toy.clips, line 2: no drawing has a bone \"tail\"")]
    [InlineData("clip idle length=1\n  queen:hat turn=\"0:0 1:5\"", "toy.clips, line 2: no drawing has a skin \"queen\"")]
    [InlineData("clip idle length=1\n  hat turn=\"0:0 1.5:5\"", "toy.clips, line 2: the clip ends at 1")]
    [InlineData("clip idle length=1\n  hat turn=\"0:0 0.5:x\"", "toy.clips, line 2: \"x\" is not a number")]
    [InlineData("clip idle length=1\n  hat spin=\"0:0\"", "toy.clips, line 2: \"spin\" is not one of move, turn, scale, fade")]
    [InlineData("clip idle length=1\n  hat|body show=\"0:tail\"", "toy.clips, line 2: \"tail\" isn't one of those before \"show\"")]
    [InlineData("clip idle loop=true", "toy.clips, line 1: a clip needs a length")]
    [InlineData("clip idle length=1 loop=yes", "toy.clips, line 1: \"yes\" is neither true nor false")]
    [InlineData("\"", "toy.clips, line 1: \"\"\" has no words outside of quotes")]
    [InlineData("clip idle length=0\n  hat turn=\"0:0 1:5\"\nclip rest same=idle", "toy.clips, line 1: a clip must be longer than 0 s")]
    [InlineData("clip a length=1\nclip b same=a\n  hat turn=\"0:0 1:5\"", "toy.clips, line 3: a clip with \"same\" can't have tracks of its own")]
    [InlineData("clip a length=1\nclip b same=a loop=true", "toy.clips, line 2: a clip with \"same\" can't have other attributes")]
    [InlineData("clip b same=a", "toy.clips, line 1: there is no clip \"a\" before this one")]
    public void MistakesInClipsAreReportedWithTheirLine(string clips, string message)
    {
        // GetBaseException only goes through an AggregateException that holds a single exception.
        // With two mistakes it would return the aggregate itself and IsType would fail, so this
        // also checks that a mistake is reported once.
        var exception = Assert.Throws<AggregateException>(() => Compile(Drawing, clips));
        Assert.Equal(message, Assert.IsType<ContentException>(exception.GetBaseException()).Message);
    }

    /// <summary>Any other exception would only name the bundle, and hide the mistakes in all other bundles.</summary>
    [Theory]
    [InlineData("<path d=\"M5 5h10v10h-10z\" fill=\"red\"/>", "<use href=\"toy.svg\"/>", "toy.svg: it uses itself")]
    [InlineData("<path d=\"M5 5h10v10h-10z\" fill=\"red\"/>", "<use href=\"hat.svg\"/>", "toy.svg: there is no \"hat.svg\"")]
    [InlineData("0 0 20 20", "0 0 20", "toy.svg: the viewBox isn't left, top, width and height")]
    [InlineData("0 0 20 20", "0 0 20 20000", "toy.svg: a part of it would need 40000 pixels, more than 8192: its viewBox or a scale is too large")]
    [InlineData(" xmlns=\"http://www.w3.org/2000/svg\"", "", "toy.svg: it must begin with <svg xmlns=\"http://www.w3.org/2000/svg\"")]
    [InlineData("<path d=\"M5 5h10v10h-10z\" fill=\"red\"/>", "<text>Hi</text>", "toy.svg, line 2: a drawing can't have <text>")]
    [InlineData("joint=\"10,10\"", "opacity=\"\"", "toy.svg: \"\" is not a number")]
    [InlineData("joint=\"10,10\"", "transform=\"rotate()\"", "toy.svg: \"rotate()\" lacks its numbers")]
    public void MistakesInDrawingsAreReportedWithTheirFile(string text, string by, string message)
    {
        // The clip is correct and has no tracks, so the drawing must cause the exception. A text
        // that doesn't occur in the drawing would leave it valid, and Assert.Throws would fail.
        var exception = Assert.Throws<AggregateException>(() => Compile(Drawing.Replace(text, by, StringComparison.Ordinal), "clip idle length=1"));
        Assert.Equal(message, Assert.IsType<ContentException>(exception.GetBaseException()).Message);
    }

    [Fact]
    public void DrawingsAreSplitIntoBonesPiecesAndSkins()
    {
        // "body|hat" gives two bones the same track, and "same" gives a clip a second name.
        var figure = Compile(Drawing, "clip idle length=1 loop=true\n  body|hat turn=\"0:0 0.5:9 1:0\"\nclip rest same=idle");
        // The compiler puts a root before the bones of the drawing, and parents come before their
        // children.
        Assert.Equal(["root", "body", "hat"], figure.Front.Bones.Select(static bone => bone.Name));
        Assert.Equal(["king"], figure.Front.Skins);
        Assert.Equal(2, figure.Front.Pieces.Length);
        // One empty pixel around a square of ten.
        Assert.Equal(new System.Numerics.Vector2(12f), figure.Front.Pieces[0].Size);
        // Y points up in figures but down in drawings. The square goes from 5 to 15, or from 4 to
        // 16 with its empty pixels, so its lower left corner is at 4, -16. The joint at 10,10
        // plays no part in this.
        Assert.Equal(new System.Numerics.Vector2(4f, -16f), figure.Front.Pieces[0].Min);
        Assert.Equal(["idle", "rest"], Assert.Single(figure.Front.Clips).Names);
    }

    [Fact]
    public void FiguresWithoutAnAlternativeMouthKeepTheirOnlyOne()
    {
        var folder = Directory.CreateDirectory(Path.Combine(_folder, "figures", "toys")).FullName;
        File.WriteAllText(Path.Combine(folder, "bald.svg"), Drawing.Replace("hat", "mouth"));
        // Here the body becomes "mouth_sad" and the hat "mouth", so this drawing has both bones.
        // The one before only has "mouth".
        File.WriteAllText(Path.Combine(folder, "sad.svg"), Drawing.Replace("hat", "mouth").Replace("\"body\"", "\"mouth_sad\""));
        File.WriteAllText(Path.Combine(folder, "toys.clips"), "clip cry length=1\n  mouth|mouth_sad show=\"0:mouth_sad\"");
        var (figures, _) = FigureCompiler.Compile([.. FigureFiles.Find(_folder)], 1f);
        // The clip would hide "mouth" in favour of "mouth_sad". The bald figure lacks the latter
        // and would have no mouth at all, so it gets no tracks; the sad one gets one for each
        // bone. A missing bone isn't a mistake as long as another drawing with these clips has it.
        Assert.Equal([("toys/bald", 0), ("toys/sad", 2)], figures.Select(static figure => (figure.Files.Name, figure.Front.Clips[0].Tracks.Length)));
    }

    /// <summary>Without this check, the mistake would only appear on computers with an empty cache.</summary>
    [Fact]
    public void ClipsOfADeletedFigureAreReportedOnce()
    {
        var folder = Directory.CreateDirectory(Path.Combine(_folder, "figures", "enemies")).FullName;
        File.WriteAllText(Path.Combine(folder, "cat.svg"), Drawing);
        File.WriteAllText(Path.Combine(folder, "dog.svg"), Drawing);
        // Only the robot has a wheel, and all three drawings share the clips named after their
        // folder.
        File.WriteAllText(Path.Combine(folder, "robot.svg"), Drawing.Replace("\"hat\"", "\"wheel\"", StringComparison.Ordinal));
        File.WriteAllText(Path.Combine(folder, "enemies.clips"), "clip idle length=1\n  wheel turn=\"0:0 1:5\"");
        // This build succeeds because of the robot, and leaves its results in the output folder
        // for the next one.
        Compile();
        File.Delete(Path.Combine(folder, "robot.svg"));
        // Neither the cat nor the dog has changed, yet the build must notice that the wheel is
        // gone. It names the cat and doesn't repeat the mistake for the dog.
        Assert.Equal("skeltas/enemies/cat: enemies.clips, line 2: no drawing has a bone \"wheel\"", Assert.Throws<ContentException>(Compile).Message);

        // This local function hides the method of the same name, because only AssetCompiler works
        // with the output folder.
        void Compile() => AssetCompiler.CompileTo(_folder, Path.Combine(_folder, "out"), [new FigureSource()], []);
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// Expects sources with a single figure and returns it. The clips have the name of the drawing
    /// here, so they belong to it alone; other tests name them after the folder to share them.
    /// </summary>
    private CompiledFigure Compile(string drawing, string clips)
    {
        var folder = Directory.CreateDirectory(Path.Combine(_folder, "figures", "toys")).FullName;
        File.WriteAllText(Path.Combine(folder, "toy.svg"), drawing);
        File.WriteAllText(Path.Combine(folder, "toy.clips"), clips);
        return FigureCompiler.Compile([.. FigureFiles.Find(_folder)], 1f).Figures[0];
    }
}
