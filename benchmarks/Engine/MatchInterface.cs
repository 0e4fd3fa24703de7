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
    private const int Steps = 100;
    private const int FramesPerStep = 6;

    /// <summary>The same match is played twice, once without what is measured.</summary>
    public static void Run<TScene>()
        where TScene : MatchScene, new()
    {
        LogManager.Initialize(new NoLogging());
        using var host = new GameHost(new HostOptions { Window = WindowKind.Hidden });
        var without = Measure(host, new TScene(), isOpen: false);
        var with = Measure(host, new TScene(), isOpen: true);
        var bytes = with.Bytes.Zip(without.Bytes, static (with, without) => with - without).Order().ToArray();
        Console.WriteLine($"{with.Time - without.Time:0.00} ms of processor time a frame, and {bytes[Steps / 2]} bytes in half of the steps of the match, {bytes[Steps * 9 / 10]} in most");
    }

    private static (double Time, List<long> Bytes) Measure(GameHost host, MatchScene scene, bool isOpen)
    {
        using var stage = new VisualStage(scene.Register, Sources.Find()!.Read());
        var world = new SceneObject("World").AddComponent<Camera>();
        (world.Clear, world.BackgroundColor) = (CameraClear.Color, Color.Green);
        var thing = new SceneObject("Thing").AddComponent<SpriteRenderer>();
        thing.Sprite = Sprite.White;
        if (isOpen)
            scene.Open(stage);
        if (isOpen && scene.World is { } arena)
        {
            world.SceneObject.SetActive(false);
            (arena.Clear, arena.BackgroundColor) = (CameraClear.Color, Color.Green);
            arena.AddToStack(stage.Canvas.Camera!);
        }
        else
        {
            world.AddToStack(stage.Canvas.Camera!);
        }

        var time = TimeSpan.Zero;
        var bytes = new List<long>();
        for (var i = -WarmUp; i < Steps * FramesPerStep; i++)
        {
            var isStep = i % FramesPerStep == 0;
            if (isStep)
                scene.PassOnServer();
            var timeBefore = GetThreadTime();
            var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            if (isStep)
                scene.PassOnClient();
            thing.Transform.LocalAngle = i;
            host.Step(1f / 60f);
            var allocated = GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
            if (i < 0)
                continue;
            time += GetThreadTime() - timeBefore;
            if (isStep)
                bytes.Add(allocated);
        }
        world.SceneObject.Destroy();
        thing.SceneObject.Destroy();
        return (time.TotalMilliseconds / (Steps * FramesPerStep), bytes);
    }

    /// <summary>Without the threads that draw where there is no graphics card.</summary>
    private static TimeSpan GetThreadTime() => OperatingSystem.IsLinux()
        ? TimeSpan.FromMicroseconds(long.Parse(File.ReadAllText("/proc/thread-self/schedstat").Split(' ')[0]) / 1000.0)
        : Environment.CpuUsage.TotalTime;
}
