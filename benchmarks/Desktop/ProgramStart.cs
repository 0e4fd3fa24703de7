using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using ContentBuilder;
using Game.Common.Definitions;

namespace Benchmarks.Desktop;

/// <summary>From the command to a lobby that answers, for somebody who has played before. Needs a screen: xvfb-run makes one.</summary>
internal static partial class ProgramStart
{
    private const double MostSeconds = 3.0;

    // Enough for a busy machine.
    private const string Seconds = "12";

    public static void Run(int starts)
    {
        var source = ContentCompiler.FindFolder(AppContext.BaseDirectory);
        var content = ContentCompiler.Compile(source);
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        var folder = Directory.CreateTempSubdirectory("kroble-start").FullName;
        var own = Path.Combine(folder, "KrobleArena");
        PlayedGame.AddPlayer(own, Path.Combine(own, "server"), content.Host);
        var times = new List<double>();
        // The first one builds the program if it has to, and the runtime learns what it needs.
        for (var i = 0; i <= starts; i++)
        {
            var start = new ProcessStartInfo(Path.Combine(source, "..", "play"), ["--seconds", Seconds]) { Environment = { ["XDG_DATA_HOME"] = folder } };
            using (var game = Process.Start(start)!)
                game.WaitForExit();
            var shown = Shown().Match(File.ReadAllText(Path.Combine(own, "kroble-arena.log")));
            Console.WriteLine(shown.Success ? shown.Value : $"No lobby within {Seconds} s");
            if (i > 0)
                times.Add(shown.Success ? double.Parse(shown.Groups[1].Value, CultureInfo.InvariantCulture) : double.PositiveInfinity);
        }
        Directory.Delete(folder, recursive: true);
        Budget.Tell("from the command to the lobby", times.Order().ElementAt(times.Count / 2), MostSeconds, "s");
    }

    [GeneratedRegex(@"Meta is seen after ([\d.]+) s")]
    private static partial Regex Shown();
}
