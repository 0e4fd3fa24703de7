/*
 * Buys goods as a LobbyPlayer whose clock the test controls, and checks which goods the shop sells
 * at that moment and what a purchase changes. The usual pattern is to prepare the save in the
 * constructor or with Change, move the time with Now or Pass, and then look at the profile or call
 * Buy, which returns null for a refused purchase. Special offers are looked up with
 * SpecialOffers.Find and depend on the save, the time and earlier purchases. The ids of goods and
 * characters refer to the loaded content.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.Badges;
using Game.Common.Entities.SpecialOffer;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Tests;

/// <summary>Tests the daily and special offers of the shop, and that clients can't buy anything else.</summary>
public class ShopTests
{
    private const int Vip = 81;
    private const int BothPasses = 82;
    private const int StarterPack = 91;
    private const int LevelUpPack = 92;
    private const int Jitters = 93;
    private const int ComebackChest = 94;
    /// <summary>
    /// Sells the character of the starter pack on its own, as 312 does with the one of the Jitters
    /// offer. A purchase of either must end the offer that contains the same character.
    /// </summary>
    private const int HonkaAlone = 305;
    private const int JittersAlone = 312;

    // During a championship.
    private static readonly DateTime Wednesday = new(2027, 2, 10, 18, 0, 0, DateTimeKind.Utc);

    [Fact]
    public void EachVideoGivesAnotherReward()
    {
        using var player = new LobbyPlayer(Wednesday);
        var given = new List<int>();
        for (var day = 0; day < 2; day++)
        {
            player.Now = Wednesday.AddDays(day);
            // The reward is compared by its stuff, not its amount. Both the day and the id of the
            // video differ between the two claims.
            given.Add(((PlayerMessage.ClaimStoreGiftS2C)player.Ask(new PlayerMessage.ClaimStoreGiftC2S { VideoId = $"{day}" })).Rewards![0]!.StuffId);
        }
        Assert.NotEqual(given[0], given[1]);
    }

    [Fact]
    public void LaterTiersCostMore()
    {
        using var player = new LobbyPlayer(Wednesday);
        var (shop, first, later) =
            (BaseDataFacade.Instance.Shop, BaseDataFacade.Instance.BattlePassDef.TierGoods[0], BaseDataFacade.Instance.BattlePassDef.TierGoods[1]);
        Assert.True(shop.Goods[later.GoodId].CurrencyAmount > shop.Goods[first.GoodId].CurrencyAmount);
        // Leaves the player right before the first tier with the higher price. If From were 11,
        // ten tiers would be added and the next one would be the eleventh.
        player.Change(save => SeasonPass.AddTiers(save.Profile, later.From - 1));
        Assert.Contains(later.GoodId, SeasonPass.GetGoods(player.Profile));
    }

    [Fact]
    public void TheDailyGiftCanBeClaimedOncePerDay()
    {
        using var player = new LobbyPlayer(Wednesday);
        var goods = new List<int>();
        for (var day = 0; day < 3; day++)
        {
            player.Now = Wednesday.AddDays(day);
            var present = player.Profile.DailyReward;
            goods.Add(present.GoodId);
            // The gift lasts until the next midnight, not for 24 hours after it appeared.
            Assert.Equal((true, player.Now.Date.AddDays(1)), (present.IsAvailable, present.ExpireTime));
            Assert.NotNull(player.Buy(present.GoodId));
            Assert.Null(player.Buy(present.GoodId));
        }
        // Compares the whole list in its order, so the group must have exactly as many goods as
        // the loop has days, and the first day must start with the first good.
        Assert.Equal(GetGroup(StoreGroupType.DailyReward), goods);

        // The shop stays open over midnight.
        var timer = player.Ask(new PlayerMessage.CheckRewardTimerC2S());
        // The clock still stands at 18:00 of the third day, after its gift was bought, so six
        // hours remain. Once they have passed, the same request must report the update and there
        // must be a new gift.
        Assert.Equal((false, TimeSpan.FromHours(6)), (timer.WasUpdated, timer.TimeUntilUpdate));
        player.Pass(TimeSpan.FromHours(6));
        timer = player.Ask(new PlayerMessage.CheckRewardTimerC2S());
        Assert.Equal((true, true), (timer.WasUpdated, player.Profile.DailyReward.IsAvailable));
    }

    /// <summary>Other players see the badges, and the name in colours.</summary>
    [Theory]
    [InlineData(Vip, BothPasses)]
    [InlineData(BothPasses, Vip)]
    [InlineData(BothPasses, BothPasses)]
    public void PassesGiveBadgesAndAddUp(int first, int second)
    {
        // Enough gold for both purchases of each row, so that the badges depend only on the
        // passes.
        using var player = new LobbyPlayer(Wednesday, static save => save.Profile.Resources[ResourceType.GoldKrobles] = 5000);
        Assert.Equal(UserBadgesFlags.None, player.Profile.Badges!.Flags);
        player.Buy(first);
        player.Buy(second);
        var badges = player.Profile.Badges!;
        // Each row contains two VIP passes, which add up to two months, but the season pass counts
        // once even if it is bought twice in the same season.
        Assert.Equal((UserBadgesFlags.KroblePass | UserBadgesFlags.VipPass, 1, 2), (badges.Flags, badges.KroblePassCount, badges.VipMonthsCount));
        // The second VIP pass starts when the first one ends.
        foreach (var (days, isVip) in new[] { (59, true), (2, false) })
        {
            player.Now += TimeSpan.FromDays(days);
            Assert.Equal((isVip, 2), (player.Profile.Badges!.Flags.HasFlag(UserBadgesFlags.VipPass), player.Profile.Badges.VipMonthsCount));
        }
    }

    /// <summary>Licences that players bought in earlier versions have no modifier.</summary>
    [Fact]
    public void VipPassStartsWhenALicenceWithoutModifierEnds()
    {
        using var player = new LobbyPlayer(Wednesday, static save =>
        {
            save.Profile.Resources[ResourceType.GoldKrobles] = 5000;
            save.Profile.Licences = new() { [LicenceFlags.Vip | LicenceFlags.RoleKroblePass] = Wednesday.AddDays(30) };
        });
        player.Buy(Vip);
        // 30 days of the old licence and 30 of the new one. The latest end of all licences is
        // compared, because the new one may be stored under other flags than the old one.
        Assert.Equal(Wednesday.AddDays(60), player.Profile.Licences.Values.Max());
    }

    [Fact]
    public void TheVipGiftRequiresVip()
    {
        using var player = new LobbyPlayer(Wednesday);
        // The gift is shown to players without VIP as well, but they can't take it. After the
        // licence has been added, the same good is sold once.
        var present = player.Profile.VipDailyReward.GoodId;
        Assert.Contains(present, GetGroup(StoreGroupType.VipDailyReward));
        Assert.Null(player.Buy(present));
        player.Change(static save => save.Profile.Licences.Add(LicenceFlags.Vip, Wednesday.AddDays(30)));
        Assert.NotNull(player.Buy(present));
        Assert.Null(player.Buy(present));
    }

    [Fact]
    public void DailySkinsChangeAndAreForOwnedCharacters()
    {
        using var player = new LobbyPlayer(Wednesday);
        var all = GetGroup(StoreGroupType.Skins);
        var seen = new List<int>();
        for (var day = 0; day < 2; day++)
        {
            player.Now = Wednesday.AddDays(day);
            Assert.Equal(TestContent.Rules.Shop.LooksPerDay, player.Profile.DynamicShop.GoodIds.Count);
            seen.AddRange(player.Profile.DynamicShop.GoodIds);
        }
        // One skin is for the only character, and four are for all, so the second day repeats one.
        Assert.Equal(5, seen.Distinct().Count());
        Assert.Empty(seen.Except(all));
        // Once the player has seen all, the offers start again.
        for (var day = 2; day < 6; day++)
        {
            var yesterday = player.Profile.DynamicShop.GoodIds;
            player.Now = Wednesday.AddDays(day);
            // Compares the offers as a sequence with those of the day before. Individual skins may
            // repeat, as there are only five.
            Assert.NotEqual(yesterday, player.Profile.DynamicShop.GoodIds);
        }

        var friends = BaseDataFacade.Instance.CharacterDefs.Keys;
        player.Change(save =>
        {
            // TryAdd keeps the characters that the player already has. With all characters, the
            // skins of all of them could be offered.
            foreach (var friend in friends)
                save.Profile.Characters.TryAdd(friend, new());
            foreach (var good in all.Except([all[1]]))
            {
                // Owned skins are stored by their entity, so the way leads from the good to its
                // stuff and from there to the entity.
                save.Profile.CustomizationItems[BaseDataFacade.Instance.StuffDefs[BaseDataFacade.Instance.Shop.Goods[good].StuffId].EntityId] =
                    new() { Level = 1 };
            }
        });
        player.Now += TimeSpan.FromDays(1);
        // With one skin left to buy, the shop offers just this one instead of filling the day with
        // owned skins.
        Assert.Equal([all[1]], player.Profile.DynamicShop.GoodIds);
    }

    /// <summary>Follows an offer from its condition until the player buys it.</summary>
    [Fact]
    public void OffersAppearWhenTheirConditionsAreMetAndStayUntilDismissed()
    {
        using var player = new LobbyPlayer(Wednesday, static save => save.Profile.Resources[ResourceType.GoldKrobles] = 1000);
        Assert.Null(SpecialOffers.Find(player.Profile, Jitters));
        Assert.Null(player.Buy(Jitters));
        // The reputation fulfils the condition of the offer. The gold was there from the start, so
        // it can't be the reason why the purchase failed before.
        player.Change(static save => save.Profile.Resources[ResourceType.TotalReputation] = 100);
        player.Now = Wednesday.AddMinutes(5);
        var offer = SpecialOffers.Find(player.Profile, Jitters)!;
        // The time of an offer starts when it appears, here five minutes after Wednesday's start
        // time, and not when the player first qualified.
        Assert.Equal(player.Now.AddDays(3), offer.ExpireTime);

        // Offers can't be exchanged for new ones before they have expired.
        Skip();
        Assert.NotNull(SpecialOffers.Find(player.Profile, Jitters));
        player.Now = offer.ExpireTime.AddHours(1);
        // An expired offer remains until the client skips it. Only then does it disappear and
        // can't be bought any more.
        Assert.NotNull(SpecialOffers.Find(player.Profile, Jitters));
        Skip();
        Assert.Null(SpecialOffers.Find(player.Profile, Jitters));
        Assert.Null(player.Buy(Jitters));
        // The slot keeps the good while it pauses, and its time now tells when the offer may
        // return.
        var pause = player.Profile.SpecialOffer!.Slots!.Single(static slot => slot.GoodId == Jitters).ExpireTime;
        Assert.Equal(player.Now + TestContent.Rules.Shop.OfferPause, pause);

        player.Pass(pause - player.Now);
        // The request comes after the pause, so that the server fills the slot again before the
        // purchase.
        player.Send(new PlayerMessage.GetUpdateSpecialOfferC2S());
        Assert.NotNull(player.Buy(Jitters));
        Assert.Null(player.Buy(Jitters));
        // Far beyond the pause, to show that a bought offer doesn't come back although the
        // reputation still fulfils its condition.
        player.Now = pause.AddDays(9);
        Assert.Null(SpecialOffers.Find(player.Profile, Jitters));

        void Skip() => player.Send(new PlayerMessage.SkipSpecialOfferStateC2S { SpecialOfferIds = [Jitters] });
    }

    [Fact]
    public void TheOfferWithTheHighestPriorityComesFirst()
    {
        using var player = new LobbyPlayer(Wednesday, static save =>
        {
            ExcludeOtherOffers(save);
            save.Profile.Characters[1].Level = 2;
            // The recent upgrade to level 2 fits both the starter pack and the level-up pack. The
            // test expects the starter pack to win.
            save.Past.Upgrades[1] = Wednesday;
        });
        Assert.NotNull(SpecialOffers.Find(player.Profile, StarterPack));
    }

    /// <summary>Players must not pay for a character and only get its cards.</summary>
    [Theory]
    [InlineData(Jitters, JittersAlone)]
    [InlineData(StarterPack, HonkaAlone)]
    public void OffersEndWhenThePlayerHasTheirCharacter(int offer, int alone)
    {
        using var player = new LobbyPlayer(Wednesday, static save =>
        {
            // The save fulfils the conditions of both rows at once, so that one setup serves them.
            // Both offers must be there before the character is bought, or their absence would
            // prove nothing.
            ExcludeOtherOffers(save);
            save.Profile.Resources[ResourceType.GoldKrobles] = 1000;
            save.Profile.Resources[ResourceType.TotalReputation] = 100;
            save.Profile.Characters[1].Level = 2;
            save.Past.Upgrades[1] = Wednesday;
        });
        Assert.NotNull(SpecialOffers.Find(player.Profile, offer));
        Assert.NotNull(player.Buy(alone));
        Assert.Null(player.Buy(offer));
    }

    [Fact]
    public void BoughtOffersDontAppearAgain()
    {
        using var player = new LobbyPlayer(Wednesday, static save =>
        {
            ExcludeOtherOffers(save);
            save.Profile.Resources[ResourceType.GoldKrobles] = 1000;
            // The other offer of this group isn't available to players with this character.
            save.Profile.Characters.Add(5, new());
        });
        Grow();
        Assert.NotNull(player.Buy(LevelUpPack));
        player.Pass(TestContent.Rules.Shop.OfferPause);
        // The upgrade fulfils the condition again after the pause. The offer must stay away just
        // because it has been bought.
        Grow();
        Assert.Null(SpecialOffers.Find(player.Profile, LevelUpPack));

        void Grow()
        {
            // Sets the character back to level 1 with enough cards and krobles, so that each call
            // is the same upgrade.
            player.Change(static save =>
            {
                save.Profile.Resources[ResourceType.Krobles] = 10000;
                (save.Profile.Characters[1].Level, save.Profile.Characters[1].Cards) = (1, 1000);
            });
            player.Ask(new PlayerMessage.UpdateCharacterC2S { CharacterId = 1 });
            player.Now += TimeSpan.FromMinutes(1);
        }
    }

    [Theory]
    [InlineData("lost lost lost lost", 1, true)]
    [InlineData("lost lost lost", 1, false)]
    [InlineData("lost lost lost won lost", 1, false)]
    [InlineData("lost lost lost lost", 12, false)]
    public void AChestIsOfferedAfterFourLossesInARow(string matches, int hoursBetween, bool isOffered)
    {
        // The time also moves after the last match. With one hour between them, the four losses
        // lie 4, 3, 2 and 1 hours back at the check; with twelve hours, the first lies 48 hours
        // back and the chest isn't offered. A win in between starts the count again.
        using var player = new LobbyPlayer(Wednesday);
        foreach (var match in matches.Split(' '))
        {
            player.Change(save => save.Past.AddMatch(match == "won", player.Now, characterId: 1));
            player.Now += TimeSpan.FromHours(hoursBetween);
        }
        Assert.Equal(isOffered, SpecialOffers.Find(player.Profile, ComebackChest) is not null);
        // The losses must have reached the store too, or a restart would forget them.
        Assert.Equal(player.Player.Save.Past.Losses, player.World.Store.Find(player.Player.Id)!.Past.Losses);
    }

    /// <summary>Clients repeat the request while the time has passed, and can't calculate with the largest date.</summary>
    [Fact]
    public void EmptyOfferSlotsHaveATimeForTheNextCheck()
    {
        using var player = new LobbyPlayer(Wednesday);
        // 200 hours are more than eight days, so the slots go through several offers and pauses.
        for (var hour = 0; hour < 200; hour++)
        {
            player.Pass(TimeSpan.FromHours(1));
            player.Send(new PlayerMessage.GetUpdateSpecialOfferC2S());
            // An empty slot must have a time after now, hence the added tick, and at most one day
            // ahead.
            Assert.All(player.Profile.SpecialOffer!.Slots!.Where(static slot => slot.State == SpecialOfferState.PendingOffer), slot =>
                Assert.InRange(slot.ExpireTime, player.Now.AddTicks(1), player.Now.AddDays(1)));
            var profile = player.Profile;
            player.Send(new PlayerMessage.GetUpdateSpecialOfferC2S());
            // Nothing has changed since the first request, so the second must leave the very same
            // profile object in place.
            Assert.Same(profile, player.Profile);
        }
    }

    [Fact]
    public void OffersStartAfterTheLobbyLessons()
    {
        // Players normally start these tests with the lessons skipped. Here there must be no slots
        // until a character has been chosen and the scenario is completed.
        using var player = new LobbyPlayer(Wednesday, static save => save.Profile.IsMetaTutorialSkipped = false);
        Assert.Null(player.Profile.SpecialOffer);
        player.Change(static save =>
            NewPlayers.Choose(save, BaseDataFacade.Instance.CharacterDefs.Values.First(static character => character.Name == "blotta"), Wednesday));
        player.Send(new PlayerMessage.SaveCompletedScenarioC2S { ScenarioId = 4 });
        player.Now += TimeSpan.FromMinutes(1);
        Assert.NotEmpty(player.Profile.SpecialOffer!.Slots!);
    }

    /// <summary>The second good of each row must be rejected. Modified clients may request it, or clients with a wrong clock.</summary>
    [Theory]
    [InlineData("first bigger piggy bank", 61, 62)]
    [InlineData("second bigger piggy bank", 62, 63)]
    [InlineData("first tiers", 75, 76)]
    [InlineData("later tiers", 76, 75)]
    [InlineData("season pass", 703, 71)]
    [InlineData("video", 21, 56)]
    [InlineData("newcomer", 21, 2)]
    [InlineData("party is over", 21, 61)]
    [InlineData("nothing is free but presents", 21, 52)]
    public void GoodsThatAreNotOfferedCannotBeBought(string state, int good, int other)
    {
        // The text of the state isn't just a label: some are compared here to prepare the save, so
        // a renamed row has to be renamed below too. Four days after Wednesday is Sunday evening,
        // when the championship has ended and good 61 is refused.
        using var player = new LobbyPlayer(state == "party is over" ? Wednesday.AddDays(4) : Wednesday, save =>
        {
            save.Profile.Resources[ResourceType.GoldKrobles] = 10_000;
            save.Profile.AvailableFeatures.Add(FeatureCode.Champs);
            save.Profile.Treasury!.BoosterLevel = state == "second bigger piggy bank" ? 1 : 0;
            save.Profile.OnboardBattleCount = state == "newcomer" ? FirstMatches.Create() : null;
        });
        // At nine bought tiers the shop still sells 75, and at ten it sells 76 instead. The two
        // rows check both sides of this border.
        player.Change(save => save.Profile.BpTiersBought = state == "later tiers" ? 10 : state == "first tiers" ? 9 : 0);
        var before = player.Player.Save;
        Assert.Null(player.Buy(other));
        // A refused purchase must not even replace the save with an equal one. The other good is
        // tried first, while the save is untouched; buying the allowed one afterwards shows that
        // this player can buy something in this state.
        Assert.Same(before, player.Player.Save);
        Assert.NotNull(player.Buy(good));
    }

    /// <summary>The shop has been open since last week, without any request for the championship.</summary>
    [Fact]
    public void PurchasesCountForTheCurrentChampionship()
    {
        using var player = new LobbyPlayer(Wednesday, static save => save.Profile.Resources[ResourceType.GoldKrobles] = 200);
        // Gives the player the championship of the first week. The purchase comes a week later
        // without another request in between, so it must start the new one itself.
        player.Ask(new PlayerMessage.GetChampInfoC2S());
        player.Pass(TimeSpan.FromDays(7));
        Assert.NotNull(player.Buy(61));
        player.Ask(new PlayerMessage.GetChampInfoC2S());
        // Exactly the points of this one good, so nothing was added to an older score.
        Assert.Equal(BaseDataFacade.Instance.Shop.GetGoodById(61).ChampScore, player.Player.Save.Championship!.Score);
    }

    /// <summary>Excludes the offers that designers add now and then, because they could come first.</summary>
    private static void ExcludeOtherOffers(PlayerSave save) =>
        save.Profile.BoughtGoods.UnionWith(BaseDataFacade.Instance.Shop.SpecialOffers.Keys.Except([StarterPack, LevelUpPack, Jitters, ComebackChest]));

    /// <summary>
    /// Keeps the order of the definitions, on which the tests of the daily gift and of the skins
    /// rely. First fails if the content has no such group.
    /// </summary>
    private static int[] GetGroup(StoreGroupType type) => BaseDataFacade.Instance.Shop.StoreGroupDefs.First(group => group.GroupType == type).GoodIds;
}
