using Game.Common.Definitions;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff.Conditions;
using Game.Common.Entities.Profile;
using Game.Common.Entities.SpecialOffer;
using Game.Server.Definitions;

namespace GameServer.Players;

/// <summary>
/// Offers for a limited time, with conditions for the player. Each group has a slot, in which its offers take turns. An expired offer stays until the
/// player has dismissed it, or until <see cref="HostShop.LastChance"/> is over.
/// </summary>
internal static class SpecialOffers
{
    /// <summary>How long clients wait before they ask again about a slot without an offer.</summary>
    private static readonly TimeSpan RetryPeriod = TimeSpan.FromHours(1);

    // Clocks of clients are never exact.
    private static readonly TimeSpan Tolerance = TimeSpan.FromSeconds(5);

    /// <summary>Updates all slots. Returns whether any has changed.</summary>
    public static bool Update(PlayerSave save, DateTime now, HostShop shopRules)
    {
        var profile = save.Profile;
        if (profile.OnboardBattleCount is not null || !(profile.IsMetaTutorialSkipped || profile.CompletedScenarios.Contains(LobbyLessons.PlayingFriend)))
            return false;
        var groups = BaseDataFacade.Instance.Shop.SpecialOffers.Values.GroupBy(static offer => offer.GroupId).ToArray();
        var slots = (profile.SpecialOffer ??= new()).Slots ??= [];
        var wasChanged = slots.RemoveAll(slot => !Array.Exists(groups, group => group.Key == slot.GroupId)) > 0;
        foreach (var group in groups)
        {
            var slot = slots.Find(slot => slot.GroupId == group.Key);
            if (slot is null)
                slots.Add(slot = new() { GroupId = group.Key });
            if (slot.State == SpecialOfferState.Active && IsOver(slot, [.. group], save, now, shopRules))
            {
                StartPause(slot, now, shopRules);
                wasChanged = true;
            }
            if (slot.State != SpecialOfferState.Active)
                wasChanged |= TryFill(slot, [.. group], save, now, shopRules);
        }
        return wasChanged;
    }

    /// <summary>Ends offers of items that the player has got in another way.</summary>
    public static void EndOwned(PlayerSave save, DateTime now, HostShop shopRules)
    {
        foreach (var slot in save.Profile.SpecialOffer?.Slots ?? [])
        {
            if (slot.State == SpecialOfferState.Active
                && BaseDataFacade.Instance.Shop.SpecialOffers.GetValueOrDefault(slot.GoodId) is { } offer && IsOwned(offer, save, now))
            {
                StartPause(slot, now, shopRules);
            }
        }
    }

    /// <summary>Returns the slot that offers a good, or null.</summary>
    public static UserSpecialOfferSlotEntry? Find(UserProfileEntry profile, int goodId) =>
        profile.SpecialOffer?.Slots?.Find(slot => slot.State == SpecialOfferState.Active && slot.GoodId == goodId);

    /// <summary>Dismisses those of the offers that have expired. The others stay, so that players can't exchange them for new ones.</summary>
    /// <returns>Whether any was dismissed.</returns>
    public static bool Skip(UserProfileEntry profile, IEnumerable<int> goodIds, DateTime now, HostShop shopRules)
    {
        var slots = goodIds.Select(good => Find(profile, good)).Where(slot => slot?.ExpireTime <= now + Tolerance).ToArray();
        foreach (var slot in slots)
            StartPause(slot!, now, shopRules);
        return slots.Length > 0;
    }

    /// <summary>Pauses a slot until the next offer of its group. It keeps the last good until then.</summary>
    public static void StartPause(UserSpecialOfferSlotEntry slot, DateTime now, HostShop shopRules) =>
        (slot.State, slot.ExpireTime) = (SpecialOfferState.PendingOffer, now + shopRules.OfferPause);

    private static bool IsOver(UserSpecialOfferSlotEntry slot, SpecialOfferEntry[] group, PlayerSave save, DateTime now, HostShop shopRules) =>
        Array.Find(group, offer => offer.GoodId == slot.GoodId) is not { } offer
        || slot.ExpireTime + shopRules.LastChance <= now
        // The offer was made while the clock was ahead.
        || slot.ExpireTime > now + offer.Expire
        || IsOwned(offer, save, now);

    private static bool IsOwned(SpecialOfferEntry offer, PlayerSave save, DateTime now) => (offer.Conditions ?? []).Any(condition =>
        condition is DoesNotHaveCharacterCondition or DoesNotHaveItemCondition && condition.IsMet(save.Profile, save.Past, now) == false);

    private static bool TryFill(UserSpecialOfferSlotEntry slot, SpecialOfferEntry[] group, PlayerSave save, DateTime now, HostShop shopRules)
    {
        // A slot without a good is empty, because the last search has found nothing. It is searched again with every update, not only when it is due.
        var isDue = slot.ExpireTime <= now || slot.ExpireTime > now + shopRules.OfferPause + RetryPeriod;
        if (!isDue && slot.GoodId != 0)
            return false;
        var possible = group.Where(offer => IsFor(offer, save, now)).OrderByDescending(static offer => offer.BasePriority).ToArray();
        if (possible.Length == 0)
        {
            if (isDue)
                (slot.GoodId, slot.ExpireTime) = (0, now + RetryPeriod);
            return isDue;
        }
        var groups = save.Profile.SpecialOffer!.Groups ??= [];
        if (!groups.TryGetValue(slot.GroupId, out var shown))
            groups.Add(slot.GroupId, shown = []);
        if (Array.TrueForAll(possible, offer => shown.Contains(offer.GoodId)))
            shown.Clear();
        var next = possible.First(offer => !shown.Contains(offer.GoodId));
        shown.Add(next.GoodId);
        slot.GoodId = next.GoodId;
        slot.State = SpecialOfferState.Active;
        slot.ExpireTime = now + next.Expire;
        return true;
    }

    private static bool IsFor(SpecialOfferEntry offer, PlayerSave save, DateTime now) =>
        !(BaseDataFacade.Instance.Shop.IsOneBuy(offer.GoodId) && save.Profile.BoughtGoods.Contains(offer.GoodId))
        && Array.TrueForAll(offer.Conditions ?? [], condition => condition.IsMet(save.Profile, save.Past, now) == true);
}
