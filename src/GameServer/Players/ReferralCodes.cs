namespace GameServer.Players;

/// <summary>A short code for each player, which friends can read to each other. It doesn't show who came before whom.</summary>
internal static class ReferralCodes
{
    // Nothing that looks like something else.
    private const string Letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    private const int Length = 7;
    private const int BitsPerLetter = 5;
    private const ulong Mask = (1UL << Length * BitsPerLetter) - 1;

    // Multiplying by one undoes the other. Players who came one after the other get codes that differ in every letter.
    private const ulong Scatter = 0x2_5A3C_96E5;
    private static readonly ulong Gather = Invert(Scatter);

    public static string Write(long id) => string.Create(Length, (ulong)id * Scatter & Mask, static (code, number) =>
    {
        for (var i = 0; i < code.Length; i++)
            code[i] = Letters[(int)(number >> i * BitsPerLetter) & Letters.Length - 1];
    });

    /// <returns>The player; none when it can't be a code.</returns>
    public static long? Read(string? code)
    {
        if (code?.Trim().ToUpperInvariant() is not { Length: Length } letters)
            return null;
        var number = 0UL;
        for (var i = 0; i < Length; i++)
        {
            if (Letters.IndexOf(letters[i]) is not (>= 0 and var digit))
                return null;
            number |= (ulong)digit << i * BitsPerLetter;
        }
        return (long)(number * Gather & Mask);
    }

    /// <summary>Each round doubles the number of bits that are right.</summary>
    private static ulong Invert(ulong odd)
    {
        var inverse = odd;
        for (var i = 0; i < 6; i++)
            inverse *= 2 - odd * inverse;
        return inverse;
    }
}
