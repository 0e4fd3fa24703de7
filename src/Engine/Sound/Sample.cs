using Engine.Hosting;
using Raylib_cs;

namespace Engine.Sound;

/// <summary>A recorded sound. A long one stays packed, and is read while it is played.</summary>
internal sealed class Sample
{
    /// <summary>From this length on; in seconds.</summary>
    private const int Long = 10;

    private readonly float[] _data = [];
    private readonly byte[]? _packed;

    /// <param name="data">Between -1 and 1; the channels take turns.</param>
    /// <param name="channels">One or two.</param>
    /// <param name="rate">Frames in a second.</param>
    public Sample(float[] data, int channels, int rate) => (_data, Channels, Rate, Length) = (data, channels, rate, data.Length / channels);

    private Sample(byte[] packed)
    {
        (Length, Channels, Rate) = Qoa.ReadHeader(packed);
        if (Length > Rate * Long)
        {
            _packed = packed;
            return;
        }
        _data = new float[Length * Channels];
        for (var i = 0; i * Qoa.FrameLength < Length; i++)
            Qoa.ReadFrame(packed, i, _data.AsSpan(i * Qoa.FrameLength * Channels));
    }

    public int Channels { get; }

    public int Rate { get; }

    /// <summary>In frames.</summary>
    public int Length { get; }

    /// <summary>Reads QOA, WAV, OGG, MP3 and FLAC.</summary>
    /// <param name="name">Its ending tells the format.</param>
    /// <param name="content">The file.</param>
    public static Sample Read(string name, byte[] content) =>
        name.EndsWith(".qoa", StringComparison.OrdinalIgnoreCase) ? new Sample(content) : ReadWave(name, content);

    /// <summary>Two frames that follow each other lie in a window, together with as many around them as come cheaply.</summary>
    /// <param name="window">What the voice had before; it may be used again.</param>
    /// <param name="frame">The first of the two.</param>
    /// <param name="isLooping">Whether the first frame follows the last.</param>
    public void Look(ref Window window, int frame, bool isLooping)
    {
        if (frame == Length - 1)
        {
            // The end: nothing follows, or the beginning.
            var seam = new float[2 * Channels];
            CopyFrame(ref window, frame, seam);
            if (isLooping)
                CopyFrame(ref window, 0, seam.AsSpan(Channels));
            else
                seam.AsSpan(0, Channels).CopyTo(seam.AsSpan(Channels));
            (window.Data, window.First, window.Count) = (seam, frame, 2);
        }
        else if (_packed is null)
        {
            (window.Data, window.First, window.Count) = (_data, 0, Length);
        }
        else
        {
            Unpack(ref window, (frame + 1) / Qoa.FrameLength);
        }
    }

    private void CopyFrame(ref Window window, int frame, Span<float> output)
    {
        if (_packed is null)
        {
            _data.AsSpan(frame * Channels, Channels).CopyTo(output);
            return;
        }
        if (frame < window.First || frame >= window.First + window.Count)
            Unpack(ref window, frame / Qoa.FrameLength);
        window.Data.AsSpan((frame - window.First) * Channels, Channels).CopyTo(output);
    }

    /// <summary>The last frame of the part before comes first, since two are needed to go from one part to the next.</summary>
    private void Unpack(ref Window window, int part)
    {
        var first = part * Qoa.FrameLength - 1;
        window.Buffer ??= new float[(Qoa.FrameLength + 1) * Channels];
        var last = first - window.First;
        if (last >= 0 && last < window.Count)
            window.Data.AsSpan(last * Channels, Channels).CopyTo(window.Buffer);
        else
            window.Buffer.AsSpan(0, Channels).Clear();
        var count = Qoa.ReadFrame(_packed, part, window.Buffer.AsSpan(Channels));
        (window.Data, window.First, window.Count) = (window.Buffer, first, count + 1);
    }

    private static unsafe Sample ReadWave(string name, byte[] content)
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

    /// <summary>The part of a sample that a voice can see.</summary>
    public struct Window
    {
        public float[] Data;
        public int First;
        public int Count;
        public float[]? Buffer;
    }
}
