/*
 * Plays through the shop of the lobby in a host without a window: scrolling to tabs and cards, the
 * goods offered for a given profile, presents, offers, prices and the page of the VIP pass. Open
 * shows the shop at a tab, and the tests compare its model with the elements on the canvas and
 * with the requests in the fake server. The nested Customer keeps each profile change and replays
 * them on a newly made profile, so changes add up within a test. Answers of the server wait for a
 * call to Reply.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Autofac;
using Client.Events.Analytics;
using Client.Features;
using Client.Platform;
using Client.Profile;
using Client.Rewards;
using Client.Server;
using Client.Widgets.Paths;
using Core.Client.UI;
using Core.Coroutines;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Entities.SpecialOffer;
using Game.Common.Protocol;
using Lobby.Championships;
using Lobby.GameModes;
using Lobby.Shop;
using Lobby.TitleScreen;
using Lobby.TopControls;
using Lobby.Treasury;
using Screens.Events;
using Visual.Lobby;
using static Game.Common.Protocol.PlayerMessage;
using Block = Client.Features.ClientStoreGroupType;

namespace Lobby.Tests;

/// <summary>The player has 1240 krobles and 180 diamonds.</summary>
public sealed class ShopTests : IDisposable
{
    /// <summary>
    /// Ids of goods, as sent in purchase requests and listed by Describe. PartyCostume is not a
    /// good but a key of the customization items in the profile.
    /// </summary>
    private const int GiftOfKrobles = 51;
    private const int VipGiftChest = 55;
    private const int BiggerTreasury = 61;
    private const int HugeTreasury = 62;
    private const int PartyCostume = 6201;

    private const string NotNow = "Not now. The card says why.";

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Customer _lobby = new();
    private readonly VisualStage _stage;

    public ShopTests() => _stage = new VisualStage(_lobby.Register, texts: new WrittenTexts());

    /// <summary>
    /// Each row opens the shop at one width and changes it while the shop is open, to a wider or a
    /// narrower one, so a layout kept from the first width would fail the second round.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 2560)]
    [InlineData(2560, 720, 1280)]
    [InlineData(1024, 768, 1920)]
    public void TabsScrollToTheirBlocks(int width, int height, int laterWidth)
    {
        GameWindow.Change(width, height);
        var shop = Open();
        Visit();
        GameWindow.Change(laterWidth, height);
        ScreenInput.Run(_host, 0.2f);
        Visit();
        // In an A/B test, diamonds are at another position.
        _lobby.Change(static profile => profile.TestGroup = "hard_currency_location:b");
        ScreenInput.Run(_host, 0.2f);
        Visit();

        void Visit()
        {
            foreach (var tab in new[] { Block.SoftCurrency, Block.Offers, Block.Skins, Block.Bonuses, Block.DailyReward, Block.HardCurrency, Block.Chests })
            {
                // The tab buttons are in the order of Categories, so the index is looked up for
                // each click. It changes when the test group moves the diamonds.
                ScreenInput.Click(_host, Find("Tabs").Transform.Children[shop.Categories.ToList().FindIndex(category => category.CategoryType == tab)].Rect!);
                ScreenInput.Run(_host, 2.5f);
                Assert.Equal(tab, shop.Categories.Single(static category => category.IsActive).CategoryType);
                var strip = Find("Strip");
                var scroll = strip.SceneObject.GetComponent<ScrollView>()!;
                var block = Find($"Goods{(tab == Block.Bonuses ? Block.KrobleMultipliers : tab)}-Collection");
                // World units per unit of the strip, so that start doesn't depend on the size of
                // the window. If the strip is 1280 wide in its own units and 640 in the world,
                // unit is 0.5, and a block 200 to the right of the strip's edge starts at 400.
                var unit = strip.WorldArea.Width / strip.Size.X;
                // The block has to begin within 6 units of 400. At either end of the strip the
                // scroll view can't move further, so another position is accepted there, as long
                // as the first card is in view.
                var start = (block.WorldArea.X - strip.WorldArea.X) / unit;
                // In the middle of the strip, a part of the previous block is visible.
                Assert.True(
                    Math.Abs(start - 400f) < 6f || scroll.NormalizedPosition.X is < 0.001f or > 0.999f,
                    $"{tab} begins at {start} in a window of {GameWindow.Width}");
                var card = block.Transform.Children[0].Rect!.WorldArea;
                Assert.InRange(card.X, strip.WorldArea.X, strip.WorldArea.XMax - card.Width);
            }
        }
    }

    /// <summary>The shop has cards of many characters, so the right ones may be out of view.</summary>
    [Fact]
    public void ShopScrollsToTheCardsOfACharacter()
    {
        GameWindow.Change(1280, 720);
        var shop = Open();
        // Takes the last card of this type, which is far enough along the strip to be out of view
        // at first. Its index is also that of its element in the collection.
        var (cardIndex, wanted) = shop.ChestsCollection.Index().Last(static card => card.Item.CurrentStuff!.Type == ClientStuffType.CharactersCard);
        Assert.False(IsSeen());
        shop.SetCards((int)wanted.CurrentStuff!.Data["Id"]!);
        ScreenInput.Run(_host, 3f);
        Assert.True(IsSeen());

        // A card counts as seen when it is in the strip from edge to edge. The elements are found
        // anew on each call, so the positions are those after the scrolling.
        bool IsSeen()
        {
            var (strip, card) = (Find("Strip").WorldArea, Find($"Goods{Block.Chests}-Collection").Transform.Children[cardIndex].Rect!.WorldArea);
            return card.X >= strip.X && card.XMax <= strip.XMax;
        }
    }

    [Fact]
    public void WindowCanBeResizedWhileTheShopCloses()
    {
        GameWindow.Change(1280, 720);
        Open();
        TestLog.Shared.Take();
        _stage.Manager.CloseLastView();
        GameWindow.Change(1920, 720);
        ScreenInput.Run(_host, 0.2f);
        Assert.Empty(TestLog.Shared.Take());
    }

    [Fact]
    public void ShopOpensAtTheTabOfTheClickedButton()
    {
        // An offer that opens by itself would cover the buttons.
        _lobby.Change(static profile => profile.SpecialOffer!.Slots = []);
        Check<TitleScreenViewModel>("Shop", Block.Offers);
        Check<TitleScreenViewModel>("SoftCurrencyPanel", Block.SoftCurrency);
        Check<TitleScreenViewModel>("HardCurrencyPanel", Block.HardCurrency);
        Check<ZoviModeSelectViewModel>("Shop", Block.Bonuses);
        Check<ChampionshipViewModel>("Shop", Block.Bonuses);
        Check<ShopViewModel>("Krobles", Block.SoftCurrency);
        Check<ShopViewModel>("Diamonds", Block.HardCurrency);

        void Check<TViewModel>(string buttonName, Block expected)
            where TViewModel : class, IViewModel
        {
            _stage.Manager.ResetLayers();
            _stage.Manager.ShowView<TViewModel>();
            ScreenInput.Run(_host, 0.5f);
            // A button matches by its own name or, if it is called Open, by a label inside it.
            // Single makes the test fail when the name fits no button or several.
            ScreenInput.Click(_host, _stage.Canvas.SceneObject.GetComponentsInChildren<Button>()
                .Single(button => button.SceneObject.Name == buttonName
                    || (button.SceneObject.Name == "Open"
                        && button.SceneObject.GetComponentsInChildren<Label>().Exists(label => label.Text == buttonName)))
                .RectTransform);
            ScreenInput.Run(_host, 2f);
            Assert.Equal(
                expected,
                _stage.Canvas.SceneObject.GetComponentInChildren<ShopView>()!.ViewModel!.Model.Categories.Single(static tab => tab.IsActive).CategoryType);
        }
    }

    [Fact]
    public void ShopOnlySellsWhatThePlayerCanUse()
    {
        // The shop stays open for the whole test, and its collections must follow each profile
        // change without a run of the host in between.
        var shop = Open();
        Assert.Equal("401 402 403", Describe(shop.SkinsCollection));
        // A costume isn't owned just because of its cards.
        _lobby.Change(static profile => profile.CustomizationItems[PartyCostume] = new() { Cards = 5 });
        Assert.Equal("401 402 403", Describe(shop.SkinsCollection));
        // Sets the level on the item that the change above has added, which works because earlier
        // changes are replayed first. Level 1 makes the costume owned, and good 401 leaves the
        // list.
        _lobby.Change(static profile => profile.CustomizationItems[PartyCostume].Level = 1);
        Assert.Equal("402 403", Describe(shop.SkinsCollection));

        Assert.Equal("11 12 2 4 6 8", Describe(shop.KrobleMultipliersCollection));
        _lobby.Change(static profile => profile.OnboardBattleCount = new() { [GameModeCode.BattleForKrobles] = 1 });
        Assert.Equal("11 12", Describe(shop.KrobleMultipliersCollection));

        Assert.Equal($"{BiggerTreasury}", Describe(shop.ChampionshipsCollection));
        // The treasury is listed before it can be bought: it becomes available once the server
        // reports a running championship.
        Assert.False(shop.ChampionshipsCollection[0].IsAvailable);
        _lobby.Server.Answer = static request => request is GetChampInfoC2S
            ? new GetChampInfoS2C { ChampUid = 1, IsRunning = true, TimeLeft = TimeSpan.FromHours(1) }
            : null;
        _lobby.Room!.RequestContext<IChampionshipsContext>()!.GetChampionshipInfo(false, false);
        _lobby.Server.Reply();
        Assert.True(shop.ChampionshipsCollection[0].IsAvailable);
        // The level of the booster selects the good: level 1 replaces 61 with 62, and level 3
        // leaves nothing to sell. The last step sets level 0 but also removes the features, and
        // the list must be empty again.
        _lobby.Change(static profile => profile.Treasury!.BoosterLevel = 1);
        Assert.Equal($"{HugeTreasury}", Describe(shop.ChampionshipsCollection));
        _lobby.Change(static profile => profile.Treasury!.BoosterLevel = 3);
        Assert.Equal("", Describe(shop.ChampionshipsCollection));
        _lobby.Change(static profile => (profile.Treasury!.BoosterLevel, profile.AvailableFeatures) = (0, []));
        Assert.Equal("", Describe(shop.ChampionshipsCollection));

        // These tabs keep their order in each case; the test group only moves HardCurrency from
        // the end to the place after Offers. Offers stays first even when no slot is left.
        const string Rest = "Chests Skins Bonuses SoftCurrency";
        Assert.Equal($"Offers DailyReward {Rest} HardCurrency", DescribeTabs());
        _lobby.Change(static profile => profile.TestGroup = "hard_currency_location:b");
        Assert.Equal($"Offers HardCurrency DailyReward {Rest}", DescribeTabs());
        _lobby.Change(static profile => (profile.TestGroup, profile.SpecialOffer!.Slots) = ("", []));
        Assert.Equal($"Offers DailyReward {Rest} HardCurrency", DescribeTabs());

        string DescribeTabs() => string.Join(' ', shop.Categories.Select(static tab => tab.CategoryType));
    }

    /// <summary>The player would only get a few krobles for them.</summary>
    [Fact]
    public void CardsOfCharactersAtMaxLevelAreNotSold()
    {
        var before = Describe(Open().ChestsCollection).Split(' ');
        _stage.Manager.CloseLastView();
        // The top level is taken from the last index of the upgrade list: 12 entries would give
        // level 11.
        _lobby.Change(static profile => profile.Characters[1].Level = (byte)(BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs.Count - 1));
        // Except leaves the goods that have disappeared, and Single demands exactly one. Its stuff
        // must belong to entity 1, the character raised above.
        var good = int.Parse(Assert.Single(before.Except(Describe(Open().ChestsCollection).Split(' '))), CultureInfo.InvariantCulture);
        Assert.Equal(1, BaseDataFacade.Instance.StuffDefs[BaseDataFacade.Instance.Shop.Goods[good].StuffId].EntityId);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(0, false)]
    public void CardsShowTheSavedAmountUntilItIsEnough(int missing, bool isSeen)
    {
        var good = Open(Block.Chests).ChestsCollection[0].CurrentGood!;
        var saved = good.CurrencyAmount - missing;
        // Moves the balance to just the wanted amount. With 180 diamonds, a price of 100 and one
        // missing, saved is 99 and change is -81. The profile itself is left alone, so the
        // difference in the message has to do the work.
        var change = saved - _lobby.Get<IUserProfileController>().Resources.GetValueOrDefault(good.Currency);
        _lobby.Change(static _ => { }, good.Currency == ResourceType.GoldKrobles ? change : 0, good.Currency == ResourceType.Krobles ? change : 0);
        ScreenInput.Run(_host, 0.1f);
        Assert.Equal(isSeen, Find($"Goods{Block.Chests}-Collection").Transform.Children[0].SceneObject.GetComponentsInChildren<Label>()
            .Exists(label => label.Text.EndsWith($">{saved}/{good.CurrencyAmount}", StringComparison.Ordinal)));
    }

    /// <summary>The player may be clicking a card when krobles arrive.</summary>
    [Fact]
    public void UnchangedCardsAreKept()
    {
        var shop = Open();
        // Remembers the scene objects of the cards. The comparisons below fail if a card was built
        // again, even if it looks the same.
        var (offers, others) = (FindCards("AllOffers"), FindCards("GoodsChests-Collection", "GoodsSkins-Collection", "Presents"));
        _lobby.Change(static profile => profile.Resources[ResourceType.GoldKrobles] = 1180, diamonds: 1000);
        ScreenInput.Run(_host, 0.1f);
        Assert.Equal(1180, shop.HardCurrency);
        Assert.Equal(offers, FindCards("AllOffers"));

        var offer = shop.OffersCollection[^1].CurrentGood!.Id;
        _lobby.Change(profile => profile.SpecialOffer!.Slots!.RemoveAll(slot => slot!.GoodId == offer));
        ScreenInput.Run(_host, 0.1f);
        Assert.Equal(offers.Count - 1, FindCards("AllOffers").Count);
        Assert.Equal(others, FindCards("GoodsChests-Collection", "GoodsSkins-Collection", "Presents"));

        static List<SceneObject> FindCards(params string[] blocks) => [.. blocks.SelectMany(static block => Find(block).SceneObject
            .GetComponentsInChildren<RectTransform>().Select(static rect => rect.SceneObject).Where(static element => element.Name == "Card"))];
    }

    /// <summary>
    /// The last value is the good that has to be requested. 0 means that no request is sent and the
    /// card gives the reason, as for a VIP present without the pass.
    /// </summary>
    [Theory]
    [InlineData(Block.DailyReward, false, GiftOfKrobles)]
    [InlineData(Block.VipPassReward, true, VipGiftChest)]
    [InlineData(Block.VipPassReward, false, 0)]
    public void DailyPresentsAreTakenOnce(Block block, bool isVip, int expected)
    {
        if (isVip)
            _lobby.Change(static profile => profile.Licences[LicenceFlags.RoleVipPass] = DateTime.UtcNow.AddDays(3));
        _lobby.Change(static profile => profile.IsMetaTutorialSkipped = false);
        var shop = Open(block);
        // Lessons point at the present that all players get.
        Assert.True(_lobby.Get<IUIPathNodeSystem>().GetPath(UIPathNodeId.ShopScreen_FreeRewardButton, 0, out var path));
        Assert.EndsWith("GoodsDailyReward-Collection/PresentCard[0]/GoodCard/Card", path);
        Press();
        // This query runs when it is compared, so it must be read before Sent is cleared below.
        var taken = _lobby.Server.Sent.OfType<InAppPurchaseInternalC2S>().Select(static request => request.GoodId);
        Assert.Equal(expected == 0 ? [] : [expected], taken);
        Assert.Equal(expected == 0, ScreenInput.IsShown(NotNow));

        // The answer to the request above can still be set here, as it isn't asked for before
        // Reply. The profile change then makes both presents unavailable, and the second press
        // must give the reason and send nothing.
        _lobby.Server.Answer = static _ => new InAppPurchaseInternalS2C { Status = StatusCode.Ok };
        _lobby.Server.Reply();
        _lobby.Change(static profile => profile.DailyReward.IsAvailable = profile.VipDailyReward.IsAvailable = false);
        ScreenInput.Run(_host, 3f);
        _lobby.Server.Sent.Clear();
        Press();
        Assert.True(ScreenInput.IsShown(NotNow));
        Assert.Empty(_lobby.Server.Sent);
        Assert.True(shop.IsInitialized);

        void Press()
        {
            ScreenInput.Click(_host, Find($"Goods{block}-Collection").Transform.Children[0].Rect!);
            ScreenInput.Run(_host, 0.1f);
        }
    }

    [Fact]
    public void LobbyMarksTheShopWhileItHasFreeGoods()
    {
        var lobby = _lobby.Get<TitleScreenShopSubModel>();
        lobby.Initialize();
        Assert.True(lobby.IsFreeMarkerAvailable);
        // The marker goes out when nothing free is left. The videos still count after the daily
        // present is taken, until 3 are used; then a VIP licence brings the VIP present into play.
        _lobby.Change(static profile => profile.DailyReward.IsAvailable = false);
        Assert.True(lobby.IsFreeMarkerAvailable);
        _lobby.Change(static profile => profile.AdRewards.Points[AdRewardPointCode.StoreGifts] = new() { UsedCount = 3 });
        // The present that is left is only for VIPs.
        Assert.False(lobby.IsFreeMarkerAvailable);
        _lobby.Change(static profile => profile.Licences[LicenceFlags.Vip] = DateTime.UtcNow.AddDays(3));
        Assert.True(lobby.IsFreeMarkerAvailable);
        lobby.Dispose();
    }

    [Fact]
    public void DuePresentsAreRequested()
    {
        // The two timers get different answers: the regular one has five minutes left, the other
        // has been updated. The regular card must then show close to 300 seconds, with 10 allowed
        // for the time that passes in between.
        _lobby.Server.Answer = static request => request is CheckRewardTimerC2S { RewardTimerType: RewardTimerType.DailyRewardRegular }
            ? new CheckRewardTimerS2C { TimeUntilUpdate = TimeSpan.FromMinutes(5) }
            : new CheckRewardTimerS2C { WasUpdated = true };
        _lobby.Change(static profile => profile.DailyReward.ExpireTime = profile.VipDailyReward.ExpireTime = DateTime.UtcNow.AddSeconds(-5));
        var shop = Open(Block.DailyReward);
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 2f);
        _lobby.Server.Reply();
        Assert.Equal(
            [RewardTimerType.DailyRewardRegular, RewardTimerType.DailyRewardVip],
            _lobby.Server.Sent.OfType<CheckRewardTimerC2S>().Select(static request => request.RewardTimerType).Order());
        // The time that the server has reported.
        Assert.InRange(shop.DailyRewardsCollection[0].SecondsToRefresh, 290, 300);
    }

    [Fact]
    public void OtherVideosDoNotClaimTheShopPresent()
    {
        // Players with the VIP pass don't have to watch the videos.
        _lobby.Change(static profile => profile.Licences[LicenceFlags.Vip] = DateTime.UtcNow.AddDays(3));
        _lobby.Get<IVipPassInfo>().Initialize(_lobby.Get<IUserProfileController>());
        _lobby.Get<IAdvertisingManager>().Initialize(1, 1);
        var shop = Open(Block.DailyReward);
        var card = shop.AdvertisingRewardsCollection[0];
        Assert.Equal((0, 3, true), (card.WatchedCount, card.TotalCount, card.IsAvailable));
        Assert.Contains(Find("Videos").SceneObject.GetComponentsInChildren<Image>(), static image => image.SceneObject.Name == "Badge");
        _lobby.Get<IAdvertisingManager>().ShowRewardedVideo("Treasury");
        ScreenInput.Run(_host, 0.5f);
        Assert.Empty(_lobby.Server.Sent);

        ScreenInput.Click(_host, Find("Videos"));
        ScreenInput.Run(_host, 0.5f);
        Assert.Single(_lobby.Server.Sent.OfType<ClaimStoreGiftC2S>());

        _lobby.Change(static profile => profile.AdRewards.Points[AdRewardPointCode.StoreGifts] = new() { UsedCount = 3 });
        // The card is the same object as before and follows the profile: with 3 of 3 videos used
        // it is no longer available, and the click below sends no request.
        Assert.Equal((3, false), (card.WatchedCount, card.IsAvailable));
        _lobby.Server.Sent.Clear();
        ScreenInput.Click(_host, Find("Videos"));
        Assert.Empty(_lobby.Server.Sent);
    }

    [Fact]
    public void ClosingTheShopDismissesExpiredOffers()
    {
        Open();
        ScreenInput.Press(_host, Key.Escape);
        Assert.Empty(_lobby.Server.Sent);

        var offer = 0;
        // Slot 1 has expired, and slot 2 is pending and 15 seconds overdue, which isn't enough for
        // a request yet. The times are computed on each replay, so slot 1 is again one second
        // overdue after the later change.
        _lobby.Change(profile =>
        {
            var slots = profile.SpecialOffer!.Slots!;
            offer = slots[1]!.GoodId;
            slots[1]!.ExpireTime = DateTime.UtcNow.AddSeconds(-1);
            slots[2]!.State = SpecialOfferState.PendingOffer;
            slots[2]!.ExpireTime = DateTime.UtcNow.AddSeconds(-15);
        });
        var shop = Open();
        Assert.Empty(_lobby.Server.Sent);
        // Runs after the change above in the replay and so overrides its time for slot 2. At 25
        // seconds the shop requests an update, at 15 it didn't.
        _lobby.Change(static profile => profile.SpecialOffer!.Slots![2]!.ExpireTime = DateTime.UtcNow.AddSeconds(-25));
        ScreenInput.Run(_host, 0.5f);
        // Overdue offers are requested.
        Assert.IsType<GetUpdateSpecialOfferC2S>(Assert.Single(_lobby.Server.Sent));
        ScreenInput.Press(_host, Key.Escape);
        Assert.False(shop.IsInitialized);
        Assert.Equal([offer], Assert.Single(_lobby.Server.Sent.OfType<SkipSpecialOfferStateC2S>()).SpecialOfferIds!);
    }

    /// <summary>Each card shows the amount and the price of the good, and the contents of a chest.</summary>
    [Fact]
    public void CardsShowAmountAndPrice()
    {
        // Gives the player plenty of both currencies, so the cards are read without the saved
        // amounts that they show while money is short.
        _lobby.Change(
            static profile => (profile.Resources[ResourceType.Krobles], profile.Resources[ResourceType.GoldKrobles]) = (99_999, 99_999),
            99_999, 99_999);
        var shop = Open();
        Check(Block.Offers, shop.OffersCollection);
        Check(Block.OffersMedium, shop.OffersMediumCollection);
        Check(Block.Chests, shop.ChestsCollection);
        Check(Block.KrobleMultipliers, shop.KrobleMultipliersCollection);
        Check(Block.BpMultipliers, shop.BpMultipliersCollection);
        Check(Block.SoftCurrency, shop.SoftCurrencyCollection);
        Check(Block.HardCurrency, shop.HardCurrencyCollection);
        Check(Block.Skins, shop.SkinsCollection);
        Assert.Contains("60-100 krobles 2-4 cards", Read(Block.Chests, 0), StringComparison.Ordinal);

        // The price has to be among the numbers on the card, and the amount too unless it is 1,
        // which a card may leave out.
        void Check<T>(Block block, IEnumerable<GoodModel<T>> cards)
            where T : GoodModel<T>
        {
            foreach (var (cardIndex, card) in cards.Index())
            {
                var (good, text) = (card.CurrentGood!, Read(block, cardIndex));
                var numbers = Regex.Matches(text, @"\d+").Select(static number => int.Parse(number.Value, CultureInfo.InvariantCulture)).ToArray();
                Assert.True(numbers.Contains(good.CurrencyAmount) && (good.Amount == 1 || numbers.Contains(good.Amount)), $"{good.Id}: {text}");
            }
        }

        // Joins the labels of a card and removes the markup, since digits inside a tag, such as a
        // size, would otherwise count as numbers of the card.
        static string Read(Block block, int cardIndex) => Regex.Replace(
            string.Join(
                ' ',
                Find($"Goods{block}-Collection").Transform.Children[cardIndex].SceneObject.GetComponentsInChildren<Label>()
                    .Select(static label => ScreenInput.Read(label.Text))),
            "<[^>]*>",
            "");
    }

    /// <summary>The page opens in front of the shop, where other offers may come before the VIP pass.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void InterestedPlayersSeeThePageOfTheVipPass(bool isWish)
    {
        if (isWish)
        {
            // The trigger is ready between the wish and the showing of the page. Showing it uses
            // up the readiness, so the page doesn't come again.
            var trigger = _lobby.Get<VipPassShopViewTrigger>();
            trigger.Initialize();
            Assert.False(trigger.IsReadyToShow);
            _lobby.Get<IVipPassInfo>().IsUserWantVipPass = true;
            Assert.True(trigger.IsReadyToShow);
            _lobby.Get<ICoroutineManager>().RunCoroutine(trigger.ShowViewAsync());
            ScreenInput.Run(_host, 0.5f);
            Assert.False(trigger.IsReadyToShow);
        }
        else
        {
            _stage.Manager.OfferVipPass();
            ScreenInput.Run(_host, 0.5f);
            ScreenInput.Click(_host, "Have a look");
            ScreenInput.Run(_host, 0.5f);
        }
        Assert.True(ScreenInput.IsShown("A VIP gift every day"));
    }

    [Fact]
    public void CurrencyAndTreasuryButtonsScrollToTheirBlocks()
    {
        _stage.Manager.ShowTreasury();
        ScreenInput.Run(_host, 0.5f);
        ScreenInput.Click(_host, Find("Shop"));
        AssertSeen(Block.KrobleMultipliers);
        var counters = _lobby.Get<TopControlsContainerViewModel>();
        counters.CurrencyShopSoftCurrencyClickHandler();
        AssertSeen(Block.SoftCurrency);
        counters.CurrencyShopHardCurrencyClickHandler();
        AssertSeen(Block.HardCurrency);

        void AssertSeen(Block block)
        {
            ScreenInput.Run(_host, 2.5f);
            var (strip, card) = (Find("Strip").WorldArea, Find($"Goods{block}-Collection").Transform.Children[0].Rect!.WorldArea);
            Assert.InRange(card.X, strip.X, strip.XMax - card.Width);
        }
    }

    [Fact]
    public void VipPassPageShowsBenefitsAndSellsThePass()
    {
        _lobby.Change(static profile => profile.Resources[ResourceType.GoldKrobles] = 10_000, diamonds: 10_000);
        var page = _stage.Manager.ShowView<VipPassViewModel, VipPassModel>()!;
        ScreenInput.Run(_host, 0.5f);
        // The page has two plans, the pass alone as 81 and both passes as 82. Space buys the
        // second one further down.
        Assert.Equal((81, 82), (page.PassPlan!.GoodId, page.BothPassesPlan!.GoodId));
        foreach (var text in new[] { "+600", "+100", "5 diamonds", "VIP for 30 days" })
            Assert.True(ScreenInput.IsShown(text), text);
        var boughtIds = new List<int>();
        // The purchase event is expected as soon as the request is sent, as this test never calls
        // Reply. The subscription ends with the method.
        using var listening = GameEventSystemExtensions.EventBus
            .Subscribe<GameEventShopItemBuy>(good => boughtIds.Add(good.ItemId), GameEventQueue.Immediately);
        ScreenInput.Press(_host, Key.Space);
        Assert.Equal(82, _lobby.Server.Sent.OfType<InAppPurchaseInternalC2S>().Single().GoodId);
        Assert.Equal([82], boughtIds);
        // One more pass raises the level of the badge.
        _lobby.Change(profile => profile.Badges = new() { VipMonthsCount = page.BadgeSteps[1] - 1 });
        // The profile is one month short of the second step, so a purchase would reach level 2.
        // With a step of 3 months, the player has 2 and the purchase makes it 3.
        Assert.Equal(2, page.BadgeLevel);

        // 29 days and 5 hours are shown as 30, so a started day counts in full. The pass is now
        // owned, so the badge shows the level reached, 1, and not the one after a purchase.
        _lobby.Change(static profile => profile.Licences[LicenceFlags.Vip] = DateTime.UtcNow.AddDays(29).AddHours(5));
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("Yours for 30 more days"));
        Assert.Equal(1, page.BadgeLevel);
        Assert.False(ScreenInput.IsShown("Buy"));

        _lobby.Change(static profile => profile.Licences.Clear());
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("Buy"));

        // Players with the battle pass are only offered another one when the next season is near.
        var seasons = BaseDataFacade.Instance.BattlePassModel.Seasons;
        // Each round replaces the season of the one before. Owning the battle pass of the first
        // season leaves both passes on offer, owning that of the last season doesn't.
        foreach (var (season, isOffered) in new[] { (seasons[0].Id, true), (seasons[^1].Id, false) })
        {
            _lobby.Change(profile => (profile.LastBpSeasonId, profile.BpPremiums) = (season, [season]));
            Assert.Equal(isOffered, page.AreBothPassesOffered);
        }
        ScreenInput.Press(_host, Key.Space);
        Assert.Single(_lobby.Server.Sent.OfType<InAppPurchaseInternalC2S>());
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
        TestLog.Shared.Take();
    }

    /// <summary>
    /// Takes the first component with this name, so for a name used more than once the order of the
    /// search decides. It throws if there is none.
    /// </summary>
    private static RectTransform Find(string name) => SceneManager.FindComponents<RectTransform>().First(rect => rect.SceneObject.Name == name);

    private static string Describe<T>(IEnumerable<GoodModel<T>> cards)
        where T : GoodModel<T> => string.Join(' ', cards.Select(static card => card.CurrentGood!.Id));

    private ShopModel Open(Block block = Block.Offers)
    {
        var shop = _stage.Manager.ShowView<ShopViewModel, ShopModel>()!;
        shop.SetCategory(block);
        ScreenInput.Run(_host, 2f);
        return shop;
    }

    /// <summary>A lobby in which the tests open the shop and change the profile.</summary>
    private sealed class Customer : ShopScene
    {
        /// <summary>
        /// The changes in the order they were made. They add up during a test, and an earlier one
        /// can be undone only by adding a later one.
        /// </summary>
        private readonly List<Action<UserProfileEntry>> _changes = [];
        private ILifetimeScope _container = null!;

        public FakeServer Server { get; } = new() { Waiting = [] };

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        /// <summary>Changes the profile as the server does.</summary>
        public void Change(Action<UserProfileEntry> change, int diamonds = 0, int krobles = 0)
        {
            // The change is stored first, so that CreateProfile already applies it to the profile
            // in this message. The resource differences are sent beside the profile and aren't
            // stored, so they go out once.
            _changes.Add(change);
            Push(new ChangeProfileS2C
            {
                Profile = CreateProfile(),
                Diff = new() { ResourcesDiff = new() { [ResourceType.GoldKrobles] = diamonds, [ResourceType.Krobles] = krobles } },
            });
        }

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            builder.RegisterInstance<IGameServerApi>(Server);
            builder.RegisterBuildCallback(container => _container = container);
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            // A change runs again for each new profile, so it has to work when repeated on a fresh
            // one and can rely on the changes added before it.
            foreach (var change in _changes)
                change(profile);
            return profile;
        }
    }
}
