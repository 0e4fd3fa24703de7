/*
 * Checks how a widget plays a sequence of animations and how a fitter scales a figure to its
 * parent. CreateModel supplies a figure with a single piece of known bounds and with empty clips
 * of one second each, so that times and scales can be worked out by hand.
 */
using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Skeletons;
using Engine.Ui;
using Formats.Skeletons;
using Screens.Skeletons;

namespace Screens.Tests.Skeletons;

public sealed class SkeltaWidgetTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    [Fact]
    public void MissingAnimationsAreSkippedAndTheLastOneLoops()
    {
        var widget = new SceneObject("Widget").AddComponent<SkeltaWidget>();
        var graphic = SkeletonGraphic.Create(new Skeleton(CreateModel(default, new Vector2(10f), "appear", "idle")));
        // The figure has no clip called fly and none without a name, so only appear and idle are
        // left.
        widget.AnimationSequence = ["appear", "fly", "", "idle"];
        widget.SkeletonGraphic = graphic;
        var first = graphic.Skeleton!.GetCurrent(0)!;
        Assert.Equal(("appear", false), (first.Name, first.IsLoop));
        // Clips last one second, so this is past the end of appear and within idle.
        graphic.Advance(1.5f);
        var last = graphic.Skeleton.GetCurrent(0)!;
        Assert.Equal(("idle", true), (last.Name, last.IsLoop));

        // A sequence without any known animation leaves the current one running.
        widget.AnimationSequence = ["fly"];
        Assert.Same(last, graphic.Skeleton.GetCurrent(0));
        // Setting the name starts the animation again, even though idle is already playing.
        widget.AnimationName = "idle";
        Assert.NotSame(last, graphic.Skeleton.GetCurrent(0));
        widget.IsVisible = false;
        Assert.False(graphic.SceneObject.IsActive);
    }

    /// <summary>
    /// The smaller ratio wins, so the figure of 100 by 50 stays inside: 300 by 100 gives 3 and 2,
    /// hence 2, and 100 by 100 gives 1 and 2, hence 1.
    /// </summary>
    [Theory]
    [InlineData(300f, 100f, 2f)]
    [InlineData(100f, 100f, 1f)]
    public void FittedFigureFillsItsParentRectangle(float width, float height, float scale)
    {
        var parent = new SceneObject("Parent").AddComponent<RectTransform>();
        parent.SizeDelta = new Vector2(width, height);
        var graphic = SkeletonGraphic.Create(new Skeleton(CreateModel(new Vector2(-25f, 0f), new Vector2(100f, 50f))));
        graphic.Transform.SetParent(parent.Transform, keepWorld: false);
        var fitter = graphic.SceneObject.AddComponent<SkeletonGraphicFitter>();
        _host.Step(0.02f);
        Assert.Equal(scale, fitter.Scale, 0.001f);
        // The origin is 25 units from the left edge of a piece 100 wide, hence 0.25, and on its
        // lower edge, hence 0.
        Assert.Equal(new Vector2(0.25f, 0f), fitter.Pivot);
        Assert.Equal(new Vector3(scale, scale, 1f), graphic.Transform.LocalScale);
    }

    public void Dispose() => _host.Dispose();

    /// <summary>Creates a figure with one piece, whose position and size are in canvas units.</summary>
    private static SkeletonModel CreateModel(Vector2 min, Vector2 size, params string[] clips)
    {
        var data = new SkeletonData
        {
            Bones = [new BoneData("body", -1, default, Matrix3x2.Identity, 1f, BoneData.AllSkins)],
            Pieces = [new PieceData(0, "body", 0, min, size, PieceKind.Plain)],
            Skins = [],
            Clips = [.. clips.Select(static name => new ClipData { Names = [name], Length = 1f, Tracks = [] })],
        };
        return new SkeletonModel(data, new AtlasData(1, 1, [new AtlasRect(0, 0, 1, 1)]), Texture2D.White, 0.01f);
    }
}
