using Engine.Hosting;
using Raylib_cs;

namespace Engine.Sound;

/// <summary>A recorded sound, complete in memory.</summary>
/// <param name="Data">Between -1 and 1; the channels take turns.</param>
/// <param name="Channels">One or two.</param>
/// <param name="Rate">Frames in a second.</param>
internal sealed record Sample(float[] Data, int Channels, int Rate)
{
    public int Length => Data.Length / Channels;

    /// <summary>Reads WAV, OGG, MP3, FLAC and QOA.</summary>
    /// <param name="name">Its ending tells the format.</param>
    /// <param name="content">The file.</param>
    public static unsafe Sample Read(string name, byte[] content)
    {
        NativeLog.TakeOver();
        var wave = Raylib.LoadWaveFromMemory(Path.GetExtension(name).ToLowerInvariant(), content);
        if (wave.Data is null || wave.SampleCount == 0 || wave.Channels is not (1 or 2))
        {
            Raylib.UnloadWave(wave);
            throw new InvalidDataException($"{name} is no sound.");
        }
        var samples = Raylib.LoadWaveSamples(wave);
        var data = new ReadOnlySpan<float>(samples, checked((int)(wave.SampleCount * wave.Channels))).ToArray();
        var sample = new Sample(data, (int)wave.Channels, (int)wave.SampleRate);
        Raylib.UnloadWaveSamples(samples);
        Raylib.UnloadWave(wave);
        return sample;
    }
}
