using System.IO.Compression;
using System.Numerics;
using System.Text;
using Engine.Running;
using Engine.Sound;
using Engine.Tests.Scenes;
using Engine.Tests.Window;

namespace Engine.Tests.Sound;

public sealed class SoundTests : IDisposable
{
    private const string Events = """
        {
          "Flat": { "samples": ["half.wav"], "bus": "Effects/Weapons", "fadeOut": 0 },
          "Stereo": { "samples": ["stereo.wav"], "volume": 0.5 },
          "Loop": { "samples": ["half.wav"], "loop": "Forever", "fadeIn": 1, "fadeOut": 1 },
          "Held": { "samples": ["half.wav"], "loop": "UntilKeyOff" },
          "Near": { "samples": ["half.wav"], "isSpatial": true, "near": 2, "far": 12, "loop": "Forever" },
          "Charged": { "samples": ["half.wav"], "loop": "Forever",
                       "parameters": { "Charge": { "to": 2, "volume": [0.5, 1], "speed": 2 } } },
          "Hush": { "buses": { "Effects": 0.5 }, "fadeOut": 0 },
        }
        """;

    private readonly World _world = new();

    public SoundTests()
    {
        var bank = SoundSystem.LoadBank("Test", Pack(Events, ("half.wav", Wave(1, 0.5f)), ("stereo.wav", Wave(2, 0.5f, -0.25f))));
        SpinWait.SpinUntil(() => bank.IsDone, 10_000);
        Assert.Null(bank.Error);
    }

    public void Dispose()
    {
        SoundSystem.GetBus("").StopAll();
        SoundSystem.UnloadBank("Test");
        _world.Dispose();
    }

    [Fact]
    public void AnEventIsHeardOnceAndEnds()
    {
        var flat = SoundSystem.Play("Flat")!;
        Hears(0.5f, 0.5f);
        Assert.Equal(SoundState.Playing, flat.State);
        Step(0.6f);
        Step(0);
        Assert.Equal(SoundState.Stopped, flat.State);
        Hears(0, 0);
        SoundSystem.Play("Stereo");
        Hears(0.25f, -0.125f);
    }

    [Fact]
    public void FadesAndLoopsFollowTheClockOfTheGame()
    {
        var loop = SoundSystem.Play("Loop")!;
        Hears(0, 0);
        Step(0.5f);
        Assert.Equal(SoundState.Starting, loop.State);
        Hears(0.25f, 0.25f);
        Step(10);
        Assert.Equal(SoundState.Playing, loop.State);
        Hears(0.5f, 0.5f);
        loop.Stop();
        Step(0.5f);
        Assert.Equal(SoundState.Stopping, loop.State);
        Hears(0.25f, 0.25f);
        Step(0.6f);
        Assert.Equal(SoundState.Stopped, loop.State);

        var held = SoundSystem.Play("Held")!;
        Step(10);
        Assert.Equal(SoundState.Sustaining, held.State);
        held.KeyOff();
        Assert.Equal(SoundState.Playing, held.State);
        Step(0.6f);
        Step(0);
        Assert.Equal(SoundState.Stopped, held.State);
    }

    [Fact]
    public void BusesCarryWhatIsBelowThem()
    {
        var (all, effects) = (SoundSystem.GetBus(""), SoundSystem.GetBus("Effects"));
        var flat = SoundSystem.Play("Flat")!;
        var hush = SoundSystem.Play("Hush")!;
        Step(0);
        Hears(0.25f, 0.25f);
        hush.Stop();
        effects.Volume = 0.2f;
        Step(0);
        Hears(0.1f, 0.1f);
        (effects.Volume, all.IsMuted) = (1, true);
        Step(0);
        Hears(0, 0);
        (all.IsMuted, all.IsPaused) = (false, true);
        Step(0);
        Step(10);
        Hears(0, 0);
        all.IsPaused = false;
        Step(0);
        Hears(0.5f, 0.5f);
        SoundSystem.GetBus("Music").StopAll();
        Assert.Equal(SoundState.Playing, flat.State);
        effects.StopAll();
        Assert.Equal(SoundState.Stopped, flat.State);
    }

    [Fact]
    public void SpatialSoundsAreHeardFromWhereTheyAre()
    {
        var source = new SceneObject("Source").Transform;
        var sound = SoundSystem.Create("Near")!;
        sound.Follow(source);
        sound.Start();
        // Nobody is there to hear it.
        Hears(0, 0);
        var listener = new SceneObject("Listener").AddComponent<SoundListener>();
        Step(0);
        Hears(0.5f, 0.5f);
        source.LocalPosition = new Vector3(7, 0, 0);
        Step(0);
        var right = Listen();
        Assert.InRange(right.Right, 0.24f, 0.26f);
        Assert.InRange(right.Left, 0.05f, 0.2f);
        source.LocalPosition = new Vector3(-7, 0, 0);
        Step(0);
        Assert.Equal((right.Right, right.Left), Listen());
        listener.Transform.LocalPosition = new Vector3(20, 0, 0);
        Step(0);
        Hears(0, 0);

        // A second listener hears it, unless the sound isn't for that one.
        new SceneObject("Second").AddComponent<SoundListener>().Transform.LocalPosition = new Vector3(-7, 0, 0);
        Step(0);
        Hears(0.5f, 0.5f);
        sound.Listeners = 1;
        Step(0);
        Hears(0, 0);
    }

    [Fact]
    public void ParametersTakeTheirTime()
    {
        var sound = SoundSystem.Create("Charged")!;
        sound.SetParameter("Unknown", 1);
        sound.SetParameter("Charge", 0);
        sound.Start();
        Hears(0.25f, 0.25f);
        sound.SetParameter("Charge", 2);
        Step(0.5f);
        Hears(0.375f, 0.375f);
        Step(10);
        Hears(0.5f, 0.5f);
    }

    [Fact]
    public void WhatIsMissingOrBrokenIsToldOnce()
    {
        using var log = new CapturedLog();
        Assert.Null(SoundSystem.Play("Nothing"));
        Assert.Null(SoundSystem.Play("Nothing"));
        Assert.Single(log.Lines);
        foreach (var (content, error) in new[]
        {
            (new byte[10], "can't be read"),
            (Pack("""{ "A": { "samples": ["no.wav"] } }"""), "no.wav is missing"),
            (Pack("""{ "A": { "samples": ["no.wav"] } }""", ("no.wav", new byte[10])), "no.wav is no sound"),
            (Pack("""{ "A": { "sample": "no.wav" } }"""), "sample"),
        })
        {
            var bank = SoundSystem.LoadBank("Broken", content);
            SpinWait.SpinUntil(() => bank.IsDone, 10_000);
            Assert.Contains(error, bank.Error);
            Assert.Empty(bank.Events);
        }
        SoundSystem.UnloadBank("Broken");
    }

    private static void Step(float deltaTime) => FrameLoop.Step(deltaTime);

    private static void Hears(float left, float right)
    {
        var heard = Listen();
        Assert.Equal(left, heard.Left, 0.002f);
        Assert.Equal(right, heard.Right, 0.002f);
    }

    private static (float Left, float Right) Listen()
    {
        var output = new float[20];
        // Voices need one part to arrive at their volume.
        SoundSystem.Mixer.Render(output);
        SoundSystem.Mixer.Render(output);
        return (output[^2], output[^1]);
    }

    private static byte[] Pack(string events, params (string Name, byte[] Content)[] samples)
    {
        using var content = new MemoryStream();
        using (var archive = new ZipArchive(content, ZipArchiveMode.Create))
        {
            foreach (var (name, bytes) in samples.Prepend(("events.json", Encoding.UTF8.GetBytes(events))))
            {
                using var entry = archive.CreateEntry(name).Open();
                entry.Write(bytes);
            }
        }
        return content.ToArray();
    }

    /// <summary>Half a second of one level on each channel.</summary>
    private static byte[] Wave(short channels, params float[] levels)
    {
        const int Rate = 24_000;
        using var content = new MemoryStream();
        using var writer = new BinaryWriter(content);
        var size = Rate / 2 * channels * 2;
        writer.Write("RIFF"u8);
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write(channels);
        writer.Write(Rate);
        writer.Write(Rate * channels * 2);
        writer.Write((short)(channels * 2));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(size);
        for (var i = 0; i < Rate / 2; i++)
        {
            foreach (var level in levels)
                writer.Write((short)(level * short.MaxValue));
        }
        return content.ToArray();
    }
}
