/*
 * Times three ways of submitting the same moving quads: Raylib's call, the engine's Batcher, and a
 * full scene render. Run opens the window, hooks the OpenGL draw function, lets Prepare fill the
 * static arrays and then measures four combinations: textures grouped or mixed, drawing off or on.
 * Measure moves the sprites before each frame and times the delegate it is given. All three ways
 * read their positions from the same array, which keeps moving from one measurement to the next.
 */
using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Raylib_cs;
using Color = Raylib_cs.Color;
using Texture2D = Raylib_cs.Texture2D;

namespace Benchmarks.Engine;

/// <summary>
/// Measures the time for submitting 10,000 moving sprites with 8 textures, compared with Raylib's own call for a textured quad. Without a
/// graphics card, the same calls also draw the pixels. This says nothing about the submission, so it is also measured without drawing, for both
/// sides. Needs a screen: xvfb-run makes one.
/// </summary>
internal static unsafe class SpriteSubmission
{
    private const int Count = 10_000;
    private const int Textures = 8;
    private const int Size = 8;
    private const int Frames = 300;

    // The warm-up of the JIT compiler.
    private const int FirstFrames = 300;

    /// <summary>
    /// Index i stands for the same sprite in Positions, Speeds and Renderers, and GetTextureIndex
    /// gives its entry in both texture arrays.
    /// </summary>
    private static readonly Vector2[] Positions = new Vector2[Count];
    private static readonly Vector2[] Speeds = new Vector2[Count];
    private static readonly Texture2D[] RaylibTextures = new Texture2D[Textures];
    private static readonly Sprite[] OurSprites = new Sprite[Textures];
    private static readonly SpriteRenderer[] Renderers = new SpriteRenderer[Count];
    /// <summary>
    /// The library's own draw function, kept so that the replacement can still call it. It is
    /// static, like the flag below, because a callback from native code has no instance to read
    /// from.
    /// </summary>
    private static delegate* unmanaged<uint, int, uint, void*, void> _drawElements;
    private static bool _isDrawing;

    public static void Run()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.HiddenWindow);
        Raylib.InitWindow(1280, 720, "Benchmark");
        // The order matters: opening the window loads the OpenGL functions, and with them the
        // pointer replaced here. Prepare needs the window too, because it uploads textures.
        InterceptDrawing();
        Prepare();

        var batcher = new Batcher();
        Console.WriteLine($"{Count} sprites, {Textures} textures, median time of {Frames} frames in ms");
        Console.WriteLine($"{"",-34}{"Raylib",9}{"batcher",9}{"ratio",7}{"scene",9}{"ratio",7}{"bytes",7}");
        foreach (var isMixed in new[] { false, true })
        {
            // Renderers keep their sprite from frame to frame, so the textures are dealt out once
            // per layout, outside the timed part.
            for (var i = 0; i < Count; i++)
            {
                Renderers[i].Sprite = OurSprites[GetTextureIndex(i, isMixed)];
                // Without an order, the scene would sort the sprites by height, which mixes the textures.
                Renderers[i].SortingOrder = isMixed ? 0 : GetTextureIndex(i, isMixed);
            }
            foreach (var isDrawing in new[] { false, true })
            {
                // Set before the three measurements, since the hooked draw function reads it at
                // every call.
                _isDrawing = isDrawing;
                var raylib = Measure(() => DrawWithRaylib(isMixed), out _);
                var quads = Measure(() => DrawWithBatcher(batcher, isMixed), out _);
                var scene = Measure(DrawScene, out var bytes);
                var name = $"{(isMixed ? "textures mixed" : "one texture after another")}{(isDrawing ? ", drawn" : "")}";
                Console.Write($"{name,-34}{raylib,9:f3}{quads,9:f3}{quads / raylib,7:f2}");
                Console.WriteLine($"{scene,9:f3}{scene / raylib,7:f2}{bytes,7}");
            }
        }
        Raylib.CloseWindow();
    }

    /// <summary>
    /// Mixed, neighbours differ: sprites 7, 8 and 9 get textures 7, 0 and 1. Otherwise the integer
    /// division forms runs of 1,250: sprite 1,249 gives 9,992 / 10,000 = 0, sprite 1,250 gives 1,
    /// and the last one gives 7.
    /// </summary>
    private static int GetTextureIndex(int sprite, bool isMixed) => isMixed ? sprite % Textures : sprite * Textures / Count;

    private static void DrawWithRaylib(bool isMixed)
    {
        for (var i = 0; i < Count; i++)
        {
            var target = new Rectangle(Positions[i], Size, Size);
            Raylib.DrawTexturePro(RaylibTextures[GetTextureIndex(i, isMixed)], new Rectangle(0, 0, Size, Size), target, Vector2.Zero, 0, Color.White);
        }
        // Raylib collects quads in a batch. Without this flush, the rest of them would be
        // submitted in EndDrawing, after the clock has stopped.
        Rlgl.DrawRenderBatchActive();
    }

    private static void DrawWithBatcher(Batcher batcher, bool isMixed)
    {
        GraphicsDevice.Reset();
        // Maps pixels to clip space: x = 0 becomes -1, 640 becomes 0 and 1280 becomes 1, and
        // likewise y over 720.
        batcher.Begin(Matrix3x2.CreateScale(2f / 1280, 2f / 720) * Matrix3x2.CreateTranslation(-1, -1));
        for (var i = 0; i < Count; i++)
        {
            var sprite = OurSprites[GetTextureIndex(i, isMixed)];
            batcher.Quad(sprite.Texture, Positions[i], new Vector2(Size, 0), new Vector2(0, Size), sprite.Uv, Color32.White);
        }
        batcher.End();
        GraphicsDevice.HandBack();
    }

    /// <summary>Runs the whole process: moving the objects, sorting, culling and drawing.</summary>
    private static void DrawScene()
    {
        // Moving the transforms is part of the timed work here, whereas the other two ways read
        // the positions directly.
        for (var i = 0; i < Count; i++)
            Renderers[i].Transform.LocalPosition = new Vector3(Positions[i], 0);
        RenderWorld.Render();
    }

    /// <summary>
    /// Returns the median time of the measured frames in milliseconds, so a few disturbed frames
    /// hardly matter. The bytes are those of the last frame alone, when the code has long been
    /// warmed up.
    /// </summary>
    private static double Measure(Action draw, out long bytes)
    {
        var times = new double[Frames];
        bytes = 0;
        for (var frame = -FirstFrames; frame < Frames; frame++)
        {
            Move();
            // Clearing and EndDrawing stay outside the clock, so the time covers the delegate and
            // not the swap of buffers.
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Color.Black);
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            draw();
            // Warm-up frames have negative numbers and all write to entry 0, which frame 0 then
            // overwrites, so none of them reaches the median.
            times[Math.Max(frame, 0)] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            bytes = GC.GetAllocatedBytesForCurrentThread() - allocated;
            Raylib.EndDrawing();
        }
        Array.Sort(times);
        return times[Frames / 2];
    }

    private static void Move()
    {
        for (var i = 0; i < Count; i++)
        {
            // A sprite may leave the area for one frame. Its speed is then reversed, and the next
            // step of equal length brings it back: from x = 0.5 at speed -1 it goes to -0.5, and
            // then to 0.5 again.
            Positions[i] += Speeds[i];
            if (Positions[i].X is < 0 or > 1280 - Size)
                Speeds[i].X = -Speeds[i].X;
            if (Positions[i].Y is < 0 or > 720 - Size)
                Speeds[i].Y = -Speeds[i].Y;
        }
    }

    private static void Prepare()
    {
        // The fixed seed gives the same positions and speeds in every run of the benchmark.
        var random = new Random(1);
        for (var i = 0; i < Textures; i++)
        {
            // The highest shade is 7 * 30 = 210, so the cast to a byte loses nothing.
            var shade = (byte)(i * 30);
            var image = Raylib.GenImageColor(Size, Size, new Color(shade, (byte)200, (byte)100, (byte)255));
            RaylibTextures[i] = Raylib.LoadTextureFromImage(image);
            var pixels = Enumerable.Repeat(new Color32(shade, 200, 100), Size * Size).ToArray();
            var texture = new global::Engine.Graphics.Texture2D(Size, Size, pixels, hasMipmaps: false);
            OurSprites[i] = new Sprite("Sprite", texture, new Rect(0, 0, Size, Size), Vector2.Zero, 1f);
        }
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        // Half of the window's height of 720. With the camera at the centre (640, 360), one unit
        // of the scene matches one pixel.
        camera.OrthographicSize = 360;
        camera.Transform.LocalPosition = new Vector3(640, 360, -20);
        for (var i = 0; i < Count; i++)
        {
            // Starting points end at 1270 and 710, inside the limits of 1272 and 712 that Move
            // checks, so no sprite starts outside and gets stuck reversing.
            Positions[i] = new Vector2(random.NextSingle() * 1270, random.NextSingle() * 710);
            Speeds[i] = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 4;
            Renderers[i] = new SceneObject("Sprite").AddComponent<SpriteRenderer>();
        }
    }

    /// <summary>Replaces the OpenGL function that draws, so that drawing can be switched off.</summary>
    private static void InterceptDrawing()
    {
        var library = NativeLibrary.Load("raylib", typeof(Raylib).Assembly, null);
        // The export is a variable that holds the function's address, not the function itself,
        // hence the double pointer. The old value has to be read before it is overwritten, or the
        // replacement would have nothing to pass calls on to.
        var entry = (void**)NativeLibrary.GetExport(library, "glad_glDrawElements");
        _drawElements = (delegate* unmanaged<uint, int, uint, void*, void>)*entry;
        *entry = (delegate* unmanaged<uint, int, uint, void*, void>)&DrawElements;
    }

    /// <summary>
    /// The attribute lets native code call this method through a plain pointer. While the flag is
    /// off, a call returns at once: the work of submitting remains, but no pixels are drawn.
    /// </summary>
    [UnmanagedCallersOnly]
    private static void DrawElements(uint mode, int count, uint type, void* indices)
    {
        if (_isDrawing)
            _drawElements(mode, count, type, indices);
    }
}
