namespace Game.Common.Entities;

/// <summary>Sets of rule ids as bits, 64 per word. Arrays are never changed once they are shared.</summary>
internal static class RuleBits
{
    public static ulong Word(this ulong[] rules, int word) => word < rules.Length ? rules[word] : 0;

    public static ulong[] With(this ulong[] rules, int ruleId)
    {
        var word = ruleId / 64;
        var copy = new ulong[Math.Max(rules.Length, word + 1)];
        rules.CopyTo(copy, 0);
        copy[word] |= 1UL << (ruleId % 64);
        return copy;
    }

    public static int TakeFirst(ref ulong rules, int word)
    {
        var bit = System.Numerics.BitOperations.TrailingZeroCount(rules);
        rules &= rules - 1;
        return word * 64 + bit;
    }
}
