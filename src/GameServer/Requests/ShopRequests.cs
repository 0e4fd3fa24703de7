using Game.Common.Definitions;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Requests to buy goods with in-game currency. The server decides on prices and contents.</summary>
internal static class ShopRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Change((ProfileChange change, PlayerMessage.InAppPurchaseInternalC2S request) =>
            Buy(change, request.GoodId, world) is { } rewards
                ? new PlayerMessage.InAppPurchaseInternalS2C { Status = StatusCode.Ok, Rewards = rewards }
                : new PlayerMessage.InAppPurchaseInternalS2C { Rewards = [] });
        requests.On((Player player, PlayerMessage.SkipSpecialOfferStateC2S message) =>
        {
            var change = new ProfileChange(player);
            if (SpecialOffers.Skip(change.Profile, message.SpecialOfferIds ?? [], world.Now, world.Rules.Shop))
                world.Apply(change);
        });
        // While a new offer is due, clients send this after each update of the profile. An update without a change would start an endless loop.
        requests.On((Player player, PlayerMessage.GetUpdateSpecialOfferC2S _) =>
        {
            var change = new ProfileChange(player);
            if (SpecialOffers.Update(change.Save, world.Now, world.Rules.Shop))
                world.Apply(change);
        });
        requests.Change((ProfileChange change, PlayerMessage.CheckRewardTimerC2S request) =>
        {
            var wasUpdated = request.RewardTimerType == RewardTimerType.DailyLoginReward
                ? ProfileUpkeep.Apply(change.Save, world.Now, world.Rules)
                : DailyShop.Renew(change.Profile, world.Now, world.Rules.Shop);
            if (wasUpdated)
                change.Accept();
            return new PlayerMessage.CheckRewardTimerS2C { WasUpdated = wasUpdated, TimeUntilUpdate = world.Now.Date.AddDays(1) - world.Now };
        });
    }

    private static StuffRewardDescription[]? Buy(ProfileChange change, int goodId, GameWorld world)
    {
        var profile = change.Profile;
        // A new season may have started since the client opened the pass.
        SeasonPass.Begin(profile, world.Now);
        if (!BaseDataFacade.Instance.Shop.Goods.TryGetValue(goodId, out var good)
            || !Sales.IsForSale(profile, good, world.Now)
            || (!good.IsFree && !change.TryPay(good.Currency, good.CurrencyAmount)))
            return null;
        if (good.IsOneBuy)
            profile.BoughtGoods.Add(goodId);
        if (good.IsDailyReward)
            profile.DailyReward.IsAvailable = false;
        if (good.IsVipDailyReward)
            profile.VipDailyReward.IsAvailable = false;
        if (SpecialOffers.Find(profile, goodId) is { } slot)
            SpecialOffers.StartPause(slot, world.Now, world.Rules.Shop);
        if (good.ChampScore > 0)
        {
            // A new week may have started since the client opened the shop.
            Championship.Update(change, world.Rules, world.Store, world.Now, world.Random);
            Championship.Count(change.Save, good.ChampScore, world.Now);
        }
        change.Accept();
        return [.. change.Grant(new() { StuffId = good.StuffId, Amount = good.Amount }, world)];
    }
}
