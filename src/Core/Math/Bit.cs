using System.Numerics;

namespace Game.Common.Base;

public static class Bit
{
    public static int CountOfSetBits(int value) => BitOperations.PopCount((uint)value);

    public static int CountOfSetBits(uint value) => BitOperations.PopCount(value);

    public static int CountOfSetBits(long value) => BitOperations.PopCount((ulong)value);

    public static int CountOfSetBits(ulong value) => BitOperations.PopCount(value);

    /// <summary>Returns the index of the lowest set bit, or -1 for 0 and negative values.</summary>
    public static sbyte GetLsbIndex(int value) => value <= 0 ? (sbyte)-1 : (sbyte)BitOperations.TrailingZeroCount(value);

    /// <summary>Returns the indexes of all set bits in ascending order; none for 0 and negative values.</summary>
    public static int[] GetExponents(int value)
    {
        if (value <= 0)
            return [];
        var exponents = new int[CountOfSetBits(value)];
        for (var i = 0; i < exponents.Length; i++)
        {
            exponents[i] = BitOperations.TrailingZeroCount(value);
            value &= value - 1;
        }

        return exponents;
    }
}
