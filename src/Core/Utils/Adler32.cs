namespace Core.Utils;

public static class Adler32
{
    private const uint Base = 65521;

    // The most bytes after which the sums still fit.
    private const int NMax = 5552;

    /// <summary>The checksum continued from an earlier one; a new one starts from 1.</summary>
    public static int ComputeChecksum(ReadOnlySpan<byte> data, int initial)
    {
        var s1 = (uint)initial & 0xFFFF;
        var s2 = (uint)initial >> 16;
        while (data.Length > 0)
        {
            var block = data[..Math.Min(data.Length, NMax)];
            foreach (var value in block)
            {
                s1 += value;
                s2 += s1;
            }

            s1 %= Base;
            s2 %= Base;
            data = data[block.Length..];
        }

        return (int)(s1 | (s2 << 16));
    }
}
