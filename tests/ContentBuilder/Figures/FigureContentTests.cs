/*
 * Compiles the game's own figures instead of samples, so a mistake in the content fails here. One
 * test compiles each figure by itself, the other checks the aim markers of enemies.
 */
using ContentBuilder.Figures;

namespace ContentBuilder.Tests.Figures;

public sealed class FigureContentTests
{
    [Fact]
    public void AllFiguresOfTheGameCompile()
    {
        var faults = new List<string>();
        Parallel.ForEach(FigureFiles.Find(ContentCompiler.FindFolder(AppContext.BaseDirectory)), files =>
        {
            try
            {
                FigureCompiler.Compile([files], 0.25f);
            }
            catch (ContentException exception)
            {
                // The loop runs on several threads, and a List can't take additions from them at
                // the same time.
                lock (faults)
                    faults.Add($"{files.Name}: {exception.Message}");
            }
        });
        Assert.Empty(faults);
    }

    /// <summary>Players avoid the markers that they see on the ground.</summary>
    [Fact]
    public void AimMarkersOfEnemiesAreInvisibleAtRest()
    {
        var aims = FigureFiles.Find(ContentCompiler.FindFolder(AppContext.BaseDirectory))
            .Where(static files => files.Name.StartsWith("enemies/", StringComparison.Ordinal) && !files.Name.EndsWith("_body", StringComparison.Ordinal));
        var figures = FigureCompiler.Compile([.. aims], 0.25f).Figures;
        // Assert.All accepts an empty list, so without this line the test would pass if the filter
        // found nothing.
        Assert.NotEmpty(figures);
        // Only the fade of the piece's own bone counts here, not that of its parents.
        Assert.All(figures, static figure => Assert.All(figure.Front.Pieces, piece => Assert.Equal(0f, figure.Front.Bones[piece.Bone].Fade)));
    }
}
