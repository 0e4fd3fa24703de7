/*
 * Answers whether a player may get one good right now, from the profile, the definitions and the
 * time. Reasons that rule out any good come first, then its GoodType selects the rule, and types
 * without a rule are refused. Regular goods must appear in a list gathered from the shop, the
 * profile and the season pass. Nothing is recorded here, so the answer holds only until the
 * profile or the time changes.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.Profile;

namespace GameServer.Players;

/// <summary>Decides which goods a player can get at the moment, in any part of the client. Requests for others are refused.</summary>
internal static class Sales
{
    private static BaseDataFacade Definitions => BaseDataFacade.Instance;

    public static bool IsForSale(UserProfileEntry profile, GoodDef good, DateTime now)
    {
        // The lookup of the stuff has no fallback, so a good that gets this far needs an entry in
        // StuffDefs.
        if (good.IsStoreProduct || (good.IsOneBuy && profile.BoughtGoods.Contains(good.Id)) || IsOwned(profile, Definitions.StuffDefs[good.StuffId]))
            return false;
        // A special offer counts while its slot is active, whatever its expiry time says, so the
        // slot has to be paused to end it. Of the treasury boosters, only the one after the
        // current level is available, which keeps players from skipping levels.
        return good.GoodType switch
        {
            GoodType.DailyReward => profile.DailyReward.IsAvailable && profile.DailyReward.GoodId == good.Id,
            GoodType.VipDailyReward => profile.VipDailyReward.IsAvailable && profile.VipDailyReward.GoodId == good.Id && ProfileUpkeep.IsVip(profile),
            GoodType.SpecialOffer => SpecialOffers.Find(profile, good.Id) is not null,
            GoodType.TreasuryBooster => Championship.IsRunning(now) && profile.AvailableFeatures.Contains(FeatureCode.Champs)
                && Definitions.TreasuryModel.GetNextBoosterGoodId(profile.Treasury!.BoosterLevel) == good.Id,
            GoodType.Subscription => Definitions.VipPass.VipPassSubscriptionPlans.Append(Definitions.VipPass.SingleOfferSubscriptionPlan)
                .Any(plan => plan.GoodId == good.Id),
            GoodType.Regular => !good.IsFree && GetRegular(profile).Contains(good.Id),
            _ => false,
        };
    }

    /// <summary>
    /// The position of the booster filter matters: it covers only the sources above it, the shop
    /// groups and the matchmaking boosters. Sources added below it stay available during
    /// onboarding. Ids may occur twice, since the caller only asks whether one is contained.
    /// </summary>
    private static IEnumerable<int> GetRegular(UserProfileEntry profile)
    {
        var boosters = Definitions.BattleBoosterModel;
        var currencies = Definitions.CurrencyModel;
        return Definitions.Shop.StoreGroupDefs.Where(static group => group.GroupType != StoreGroupType.Skins).SelectMany(static group => group.GoodIds)
            .Concat(boosters.BoosterGoodIdsForMatchmaking.Values)
            // New players can't buy boosters.
            .Where(good => !profile.IsOnboardInProgress || !IsBooster(good))
            .Concat(profile.DynamicShop.GoodIds)
            .Concat(Definitions.CharacterDefs.Values.Select(static character => character.DirectBuyGoodId))
            .Concat(Definitions.InventoryModel.InventoryItems.Values.Select(static item => item.DirectBuyGoodId))
            .Concat(new[]
            {
                currencies.SoftCurrencyGameStoreGoodDefs,
                currencies.SoftCurrencyExternalStoreGoodDefs,
                currencies.HardCurrencyExternalStoreGoodDefs,
            }.SelectMany(static goods => goods).Select(static good => good.Id))
            .Concat(SeasonPass.GetGoods(profile));

        // Checks both lists, because the filtered sequence mixes goods of the shop groups with
        // those for matchmaking.
        bool IsBooster(int good) => boosters.BoosterGoodIdsForShop.Contains(good) || boosters.BoosterGoodIdsForMatchmaking.Values.Contains(good);
    }

    /// <summary>Whether the player already has the item.</summary>
    private static bool IsOwned(UserProfileEntry profile, StuffDef stuff) => stuff.SlotId == SlotCode.InventorySelf && stuff.TypeId switch
    {
        StuffTypeCode.Character => profile.Characters.ContainsKey(stuff.EntityId),
        StuffTypeCode.Inventory => profile.CustomizationItems.GetValueOrDefault(stuff.EntityId) is { Level: > 0 },
        _ => false,
    };
}
