using System.Buffers.Binary;

namespace Engine.Sound;

/// <summary>
/// Encodes and decodes the audio format "Quite OK Audio" (qoaformat.org), which takes a fifth of the space of 16-bit samples. Each frame can be
/// decoded on its own and very quickly, so that music is decoded while it is played.
/// </summary>
public static class Qoa
{
    /// <summary>The number of samples per channel in a frame. The last frame may be shorter.</summary>
    internal const int FrameLength = SlicesInFrame * SliceLength;

    private const int SliceLength = 20;
    private const int SlicesInFrame = 256;
    private const int FileHeader = 8;
    private const int FrameHeader = 8;
    private const int StateSize = 16;

    private static readonly int[] Scales = [.. Enumerable.Range(1, 16).Select(static i => (int)Math.Round(Math.Pow(i, 2.75)))];
    private static readonly int[] Reciprocals = [.. Scales.Select(static scale => ((1 << 16) + scale - 1) / scale)];
    private static readonly byte[] Steps = [7, 7, 7, 5, 5, 3, 3, 1, 0, 0, 2, 2, 4, 4, 6, 6, 6];
    private static readonly int[][] Differences =
    [
        .. Scales.Select(static scale => new[] { 0.75, -0.75, 2.5, -2.5, 4.5, -4.5, 7, -7 }
            .Select(step => (int)Math.Round(step * scale, MidpointRounding.AwayFromZero)).ToArray()),
    ];

    /// <param name="samples">Interleaved samples of all channels.</param>
    /// <param name="channels">The number of channels, 1 or 2.</param>
    /// <param name="rate">The number of samples per second and channel.</param>
    public static byte[] Write(ReadOnlySpan<short> samples, int channels, int rate)
    {
        var length = samples.Length / channels;
        var frames = (length + FrameLength - 1) / FrameLength;
        var slices = (length + SliceLength - 1) / SliceLength;
        var bytes = new byte[FileHeader + frames * (FrameHeader + StateSize * channels) + slices * 8 * channels];
        "qoaf"u8.CopyTo(bytes);
        BinaryPrimitives.WriteInt32BigEndian(bytes.AsSpan(4), length);
        var predictors = new Predictor[channels];
        Array.Fill(predictors, Predictor.Start);
        var scales = new int[channels];
        var output = bytes.AsSpan(FileHeader);
        for (var first = 0; first < length; first += FrameLength)
        {
            var count = Math.Min(FrameLength, length - first);
            var size = GetFrameSize(count, channels);
            BinaryPrimitives.WriteInt32BigEndian(output, (channels << 24) | rate);
            BinaryPrimitives.WriteUInt16BigEndian(output[4..], (ushort)count);
            BinaryPrimitives.WriteUInt16BigEndian(output[6..], (ushort)size);
            for (var channel = 0; channel < channels; channel++)
                predictors[channel].Write(output[(FrameHeader + channel * StateSize)..]);
            var slice = FrameHeader + channels * StateSize;
            for (var at = 0; at < count; at += SliceLength)
            {
                for (var channel = 0; channel < channels; channel++, slice += 8)
                {
                    var channelSamples = samples[((first + at) * channels + channel)..];
                    var packed = Pack(channelSamples, channels, Math.Min(SliceLength, count - at), ref predictors[channel], ref scales[channel]);
                    BinaryPrimitives.WriteUInt64BigEndian(output[slice..], packed);
                }
            }
            output = output[size..];
        }
        return bytes;
    }

    /// <summary>Decodes a whole file.</summary>
    /// <returns>The samples of each channel.</returns>
    public static float[][] Read(ReadOnlySpan<byte> bytes)
    {
        var (length, count, _) = ReadHeader(bytes);
        var (samples, channels) = (new float[FrameLength * count], new float[count][]);
        for (var channel = 0; channel < count; channel++)
            channels[channel] = new float[length];
        for (var i = 0; i < length; i++)
        {
            if (i % FrameLength == 0)
                ReadFrame(bytes, i / FrameLength, samples);
            for (var channel = 0; channel < count; channel++)
                channels[channel][i] = samples[i % FrameLength * count + channel];
        }
        return channels;
    }

    internal static (int Length, int Channels, int Rate) ReadHeader(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length < FileHeader + FrameHeader || !bytes.StartsWith("qoaf"u8))
            throw new InvalidDataException("This is no QOA file.");
        var length = BinaryPrimitives.ReadInt32BigEndian(bytes[4..]);
        var format = BinaryPrimitives.ReadInt32BigEndian(bytes[FileHeader..]);
        var channels = format >> 24;
        var rate = format & 0xFFFFFF;
        if (length <= 0 || channels is not (1 or 2) || rate == 0)
            throw new InvalidDataException("This QOA file can't be played.");
        var (full, rest) = Math.DivRem(length, FrameLength);
        if (bytes.Length < FileHeader + full * (long)GetFrameSize(FrameLength, channels) + (rest == 0 ? 0 : GetFrameSize(rest, channels)))
            throw new InvalidDataException("This QOA file is cut off.");
        return (length, channels, rate);
    }

    /// <summary>Decodes one frame.</summary>
    /// <param name="bytes">A file that <see cref="ReadHeader"/> has accepted.</param>
    /// <param name="frame">The index of the frame.</param>
    /// <param name="output">Interleaved samples of all channels.</param>
    /// <returns>The number of samples per channel.</returns>
    internal static int ReadFrame(ReadOnlySpan<byte> bytes, int frame, Span<float> output)
    {
        var channels = bytes[FileHeader];
        var length = Math.Min(FrameLength, BinaryPrimitives.ReadInt32BigEndian(bytes[4..]) - frame * FrameLength);
        var input = bytes[(FileHeader + frame * GetFrameSize(FrameLength, channels))..];
        for (var channel = 0; channel < channels; channel++)
        {
            var predictor = Predictor.Read(input[(FrameHeader + channel * StateSize)..]);
            var slices = input[(FrameHeader + channels * StateSize + channel * 8)..];
            for (var at = 0; at < length; at += SliceLength)
            {
                var packed = BinaryPrimitives.ReadUInt64BigEndian(slices[(at / SliceLength * 8 * channels)..]);
                var differences = Differences[packed >> 60];
                var end = Math.Min(at + SliceLength, length);
                for (var i = at; i < end; i++)
                {
                    packed <<= 3;
                    var difference = differences[(packed >> 60) & 7];
                    output[i * channels + channel] = predictor.Follow(predictor.Next, difference) / 32768f;
                }
            }
        }
        return length;
    }

    private static int GetFrameSize(int length, int channels) =>
        FrameHeader + channels * (StateSize + (length + SliceLength - 1) / SliceLength * 8);

    /// <summary>Encodes a slice, trying all 16 scales for the most accurate result.</summary>
    private static ulong Pack(ReadOnlySpan<short> samples, int channels, int length, ref Predictor predictor, ref int scale)
    {
        var best = 0ul;
        var bestFault = ulong.MaxValue;
        var bestPredictor = predictor;
        var bestScale = 0;
        for (var i = 0; i < 16; i++)
        {
            // Consecutive slices often have similar scales. Starting with the last one lets most other attempts end early.
            var tried = (scale + i) & 15;
            var attempt = predictor;
            var packed = (ulong)tried;
            var fault = 0ul;
            var differences = Differences[tried];
            for (var k = 0; k < length; k++)
            {
                var (sample, expected) = (samples[k * channels], attempt.Next);
                var step = Steps[Math.Clamp(Divide(sample - expected, tried), -8, 8) + 8];
                long miss = sample - attempt.Follow(expected, differences[step]);
                // Penalize large weights, because they can make the predictor unstable later.
                var excess = attempt.Excess;
                fault += (ulong)(miss * miss + excess * excess);
                if (fault >= bestFault)
                    break;
                packed = packed << 3 | step;
            }
            if (fault < bestFault)
            {
                best = packed;
                bestFault = fault;
                bestPredictor = attempt;
                bestScale = tried;
            }
        }
        predictor = bestPredictor;
        scale = bestScale;
        return best << (SliceLength - length) * 3;
    }

    /// <summary>Divides and rounds to the nearest integer, but to 1 or -1 instead of 0, so that small differences aren't lost.</summary>
    private static int Divide(int value, int scale)
    {
        var result = (int)(((long)value * Reciprocals[scale] + (1 << 15)) >> 16);
        return result + Math.Sign(value) - Math.Sign(result);
    }

    /// <summary>Predicts the next sample from the last four, and adapts to each new one.</summary>
    private struct Predictor
    {
        public static readonly Predictor Start = new() { _thirdWeight = -(1 << 13), _fourthWeight = 1 << 14 };

        private int _first;
        private int _second;
        private int _third;
        private int _fourth;
        private int _firstWeight;
        private int _secondWeight;
        private int _thirdWeight;
        private int _fourthWeight;

        public readonly int Next => (_first * _firstWeight + _second * _secondWeight + _third * _thirdWeight + _fourth * _fourthWeight) >> 13;

        public readonly long Excess => Math.Max(0, ((((long)_firstWeight * _firstWeight) + ((long)_secondWeight * _secondWeight)
            + ((long)_thirdWeight * _thirdWeight) + ((long)_fourthWeight * _fourthWeight)) >> 18) - 0x8FF);

        public static Predictor Read(ReadOnlySpan<byte> input) => new()
        {
            _first = BinaryPrimitives.ReadInt16BigEndian(input),
            _second = BinaryPrimitives.ReadInt16BigEndian(input[2..]),
            _third = BinaryPrimitives.ReadInt16BigEndian(input[4..]),
            _fourth = BinaryPrimitives.ReadInt16BigEndian(input[6..]),
            _firstWeight = BinaryPrimitives.ReadInt16BigEndian(input[8..]),
            _secondWeight = BinaryPrimitives.ReadInt16BigEndian(input[10..]),
            _thirdWeight = BinaryPrimitives.ReadInt16BigEndian(input[12..]),
            _fourthWeight = BinaryPrimitives.ReadInt16BigEndian(input[14..]),
        };

        /// <summary>Computes the next sample as the decoder will, adapts to it and returns it.</summary>
        public int Follow(int expected, int difference)
        {
            var sample = Math.Clamp(expected + difference, short.MinValue, short.MaxValue);
            var change = difference >> 4;
            _firstWeight += _first < 0 ? -change : change;
            _secondWeight += _second < 0 ? -change : change;
            _thirdWeight += _third < 0 ? -change : change;
            _fourthWeight += _fourth < 0 ? -change : change;
            (_first, _second, _third, _fourth) = (_second, _third, _fourth, sample);
            return sample;
        }

        public void Write(Span<byte> output)
        {
            // Limit the weights to 16 bits as in the file, so that the encoder continues with the same values as the decoder.
            (_firstWeight, _secondWeight) = ((short)_firstWeight, (short)_secondWeight);
            (_thirdWeight, _fourthWeight) = ((short)_thirdWeight, (short)_fourthWeight);
            BinaryPrimitives.WriteInt16BigEndian(output, (short)_first);
            BinaryPrimitives.WriteInt16BigEndian(output[2..], (short)_second);
            BinaryPrimitives.WriteInt16BigEndian(output[4..], (short)_third);
            BinaryPrimitives.WriteInt16BigEndian(output[6..], (short)_fourth);
            BinaryPrimitives.WriteInt16BigEndian(output[8..], (short)_firstWeight);
            BinaryPrimitives.WriteInt16BigEndian(output[10..], (short)_secondWeight);
            BinaryPrimitives.WriteInt16BigEndian(output[12..], (short)_thirdWeight);
            BinaryPrimitives.WriteInt16BigEndian(output[14..], (short)_fourthWeight);
        }
    }
}
