/*
 * Opens the example screen with offers in a hidden window and prints how long this takes and what
 * its frames cost afterwards. Run prepares the views, opens the screen twice to compare the first
 * time with a repeated one, and then keeps a third one open, whose model and scroll view the
 * measurements change. Opening is measured in elapsed time, frames in processor time.
 */
using System.Diagnostics;
using Benchmarks.Fight;
using Core.Logging;
using Engine.Hosting;
using Engine.Ui;
using Visual;
using Visual.Examples;

namespace Benchmarks.Engine;

/// <summary>
/// Measures the cost of a designed screen: at rest, with a running timer, and while its list scrolls. Needs a screen: xvfb-run makes one.
/// </summary>
internal static class DesignedScreen
{
    private const int FramesPerSecond = 60;
    private const int Frames = FramesPerSecond * 5;

    public static void Run()
    {
        LogManager.Initialize(new NoLogging());
        using var host = new GameHost(new HostOptions { Window = WindowKind.Hidden });
        using var stage = new VisualStage(views: Sources.Find()!.Read());
        host.Step(0f);
        var (longest, last) = (0.0, Stopwatch.GetTimestamp());
        // Prepare works in steps, and the time between two of them is how long a caller would be
        // blocked.
        foreach (var _ in stage.Views.Prepare())
        {
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(last).TotalMilliseconds);
            last = Stopwatch.GetTimestamp();
        }
        Console.WriteLine($"views are prepared, the longest step took {longest:0} ms");
        var first = TimeOpening();
        stage.Manager.CloseLastView();
        // A frame passes between closing and opening, so that the second opening doesn't share one
        // with the closing.
        host.Step(0.02f);
        Console.WriteLine($"opened in {first:0} ms, again in {TimeOpening():0} ms");
        stage.Manager.CloseLastView();
        var model = OffersScene.Show(stage);
        // Two seconds of frames pass unmeasured, so that the work of opening isn't counted as
        // rest.
        for (var i = 0; i < FramesPerSecond * 2; i++)
            host.Step(1f / FramesPerSecond);

        Tell("at rest", Measure(_ => { }));
        // The timer ticks in frames 0, 60, 120, 180 and 240, so its cost is spread over 300
        // frames.
        Tell("at rest with a timer", Measure(frame =>
        {
            if (frame % FramesPerSecond == 0)
                model.Tick();
        }));
        Tell("in which a timer changes", Measure(_ => model.Tick()));
        var scroll = stage.Canvas.SceneObject.GetComponentInChildren<ScrollView>()!;
        // Moves from 0 to 0.99 in 100 frames, then jumps back, three times in all.
        Tell("while it scrolls", Measure(frame => scroll.HorizontalNormalizedPosition = frame % 100 / 100f));

        // The time includes the first frame.
        double TimeOpening()
        {
            var start = Stopwatch.GetTimestamp();
            OffersScene.Show(stage);
            host.Step(0.02f);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        // CPU time isn't affected by other programs.
        double Measure(Action<int> change)
        {
            var start = Environment.CpuUsage.TotalTime;
            for (var frame = 0; frame < Frames; frame++)
            {
                change(frame);
                host.Step(1f / FramesPerSecond);
            }
            return (Environment.CpuUsage.TotalTime - start).TotalMilliseconds / Frames;
        }

        static void Tell(string when, double time) => Console.WriteLine($"{time:0.00} ms of processor time for a frame {when}");
    }
}
