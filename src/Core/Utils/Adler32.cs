namespace Core.Utils;

public static class Adler32
{
    private const uint Base = 65521;

    // The maximum number of bytes before the sums overflow 32 bits.
    private const int NMax = 5552;

    /// <summary>Continues a checksum with more data. <paramref name="initial"/> is 1 for a new checksum.</summary>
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
