using ContentBuilder.Assets;

namespace ContentBuilder.Sounds;

/// <summary>Measures the perceived loudness.</summary>
internal static class Meter
{
    /// <summary>Returns the loudness in LUFS (ITU-R BS.1770): for music that of the whole, for effects that of the loudest 0.4 s.</summary>
    public static double GetLoudness(float[][] channels, bool isMusic)
    {
        var all = channels.SelectOnAllCores(GetPowers);
        var powers = Enumerable.Range(0, all[0].Length).Select(i => all.Sum(channel => channel[i])).ToArray();
        var blocks = Enumerable.Range(0, powers.Length - 3).Select(i => powers[i] + powers[i + 1] + powers[i + 2] + powers[i + 3]).ToList();
        if (!isMusic)
            return ToUnits(blocks.Max());
        // Rests and quiet passages don't count.
        var gate = ToUnits(blocks.Average()) - 10;
        return ToUnits(blocks.Where(power => ToUnits(power) > gate).Average());
    }

    /// <summary>
    /// Returns the power of each tenth of a second as its share of a block of 0.4 s, so that the sum of four is the mean power of their block. Starts
    /// with three empty ones, for the blocks that begin before the sound.
    /// </summary>
    private static double[] GetPowers(float[] channel)
    {
        var block = Layer.Rate * 4 / 10;
        var hop = Layer.Rate / 10;
        var powers = new double[channel.Length / hop + 5];
        var ear = new Filter(Pass.Shelf, .707).Tune(1682, 4);
        var rumble = new Filter(Pass.High, .5).Tune(38);
        for (var i = 0; i < channel.Length; i++)
        {
            var heard = rumble.Next(ear.Next(channel[i]));
            powers[i / hop + 3] += heard * heard / block;
        }
        return powers;
    }

    private static double ToUnits(double power) => -.691 + 10 * Math.Log10(power + 1e-12);
}
