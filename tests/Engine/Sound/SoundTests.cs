/*
 * Plays events from a small bank and compares what the mixer puts out with volumes calculated by
 * hand. The constructor packs generated waves and the JSON below into a zip archive and loads it
 * as a bank. A test then plays events, moves game time with Step and checks the level of both
 * channels with Hears. The samples have a constant level, so each expected value is a product or
 * sum of volumes. SoundSystem is static, so Dispose has to stop all sounds and unload the bank
 * before the next test.
 */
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
    /// <summary>
    /// Both samples last half a second. half.wav has the level 0.5, and stereo.wav has 0.5 on the
    /// left and -0.25 on the right. The trailing comma after the last event must be accepted by the
    /// parser.
    /// </summary>
    private const string Events = """
        {
          "Flat": { "samples": ["half.wav"], "bus": "Effects/Weapons", "fadeOut": 0 },
          "Stereo": { "samples": ["stereo.wav"], "volume": 0.5 },
          "Loop": { "samples": ["half.wav"], "loop": "Forever", "fadeIn": 1, "fadeOut": 1 },
          "Held": { "samples": ["half.wav"], "loop": "UntilKeyOff" },
          "Near": { "samples": ["half.wav"], "isSpatial": true, "near": 2, "far": 12, "loop": "Forever" },
          "Charged": { "samples": ["half.wav"], "loop": "Forever",
                       "parameters": { "Charge": { "to": 2, "volume": [0.5, 1], "speed": 2 } } },
          "Run": { "samples": ["half.wav", "stereo.wav"], "runWithin": 1 },
          "Gain": { "samples": ["half.wav", "stereo.wav"], "runWithin": 1, "isSpatial": true, "near": 1, "far": 11 },
          "Song": { "samples": ["half.wav"], "layers": { "Tense": "half.wav" }, "loop": "Forever" },
          "Alarm": { "moods": ["Tense"], "lasts": 3 },
          "Gun": { "stateParameter": "State", "states": { "1": "Loop", "2": "Flat" } },
          "Hush": { "buses": { "Effects": 0.5 }, "fadeOut": 0 },
          "Fanfare": { "samples": ["half.wav"], "buses": { "Effects": 0.5 }, "fadeOut": 1 },
          "Motor": { "samples": ["half.wav"], "bus": "Effects", "loop": "Forever" },
          "Hail": { "samples": ["half.wav"], "isSpatial": true, "near": 1, "far": 11, "rest": 0.5 },
        }
        """;

    private readonly World _world = new();

    public SoundTests()
    {
        var bank = SoundSystem.LoadBank("Test", Pack(Events, ("half.wav", Wave(1, 0.5f)), ("stereo.wav", Wave(2, 0.5f, -0.25f))));
        // Banks load in the background, so the test waits, for at most 10 seconds, before it looks
        // at the error.
        SpinWait.SpinUntil(() => bank.IsDone, 10_000);
        Assert.Null(bank.Error);
    }

    public void Dispose()
    {
        // Stops the sounds while their bank is still loaded. A loop left running would be heard by
        // the next test.
        SoundSystem.GetBus("").StopAll();
        SoundSystem.UnloadBank("Test");
        _world.Dispose();
    }

    [Fact]
    public void EventsPlayOnceAndStop()
    {
        var flat = SoundSystem.Play("Flat")!;
        Hears(0.5f, 0.5f);
        Assert.Equal(SoundState.Playing, flat.State);
        Step(0.6f);
        // A step of zero seconds runs one more frame without moving the clock, so that the state
        // can follow the end of the sample.
        Step(0);
        Assert.Equal(SoundState.Stopped, flat.State);
        Hears(0, 0);
        SoundSystem.Play("Stereo");
        // The event's volume of 0.5 halves both levels of stereo.wav and keeps the sign of the
        // right one.
        Hears(0.25f, -0.125f);
    }

    [Fact]
    public void FadesAndLoopsFollowGameTime()
    {
        var loop = SoundSystem.Play("Loop")!;
        Hears(0, 0);
        // Half of the one second fade-in has passed, so the level is 0.5 × 0.5. The state stays
        // Starting until the fade is over.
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
        // Together with the step before, 1.1 seconds have passed since Stop, more than the
        // fade-out of 1 second.
        Step(0.6f);
        Assert.Equal(SoundState.Stopped, loop.State);

        var held = SoundSystem.Play("Held")!;
        Step(10);
        Assert.Equal(SoundState.Sustaining, held.State);
        // KeyOff ends the looping but not the sound: the sample plays to its end, which takes at
        // most half a second.
        held.KeyOff();
        Assert.Equal(SoundState.Playing, held.State);
        Step(0.6f);
        Step(0);
        Assert.Equal(SoundState.Stopped, held.State);
    }

    /// <summary>For example, the sound of a back button turns down the sounds of the screen to which it leads.</summary>
    [Fact]
    public void DuckingAppliesToSoundsStartedInTheSameFrame()
    {
        var hush = SoundSystem.Play("Hush")!;
        SoundSystem.Play("Flat");
        // No step lies between the two calls, yet the ducking of "Effects" already halves "Flat",
        // which plays on a bus below it.
        Hears(0.25f, 0.25f);
        hush.Stop();
        Step(0);
        // "Hush" has a fadeOut of 0, so the full volume is back in the next frame.
        Hears(0.5f, 0.5f);
    }

    [Fact]
    public void BusSettingsApplyToTheBusesBelow()
    {
        var all = SoundSystem.GetBus("");
        var effects = SoundSystem.GetBus("Effects");
        // The sample lasts only half a second. It survives this test because game time moves only
        // while everything is paused.
        var flat = SoundSystem.Play("Flat")!;
        var hush = SoundSystem.Play("Hush")!;
        Step(0);
        Hears(0.25f, 0.25f);
        hush.Stop();
        effects.Volume = 0.2f;
        Step(0);
        // 0.5 × 0.2. The volume set here counts in full because the ducking has just ended.
        Hears(0.1f, 0.1f);
        effects.Volume = 1;
        all.IsMuted = true;
        Step(0);
        Hears(0, 0);
        all.IsMuted = false;
        all.IsPaused = true;
        Step(0);
        // Ten seconds would end the sample if the pause didn't hold it. The later 0.5 shows that
        // it was held.
        Step(10);
        Hears(0, 0);
        all.IsPaused = false;
        Step(0);
        Hears(0.5f, 0.5f);
        SoundSystem.GetBus("Music").StopAll();
        Assert.Equal(SoundState.Playing, flat.State);
        effects.StopAll();
        // "Flat" has no fade-out, so StopAll ends it without a further step.
        Assert.Equal(SoundState.Stopped, flat.State);
    }

    [Fact]
    public void DuckedBusesFadeBackIn()
    {
        SoundSystem.Play("Motor");
        SoundSystem.Play("Fanfare");
        Step(0);
        // The motor is ducked to 0.5 × 0.5 = 0.25, and the fanfare adds its own 0.5.
        Hears(0.75f, 0.75f);
        Step(0.5f);
        Step(0);
        // The fanfare's sample is over. The bus is halfway from 0.5 back to 1, so the motor is at
        // 0.5 × 0.75.
        Hears(0.375f, 0.375f);
        Step(1);
        Step(0);
        Hears(0.5f, 0.5f);
    }

    /// <summary>A dozen hits at the same moment are noise, so only the first and closer ones are played.</summary>
    [Fact]
    public void RestingEventsOnlyPlayFromACloserPosition()
    {
        new SceneObject("Listener").AddComponent<SoundListener>();
        // At 6 the first hit plays, the second is no closer, 2 is closer than 6, and 4 is further
        // away than 2. The order of the distances matters, because each result depends on the hits
        // before it.
        Assert.Equal([true, false, true, false], new[] { 6, 6, 2, 4 }.Select(IsHeardAt));
        // The rest of 0.5 seconds is over, so the distance of earlier hits no longer counts.
        Step(0.6f);
        Assert.True(IsHeardAt(6));

        // Play returns a sound even if the event is resting, so only the state tells whether it
        // can be heard.
        static bool IsHeardAt(int distance) => SoundSystem.Play("Hail", new Vector3(distance, 0, 0))!.State == SoundState.Playing;
    }

    [Fact]
    public void TheQuietestOfTooManySoundsAreSilent()
    {
        new SceneObject("Listener").AddComponent<SoundListener>();
        // The four sounds at distance 7 have half the volume and start first, so neither age nor
        // order may decide which ones are kept.
        for (var i = 0; i < 20; i++)
            SoundSystem.Play("Near", new Vector3(i < 4 ? 7 : 0, 0, 0));
        Step(0);
        // Sixteen close sounds of 0.5 each. Any of the distant ones would raise the sum. A level
        // above 1 is possible here because the mixer's output isn't limited.
        Hears(8, 8);
    }

    [Fact]
    public void SpatialSoundsDependOnTheirPosition()
    {
        var source = new SceneObject("Source").Transform;
        var sound = SoundSystem.Create("Near")!;
        sound.Follow(source);
        sound.Start();
        // There is no listener yet.
        Hears(0, 0);
        var listener = new SceneObject("Listener").AddComponent<SoundListener>();
        Step(0);
        Hears(0.5f, 0.5f);
        source.LocalPosition = new Vector3(7, 0, 0);
        Step(0);
        var right = Listen();
        // The distance of 7 is halfway between near, 2, and far, 12, so the right channel has half
        // of 0.5. The left one is quieter, but not silent.
        Assert.InRange(right.Right, 0.24f, 0.26f);
        Assert.InRange(right.Left, 0.05f, 0.2f);
        source.LocalPosition = new Vector3(-7, 0, 0);
        Step(0);
        // Mirroring the position must exactly swap the channels.
        Assert.Equal((right.Right, right.Left), Listen());
        listener.Transform.LocalPosition = new Vector3(20, 0, 0);
        // The listener is now 27 units away, beyond the far limit of 12.
        Step(0);
        Hears(0, 0);

        // A second listener hears it, unless the sound is only for the first one.
        new SceneObject("Second").AddComponent<SoundListener>().Transform.LocalPosition = new Vector3(-7, 0, 0);
        Step(0);
        Hears(0.5f, 0.5f);
        sound.Listeners = 1;
        Step(0);
        Hears(0, 0);
    }

    [Fact]
    public void ParametersChangeGradually()
    {
        var sound = SoundSystem.Create("Charged")!;
        // A name that the event doesn't have must be ignored without an exception.
        sound.SetParameter("Unknown", 1);
        // A value set before Start applies at once: the volume starts at 0.5 × 0.5 = 0.25.
        sound.SetParameter("Charge", 0);
        sound.Start();
        Hears(0.25f, 0.25f);
        sound.SetParameter("Charge", 2);
        // At a speed of 2 per second the parameter has reached 1, the middle of 0 to 2. The volume
        // is then 0.75, and 0.5 × 0.75 = 0.375.
        Step(0.5f);
        Hears(0.375f, 0.375f);
        Step(10);
        Hears(0.5f, 0.5f);
    }

    [Fact]
    public void MusicLayersFadeInWithTheirMood()
    {
        SoundSystem.Play("Song");
        Hears(0.5f, 0.5f);
        var alarm = SoundSystem.Play("Alarm")!;
        // The layer needs 2.5 seconds to fade in. After half of them it adds 0.25 to the 0.5 of
        // the song, and later the full 0.5.
        Step(1.25f);
        Hears(0.75f, 0.75f);
        Step(1.25f);
        Hears(1, 1);
        // All layers are paused together, so that they stay in time with each other.
        SoundSystem.GetBus("").IsPaused = true;
        Step(0);
        Hears(0, 0);
        SoundSystem.GetBus("").IsPaused = false;
        // The alarm has now lasted 3.1 seconds, more than its 3, so it is stopping and its mood
        // ends with it.
        Step(0.6f);
        Assert.Equal(SoundState.Stopping, alarm.State);
        Step(0.2f);
        Assert.Equal(SoundState.Stopped, alarm.State);
        Step(2.5f);
        Hears(0.5f, 0.5f);
    }

    [Fact]
    public void SettingAStatePlaysItsEventEveryTime()
    {
        var gun = SoundSystem.Create("Gun")!;
        gun.SetParameter("State", 0);
        gun.Start();
        Hears(0, 0);
        gun.SetParameter("State", 2);
        gun.SetParameter("State", 2);
        // Setting the same value again fires a second shot, so two samples of 0.5 are heard
        // together.
        Hears(1, 1);
        // Both shots play to their end, whatever the next state is. The loop ends with its state.
        gun.SetParameter("State", 1);
        // The shots are over after half a second, and the loop has just finished its fade-in of 1
        // second.
        Step(1f);
        Step(0);
        Hears(0.5f, 0.5f);
        gun.SetParameter("State", 0);
        Step(1.1f);
        Hears(0, 0);
        // State 0 has no event, so nothing is heard, but the gun itself goes on and can take the
        // next state.
        Assert.Equal(SoundState.Playing, gun.State);
        gun.SetParameter("State", 1);
        // Stopping the gun also has to stop the loop that its state has just started.
        gun.Stop(immediately: true);
        Step(0);
        Hears(0, 0);
    }

    /// <summary>For example, all sounds of a room are stopped immediately when the player leaves it.</summary>
    [Fact]
    public void StoppingASoundImmediatelyCausesNoClick()
    {
        var voice = Assert.Single(SoundSystem.Play("Motor")!.Voices);
        // Lets the voice reach its full level first, or there would be nothing to fade out.
        Hears(0.5f, 0.5f);
        SoundSystem.GetBus("").StopAll();
        var output = new float[400];
        SoundSystem.Mixer.Mix(output);
        Assert.InRange(output[0], 0.49f, 0.51f);
        // The output alternates between left and right, so skipping two values compares neighbours
        // of the same channel. The level may only fall, by at most 0.01 per frame.
        Assert.All(output.Zip(output.Skip(2)), static pair => Assert.InRange(pair.First - pair.Second, 0f, 0.01f));
        // The mixer has removed the voice. Otherwise thousands would accumulate in an evening.
        voice.Left = 1f;
        Hears(0, 0);
    }

    [Fact]
    public void RunsOfSamplesRestartAfterAPause()
    {
        SoundSystem.Play("Run");
        // The second call comes 0.6 seconds after the first. The first sample is over, and the run
        // continues with stereo.wav because less than 1 second has passed.
        Step(0.6f);
        SoundSystem.Play("Run");
        Hears(0.5f, -0.25f);
        Step(1.1f);
        SoundSystem.Play("Run");
        Hears(0.5f, 0.5f);
    }

    /// <summary>Sounds that other players cause further away neither continue the player's own run nor restart it.</summary>
    [Fact]
    public void DistantSoundsDoNotAffectTheRunOfNearOnes()
    {
        new SceneObject("Listener").AddComponent<SoundListener>();
        // Distant sounds run ahead by three samples. The near one after them must still begin with
        // the first sample.
        for (var i = 0; i < 3; i++)
        {
            SoundSystem.Play("Gain", new Vector3(6, 0, 0));
            Step(0.6f);
        }
        SoundSystem.Play("Gain");
        Hears(0.5f, 0.5f);
        Step(0.3f);
        SoundSystem.Play("Gain", new Vector3(6, 0, 0));
        // Now 0.9 seconds have passed since the last near sound, which is within the run, so the
        // second sample follows. The distant sound in between must not use it up.
        Step(0.6f);
        SoundSystem.Play("Gain");
        Hears(0.5f, -0.25f);
    }

    /// <summary>Peaks are turned down in advance, not clipped.</summary>
    [Fact]
    public void TheLimiterKeepsTheMixBelowTheCeiling()
    {
        var limiter = new Limiter();
        // The values are in stereo pairs, and i / 2 gives both channels the same wave. In the
        // middle its peaks reach 2, far above the ceiling.
        var sound = Enumerable.Range(0, 9600).Select(static i => (i is > 4000 and < 5000 ? 2f : 0.5f) * MathF.Sin(i / 2 * 0.05f)).ToArray();
        var output = sound.ToArray();
        // The same limiter gets the wave in blocks, as it would during play, so its state has to
        // carry over from block to block.
        foreach (var start in output.Chunk(960).Select(static (_, i) => i * 960))
            limiter.Process(output.AsSpan(start, 960));
        Assert.InRange(output.Max(), Limiter.Ceiling - 0.1f, Limiter.Ceiling + 0.001f);
        // Well before the peaks the output equals the input, only delayed by Limiter.Ahead frames
        // of two values each.
        for (var i = 0; i < 3600; i++)
            Assert.Equal(sound[i], output[i + Limiter.Ahead * 2], 0.0001f);
        // A clipped wave would have many equal samples at its top.
        Assert.True(output.Zip(output.Skip(2)).Count(static pair => pair.First > 0.8f && pair.First == pair.Second) < 3);
    }

    /// <summary>Packed sounds can be read by other programs, and are unpacked piece by piece while they play.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void PackedSoundsAreCloseToTheOriginal(int channels)
    {
        const int Rate = 8000;
        // Not a multiple of 20, the number of samples in a QOA slice, so the last slice is only
        // partly used.
        const int Length = 90_007;
        var samples = Enumerable.Range(0, Length * channels)
            .Select(i => (short)(12_000 * Math.Sin(i / channels * 0.1 * (1 + i % channels)) + 3000 * Math.Sin(i * 0.7))).ToArray();
        var packed = Qoa.Write(samples, channels, Rate);
        // The original takes 2 bytes per sample, and the packed file has to be about a fifth of
        // that.
        Assert.InRange(packed.Length, samples.Length * 2 / 5.2, samples.Length * 2 / 4.9);

        // Raylib's own decoder acts as the independent judge, first of the encoder and then of the
        // playback below.
        var wave = Raylib_cs.Raylib.LoadWaveFromMemory(".qoa", packed);
        Assert.Equal(((uint)Length, (uint)channels, (uint)Rate), (wave.SampleCount, wave.Channels, wave.SampleRate));
        Raylib_cs.Raylib.WaveFormat(ref wave, Rate, 16, channels);
        short[] theirs;
        unsafe
        {
            // Copies the samples, because UnloadWave frees the memory they are in.
            theirs = new ReadOnlySpan<short>(wave.Data, samples.Length).ToArray();
        }
        Raylib_cs.Raylib.UnloadWave(wave);
        var noise = samples.Zip(theirs, static (sample, other) => Math.Pow(sample - other, 2)).Average();
        // 35 dB below the sound, which is much louder than real ones.
        Assert.InRange(Math.Sqrt(noise), 0, 160);

        // The sound is long enough to stay packed in memory. It is played twice, to include the transition of the loop.
        var (voice, output) = (new Voice(Sample.Read("a.qoa", packed), isLooping: true) { Left = 1, Right = 1 }, new float[Length * 4]);
        for (var i = 0; i < Length * 2; i += 1000)
        {
            // The last piece has only the 14 frames that remain of 180,014.
            var frames = Math.Min(1000, Length * 2 - i);
            voice.Play(output.AsSpan(i * 2, frames * 2), frames, Rate);
        }
        for (var i = 0; i < output.Length; i++)
            Assert.Equal(theirs[i / 2 % Length * channels + (channels == 1 ? 0 : i % 2)] / 32768f, output[i], 0.0001f);
    }

    [Fact]
    public void MissingEventsAreLoggedOnceAndBrokenBanksReportTheirError()
    {
        using var log = new CapturedLog();
        Assert.Null(SoundSystem.Play("Nothing"));
        Assert.Null(SoundSystem.Play("Nothing"));
        Assert.Single(log.Lines);
        // Each content fails at a different stage: the archive, a missing sample, an unreadable
        // sample and a misspelt property. The error has to name the cause.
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
            // A broken bank must not offer some of its events.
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
        // Ten stereo frames, of which only the last is returned.
        var output = new float[20];
        // Voices reach their volume at the end of the first buffer.
        SoundSystem.Mixer.Mix(output);
        SoundSystem.Mixer.Mix(output);
        return (output[^2], output[^1]);
    }

    private static byte[] Pack(string events, params (string Name, byte[] Content)[] samples)
    {
        using var content = new MemoryStream();
        // The archive writes its directory when it is disposed, so this has to happen before the
        // content is copied.
        using (var archive = new ZipArchive(content, ZipArchiveMode.Create))
        {
            foreach (var (name, bytes) in samples.Prepend(("events.json", Encoding.UTF8.GetBytes(events))))
            {
                // In Create mode only one entry can be open at a time, so each is closed before
                // the next is created.
                using var entry = archive.CreateEntry(name).Open();
                entry.Write(bytes);
            }
        }
        return content.ToArray();
    }

    /// <summary>Creates half a second of sound with a constant level for each channel.</summary>
    private static byte[] Wave(short channels, params float[] levels)
    {
        const int Rate = 24_000;
        using var content = new MemoryStream();
        using var writer = new BinaryWriter(content);
        // Half a second of 16-bit samples, for example 12,000 × 1 × 2 = 24,000 bytes for one
        // channel.
        var size = Rate / 2 * channels * 2;
        writer.Write("RIFF"u8);
        // The size counts what follows this field: 36 bytes of header and the samples.
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        // The value 1 stands for uncompressed PCM.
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
