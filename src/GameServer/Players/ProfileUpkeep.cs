using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Licence;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;

namespace GameServer.Players;

/// <summary>What time does to a profile: the treasury fills, days and seasons change, licences end.</summary>
internal static class ProfileUpkeep
{
    /// <summary>Whether anything was due.</summary>
    /// <param name="save">Of the player.</param>
    /// <param name="now">The time of the server.</param>
    /// <param name="rules">Of the server.</param>
    public static bool Apply(PlayerSave save, DateTime now, HostTable rules)
    {
        var profile = save.Profile;
        return PutAwayLost(save, now)
            | TurnBack(save, now)
            | RefillTreasury(profile, now)
            | BeginDay(save, now, rules.Gifts.DaysAway)
            // Before licences end: some of them bring the pass of a season that began while the player was away.
            | SeasonPass.Begin(profile, now)
            // The design may have made a tier cheaper than what somebody has gathered for it.
            | SeasonPass.Climb(profile)
            // Or have put presents on a part of the road that he has behind him.
            | ReachGoals(profile)
            | EndLicences(save, now)
            | OpenQuests(profile)
            | NewPlayers.ListResources(profile)
            | NewPlayers.OwnDefaults(profile)
            | SellUselessCards(profile, rules.Doubles)
            | WearPasses(profile)
            | DailyShop.Renew(profile, now, rules.Shop)
            | SpecialOffers.Update(save, now, rules.Shop);
    }

    public static bool IsVip(UserProfileEntry profile) => profile.Licences.Keys.Any(static licence => licence.IsSet(LicenceFlags.RoleVipPass));

    /// <summary>Everybody sees the passes that somebody has, and by the badge how many they were.</summary>
    public static bool WearPasses(UserProfileEntry profile)
    {
        var badges = profile.Badges ??= new();
        var before = badges.DeepClone();
        var (hasPass, isVip) = (profile.BpPremiums.Contains(profile.LastBpSeasonId), IsVip(profile));
        badges.Flags &= ~(UserBadgesFlags.KroblePass | UserBadgesFlags.VipPass);
        badges.Flags |= (hasPass ? UserBadgesFlags.KroblePass : UserBadgesFlags.None) | (isVip ? UserBadgesFlags.VipPass : UserBadgesFlags.None);
        badges.KroblePassCount = profile.BpPremiums.Count;
        // Whoever became VIP before that was counted.
        badges.VipMonthsCount = Math.Max(badges.VipMonthsCount, isVip ? 1 : 0);
        return !badges.Equals(before);
    }

    /// <summary>Null while the treasury is full.</summary>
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

    /// <summary>By half of what fits in, as clients promise.</summary>
    public static void TopUpTreasury(UserProfileEntry profile)
    {
        var (treasury, sums) = (profile.Treasury!, GetSums(profile));
        treasury.Krobles = FillUp(sums.Krobles, sums.KroblesCapacity, sums.KroblesCapacity / 2);
        treasury.Bp = FillUp(sums.Bp, sums.BpCapacity, sums.BpCapacity / 2);
        treasury.IsRefillingStarted &= !IsFull(profile);
    }

    /// <summary>Whether there are presents on the road that the player hadn't reached before.</summary>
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

    /// <summary>After more fits in: a full treasury has stood still until now.</summary>
    public static void StartRefilling(UserProfileEntry profile, DateTime now)
    {
        if (profile.Treasury is { IsRefillingStarted: false } treasury && !IsFull(profile))
            (treasury.IsRefillingStarted, treasury.StartRefillingTime) = (true, now);
    }

    /// <summary>Of those who have learned everything, and of looks that can't get any better.</summary>
    public static bool SellUselessCards(UserProfileEntry profile, HostDoubles doubles)
    {
        var definitions = BaseDataFacade.Instance;
        var grownUp = profile.Characters.Values
            .Where(friend => friend.Cards > 0 && friend.Level + 1 >= definitions.CharacterUpgradeRequirementsDefs.Count).ToArray();
        foreach (var friend in grownUp)
        {
            Pay(profile, (long)friend.Cards * doubles.KroblesForCard);
            friend.Cards = 0;
        }
        var finished = profile.CustomizationItems
            .Where(item => item.Value.Cards > 0
                && definitions.InventoryModel.UpgradableInventoryItems.TryGetValue(item.Key, out var look) && item.Value.Level >= look.MaxLevel)
            .Select(static item => item.Value).ToArray();
        foreach (var look in finished)
        {
            Pay(profile, (long)look.Cards * doubles.KroblesForLookCard);
            look.Cards = 0;
        }
        return grownUp.Length + finished.Length > 0;
    }

    /// <summary>No more than can be counted.</summary>
    private static void Pay(UserProfileEntry profile, long krobles) =>
        profile.Resources[ResourceType.Krobles] = (int)Math.Min(profile.Resources[ResourceType.Krobles] + krobles, int.MaxValue);

    /// <summary>What a licence has left above the edge stays.</summary>
    private static int FillUp(int amount, int capacity, int more) => Math.Max(amount, Math.Min(capacity, amount + more));

    private static bool IsFull(UserProfileEntry profile) => GetSums(profile).IsFull;

    private static TreasurySums GetSums(UserProfileEntry profile) => BaseDataFacade.Instance.TreasuryDef.GetSums(profile.Treasury!, IsVip(profile));

    /// <summary>
    /// The design may have lost what somebody plays, wears or has bought. He takes what there is, or no match and no screen would open for him.
    /// </summary>
    private static bool PutAwayLost(PlayerSave save, DateTime now)
    {
        var (profile, definitions) = (save.Profile, BaseDataFacade.Instance);
        var (treasury, highest) = (profile.Treasury!, definitions.TreasuryDef.Levels.Count - 1);
        var wasChanged = treasury.Level > highest;
        treasury.Level = Math.Min(treasury.Level, highest);
        // Clients would count it among what waits, for ever.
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
            var own = definition.DefaultItems;
            wasChanged |= Replace(ref character.Skin, own.Skin) | Replace(ref character.Pedestal, own.Pedestal) | Replace(ref character.Grave, own.Grave)
                | Replace(ref character.MainWeapon, own.MainWeapon) | Replace(ref character.RageWeapon, own.RageWeapon) | Replace(ref character.Perk, own.Perk);
        }
        return wasChanged;

        bool Replace(ref int worn, int own)
        {
            if (worn == own || definitions.InventoryModel.InventoryItems.ContainsKey(worn))
                return false;
            worn = own;
            return true;
        }
    }

    /// <summary>The clock of the machine was ahead: nobody waits until that time comes.</summary>
    private static bool TurnBack(PlayerSave save, DateTime now)
    {
        var today = DateOnly.FromDateTime(now);
        if (save.LastDay <= today)
            return false;
        save.LastDay = today;
        save.Profile.AdRewards.UpdateTime = now.Date.AddDays(1);
        save.Profile.ComebackReward.LastLogin = now;
        save.Profile.GameModeSlots.Clear();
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
        // The row begins anew. What the former one has brought was paid, or lies in LoginGifts.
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

    /// <summary>Whoever still learns to play has enough to do.</summary>
    private static bool OpenQuests(UserProfileEntry profile)
    {
        if (profile.OnboardBattleCount is not null || profile.AvailableFeatures.Contains(FeatureCode.Quests))
            return false;
        profile.AvailableFeatures.Add(FeatureCode.Quests);
        return true;
    }

    /// <summary>Clients look at the flags alone, never at the date.</summary>
    private static bool EndLicences(PlayerSave save, DateTime now)
    {
        var profile = save.Profile;
        var ended = profile.Licences.Where(licence => licence.Value <= now).Select(static licence => licence.Key).ToArray();
        if (ended.Length == 0)
            return false;
        var wasVip = IsVip(profile);
        foreach (var licence in ended)
            profile.Licences.Remove(licence);
        // Clients lock it from now on. It comes with the next present of the day.
        if (wasVip && !IsVip(profile))
            save.LoginGifts.AddRange(QuestBook.TakeOfVips(save));
        // Without it the treasury may be full.
        profile.Treasury!.IsRefillingStarted &= !IsFull(profile);
        return true;
    }
}
