/*
 * Builds one artificial skeleton model in code, places 60 figures of it in a grid and prints the
 * median time and the allocated bytes for posing and for drawing. Run moves the figures itself and
 * calls RenderWorld.Render directly, which keeps the two costs apart. All random values come from
 * one generator with a fixed seed, so each run measures the same model.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Skeletons;
using Formats.Skeletons;

namespace Benchmarks.Engine;

/// <summary>
/// Measures the time per frame of 60 figures with 20 parts each, while all of them run and aim: for computing their poses, and for submitting them
/// to be drawn. A match has 5 ms for everything. Needs a screen: xvfb-run makes one.
/// </summary>
internal static class FigureMotion
{
    private const int Count = 60;
    private const int Parts = 20;
    private const int Keys = 6;
    private const int Frames = 600;
    private const float FrameTime = 1f / 60f;

    public static void Run()
    {
        using var host = new GameHost(new HostOptions { Title = "Figures" });
        var model = CreateModel();
        var figures = Enumerable.Range(0, Count).Select(number => Place(model, number)).ToArray();
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.OrthographicSize = 10f;

        var posing = new double[Frames];
        var drawing = new double[Frames];
        var (posedBytes, drawnBytes) = (0L, 0L);
        Batcher? batcher = null;
        // Keeps the batcher of the latest rendering, whose number of draws is printed after the
        // loop.
        Camera.Rendered += (_, drawnWith) => batcher = drawnWith;
        // The first half is the warm-up of the JIT compiler.
        for (var frame = -Frames; frame < Frames; frame++)
        {
            // Warm-up frames have negative numbers and all write to index 0, which frame 0 then
            // overwrites. So only the 600 measured frames remain in the arrays.
            var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            foreach (var figure in figures)
            {
                var skeleton = figure.Skeleton!;
                // The target is set relative to the current position of part7, the bone that aims,
                // and before Advance, so that each pose has to aim anew.
                skeleton.SetBonePosition("target", skeleton.GetBonePosition("part7") + new Vector2(1f, 0.5f));
                skeleton.Advance(FrameTime);
                // Read only so that its cost counts as posing.
                _ = skeleton.Bounds;
            }
            posing[Math.Max(frame, 0)] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            // Overwritten in each frame, so the printed bytes are those of the last one.
            posedBytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            RenderWorld.Render();
            drawing[Math.Max(frame, 0)] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            drawnBytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        }
        // Sorting puts the median in the middle, at index 300.
        Array.Sort(posing);
        Array.Sort(drawing);
        Console.WriteLine($"{Count} figures of {Parts} parts, median of {Frames} frames");
        Console.WriteLine($"posing   {posing[Frames / 2]:f3} ms, {posedBytes} bytes");
        Console.WriteLine($"drawing  {drawing[Frames / 2]:f3} ms, {drawnBytes} bytes, {batcher!.DrawCount} draws");
        Console.WriteLine("Without a graphics card, drawing includes all pixels.");
    }

    private static SkeletonAnimation Place(SkeletonModel model, int number)
    {
        var figure = SkeletonAnimation.Create(model);
        // Ten figures in a row, two units apart: number 0 stands at (-9, -5) and number 59 at (9,
        // 5).
        figure.Transform.Position = new Vector3(number % 10 * 2f - 9f, number / 10 * 2f - 5f, 0f);
        // Each figure is 0.01 s ahead of the one before, so that neighbours differ in their poses.
        // The attack runs on a second track at the same time.
        figure.Skeleton!.Set(0, "run", isLoop: true).TrackTime = number * 0.01f;
        figure.Skeleton.Set(1, "attack", isLoop: true);
        return figure;
    }

    /// <summary>Creates a model with two clips: one moves, turns and scales every part, the other half of them.</summary>
    private static SkeletonModel CreateModel()
    {
        // The values depend on the order of the calls. One more call in between changes everything
        // that is created after it.
        var random = new Random(5);
        var bones = new List<BoneData> { new("root", -1, default, Matrix3x2.Identity, 1f, BoneData.AllSkins) };
        for (var i = 1; i <= Parts; i++)
        {
            // The parent is one of the four bones before, so it always precedes its child: part1
            // can only have the root, part10 one of bones 6 to 9.
            var parent = random.Next(Math.Max(0, i - 4), i);
            bones.Add(new BoneData($"part{i}", parent, RandomPoint(100f), Matrix3x2.Identity, 1f, BoneData.AllSkins));
        }
        // Comes after all parts and so has the index Parts + 1, which the aim data refers to.
        bones.Add(new BoneData("target", 0, default, Matrix3x2.Identity, 1f, BoneData.AllSkins));
        var data = new SkeletonData
        {
            Bones = [.. bones],
            Pieces =
            [
                .. Enumerable.Range(1, Parts).Select(i =>
                    new PieceData(i, $"part{i}", 0, RandomPoint(100f), new Vector2(60f), PieceKind.Plain)),
            ],
            Skins = [],
            Aim = new AimData(7, Parts + 1, 3, 0.3f),
            Clips = [CreateClip("run", Parts), CreateClip("attack", Parts / 2)],
        };
        // All pieces share one white picture and its only atlas entry.
        var pixels = Enumerable.Repeat(Color32.White, 64 * 64).ToArray();
        return new SkeletonModel(data, new AtlasData(64, 64, [new AtlasRect(0, 0, 64, 64)]), new Texture2D(64, 64, pixels), 1f / 303f);

        // The point lies around zero: a size of 100 gives coordinates from -50 to 50.
        Vector2 RandomPoint(float size) => (new Vector2(random.NextSingle(), random.NextSingle()) - new Vector2(0.5f)) * size;

        // Three tracks for each moved bone: 60 for "run" and 30 for "attack", with six keys each.
        ClipData CreateClip(string name, int moved) => new()
        {
            Names = [name],
            Length = 0.4f,
            Tracks =
            [
                .. from bone in Enumerable.Range(1, moved)
                   from channel in (TrackChannel[])[TrackChannel.Move, TrackChannel.Turn, TrackChannel.Scale]
                   select new TrackData(bone, channel, [.. Enumerable.Range(0, Keys).Select(key => CreateCurve(channel, key))]),
            ],
        };

        // The keys are 0.4 / 6 s apart, so the last one is at about 0.33 s, before the clip's end.
        // Scale keys get (1, 1) in place of a random point.
        CurveData CreateCurve(TrackChannel channel, int key) =>
            new(key * 0.4f / Keys, channel == TrackChannel.Scale ? Vector2.One : RandomPoint(10f), RandomPoint(1f), default, default);
    }
}
