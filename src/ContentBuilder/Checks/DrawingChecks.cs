using ContentBuilder.Pictures;

namespace ContentBuilder.Checks;

/// <summary>Reads drawings without making anything of them, which takes a minute at first.</summary>
internal static class DrawingChecks
{
    public static void Run(string contentFolder, Faults faults)
    {
        foreach (var path in SourceFiles.Enumerate(contentFolder, "*.svg"))
        {
            try
            {
                SvgDrawing.Read(path, isWhole: false);
            }
            catch (ContentException exception)
            {
                faults.Add(Path.GetRelativePath(contentFolder, Path.GetDirectoryName(path)!).Replace('\\', '/'), exception.Message);
            }
        }
    }
}
