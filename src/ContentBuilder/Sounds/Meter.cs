namespace ContentBuilder.Sounds;

/// <summary>Measures loudness as it is heard.</summary>
internal static class Meter
{
    /// <summary>LUFS as in ITU-R BS.1770: of the whole for music, of the loudest 0.4 seconds for effects.</summary>
    public static double GetLoudness(float[][] channels, bool isMusic)
    {
        var (block, hop) = (Layer.Rate * 4 / 10, Layer.Rate / 10);
        // Of each tenth of a second, after three empty ones.
        var powers = new double[channels[0].Length / hop + 5];
        foreach (var channel in channels)
        {
            var (ear, rumble) = (new Filter(Pass.Shelf, .707).Tune(1682, 4), new Filter(Pass.High, .5).Tune(38));
            for (var i = 0; i < channel.Length; i++)
            {
                var heard = rumble.Next(ear.Next(channel[i]));
                powers[i / hop + 3] += heard * heard / block;
            }
        }
        var blocks = Enumerable.Range(0, powers.Length - 3).Select(i => powers[i] + powers[i + 1] + powers[i + 2] + powers[i + 3]).ToList();
        if (!isMusic)
            return ToUnits(blocks.Max());
        // Rests don't count.
        var gate = ToUnits(blocks.Average()) - 10;
        return ToUnits(blocks.Where(power => ToUnits(power) > gate).Average());
    }

    private static double ToUnits(double power) => -.691 + 10 * Math.Log10(power + 1e-12);
}
