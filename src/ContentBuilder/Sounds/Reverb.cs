namespace ContentBuilder.Sounds;

/// <summary>The reverb of a small room: eight delay lines that feed each other and lose high frequencies.</summary>
internal static class Reverb
{
    // Prime numbers, so that echoes rarely coincide.
    private static readonly int[] Sizes = [1103, 1327, 1559, 1787, 2011, 2239, 2473, 2707];

    /// <param name="sides">One or two channels.</param>
    /// <param name="amount">The volume of the reverb.</param>
    /// <param name="seconds">The time until an echo has faded away.</param>
    /// <param name="isLoop">Whether the reverb of the end continues at the beginning.</param>
    public static void Add(float[][] sides, double amount, double seconds, bool isLoop)
    {
        var lines = Sizes.Select(static size => new float[size]).ToArray();
        var keep = Sizes.Select(size => (float)Math.Pow(10, -3.0 * size / Layer.Rate / seconds)).ToArray();
        var (length, soft) = (sides[0].Length, new float[8]);
        var positions = new int[8];
        // A loop starts two seconds earlier, so that the reverb of its end is already there.
        for (var i = isLoop ? -Math.Min(length, 2 * Layer.Rate) : 0; i < length; i++)
        {
            var sum = 0f;
            for (var k = 0; k < 8; k++)
                sum += soft[k] += .45f * (lines[k][positions[k]] * keep[k] - soft[k]);
            var now = i < 0 ? i + length : i;
            for (var k = 0; k < 8; k++)
            {
                lines[k][positions[k]] = soft[k] - sum / 4 + sides[k % sides.Length][now];
                if (++positions[k] == Sizes[k])
                    positions[k] = 0;
            }
            for (var k = 0; k < 8 && i >= 0; k++)
                sides[k % sides.Length][i] += (float)amount * soft[k];
        }
    }
}
