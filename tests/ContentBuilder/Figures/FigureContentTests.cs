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
                var figure = FigureCompiler.Compile(files, 0.72f);
                lock (faults)
                    Console.Error.WriteLine($"{files.Name} {figure.Atlas.Width}x{figure.Atlas.Height} bones {figure.Front.Bones.Length} pieces {figure.Front.Pieces.Length} clips {figure.Front.Clips.Length}");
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
