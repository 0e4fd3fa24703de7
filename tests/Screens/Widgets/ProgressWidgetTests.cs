/*
 * Checks how progress bars turn amounts into the horizontal anchors of their filler, where 0 is
 * the left edge of the bar and 1 the right one. Each test creates its bar on a shared canvas,
 * gives it a filler, sets properties and reads the anchors straight away, without running a frame.
 * The test of the stepped bar also counts the dividers between its cells.
 */
using Engine;
using Engine.Hosting;
using Engine.Ui;
using Screens.Widgets;

namespace Screens.Tests.Widgets;

public sealed class ProgressWidgetTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Canvas _canvas = Canvas.Create("Bars");

    public void Dispose() => _host.Dispose();

    [Theory]
    [InlineData(1.7f, false, 0f, 1f)]
    [InlineData(0.25f, false, 0f, 0.25f)]
    [InlineData(0.25f, true, 0.75f, 1f)]
    public void FillerStartsAtItsSide(float amount, bool isFlipped, float start, float end)
    {
        // An amount of 1.7 is cut to 1. A flipped bar fills from the right, so 0.25 starts at 1 -
        // 0.25 = 0.75.
        var bar = Create<ProgressBarWidget>();
        (bar.Filler, bar.Flip) = (CreateFiller(bar), isFlipped);
        bar.FillAmount = amount;
        Assert.Equal((start, end), (bar.Filler.AnchorMin.X, bar.Filler.AnchorMax.X));
    }

    [Fact]
    public void AnimatedLimitReducesTheFilling()
    {
        var bar = Create<ProgressAnimatableBarWidget>();
        bar.Filler = CreateFiller(bar);
        bar.FillAmount = 0.8f;
        // The limit is a percentage of the filling: 0.8 * 50 / 100 = 0.4.
        bar.FillAmountAnimationPercentLimit = 50;
        Assert.Equal(0.4f, bar.Filler.AnchorMax.X, 3);
    }

    [Theory]
    [InlineData(0.6f, 0.4f, 0f, 0.6f, 0.6f)]
    [InlineData(0.2f, 0.5f, 0f, 0.2f, 0.5f)]
    [InlineData(0.6f, 0.4f, 0.5f, 1f, 1f)]
    public void SubBarNeverEndsBeforeItsStart(float from, float to, float correction, float start, float end)
    {
        var bar = Create<ProgressSubBarWidget>();
        bar.Filler = CreateFiller(bar);
        // The correction moves both ends before they are limited: 0.6 + 0.5 is cut to 1, and the
        // end at 0.4 + 0.5 = 0.9 is raised to that start.
        bar.CorrectionFillAmount = correction;
        (bar.StartFillAmount, bar.EndFillAmount) = (from, to);
        Assert.Equal((start, end), (bar.Filler.AnchorMin.X, bar.Filler.AnchorMax.X));
    }

    [Fact]
    public void UnneededDividersAreHiddenAndReused()
    {
        var bar = Create<SteppedProgressBarWidget>();
        bar.Filler = CreateFiller(bar);
        bar.DividersRoot = bar.SceneObject.AddChild("Marks").Transform.Rect!;
        // The template stays outside the root, so it doesn't count as one of the dividers.
        bar.DividerTemplate = _canvas.SceneObject.AddChild("Mark");
        bar.CellWidth = 20f;
        // Five cells need four dividers. With three cells, two of the four are only switched off,
        // and the last round switches them on again instead of adding more.
        foreach (var cells in new[] { 5, 3, 5 })
        {
            bar.CellsCount = cells;
            Assert.Equal(4, bar.DividersRoot.Transform.Children.Count);
            Assert.Equal(cells - 1, bar.DividersRoot.Transform.Children.Count(static mark => mark.SceneObject.IsActive));
        }
        bar.FilledCellsCount = 2;
        Assert.Equal(0.4f, bar.Filler.AnchorMax.X, 3);
    }

    private static RectTransform CreateFiller(Component bar)
    {
        var filler = bar.SceneObject.AddChild("Filler").Transform.Rect!;
        filler.Cover();
        return filler;
    }

    private T Create<T>()
        where T : Component => _canvas.SceneObject.AddChild(typeof(T).Name).AddComponent<T>();
}
