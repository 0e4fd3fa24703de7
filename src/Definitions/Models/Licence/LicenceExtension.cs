/*
 * Combines licence flags with OR and reads single flags or multi-bit numbers from the result.
 */
using System.Numerics;

namespace Game.Common.Definitions.Models.Licence;

public static class LicenceExtension
{
    /// <summary>
    /// A flag of several bits counts only if all of them are set.
    /// </summary>
    public static bool IsSet(this LicenceFlags flags, LicenceFlags flag) => (flags & flag) == flag;

    /// <summary>Returns the bits under the mask as a number.</summary>
    public static int GetModifier(this LicenceFlags flags, LicenceFlags mask) =>
        mask > 0 ? (int)(flags & mask) >> BitOperations.TrailingZeroCount((int)mask) : 0;

    public static int GetSubscriptionModifier(this LicenceFlags flags) => flags.GetModifier(LicenceFlags.ModSubscription3);

    /// <summary>
    /// The seed makes this LINQ's Aggregate, not a recursive call; an empty sequence gives None.
    /// </summary>
    public static LicenceFlags Aggregate(this IEnumerable<LicenceFlags> flags) =>
        flags.Aggregate(LicenceFlags.None, (all, flag) => all | flag);
}
