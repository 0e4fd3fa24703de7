using ContentBuilder.Assets;
using Engine.Sound;

namespace ContentBuilder.Sounds;

/// <summary>Saves sounds as WAV files for their authors, and measures them.</summary>
internal static class Audition
{
    /// <param name="contentFolder">The folder "content".</param>
    /// <param name="output">The folder for the WAV files.</param>
    /// <param name="nameFilter">Selects the sounds whose names contain this text.</param>
    /// <returns>A line for each sound, which ends with its faults.</returns>
    public static IEnumerable<string> Write(string contentFolder, string output, string nameFilter)
    {
        var folder = new SoundFolder(contentFolder);
        using var cache = new BuildCache(Path.Combine(Path.GetTempPath(), "kroble-sounds"));
        var recordings = folder.FindBanks().SelectMany(bank => BankText.Read(folder, bank).Recordings)
            .DistinctBy(static recording => recording.File)
            .Where(recording => recording.File.Contains(nameFilter, StringComparison.OrdinalIgnoreCase));
        var lines = recordings.AsParallel().AsOrdered().Select(recording =>
        {
            var channels = Qoa.Read(recording.Make(cache, folder));
            Write(Path.Combine(output, Path.ChangeExtension(recording.File, "wav")), channels);
            return Describe(recording, channels);
        });
        foreach (var line in lines)
            yield return line;
    }

    private static string Describe(Recording recording, float[][] channels)
    {
        var first = channels[0];
        var loudness = Meter.GetLoudness(channels, recording.IsMusic);
        var peak = channels.Max(static channel => channel.Max(Math.Abs));
        var start = 1000.0 * Array.FindIndex(first, sample => Math.Abs(sample) > peak * .1) / Layer.Rate;
        var body = GetShareAbove(first, 250);
        var sharp = GetShareAbove(first, 8000);
        // A seam is audible if the step from the end to the start is larger than all steps inside.
        var hasSeam = recording.IsLoop && Math.Abs(first[0] - first[^1]) > first.Zip(first.Skip(1), static (a, b) => Math.Abs(a - b)).Max();
        string[] faults =
        [
            .. loudness < recording.Loudness - 1 ? ["too short to be louder"] : Array.Empty<string>(),
            .. start > 5 && !recording.IsLoop ? ["begins late"] : Array.Empty<string>(),
            .. hasSeam ? ["has a seam"] : Array.Empty<string>(),
            .. body < -6 ? ["lost on small speakers"] : Array.Empty<string>(),
            .. sharp > -20 ? ["sharp"] : Array.Empty<string>(),
        ];
        return $"{Path.ChangeExtension(recording.File, null),-42}{first.Length / (double)Layer.Rate,6:0.00} s"
            + $"{loudness,7:0.0} LUFS  peak{20 * Math.Log10(peak),6:0.0} dB"
            + $"  >250 Hz{body,6:0.0} dB  >8 kHz{sharp,6:0.0} dB  {string.Join(", ", faults)}";
    }

    /// <summary>Returns the share of a sound above a frequency, in decibels.</summary>
    private static double GetShareAbove(float[] samples, double hertz)
    {
        var (first, second) = (new Filter(Pass.High).Tune(hertz), new Filter(Pass.High).Tune(hertz));
        var above = samples.Sum(sample => Math.Pow(second.Next(first.Next(sample)), 2));
        return 10 * Math.Log10(above / samples.Sum(static sample => (double)sample * sample) + 1e-9);
    }

    /// <param name="path">The path of the WAV file.</param>
    /// <param name="channels">The samples of each channel, from -1 to 1.</param>
    public static void Write(string path, float[][] channels)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var writer = new BinaryWriter(new BufferedStream(File.Create(path), 1 << 16));
        var (frame, size) = (channels.Length * 2, channels[0].Length * channels.Length * 2);
        writer.Write("RIFF"u8);
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels.Length);
        writer.Write(Layer.Rate);
        writer.Write(Layer.Rate * frame);
        writer.Write((short)frame);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(size);
        for (var i = 0; i < channels[0].Length; i++)
        {
            foreach (var channel in channels)
                writer.Write((short)Math.Round(Math.Clamp(channel[i], -1, 1) * short.MaxValue));
        }
    }
}
