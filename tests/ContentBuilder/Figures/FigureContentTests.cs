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
                lock (faults)
                    faults.Add($"{files.Name}: {exception.Message}");
            }
        });
        Assert.Empty(faults);
    }
}
