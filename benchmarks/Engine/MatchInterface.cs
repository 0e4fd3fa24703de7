using Benchmarks.Fight;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Rendering;
using Visual;
using Visual.Hud;

namespace Benchmarks.Engine;

/// <summary>What the interface of a match, or all that floats in the arena, adds to frames in which the match behind it moves. Needs a screen: xvfb-run makes one.</summary>
internal static class MatchInterface
{
    private const int Frames = 600;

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
        Console.WriteLine($"{after.Time - before.Time:0.00} ms of processor time and {after.Bytes - before.Bytes} bytes a frame");

        (double Time, long Bytes) Measure()
        {
            for (var i = 0; i < 120; i++)
                Step(i);
            var (time, bytes) = (Environment.CpuUsage.TotalTime, GC.GetAllocatedBytesForCurrentThread());
            for (var i = 0; i < Frames; i++)
                Step(i);
            return ((Environment.CpuUsage.TotalTime - time).TotalMilliseconds / Frames, (GC.GetAllocatedBytesForCurrentThread() - bytes) / Frames);
        }

        void Step(int frame)
        {
            thing.Transform.LocalAngle = frame;
            host.Step(1f / 60f);
        }
    }
}
