using Game.Common.Definitions.Enums;

namespace Client.Profile;

/// <summary>The player's temporary licences. A single entry may grant several of them.</summary>
public sealed class LicenceData(IReadOnlyDictionary<LicenceFlags, DateTime> licences)
{
    private const int ModifierShift = 16;
    private const int ModifierMask = 0b11;

    public bool HasLicence(LicenceFlags flag) => licences.Keys.Any(held => Grants(held, flag));

    /// <summary>Returns the level of the subscription, from 0 for none to 3.</summary>
    public int GetSubscriptionModifier() =>
        licences.Keys.Order().Select(static held => ((int)held >> ModifierShift) & ModifierMask).FirstOrDefault(static modifier => modifier > 0);

    /// <summary>Returns the latest expiry date, or <see cref="DateTime.MinValue"/> if the player doesn't have the licence.</summary>
    public DateTime GetLicenceExpireDate(LicenceFlags flag) =>
        licences.Where(entry => Grants(entry.Key, flag)).Select(static entry => entry.Value).DefaultIfEmpty().Max();

    private static bool Grants(LicenceFlags held, LicenceFlags flag) => (held & flag) == flag;
}
