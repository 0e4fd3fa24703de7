using Game.Common.Definitions.Enums;

namespace Client.Profile;

/// <summary>What the player may do for a time. One entry may grant several things.</summary>
public sealed class LicenceData(IReadOnlyDictionary<LicenceFlags, DateTime> licences)
{
    private const int ModifierShift = 16;
    private const int ModifierMask = 0b11;

    public bool HasLicence(LicenceFlags flag) => licences.Keys.Any(held => Grants(held, flag));

    /// <summary>From 0, without a subscription, to 3.</summary>
    public int GetSubscriptionModifier() =>
        licences.Keys.Order().Select(static held => ((int)held >> ModifierShift) & ModifierMask).FirstOrDefault(static modifier => modifier > 0);

    /// <summary>The earliest date there is when the player doesn't have it.</summary>
    public DateTime GetLicenceExpireDate(LicenceFlags flag) =>
        licences.Where(entry => Grants(entry.Key, flag)).Select(static entry => entry.Value).DefaultIfEmpty().Max();

    private static bool Grants(LicenceFlags held, LicenceFlags flag) => (held & flag) == flag;
}
