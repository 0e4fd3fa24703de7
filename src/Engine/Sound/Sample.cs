using Engine.Hosting;
using Raylib_cs;

namespace Engine.Sound;

/// <summary>A recorded sound. Long QOA files stay compressed in memory and are decoded while they are played.</summary>
internal sealed class Sample
{
    /// <summary>The maximum length of a QOA file that is decoded when it is loaded, in seconds.</summary>
    private const int MaxDecodedLength = 10;

    private readonly float[] _data = [];
    private readonly byte[]? _packed;

    /// <param name="data">Interleaved samples of all channels, between -1 and 1.</param>
    /// <param name="channels">The number of channels, 1 or 2.</param>
    /// <param name="rate">The number of frames per second.</param>
    public Sample(float[] data, int channels, int rate)
    {
        _data = data;
        Channels = channels;
        Rate = rate;
        Length = data.Length / channels;
    }

    private Sample(byte[] packed)
    {
        (Length, Channels, Rate) = Qoa.ReadHeader(packed);
        if (Length > Rate * MaxDecodedLength)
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

    /// <summary>The number of frames.</summary>
    public int Length { get; }

    /// <summary>Reads a file in the format QOA, WAV, OGG or MP3.</summary>
    /// <param name="name">The file name, whose extension determines the format.</param>
    public static Sample Read(string name, byte[] content) =>
        name.EndsWith(".qoa", StringComparison.OrdinalIgnoreCase) ? new Sample(content) : ReadWave(name, content);

    /// <summary>Moves a window so that it contains a frame and the next one, and others that are available without effort.</summary>
    /// <param name="window">The voice's previous window, whose buffer may be reused.</param>
    /// <param name="frame">The first of the two frames.</param>
    /// <param name="isLooping">Whether the last frame is followed by the first one.</param>
    public void MoveWindow(ref Window window, int frame, bool isLooping)
    {
        if (frame == Length - 1)
        {
            // The last frame is followed by the first one if the sound loops, or else by itself.
            var seam = new float[2 * Channels];
            CopyFrame(ref window, frame, seam);
            if (isLooping)
                CopyFrame(ref window, 0, seam.AsSpan(Channels));
            else
                seam.AsSpan(0, Channels).CopyTo(seam.AsSpan(Channels));
            window.Data = seam;
            (window.First, window.Count) = (frame, 2);
        }
        else if (_packed is null)
        {
            window.Data = _data;
            (window.First, window.Count) = (0, Length);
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

    /// <summary>Decodes a block, with the last frame of the previous block in front of it: interpolation between the blocks needs both frames.</summary>
    private void Unpack(ref Window window, int block)
    {
        var first = block * Qoa.FrameLength - 1;
        window.Buffer ??= new float[(Qoa.FrameLength + 1) * Channels];
        var last = first - window.First;
        if (last >= 0 && last < window.Count)
            window.Data.AsSpan(last * Channels, Channels).CopyTo(window.Buffer);
        else
            window.Buffer.AsSpan(0, Channels).Clear();
        var count = Qoa.ReadFrame(_packed, block, window.Buffer.AsSpan(Channels));
        window.Data = window.Buffer;
        (window.First, window.Count) = (first, count + 1);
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

    /// <summary>The part of a sample that a voice can access.</summary>
    public struct Window
    {
        public float[] Data;
        public int First;
        public int Count;
        public float[]? Buffer;
    }
}
