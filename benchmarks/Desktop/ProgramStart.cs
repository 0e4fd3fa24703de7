using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using ContentBuilder;
using Game.Common.Definitions;

namespace Benchmarks.Desktop;

/// <summary>Measures the time from the command to a usable lobby, for a returning player. Needs a screen: xvfb-run makes one.</summary>
internal static partial class ProgramStart
{
    private const double MaxSeconds = 3.0;

    // Enough even on a busy machine.
    private const string Seconds = "12";

    public static void Run(int starts)
    {
        var source = ContentCompiler.FindFolder(AppContext.BaseDirectory);
        var content = ContentCompiler.Compile(source);
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        var folder = Directory.CreateTempSubdirectory("kroble-start").FullName;
        var gameFolder = Path.Combine(folder, "KrobleArena");
        PlayedGame.AddPlayer(gameFolder, Path.Combine(gameFolder, "server"), content.Host);
        var times = new List<double>();
        // The first start isn't counted: it may build the program, and the runtime records the methods that it needs.
        for (var i = 0; i <= starts; i++)
        {
            var start = new ProcessStartInfo(Path.Combine(source, "..", "play"), ["--seconds", Seconds]) { Environment = { ["XDG_DATA_HOME"] = folder } };
            using (var game = Process.Start(start)!)
                game.WaitForExit();
            var shown = Shown().Match(File.ReadAllText(Path.Combine(gameFolder, "kroble-arena.log")));
            Console.WriteLine(shown.Success ? shown.Value : $"No lobby within {Seconds} s");
            if (i > 0)
                times.Add(shown.Success ? double.Parse(shown.Groups[1].Value, CultureInfo.InvariantCulture) : double.PositiveInfinity);
        }
        Directory.Delete(folder, recursive: true);
        Budget.Report("from the command to the lobby", times.Order().ElementAt(times.Count / 2), MaxSeconds, "s");
    }

    [GeneratedRegex(@"Meta shown after ([\d.]+) s")]
    private static partial Regex Shown();
}
