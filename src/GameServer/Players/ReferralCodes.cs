namespace GameServer.Players;

/// <summary>A short code for each player, which friends can read out to each other. It doesn't reveal the order of the ids.</summary>
internal static class ReferralCodes
{
    // Without I, O, 0 and 1, which are easily confused.
    private const string Letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    private const int Length = 7;
    private const int BitsPerLetter = 5;
    private const ulong Mask = (1UL << Length * BitsPerLetter) - 1;

    // Multiplying by one number undoes multiplying by the other. It makes the codes of neighbouring ids differ in every letter.
    private const ulong Scatter = 0x2_5A3C_96E5;
    private static readonly ulong Gather = Invert(Scatter);

    public static string Write(long id) => string.Create(Length, (ulong)id * Scatter & Mask, static (code, number) =>
    {
        for (var i = 0; i < code.Length; i++)
            code[i] = Letters[(int)(number >> i * BitsPerLetter) & Letters.Length - 1];
    });

    /// <returns>The id of the player, or null if the code is malformed.</returns>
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

    /// <summary>Returns the inverse of an odd number. Each round doubles the number of correct bits.</summary>
    private static ulong Invert(ulong odd)
    {
        var inverse = odd;
        for (var i = 0; i < 6; i++)
            inverse *= 2 - odd * inverse;
        return inverse;
    }
}
