/*
 * Checks the checksum against a known value, a plain reference loop and a computation in two
 * steps.
 */
using System.Text;
using Core.Utils;

namespace Core.Tests.Utils;

public class Adler32Tests
{
    [Fact]
    public void ChecksumsMatchTheStandard()
    {
        // Empty data returns the starting value unchanged.
        Assert.Equal(1, Adler32.ComputeChecksum([], 1));
        Assert.Equal(0x11E60398, Adler32.ComputeChecksum(Encoding.ASCII.GetBytes("Wikipedia"), 1));
    }

    [Fact]
    public void LongDataDoesNotOverflowTheSums()
    {
        // Long enough to matter: without reduction, the second sum would reach about 4.59 billion,
        // past the 32-bit limit of 4.29 billion.
        var data = new byte[6000];
        Array.Fill(data, byte.MaxValue);
        ulong s1 = 1, s2 = 0;
        foreach (var value in data)
        {
            s1 = (s1 + value) % 65521;
            s2 = (s2 + s1) % 65521;
        }

        Assert.Equal((int)(uint)(s1 | (s2 << 16)), Adler32.ComputeChecksum(data, 1));
        // The checksum of the first 100 bytes serves as the start for the rest.
        Assert.Equal(Adler32.ComputeChecksum(data, 1), Adler32.ComputeChecksum(data.AsSpan(100), Adler32.ComputeChecksum(data.AsSpan(0, 100), 1)));
    }
}
