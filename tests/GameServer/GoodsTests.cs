/*
 * Buys each good of the shop with a fresh player and compares the profile before and after. Goods
 * supplies the ids, FindSeason chooses a time at which the good can be sold, and PutOnSale
 * prepares the profile so that the good is on offer. The rewards in the answer must match both
 * what the good shows and what has really changed, including the price. All preparation has to
 * happen before the first snapshot, or it would count as an effect of the purchase.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.SpecialOffer;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Tests;

/// <summary>Buys every good once, in the same way as clients.</summary>
public class GoodsTests
{
    private const int StartAmount = 100_000;

    public static TheoryData<int> Goods
    {
        get
        {
            // The ids are needed before a test body runs, so the definitions have to be loaded
            // here.
            TestContent.Load();
            return [.. BaseDataFacade.Instance.Shop.Goods.Keys];
        }
    }

    [Theory]
    [MemberData(nameof(Goods))]
    public void EveryGoodGivesWhatItShowsForItsPrice(int id)
    {
        // The season is null for goods that aren't a season pass. They are bought 2.5 days after 8
        // February 2027, at noon on the 10th.
        var (good, season) = (BaseDataFacade.Instance.Shop.Goods[id], FindSeason(id));
        // A few days after the start of a season, a championship is running, too.
        using var player = new LobbyPlayer((season?.StartedAt.Date ?? new DateTime(2027, 2, 8)).AddDays(2.5), save =>
        {
            (save.Profile.Resources[ResourceType.Krobles], save.Profile.Resources[ResourceType.GoldKrobles]) = (StartAmount, StartAmount);
            save.Profile.AvailableFeatures.Add(FeatureCode.Champs);
        });
        player.Ask(new PlayerMessage.GetChampInfoC2S());
        player.Change(save => PutOnSale(save, good));
        // Compared with player.Player.Save after the purchase, so this relies on a purchase
        // replacing the save instead of changing it in place.
        var before = player.Player.Save;
        // The request for an ad reward doesn't name a good. The server has to find it through
        // CurrentStoreGift, which PutOnSale has set.
        var rewards = good.GoodType == GoodType.AdReward
            ? player.Ask(new PlayerMessage.ClaimStoreGiftC2S { VideoId = "seen" }).Rewards!.OfType<StuffRewardDescription>().ToArray()
            : player.Buy(id);

        Assert.NotNull(rewards);
        Wealth.AssertShown(new() { StuffId = good.StuffId, Amount = good.Amount }, new(rewards));
        // The larger VIP pass includes the season pass.
        var extra = rewards.Any(static reward => BaseDataFacade.Instance.StuffDefs[reward.StuffId] is { TypeId: StuffTypeCode.Licence, EntityId: 1 })
            ? ($"pass {player.Profile.LastBpSeasonId}", 1)
            : ("", 0);
        // Each change must have a reason: a reward, the price, championship points or the included
        // pass. A good for 50 Krobles has to show up as -50, a free one as 0.
        Assert.Equal(
            Wealth.Describe(rewards, ($"{good.Currency}", good.IsFree ? 0 : -good.CurrencyAmount), ("championship", good.ChampScore), extra),
            Wealth.Compare(before, player.Player.Save, player.Now));
    }

    /// <summary>
    /// Both variants of the pass, with and without extra tiers, lead to their season.
    /// </summary>
    private static BattlePassSeasonDef? FindSeason(int good) =>
        BaseDataFacade.Instance.BattlePassDef.Seasons.Find(season => season.PremiumGoodId == good || season.PremiumPlusTiersGoodId == good);

    private static void PutOnSale(PlayerSave save, GoodDef good)
    {
        var profile = save.Profile;
        switch (good.GoodType)
        {
            case GoodType.DailyReward:
                profile.DailyReward.GoodId = good.Id;
                break;
            case GoodType.VipDailyReward:
                profile.VipDailyReward.GoodId = good.Id;
                // DateTime.MaxValue itself would overflow as soon as any time is added to it, so a
                // year is left. The special offer below does the same.
                profile.Licences.Add(LicenceFlags.Vip, DateTime.MaxValue.AddYears(-1));
                break;
            case GoodType.AdReward:
                // The profile stores the position in the list, not the id of the good.
                profile.AdRewards.CurrentStoreGift = BaseDataFacade.Instance.Ads.StoreGiftGoodIds.IndexOf(good.Id);
                break;
            case GoodType.SpecialOffer:
                profile.SpecialOffer!.Slots![0] =
                    new() { GroupId = 1, GoodId = good.Id, State = SpecialOfferState.Active, ExpireTime = DateTime.MaxValue.AddYears(-1) };
                break;
            case GoodType.TreasuryBooster:
                // The good has to be the next level: a booster with the EntityId 3 needs a profile
                // at level 2.
                profile.Treasury!.BoosterLevel = BaseDataFacade.Instance.StuffDefs[good.StuffId].EntityId - 1;
                break;
            // A tier good belongs to a range of tiers. If its range starts From 10, the profile
            // has to have 10 tiers bought.
            default:
                // Later tiers of the season cost more.
                if (BaseDataFacade.Instance.StuffDefs[good.StuffId].TypeId == StuffTypeCode.BattlePassTier)
                    profile.BpTiersBought = BaseDataFacade.Instance.BattlePassDef.TierGoods.Find(goods => goods.GoodId == good.Id)!.From;
                break;
        }
    }
}
