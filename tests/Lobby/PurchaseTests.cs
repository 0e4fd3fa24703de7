/*
 * Tests buying in the lobby by pressing keys and clicking on its screens in a host without a
 * window, while a fake server holds each reply until the test releases it. The constructor builds
 * a VisualStage from Shopper.Register, which also hands the container back to Shopper, so Get
 * works only after that. A typical test calls Open to show a good, sends input, lets the host run
 * for a given time, releases the reply and compares Bought or the texts on the screen. Shopper
 * also supplies the profile, and Pay pushes a new one to the client.
 */
using Autofac;
using Client.Features;
using Client.Profile;
using Client.Rewards;
using Client.Server;
using Core.Client.UI;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Entities.SpecialOffer;
using Game.Common.Protocol;
using Lobby.BattlePass;
using Lobby.Championships;
using Lobby.DailyReward;
using Lobby.Purchases;
using Lobby.TrophyRoad;
using Visual.Lobby;
using static Game.Common.Protocol.PlayerMessage;

namespace Lobby.Tests;

/// <summary>The player has 100 diamonds and 1240 krobles.</summary>
public sealed class PurchaseTests : IDisposable
{
    /// <summary>
    /// Ids of goods, as GetGoodById takes them and as the purchase requests contain them.
    /// </summary>
    private const int BigChest = 22;
    private const int SmallChest = 21;
    /// <summary>
    /// This gift and the next one are requested as soon as their window opens, without a key press.
    /// </summary>
    private const int GiftOfKrobles = 51;
    private const int VipGift = 54;
    /// <summary>
    /// Costs exactly the 100 diamonds that the player has.
    /// </summary>
    private const int KroblesForAllDiamonds = 32;
    /// <summary>
    /// Costs 200 diamonds, so an attempt to buy it leads to the window for missing currency.
    /// </summary>
    private const int BiggerPiggyBank = 61;
    private const int StarterPack = 91;
    /// <summary>
    /// Costs 350 diamonds, 250 more than the player has.
    /// </summary>
    private const int Jitters = 312;

    /// <summary>
    /// Shown if a reply comes but its Status isn't Ok.
    /// </summary>
    private const string Refused = "That did not work. Nothing was paid.";
    /// <summary>
    /// Shown if the server's answer is null.
    /// </summary>
    private const string Unanswered = "The shop doesn't answer. Let's wait and see.";

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Shopper _lobby = new();
    private readonly VisualStage _stage;

    public PurchaseTests()
    {
        // Builds the container, and its build callback sets the one that Get resolves from. The
        // calls of Get below would fail if they came first.
        _stage = new VisualStage(_lobby.Register);
        _lobby.Get<PurchaseFailureNotifier>().Initialize(_lobby.Get<IUserProfileController>());
        // Requests get 160 krobles unless a test sets another Answer, so the text 160 on the
        // screen means that the rewards are shown.
        _lobby.Server.Answer = _ => new InAppPurchaseInternalS2C { Status = StatusCode.Ok, Rewards = [new() { StuffId = _lobby.Krobles, Amount = 160 }] };
    }

    /// <summary>
    /// Evaluated anew at each use, so it includes the requests sent since the last look, in the
    /// order of sending.
    /// </summary>
    private IEnumerable<int> Bought => _lobby.Server.Sent.OfType<InAppPurchaseInternalC2S>().Select(static request => request.GoodId);

    /// <summary>
    /// Three presses of Space send one request because the first is still unanswered. A press after
    /// the reply must not send a second one while the price is being paid.
    /// </summary>
    [Fact]
    public void OnlySpaceBuysAndOnlyOnce()
    {
        var window = Open(BigChest);
        ScreenInput.Press(_host, Key.Enter);
        // Enter doesn't buy anything, even if the button has the keyboard focus.
        ScreenInput.Press(_host, Key.Tab);
        ScreenInput.Press(_host, Key.Enter);
        Assert.Empty(Bought);
        for (var i = 0; i < 3; i++)
            ScreenInput.Press(_host, Key.Space);
        Assert.Equal([BigChest], Bought);

        // The price is taken by a message of its own, which arrives before the reply to the
        // purchase.
        _lobby.Pay(80);
        _lobby.Server.Reply();
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Run(_host, 0.4f);
        // The price is paid visibly before the rewards appear.
        Assert.True(window.IsInitialized);
        // The window is still open 0.4 seconds after the reply, and after 1.4 seconds it has given
        // way to the rewards.
        ScreenInput.Run(_host, 1f);
        Assert.False(window.IsInitialized);
        Assert.True(ScreenInput.IsShown("160"));
        Assert.Equal([BigChest], Bought);
    }

    /// <summary>
    /// The refused reply contains a reward but leaves Status unset, so success has to be judged by
    /// the status and not by the rewards.
    /// </summary>
    [Theory]
    [InlineData(true, Refused)]
    [InlineData(false, Unanswered)]
    public void FailedPurchasesAreReportedAndCanBeRepeated(bool isAnswered, string text)
    {
        _lobby.Server.Answer = _ => isAnswered ? new InAppPurchaseInternalS2C { Rewards = [new() { StuffId = _lobby.Krobles, Amount = 1 }] } : null;
        var window = Open(BigChest);
        Assert.Equal((false, text), BuyOnce());
        Assert.Equal((false, text), BuyOnce());
        Assert.Equal([BigChest, BigChest], Bought);

        // The window of a present is invisible, so it has to close by itself.
        window.Dispose();
        foreach (var id in new[] { GiftOfKrobles, VipGift })
        {
            // Opening is enough to send the request, hence Bought is checked without a key press.
            // There is no button to try again with, so the window must be gone 0.3 seconds after
            // the failure.
            var present = Open(id);
            Assert.False(ScreenInput.IsShown("Buy"));
            Assert.Equal(id, Bought.Last());
            _lobby.Server.Reply();
            ScreenInput.Run(_host, 0.3f);
            Assert.False(present.IsInitialized);
        }

        (bool IsClosed, string? Text) BuyOnce()
        {
            ScreenInput.Press(_host, Key.Space);
            _lobby.Server.Reply();
            ScreenInput.Run(_host, 0.3f);
            // Read before the longer run below, because the message may be gone by then. Those
            // three seconds also show that the window doesn't close late.
            var shownText = ScreenInput.IsShown(text) ? text : null;
            ScreenInput.Run(_host, 3f);
            return (!window.IsInitialized, shownText);
        }
    }

    /// <summary>
    /// The reply has no Status, so the purchase counts as refused. The battle pass screen must
    /// leave the report to the notifier instead of adding its own message.
    /// </summary>
    [Fact]
    public void RefusedBattlePassIsReportedOnce()
    {
        _lobby.Server.Answer = static _ => new InAppPurchaseInternalS2C();
        var season = _stage.Manager.ShowView<BattlePassViewModel, BattlePassScreenModel>()!;
        season.PassButton!.PurchaseGood();
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.3f);
        Assert.True(ScreenInput.IsShown(Refused));
        Assert.False(ScreenInput.IsShown("Oops!"));
    }

    /// <summary>
    /// A reply only concerns whoever made the purchase. The button offers the same good as the open
    /// window, and the small chest is bought through the context, by neither of them.
    /// </summary>
    [Fact]
    public void PurchasesOfOtherScreensAreIgnored()
    {
        var window = Open(BigChest);
        var button = _lobby.Get<PurchaseButtonSubModel>();
        button.Initialize();
        button.InitializeFromData(BigChest);
        var received = new List<RewardBundle?>();
        Core.Rx.RxExtensions.Subscribe(button.RewardBundleReceived, received.Add);
        button.PurchaseGood();
        // The first purchase is still unanswered, so this call sends nothing, and Bought has a
        // single big chest in the end.
        button.PurchaseGood();
        _lobby.Get<IPurchasingContext>().BuyGood(SmallChest);
        // The order is that of sending: 0 is the big chest, 1 the small one. They are called the
        // other way round, so the button first meets a reply that isn't its own.
        var answers = _lobby.Server.Waiting!;
        answers[1]();
        Assert.Empty(received);
        answers[0]();
        Assert.Equal(160, received.Single()!.Rewards.Single().Amount);
        Assert.Equal([BigChest, SmallChest], Bought);
        // Both replies were called by hand, so they are removed before the host runs on.
        answers.Clear();
        // The window hasn't bought anything itself, so it stays open.
        ScreenInput.Run(_host, 1f);
        Assert.True(window.IsInitialized);
        button.Dispose();
    }

    /// <summary>
    /// The pack must cover what is missing, not the price. With 100 diamonds, 180 lacks 80 and gets
    /// the pack of 80, but 181 lacks 81 and needs the pack of 500. With 1240 krobles, 1740 lacks
    /// 500, 1741 lacks 501 and 2441 lacks 1201. If no pack suffices, the biggest is offered: 9000
    /// diamonds lack 8900, more than 6500.
    /// </summary>
    [Theory]
    // Diamonds are sold for krobles only, in packs of 80, 500, 1200 and 6500.
    [InlineData(180, ResourceType.GoldKrobles, 41)]
    [InlineData(181, ResourceType.GoldKrobles, 42)]
    [InlineData(9000, ResourceType.GoldKrobles, 44)]
    // Krobles come in packs of 500, 1200 and 6500, for 50, 100 and 500 diamonds.
    [InlineData(1740, ResourceType.Krobles, 31)]
    [InlineData(1741, ResourceType.Krobles, 32)]
    [InlineData(2441, ResourceType.Krobles, 33)]
    public void SmallestSufficientPackIsOffered(int price, ResourceType currency, int pack)
    {
        var window = _stage.Manager.ShowView<NotEnoughCurrencyViewModel, NotEnoughCurrencyModel>()!;
        window.InitializeFromData(price, currency);
        Assert.Equal(pack, window.GoodDefCurrency!.Id);
        // Battle points aren't sold in packs, so asking for them throws, even on a window that
        // already shows another currency.
        Assert.Equal("currency", Assert.Throws<ArgumentException>(() => window.InitializeFromData(price, ResourceType.BattlePoints)).Message);
    }

    [Fact]
    public void WindowClosesOnceTheMissingCurrencyIsBought()
    {
        // The player lacks 180 - 100 = 80 diamonds, which is just what this pack contains.
        const int Pack = 41;
        var window = _stage.Manager.ShowView<NotEnoughCurrencyViewModel, NotEnoughCurrencyModel>()!;
        window.InitializeFromData(180, ResourceType.GoldKrobles);
        ScreenInput.Run(_host, 0.5f);
        // Players who press Space again and again to buy something would also buy the currency.
        ScreenInput.Press(_host, Key.Space);
        Assert.Empty(Bought);
        // The first arrow key selects the button for a match.
        ScreenInput.Press(_host, Key.Right);
        // The second arrow key moves on to the price, where Space buys the pack.
        ScreenInput.Press(_host, Key.Right);
        // Enter would start a match if the price weren't selected.
        ScreenInput.Press(_host, Key.Enter);
        Assert.Empty(_lobby.Joined);
        ScreenInput.Press(_host, Key.Space);
        Assert.Equal([Pack], Bought);
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.5f);
        // The fake server sends 160 krobles whatever was bought, so this text appears although the
        // pack contains diamonds.
        Assert.True(ScreenInput.IsShown("160"));
        Assert.False(window.IsInitialized);
    }

    /// <summary>
    /// Jitters lacks 350 - 100 = 250 diamonds, so the pack of 500 is offered. It costs 7500
    /// krobles, of which 7500 - 1240 = 6260 are missing. The pack of 6500 krobles would cost 500
    /// diamonds, shown as 100/500, and leads back instead of opening a third window.
    /// </summary>
    [Fact]
    public void PlayersWithoutEnoughCurrencySeeHowToGetIt()
    {
        var window = Open(Jitters);
        ScreenInput.Press(_host, Key.Space);
        // An early Enter or click starts no match.
        ScreenInput.Press(_host, Key.Enter);
        ScreenInput.Click(_host, "Play");
        ScreenInput.Run(_host, 0.5f);
        Assert.Empty(_lobby.Joined);
        Assert.Empty(Bought);
        Assert.True(ScreenInput.IsShown("250 diamonds to go for Jitters"));
        Assert.True(ScreenInput.IsShown("100/350"));
        // Comparing the whole list also checks the order in which the ways are offered.
        Assert.Equal(["reputation", "menu_pass", "gift"], _lobby.Get<CurrencyWayFinder>().Find(ResourceType.GoldKrobles).Select(static way => way.Icon));

        // The pack that would be enough costs krobles, and the player doesn't have enough of them either.
        var pack = ScreenInput.FindPlace(SceneManager.FindComponents<Button>().Single(static button => button.SceneObject.Name == "Saved").RectTransform);
        ScreenInput.Click(_host, pack);
        ScreenInput.Run(_host, 0.1f);
        // The second click of a double click doesn't lead back at once.
        ScreenInput.Click(_host, pack);
        ScreenInput.Run(_host, 0.5f);
        Assert.Empty(Bought);
        Assert.True(ScreenInput.IsShown("6260 krobles to go for Diamonds"));
        // The krobles cost diamonds, so their pack leads back to the first window.
        ScreenInput.Click(_host, "100/500");
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("250 diamonds to go for Jitters"));
        // This spends nothing, so Enter works as well. The first arrow key selects the button for a match.
        ScreenInput.Press(_host, Key.Right);
        ScreenInput.Press(_host, Key.Right);
        ScreenInput.Press(_host, Key.Enter);
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("6260 krobles to go for Diamonds"));
        ScreenInput.Press(_host, Key.Escape);
        ScreenInput.Run(_host, 0.3f);
        Assert.True(ScreenInput.IsShown("250 diamonds to go for Jitters"));

        // Escape goes back one window at a time, and the window of the good has stayed open below.
        ScreenInput.Press(_host, Key.Escape);
        ScreenInput.Run(_host, 0.3f);
        Assert.False(ScreenInput.IsShown("100/350"));
        Assert.True(window.IsInitialized && ScreenInput.IsShown("Jitters"));
    }

    /// <summary>
    /// A price that takes all the player has must still be accepted: 100 of 100 diamonds. This is
    /// checked for the window and for a purchase button used on its own.
    /// </summary>
    [Fact]
    public void GoodsCanBeBoughtWithTheExactPrice()
    {
        Open(KroblesForAllDiamonds);
        ScreenInput.Press(_host, Key.Space);

        var button = _lobby.Get<PurchaseButtonSubModel>();
        button.Initialize();
        var view = (PurchaseButtonSubViewModel)_lobby.Get<ISubViewModelFactory>().CreateSubViewModel(button);
        view.Initialize();
        // Without a good the button can't be pressed. The next call gives it one, and the view
        // must notice that although it was initialized earlier.
        Assert.False(view.IsInteractable);
        button.InitializeFromData(KroblesForAllDiamonds);
        view.ClickHandler();
        // The window's request is still unanswered, but it doesn't hold up the purchase by the
        // other button.
        Assert.Equal([KroblesForAllDiamonds, KroblesForAllDiamonds], Bought);
        button.Dispose();
    }

    /// <summary>
    /// Without a championship, Space doesn't even open the window for missing currency. During one
    /// it does, and 100/200 appears because the player has half the price.
    /// </summary>
    [Fact]
    public void PiggyBanksAreOnlySoldDuringAChampionship()
    {
        Open(BiggerPiggyBank);
        Assert.False(ScreenInput.IsShown("50"));
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Run(_host, 0.5f);
        Assert.False(ScreenInput.IsShown("100/200"));

        _lobby.Server.Answer = static _ => new GetChampInfoS2C { IsRunning = true, TimeLeft = TimeSpan.FromHours(1) };
        // The client only learns of the championship by asking, and gets the answer set above.
        _lobby.Room!.RequestContext<IChampionshipsContext>()!.GetChampionshipInfo(withUsers: false, withDefs: false);
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.1f);
        // The krobles that it adds to the championship's score.
        Assert.True(ScreenInput.IsShown("50"));
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("100/200"));
    }

    /// <summary>
    /// Each gift taken brings the diamonds of the daily gifts a day nearer: with none taken they
    /// are 4 days away, with 3 taken they come tomorrow.
    /// </summary>
    [Theory]
    [InlineData("30 diamonds, With 14 more ribbons", typeof(TrophyRoadViewModel))]
    [InlineData("15 diamonds, Gift in 4 days", typeof(DailyRewardViewModel))]
    [InlineData("15 diamonds, Tomorrow's gift", typeof(DailyRewardViewModel), 3)]
    [InlineData("10 diamonds, Kroble pass, level 4", typeof(BattlePassViewModel))]
    public void WaysToEarnCurrencyOpenTheirScreens(string expected, System.Type screen, int giftsTaken = 0)
    {
        _lobby.GiftsTaken = giftsTaken;
        // Nothing is paid, but the message contains a newly created profile. This brings the
        // GiftsTaken set above to the client, whose stage was built before.
        _lobby.Pay(0);
        Open(Jitters);
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Run(_host, 0.5f);
        var row = _lobby.Get<CurrencyWayFinder>().Find(ResourceType.GoldKrobles).Single(way => ScreenInput.Read($"{way.Amount}, {way.When}") == expected);
        ScreenInput.Click(_host, row.Amount);
        ScreenInput.Run(_host, 0.5f);
        Assert.False(ScreenInput.IsShown(row.When));
        Assert.Contains(
            SceneManager.FindComponents<Component>(),
            component => component is IView view && view.GetViewModel()?.GetType() == screen);
    }

    /// <summary>
    /// An expired offer asks before it goes. Looking again keeps the window and sends nothing, so
    /// the question can come a second time, and only letting it go tells the server.
    /// </summary>
    [Fact]
    public void ExpiredOffersAreDismissedAfterAQuestion()
    {
        var window = Open(StarterPack, DateTime.UtcNow.AddHours(-1));
        ScreenInput.Run(_host, 0.5f);
        ScreenInput.Press(_host, Key.Escape);
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Click(_host, "Look again");
        ScreenInput.Run(_host, 0.3f);
        Assert.True(window.IsInitialized);
        Assert.Empty(_lobby.Server.Sent);

        ScreenInput.Press(_host, Key.Escape);
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Click(_host, "Let it go");
        Assert.False(window.IsInitialized);
        Assert.Equal([StarterPack], _lobby.Server.Sent.OfType<SkipSpecialOfferStateC2S>().Single().SpecialOfferIds!);

        // Offers that haven't expired are closed without a question.
        window = Open(StarterPack, DateTime.UtcNow.AddHours(1));
        ScreenInput.Press(_host, Key.Escape);
        Assert.False(window.IsInitialized);
        // This is still the message about the expired offer: closing a running one sends nothing.
        Assert.Single(_lobby.Server.Sent);
    }

    public void Dispose()
    {
        // The test framework disposes the class after each test case. The stage was created after
        // the host, so it goes first.
        _stage.Dispose();
        _host.Dispose();
        TestLog.Shared.Take();
    }

    /// <summary>The player may not own the character yet.</summary>
    [Fact]
    public void CardsSoldWithTheirCharacterAreDescribedAsUpgrades()
    {
        Open(StarterPack, DateTime.UtcNow.AddHours(1));
        Assert.True(ScreenInput.IsShown("They make Honka stronger"));
    }

    /// <summary>
    /// Shows the purchase window and returns its model after half a second, when it is ready for
    /// input. With offerEnd the good is sold as a special offer that ends then, and without it the
    /// group stays Undefined. Gifts have already been requested when this returns.
    /// </summary>
    private ShopPurchasingModel Open(int goodId, DateTime? offerEnd = null)
    {
        var good = BaseDataFacade.Instance.Shop.GetGoodById(goodId);
        SpecialOffer? offer = null;
        if (offerEnd is { } end)
        {
            offer = new();
            // The state is Active even if the end has passed, so only ExpireTime tells that the
            // offer is over.
            offer.Update(new() { GoodId = goodId, State = SpecialOfferState.Active, ExpireTime = end }, new());
        }
        var model = _stage.Manager.ShowView<ShopPurchasingViewModel, ShopPurchasingModel>()!;
        // The window opens without a good and gets it here, before the host runs again.
        model.SetGood(new(
            good,
            _lobby.Get<IStuffExtractorService>().GetData(good.StuffId, good.Amount),
            IsAvailable: true,
            offer is null ? ClientStoreGroupType.Undefined : ClientStoreGroupType.Offers,
            offer));
        ScreenInput.Run(_host, 0.5f);
        return model;
    }

    /// <summary>
    /// Replaces the server and adjusts the profile of the lobby scene, and lets tests resolve
    /// services from the stage's container.
    /// </summary>
    private sealed class Shopper : LobbyScene
    {
        /// <summary>
        /// Null until the build callback has run, so Get can't be used before the stage exists.
        /// </summary>
        private ILifetimeScope _container = null!;

        /// <summary>
        /// With a list in Waiting, replies stay there until Reply is called or a test calls one of
        /// them itself.
        /// </summary>
        public FakeServer Server { get; } = new() { Waiting = [] };

        public int Krobles { get; } = StuffModel.StuffId(StuffTypeCode.Resources, SlotCode.Any, (int)ResourceType.Krobles);

        /// <summary>
        /// Read by CreateProfile, so a change only counts from the next profile on.
        /// </summary>
        public int GiftsTaken { get; set; }

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        /// <summary>
        /// Only Diff reports the payment. The profile sent along is a new one and has 100 diamonds
        /// again.
        /// </summary>
        public void Pay(int diamonds) => Push(new ChangeProfileS2C
        {
            Profile = CreateProfile(),
            Diff = new() { ResourcesDiff = new() { [ResourceType.GoldKrobles] = -diamonds } },
        });

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            // Comes after base.Register, since Autofac resolves the last registration of a
            // service.
            builder.RegisterInstance<IGameServerApi>(Server);
            // A single instance, so the notifier initialized in the constructor is the one that
            // anything else would resolve.
            builder.RegisterType<PurchaseFailureNotifier>().SingleInstance();
            builder.RegisterBuildCallback(container => _container = container);
        }

        /// <summary>
        /// Opens nothing, because the tests choose the window themselves.
        /// </summary>
        public override void Open(VisualStage stage)
        {
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            profile.Resources[ResourceType.GoldKrobles] = 100;
            // The three numbers agree: the player has come on as many days in a row as gifts were
            // taken.
            profile.DailyLoginReward = new() { TotalLoginDays = GiftsTaken, LastRewardTotal = GiftsTaken, ConsecutiveLoginDays = GiftsTaken };
            return profile;
        }
    }
}
