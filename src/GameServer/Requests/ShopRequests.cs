using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>What is bought with the money of the game. Prices and what they buy are the server's word.</summary>
internal static class ShopRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Change((ProfileChange change, PlayerMessage.InAppPurchaseInternalC2S request) =>
            Buy(change, request.GoodId, world) is { } rewards
                ? new PlayerMessage.InAppPurchaseInternalS2C { Status = StatusCode.Ok, Rewards = rewards }
                : new PlayerMessage.InAppPurchaseInternalS2C { Rewards = [] });
        // Nobody gets special offers yet, so there is none to leave behind or to renew.
        requests.On(static (Player _, PlayerMessage.SkipSpecialOfferStateC2S _) => { });
        requests.On(static (Player _, PlayerMessage.GetUpdateSpecialOfferC2S _) => { });
    }

    private static StuffRewardDescription[]? Buy(ProfileChange change, int goodId, GameWorld world)
    {
        var profile = change.Profile;
        if (!BaseDataFacade.Instance.Shop.Goods.TryGetValue(goodId, out var good)
            || good.IsStoreProduct
            || good.GoodType is GoodType.AdReward or GoodType.SpecialOffer
            || (good.IsOneBuy && profile.BoughtGoods.Contains(goodId))
            || IsOwned(change, good)
            || !SeasonPass.IsForSale(profile, BaseDataFacade.Instance.StuffDefs[good.StuffId]))
            return null;
        if (good.IsDailyReward || good.IsVipDailyReward)
        {
            var present = good.IsDailyReward ? profile.DailyReward : profile.VipDailyReward;
            if (!present.IsAvailable || present.GoodId != goodId)
                return null;
            present.IsAvailable = false;
        }
        else if (good.IsFree || !change.TryPay(good.Currency, good.CurrencyAmount))
        {
            return null;
        }
        if (good.IsOneBuy)
            profile.BoughtGoods.Add(goodId);
        change.Accept();
        return [.. change.Grant(new() { StuffId = good.StuffId, Amount = good.Amount }, world.Now, world.Random)];
    }

    /// <summary>Nobody pays for what he has.</summary>
    private static bool IsOwned(ProfileChange change, GoodDef good) => IsOwned(change, BaseDataFacade.Instance.StuffDefs[good.StuffId]);

    private static bool IsOwned(ProfileChange change, StuffDef stuff) => stuff.TypeId switch
    {
        StuffTypeCode.Character => stuff.SlotId == SlotCode.InventorySelf && change.Profile.Characters.ContainsKey(stuff.EntityId),
        StuffTypeCode.Inventory => stuff.SlotId == SlotCode.InventorySelf
            && change.Profile.CustomizationItems.TryGetValue(stuff.EntityId, out var item) && item.Level > 0,
        StuffTypeCode.TreasuryBooster => change.Profile.Treasury!.BoosterLevel >= stuff.EntityId,
        _ => false,
    };
}
