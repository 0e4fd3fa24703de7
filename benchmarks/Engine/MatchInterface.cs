/*
 * Plays a scene three times on one hidden host and prints what opening its interface adds to a
 * frame. Run subtracts the closed pass from the open ones: the time comes from the second pass,
 * the bytes from the third, which also reads the label texts. Measure builds a fresh stage, steps
 * the host 720 times and returns the mean time of a frame with one entry per step. Passes share
 * the host, so Measure removes its own objects before returning.
 */
using Benchmarks.Fight;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Ui;
using Visual;
using Visual.Hud;

namespace Benchmarks.Engine;

/// <summary>
/// Measures what a part of the interface, such as the names above players, adds to the frames of a match. Needs a screen: xvfb-run makes one.
/// </summary>
internal static class MatchInterface
{
    private const int WarmUp = 120;
    private const int Steps = 100;
    private const int FramesPerStep = 6;

    /// <summary>Plays the same match three times, first without the interface and then with it.</summary>
    public static void Run<TScene>()
        where TScene : MatchScene, new()
    {
        LogManager.Initialize(new NoLogging());
        using var host = new GameHost(new HostOptions { Window = WindowKind.Hidden });
        var without = Measure(host, new TScene(), isOpen: false);
        var with = Measure(host, new TScene(), isOpen: true);
        // Both lists hold 100 entries in the same order, so Zip subtracts step 7 without the
        // interface from step 7 with it.
        var steps = Measure(host, new TScene(), isOpen: true, readsTexts: true).Steps
            .Zip(without.Steps, static (with, without) => (Bytes: with.Bytes - without.Bytes, with.HasNewText))
            .ToArray();
        // Sorted so that positions serve as percentiles: of 80 quiet steps, entry 40 is the
        // median, 72 the 90 % mark and 79 the maximum.
        var quiet = steps.Where(static step => !step.HasNewText).Select(static step => step.Bytes).Order().ToArray();
        Console.WriteLine($"{with.Time - without.Time:0.00} ms of processor time a frame; {quiet.Length} of {Steps} steps changed no text and allocated "
            + $"{quiet[quiet.Length / 2]} bytes (median), {quiet[quiet.Length * 9 / 10]} (90 %), {quiet[^1]} (maximum)");
    }

    private static (double Time, List<(long Bytes, bool HasNewText)> Steps) Measure(GameHost host, MatchScene scene, bool isOpen, bool readsTexts = false)
    {
        using var stage = new VisualStage(scene.Register, Sources.Find()!.Read());
        var world = new SceneObject("World").AddComponent<Camera>();
        (world.Clear, world.BackgroundColor) = (CameraClear.Color, Color.Green);
        var renderer = new SceneObject("Thing").AddComponent<SpriteRenderer>();
        renderer.Sprite = Sprite.White;
        if (isOpen)
            scene.Open(stage);
        if (isOpen && scene.World is { } arena)
        {
            // A scene with its own world camera replaces the plain one, and the canvas is stacked
            // on whichever camera stays active.
            world.SceneObject.SetActive(false);
            (arena.Clear, arena.BackgroundColor) = (CameraClear.Color, Color.Green);
            arena.AddToStack(stage.Canvas.Camera!);
        }
        else
        {
            world.AddToStack(stage.Canvas.Camera!);
        }

        var time = TimeSpan.Zero;
        var steps = new List<(long, bool)>();
        var texts = "";
        // Negative frames are the warm-up. -120 is a multiple of 6, so the rhythm of steps runs on
        // unbroken into frame 0.
        for (var i = -WarmUp; i < Steps * FramesPerStep; i++)
        {
            var isStep = i % FramesPerStep == 0;
            if (isStep)
                scene.PassOnServer();
            // The counters start after PassOnServer and before PassOnClient, so the frame is
            // charged with the second call but not the first.
            var timeBefore = GetThreadTime();
            var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            if (isStep)
                scene.PassOnClient();
            renderer.Transform.LocalAngle = i;
            host.Step(1f / 60f);
            var allocated = GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
            if (i < 0)
                continue;
            time += GetThreadTime() - timeBefore;
            if (!isStep)
                continue;
            // Read after both counters were taken, so collecting the texts isn't charged to the
            // step.
            var newTexts = readsTexts ? string.Concat(stage.Canvas.SceneObject.GetComponentsInChildren<Label>().Select(static label => label.Text)) : "";
            steps.Add((allocated, newTexts != texts));
            texts = newTexts;
        }
        world.SceneObject.Destroy();
        renderer.SceneObject.Destroy();
        return (time.TotalMilliseconds / (Steps * FramesPerStep), steps);
    }

    /// <summary>Returns the CPU time of this thread, without software renderers. On systems other than Linux, that of the whole program.</summary>
    private static TimeSpan GetThreadTime() => OperatingSystem.IsLinux()
        ? TimeSpan.FromMicroseconds(long.Parse(File.ReadAllText("/proc/thread-self/schedstat").Split(' ')[0]) / 1000.0)
        : Environment.CpuUsage.TotalTime;
}
