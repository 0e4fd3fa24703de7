using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Licence;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;

namespace GameServer.Players;

/// <summary>Changes of profiles that depend on time: treasury refills, new days and seasons, and the end of licences.</summary>
internal static class ProfileUpkeep
{
    /// <summary>Applies everything that is due. Returns whether anything has changed.</summary>
    public static bool Apply(PlayerSave save, DateTime now, HostTable rules)
    {
        var profile = save.Profile;
        return ReplaceRemovedContent(save, now)
            | ResetFutureDates(save, now)
            | RefillTreasury(profile, now)
            | BeginDay(save, now, rules.Gifts.DaysAway)
            // Before licences end: some include the pass of a season that started while the player was away.
            | SeasonPass.Begin(profile, now)
            // New content may have made tiers cheaper, so that the player's points are enough.
            | SeasonPass.UnlockTiers(profile)
            // New content may have added rewards that the player's reputation already exceeds.
            | ReachGoals(profile)
            | EndLicences(save, now)
            | OpenQuests(profile)
            | NewPlayers.ListResources(profile)
            | NewPlayers.AddDefaultItems(profile)
            | SellUselessCards(profile, rules.Doubles)
            | UpdatePassBadges(profile)
            | DailyShop.Renew(profile, now, rules.Shop)
            | SpecialOffers.Update(save, now, rules.Shop);
    }

    public static bool IsVip(UserProfileEntry profile) => profile.Licences.Keys.Any(static licence => licence.IsSet(LicenceFlags.RoleVipPass));

    /// <summary>Updates the badges that show a player's passes, and their number, to everybody.</summary>
    public static bool UpdatePassBadges(UserProfileEntry profile)
    {
        var badges = profile.Badges ??= new();
        var before = badges.DeepClone();
        var (hasPass, isVip) = (profile.BpPremiums.Contains(profile.LastBpSeasonId), IsVip(profile));
        badges.Flags &= ~(UserBadgesFlags.KroblePass | UserBadgesFlags.VipPass);
        badges.Flags |= (hasPass ? UserBadgesFlags.KroblePass : UserBadgesFlags.None) | (isVip ? UserBadgesFlags.VipPass : UserBadgesFlags.None);
        badges.KroblePassCount = profile.BpPremiums.Count;
        // Older saves have VIPs without any counted month.
        badges.VipMonthsCount = Math.Max(badges.VipMonthsCount, isVip ? 1 : 0);
        return !badges.Equals(before);
    }

    /// <summary>Returns the time of the next refill, or null while the treasury is full.</summary>
    public static DateTime? GetNextRefill(UserProfileEntry profile) =>
        IsFull(profile) ? null : profile.Treasury!.StartRefillingTime + BaseDataFacade.Instance.TreasuryDef.RefillTimeout;

    public static bool RefillTreasury(UserProfileEntry profile, DateTime now)
    {
        var treasury = profile.Treasury!;
        var wasChanged = treasury.StartRefillingTime > now;
        if (wasChanged)
            treasury.StartRefillingTime = now;
        while (GetNextRefill(profile) is { } due && due <= now)
        {
            var sums = GetSums(profile);
            treasury.Krobles = FillUp(sums.Krobles, sums.KroblesCapacity, sums.KroblesRefill);
            treasury.Bp = FillUp(sums.Bp, sums.BpCapacity, sums.BpRefill);
            treasury.StartRefillingTime = due;
            treasury.IsRefillingStarted = !IsFull(profile);
            wasChanged = true;
        }
        return wasChanged;
    }

    /// <summary>Adds half of the treasury's capacity, as clients announce.</summary>
    public static void TopUpTreasury(UserProfileEntry profile)
    {
        var (treasury, sums) = (profile.Treasury!, GetSums(profile));
        treasury.Krobles = FillUp(sums.Krobles, sums.KroblesCapacity, sums.KroblesCapacity / 2);
        treasury.Bp = FillUp(sums.Bp, sums.BpCapacity, sums.BpCapacity / 2);
        treasury.IsRefillingStarted &= !IsFull(profile);
    }

    /// <summary>Marks the rewards of the trophy road that the player has reached. Returns whether there are new ones.</summary>
    public static bool ReachGoals(UserProfileEntry profile)
    {
        var count = profile.ReachedTrGoals.Count;
        foreach (var goal in BaseDataFacade.Instance.TrophyRoadDef.Goals)
        {
            if (goal.Reputation <= profile.Resources.GetValueOrDefault(ResourceType.TotalReputationMax))
                profile.ReachedTrGoals.TryAdd(goal.Id, false);
        }
        return profile.ReachedTrGoals.Count > count;
    }

    /// <summary>Starts to refill the treasury after its capacity has grown. Refilling stops while it is full.</summary>
    public static void StartRefilling(UserProfileEntry profile, DateTime now)
    {
        if (profile.Treasury is { IsRefillingStarted: false } treasury && !IsFull(profile))
            (treasury.IsRefillingStarted, treasury.StartRefillingTime) = (true, now);
    }

    /// <summary>Sells the cards of characters, skins, pedestals and graves that have reached their highest level.</summary>
    public static bool SellUselessCards(UserProfileEntry profile, HostDoubles doubles)
    {
        var definitions = BaseDataFacade.Instance;
        var grownUp = profile.Characters.Values
            .Where(character => character.Cards > 0 && character.Level + 1 >= definitions.CharacterUpgradeRequirementsDefs.Count).ToArray();
        foreach (var character in grownUp)
        {
            Pay(profile, (long)character.Cards * doubles.KroblesForCard);
            character.Cards = 0;
        }
        var finished = profile.CustomizationItems
            .Where(item => item.Value.Cards > 0
                && definitions.InventoryModel.UpgradableInventoryItems.TryGetValue(item.Key, out var definition) && item.Value.Level >= definition.MaxLevel)
            .Select(static item => item.Value).ToArray();
        foreach (var item in finished)
        {
            Pay(profile, (long)item.Cards * doubles.KroblesForLookCard);
            item.Cards = 0;
        }
        return grownUp.Length + finished.Length > 0;
    }

    /// <summary>Adds krobles, up to the largest integer.</summary>
    private static void Pay(UserProfileEntry profile, long krobles) =>
        profile.Resources[ResourceType.Krobles] = (int)Math.Min(profile.Resources[ResourceType.Krobles] + krobles, int.MaxValue);

    /// <summary>Fills up to the capacity. An amount above it, which an expired licence has left, stays.</summary>
    private static int FillUp(int amount, int capacity, int more) => Math.Max(amount, Math.Min(capacity, amount + more));

    private static bool IsFull(UserProfileEntry profile) => GetSums(profile).IsFull;

    private static TreasurySums GetSums(UserProfileEntry profile) => BaseDataFacade.Instance.TreasuryDef.GetSums(profile.Treasury!, IsVip(profile));

    /// <summary>
    /// Replaces characters, items and levels of the player that no longer exist in the content. Otherwise no match and no screen would open for them.
    /// </summary>
    private static bool ReplaceRemovedContent(PlayerSave save, DateTime now)
    {
        var profile = save.Profile;
        var definitions = BaseDataFacade.Instance;
        var treasury = profile.Treasury!;
        var highest = definitions.TreasuryDef.Levels.Count - 1;
        var wasChanged = treasury.Level > highest;
        treasury.Level = Math.Min(treasury.Level, highest);
        // Clients would forever count the rewards of removed goals as unclaimed.
        foreach (var (goal, _) in profile.ReachedTrGoals.Where(goal => !goal.Value && !definitions.TrophyRoadDef.GoalsByIds.ContainsKey(goal.Key)).ToArray())
            wasChanged |= profile.ReachedTrGoals.Remove(goal);
        if (!definitions.CharacterDefs.ContainsKey(profile.InventorySlot.Character))
        {
            NewPlayers.Choose(save, NewPlayers.FirstCharacter, now);
            wasChanged = true;
        }
        var grownUp = definitions.CharacterUpgradeRequirementsDefs.Count - 1;
        foreach (var (id, character) in profile.Characters)
        {
            wasChanged |= character.Level > grownUp;
            character.Level = (byte)Math.Min(character.Level, grownUp);
            if (!definitions.CharacterDefs.TryGetValue(id, out var definition))
                continue;
            var defaults = definition.DefaultItems;
            wasChanged |= Replace(ref character.Skin, defaults.Skin)
                | Replace(ref character.Pedestal, defaults.Pedestal)
                | Replace(ref character.Grave, defaults.Grave)
                | Replace(ref character.MainWeapon, defaults.MainWeapon)
                | Replace(ref character.RageWeapon, defaults.RageWeapon)
                | Replace(ref character.Perk, defaults.Perk);
        }
        return wasChanged;

        bool Replace(ref int worn, int defaultItem)
        {
            if (worn == defaultItem || definitions.InventoryModel.InventoryItems.ContainsKey(worn))
                return false;
            worn = defaultItem;
            return true;
        }
    }

    /// <summary>
    /// Resets dates that were stored while the server's clock was ahead, so that players don't have to wait until then. Licences that ended too early
    /// continue.
    /// </summary>
    private static bool ResetFutureDates(PlayerSave save, DateTime now)
    {
        var today = DateOnly.FromDateTime(now);
        if (save.LastDay <= today)
            return false;
        save.LastDay = today;
        save.Profile.AdRewards.UpdateTime = now.Date.AddDays(1);
        save.Profile.ComebackReward.LastLogin = now;
        save.Profile.GameModeSlots.Clear();
        foreach (var (licence, end) in save.EndedLicences.Where(licence => licence.Value > now))
            save.Profile.Licences.TryAdd(licence, end);
        return true;
    }

    private static bool BeginDay(PlayerSave save, DateTime now, int daysAway)
    {
        var today = DateOnly.FromDateTime(now);
        if (save.LastDay >= today)
            return false;
        var profile = save.Profile;
        var days = profile.DailyLoginReward;
        days.TotalLoginDays++;
        days.ConsecutiveLoginDays = save.LastDay.AddDays(1) == today ? days.ConsecutiveLoginDays + 1 : 1;
        // The rewards of the interrupted row are already paid, or waiting among the login gifts.
        if (days.ConsecutiveLoginDays == 1)
            days.LastRewardConsecutive = 0;
        var presents = BaseDataFacade.Instance.DailyLoginRewardDef;
        save.LoginGifts.Add(presents.Main[(days.TotalLoginDays - 1) % presents.Main.Count].Reward);
        save.LoginGifts.Add(presents.Consecutive[(days.ConsecutiveLoginDays - 1) % presents.Consecutive.Count].Reward);
        if (save.LastDay != default && today.DayNumber - save.LastDay.DayNumber >= daysAway)
            profile.ComebackReward.IsAvailable = true;
        profile.ComebackReward.LastLogin = now;
        save.LastDay = today;

        profile.AdRewards.Points.Clear();
        profile.AdRewards.UpdateTime = now.Date.AddDays(1);
        foreach (var mode in BaseDataFacade.Instance.TreasuryDef.GameModes.Keys)
            profile.Treasury!.GameModes[mode] = true;
        return true;
    }

    /// <summary>Unlocks quests after the onboarding.</summary>
    private static bool OpenQuests(UserProfileEntry profile)
    {
        if (profile.OnboardBattleCount is not null || profile.AvailableFeatures.Contains(FeatureCode.Quests))
            return false;
        profile.AvailableFeatures.Add(FeatureCode.Quests);
        return true;
    }

    /// <summary>Removes expired licences, because clients only check the flags, not the dates.</summary>
    private static bool EndLicences(PlayerSave save, DateTime now)
    {
        var profile = save.Profile;
        var ended = profile.Licences.Where(licence => licence.Value <= now).Select(static licence => licence.Key).ToArray();
        if (ended.Length == 0)
            return false;
        var wasVip = IsVip(profile);
        foreach (var licence in ended)
        {
            profile.Licences.Remove(licence, out var end);
            save.EndedLicences[licence] = end;
        }
        // Clients lock completed VIP quests now, so their rewards come with the next daily gift.
        if (wasVip && !IsVip(profile))
            save.LoginGifts.AddRange(QuestBook.TakeVipRewards(save));
        // The capacity is smaller without the licence, so the treasury may be full.
        profile.Treasury!.IsRefillingStarted &= !IsFull(profile);
        return true;
    }
}
