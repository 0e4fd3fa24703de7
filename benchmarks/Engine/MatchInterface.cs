using Benchmarks.Fight;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Rendering;
using Visual;
using Visual.Hud;

namespace Benchmarks.Engine;

/// <summary>What the interface of a match, or all that floats in the arena, adds to the frames of a match that goes on. Needs a screen: xvfb-run makes one.</summary>
internal static class MatchInterface
{
    private const int WarmUp = 120;
    private const int Frames = 600;
    private const int FramesPerTick = 6;

    public static void Run(MatchScene scene)
    {
        LogManager.Initialize(new NoLogging());
        using var host = new GameHost(new HostOptions { Window = WindowKind.Hidden });
        using var stage = new VisualStage(scene.Register, Sources.Find()!.Read());
        var world = new SceneObject("World").AddComponent<Camera>();
        (world.Clear, world.BackgroundColor) = (CameraClear.Color, Color.Green);
        world.AddToStack(stage.Canvas.Camera!);
        var thing = new SceneObject("Thing").AddComponent<SpriteRenderer>();
        thing.Sprite = Sprite.White;

        var before = Measure();
        scene.Open(stage);
        if (scene.World is { } arena)
        {
            world.SceneObject.SetActive(false);
            (arena.Clear, arena.BackgroundColor) = (CameraClear.Color, Color.Green);
            arena.AddToStack(stage.Canvas.Camera!);
        }
        var after = Measure();
        Console.WriteLine($"{after.Time - before.Time:0.00} ms of processor time a frame, and {after.Bytes - before.Bytes} bytes in most of those in which the match goes on");

        (double Time, long Bytes) Measure()
        {
            var time = TimeSpan.Zero;
            var bytes = new List<long>();
            for (var i = -WarmUp; i < Frames; i++)
            {
                var isTick = i % FramesPerTick == 0;
                if (isTick)
                    scene.PassOnServer();
                var timeBefore = GetThreadTime();
                var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
                if (isTick)
                    scene.PassOnClient();
                thing.Transform.LocalAngle = i;
                host.Step(1f / 60f);
                var allocated = GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
                if (i < 0)
                    continue;
                time += GetThreadTime() - timeBefore;
                if (isTick)
                    bytes.Add(allocated);
            }
            bytes.Sort();
            return (time.TotalMilliseconds / Frames, bytes[bytes.Count / 2]);
        }
    }

    /// <summary>Without the threads that draw where there is no graphics card.</summary>
    private static TimeSpan GetThreadTime() => OperatingSystem.IsLinux()
        ? TimeSpan.FromMicroseconds(long.Parse(File.ReadAllText("/proc/thread-self/schedstat").Split(' ')[0]) / 1000.0)
        : Environment.CpuUsage.TotalTime;
}
