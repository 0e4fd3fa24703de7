using System.Diagnostics;
using System.Globalization;
using Benchmarks.Fight;
using Core.Logging;
using Engine;
using Game.Client.Fight.Actors.Enemies;
using Game.Common.Fight.Helpers;
using Visual.Matches;

namespace Benchmarks.Engine;

/// <summary>Frames of a whole match as players see them, and what is left after many matches. Needs a screen: xvfb-run makes one.</summary>
internal static class WholeMatch
{
    private const int Mode = 20;
    private const int Players = 8;
    private const int Frames = 60;

    /// <summary>Second after second of one match: the frame rate, our own processor time and what a frame allocates.</summary>
    public static void RunFrames(int seconds)
    {
        LogManager.Initialize(new NoLogging());
        using var matches = new StagedMatches();
        matches.Begin(Mode, Players);
        matches.Watch(1);
        Console.WriteLine("second   fps   ms of this thread   bytes a frame   toys");
        for (var second = 0; second < seconds; second++)
        {
            // What the server's side of the match costs belongs to another machine.
            var (server, serverBytes) = (0d, 0L);
            var (start, cpu) = (Stopwatch.GetTimestamp(), GetThreadTime());
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            for (var frame = 0; frame < Frames; frame++)
            {
                if (frame % 6 == 0)
                {
                    var tickBytes = GC.GetAllocatedBytesForCurrentThread();
                    var tick = GetThreadTime();
                    matches.Tick();
                    server += GetThreadTime() - tick;
                    serverBytes += GC.GetAllocatedBytesForCurrentThread() - tickBytes;
                }
                matches.Show(StagedMatches.FrameTime);
            }
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes - serverBytes;
            var toys = 0;
            foreach (var toy in matches.Own.Core.Domain.Living<Enemy>())
                toys += toy.IsDead ? 0 : 1;
            Console.WriteLine(
                $"{second,6} {Frames / Stopwatch.GetElapsedTime(start).TotalSeconds,5:0} {(GetThreadTime() - cpu - server) / Frames,19:0.00} {bytes / Frames,15} {toys,6}");
        }
    }

    /// <summary>What is left after each match.</summary>
    public static void RunMany(int count)
    {
        LogManager.Initialize(new NoLogging());
        using var matches = new StagedMatches();
        for (var i = 1; i <= count; i++)
        {
            matches.Begin(Mode, seed: i);
            matches.Run(5f);
            matches.Leave();
            matches.Run(0.5f);
            var objects = SceneManager.Scenes.SelectMany(static scene => scene.Roots).Sum(static root => Count(root));
            Console.WriteLine(
                $"{i,3}: {objects} objects in {SceneManager.Scenes.Count} scenes, {GC.GetTotalMemory(forceFullCollection: true) >> 20} MB managed, "
                + $"{Environment.WorkingSet >> 20} MB in all");
        }

        static int Count(Transform place)
        {
            var count = 1;
            foreach (var child in place.Children)
                count += Count(child);
            return count;
        }
    }

    /// <summary>Milliseconds. The drawing in software has threads of its own.</summary>
    private static double GetThreadTime() =>
        long.Parse(File.ReadAllText("/proc/thread-self/schedstat").Split(' ')[0], CultureInfo.InvariantCulture) / 1e6;
}
