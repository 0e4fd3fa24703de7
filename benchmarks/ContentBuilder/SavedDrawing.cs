/*
 * Copies the content folder to a temporary directory, times builds of the copy, and then times the
 * path from a saved drawing to changed pixels in an open bundle. The builds come first, because
 * the bundles are opened from their output. After that, each drawing is saved several times while
 * this thread runs posted work and compares pixels. Measure prints the times, and those of
 * drawings are also compared with the budget.
 */
using System.Diagnostics;
using System.Text.RegularExpressions;
using ContentBuilder;
using ContentBuilder.Assets;
using Core.Client.Vellum;
using Engine.Assets;
using Engine.Graphics;
using Engine.Hosting;
using Microsoft.Extensions.Logging.Abstractions;

namespace Benchmarks.ContentBuilder;

/// <summary>
/// Measures how long an artist waits: for a full build, for a build without changes, and for a saved drawing to appear in the running game.
/// The limits are 30, 0.3 and 1 seconds on 8 cores, and 10 seconds for all sounds. It works in a copy of "content".
/// </summary>
internal static partial class SavedDrawing
{
    private const int Rounds = 5;
    private const double MaxSeconds = 1.0;

    /// <summary>
    /// File is relative to the content folder. Bundle is relative to the platform's folder in the
    /// output and lacks the locale, which Run appends.
    /// </summary>
    private static readonly (string File, string Bundle, Func<AssetBundle, Texture> GetPicture)[] Drawings =
    [
        ("pictures/interface/pieces/heart.svg", "atlases/newcommon", static bundle => bundle.Load<SpriteAtlasAsset>("interface").GetSprite("heart").Texture),
        ("figures/characters/blotta_default.front.svg", "skeltas/characters/blotta_default", static bundle => bundle.Load<Texture2D>("page")),
        ("pictures/arenas/801_crossing/ground.svg", "textures/scenes/801/base", static bundle => bundle.Load<Texture2D>("ground")),
    ];

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("kroble-").FullName;
        try
        {
            Run(Path.Combine(folder, "content"), Path.Combine(folder, "output"));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    private static void Run(string content, string output)
    {
        Copy(ContentCompiler.FindFolder(Environment.CurrentDirectory), content);
        var design = ContentCompiler.Compile(content).Definitions;
        var sounds = Path.Combine(output, "sounds");
        // The sounds get a content folder of their own, so that the first measurement covers
        // nothing else.
        Copy(Path.Combine(content, "sounds"), Path.Combine(sounds, "content", "sounds"));
        Measure("build all sounds", 1, () => AssetCompiler.CompileTo(Path.Combine(sounds, "content"), sounds, design));
        Measure("build everything", 1, () => AssetCompiler.CompileTo(content, output, design));
        // This has to follow the full build and use the same folders, since nothing may have
        // changed in between.
        Measure("build without changes", Rounds, () => AssetCompiler.CompileTo(content, output, design));
        // The watcher starts after the timed builds, and is disposed before the caller deletes the
        // folder.
        using var watcher = new AssetWatcher(content, output, design, NullLogger.Instance);
        foreach (var (file, url, getPicture) in Drawings)
        {
            using var bundle = AssetBundle.Open(Path.Combine(output, AssetCompiler.Platform, $"{url}.{AssetCompiler.Locale}"));
            var picture = getPicture(bundle);
            var before = picture.ReadPixels();
            // The lambda stores the new pixels in "before", so each round waits for a change from
            // the previous round's picture.
            var time = Measure($"{Path.GetFileName(file)} saved", Rounds, () => before = Save(Path.Combine(content, file), picture, before));
            Budget.Report($"{Path.GetFileName(file)} to the running game", time, MaxSeconds, "s");
        }
    }

    /// <summary>Changes a colour of the drawing, and waits until the game shows it.</summary>
    private static Color32[] Save(string file, Texture picture, Color32[] before)
    {
        // Only the first colour is replaced. X6 pads the number to six digits, so 255 becomes
        // #0000FF, which the expression finds again in the next round.
        File.WriteAllText(file, Colour().Replace(File.ReadAllText(file), $"#{Random.Shared.Next(1 << 24):X6}", 1));
        while (true)
        {
            while (!MainThread.RunPosted())
                Thread.Sleep(5);
            // The posted work may concern something else, so only different pixels end the wait.
            var now = picture.ReadPixels();
            if (!now.AsSpan().SequenceEqual(before))
                return now;
        }
    }

    [GeneratedRegex("#[0-9A-Fa-f]{6}")]
    private static partial Regex Colour();

    private static void Copy(string from, string to)
    {
        foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    private static double Measure(string what, int rounds, Action action)
    {
        var times = new double[rounds];
        var processor = Process.GetCurrentProcess().TotalProcessorTime;
        for (var i = 0; i < rounds; i++)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            times[i] = Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
        // The median of 5 rounds is times[2], which a single slow round hardly affects. The CPU
        // time is an average per round, and can exceed the elapsed time because it includes all
        // threads.
        Array.Sort(times);
        processor = Process.GetCurrentProcess().TotalProcessorTime - processor;
        Console.WriteLine($"{what,-30} {times[rounds / 2]:0.000} s, {processor.TotalSeconds / rounds:0.000} s of CPU time");
        return times[rounds / 2];
    }
}
