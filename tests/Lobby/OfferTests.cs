/*
 * Checks which special offer the title screen shows, when it may open by itself, and how the shown
 * offers are stored. Each test builds a scene with three active offers, whose history is given as
 * text and recorded when the container is built. Most checks then use the panel model directly,
 * and the later ones open real views and press keys. The stage belongs to the test, which disposes
 * it before the host is disposed.
 */
using System.Globalization;
using Autofac;
using Client.Features;
using Client.Server;
using Engine.Hosting;
using Engine.Input;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Entities.SpecialOffer;
using Game.Common.Protocol;
using Lobby.Purchases;
using Lobby.TitleScreen;
using Lobby.TrophyRoad;
using Screens.Storage;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>The offer on the title screen, and whether it may open by itself.</summary>
public sealed class OfferTests : IDisposable
{
    /// <summary>
    /// The texts with the history of shown offers in the test data use the same numbers.
    /// </summary>
    private const int StarterPack = 91;
    private const int LevelUpPack = 92;
    private const int Jitters = 93;

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    public void Dispose()
    {
        _host.Dispose();
        TestLog.Shared.Take();
    }

    /// <param name="battles">The number of matches played. Popups are an hour apart for new players, and five minutes for others.</param>
    /// <param name="shown">The offers that have opened by themselves, and how many minutes ago. The latest comes first.</param>
    /// <param name="expected">The offer that is shown.</param>
    /// <param name="opens">Whether it opens by itself.</param>
    [Theory]
    [InlineData(20, "", StarterPack, true)]
    [InlineData(20, "91 4", StarterPack, false)]
    [InlineData(20, "91 6", LevelUpPack, true)]
    [InlineData(20, "92 6, 91 20", Jitters, true)]
    [InlineData(20, "92 6, 91 61", StarterPack, true)]
    [InlineData(15, "91 6", LevelUpPack, true)]
    [InlineData(14, "91 6", StarterPack, false)]
    [InlineData(14, "91 61", StarterPack, true)]
    // All offers have had their turn, so they start again, but not before the next popup may open.
    [InlineData(20, "93 6, 92 12, 91 18", StarterPack, true)]
    [InlineData(20, "93 4, 92 12, 91 18", StarterPack, false)]
    public void OffersTakeTurnsAndOpenAtIntervals(int battles, string shown, int expected, bool opens)
    {
        // Offers keep the order of their slots. With "92 6, 91 20" the third one is next, but with
        // "92 6, 91 61" the first one returns, as more than an hour has passed since its turn. The
        // data also set the limit for new players: 15 matches allow a popup after 6 minutes, 14
        // don't.
        using var stage = new Scene(battles, shown).Open(out var lobby);
        var panel = lobby.Get<TitleScreenOfferSubModel>();
        panel.Initialize();
        Assert.Equal((expected, opens), (panel.CurrentGood!.GoodDef.Id, panel.IsReadyToShowPopup));

        // Preparing the popup counts as opening it: the offer is recorded as the last one, and the
        // interval starts again.
        panel.PreparePopupShopPurchasingModel(new Window());
        Assert.False(panel.IsReadyToShowPopup);
        Assert.Equal(expected, lobby.Get<IOfferStateModel>().LastOfferId);
        panel.Dispose();
    }

    [Fact]
    public void OffersOpenedByThePlayerDoNotDelayTheNextPopup()
    {
        using var stage = new Scene(20, "").Open(out var lobby);
        var panel = lobby.Get<TitleScreenOfferSubModel>();
        panel.Initialize();
        var window = new Window();
        // This is the way taken when the player asks for the offer. It fills the window with the
        // good but records no time, so the next popup isn't delayed.
        panel.InitShopPurchasingModel(window);
        Assert.Equal((StarterPack, ClientStoreGroupType.Offers), (window.Good!.GoodDef.Id, window.Good.GroupType));
        Assert.True(panel.IsReadyToShowPopup);
        Assert.Null(lobby.Get<IOfferStateModel>().LastOfferPopupDateTime);
        panel.Dispose();
    }

    [Theory]
    [InlineData(-21, 1)]
    [InlineData(-10, 0)]
    [InlineData(int.MaxValue, 0)]
    public void OverdueOffersAreRequested(int secondsFromNow, int questions)
    {
        // Attribute arguments must be constants, so int.MaxValue is used to ask for
        // DateTime.MaxValue.
        var next = secondsFromNow == int.MaxValue ? DateTime.MaxValue : DateTime.UtcNow.AddSeconds(secondsFromNow);
        using var stage = new Scene(20, "") { NextOffer = next }.Open(out var lobby);
        var panel = lobby.Get<TitleScreenOfferSubModel>();
        panel.Initialize();
        // An offer overdue by 10 seconds is overdue by 12 at the end and still not requested. One
        // overdue by 21 seconds is requested once, not in every frame.
        ScreenInput.Run(_host, 2f);
        Assert.Equal(questions, lobby.Server.Sent.OfType<PlayerMessage.GetUpdateSpecialOfferC2S>().Count());
        panel.Dispose();
    }

    [Fact]
    public void ShownOffersAreStoredAndInvalidDataIsDiscarded()
    {
        using var stage = new Scene(20, "").Open(out var lobby);
        var (state, preferences) = (lobby.Get<IOfferStateModel>(), lobby.Get<ILocalPlayerPrefs>());
        // A fixed time in UTC, so that the stored text can be compared exactly.
        var time = new DateTime(2026, 5, 4, 3, 2, 1, DateTimeKind.Utc);
        state.SetLastOfferShowTime(StarterPack, time);
        state.SetLastOfferShowTime(Jitters, time.AddMinutes(1));
        // An offer that is shown again replaces its entry and moves to the end. The order is that
        // of the calls: this time is earlier than that of 93, but still becomes the time of the
        // last popup.
        state.SetLastOfferShowTime(StarterPack, time.AddMilliseconds(500));
        const string Stored = """
            {"ShownOffers":[{"Item1":93,"Item2":"2026-05-04T03:03:01Z"},{"Item1":91,"Item2":"2026-05-04T03:02:01.5Z"}],"LastOfferPopupDateTime":"2026-05-04T03:02:01.5Z","LastShowedOfferId":91}
            """;
        Assert.Equal(Stored, preferences.GetString("OfferStateInfo"));

        // Reset reads the stored data again, so the times survive it.
        state.Reset();
        Assert.Equal(time.AddMinutes(1), state.GetLastOfferShowTime(Jitters));
        // Forgets the offers and the last one shown, but keeps the time of the last popup, so the
        // interval between popups still applies.
        state.ResetAllOffersCooldown();
        Assert.Equal((default(DateTime), 0, time.AddMilliseconds(500)), (state.GetLastOfferShowTime(Jitters), state.LastOfferId, state.LastOfferPopupDateTime));

        // Incomplete JSON must lead to an empty state instead of an exception, and new times can
        // be recorded afterwards.
        preferences.SetString("OfferStateInfo", """{"ShownOffers":[{""");
        state.Reset();
        Assert.Null(state.LastOfferPopupDateTime);
        state.SetLastOfferShowTime(Jitters, time);
        Assert.Equal(time, state.GetLastOfferShowTime(Jitters));
    }

    /// <summary>Some buttons lead through the lobby to another screen, which no popup must cover.</summary>
    [Fact]
    public void OffersWaitUntilThePlayerStaysInTheLobby()
    {
        using var stage = new Scene(20, "").Open(out _);
        stage.Manager.ShowView<TitleScreenViewModel>();
        // No frame passes between the two views, so the player never stays on the title screen and
        // the offer must wait until this view is closed.
        stage.Manager.ShowView<TrophyRoadViewModel>();
        ScreenInput.Run(_host, 0.5f);
        Assert.False(ScreenInput.IsShown("Buy"));
        stage.Manager.CloseLastView();
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("Buy"));
    }

    /// <summary>Space also takes presents, and an offer may open right after them.</summary>
    [Theory]
    [InlineData(false, 1, Key.Space)]
    [InlineData(true, 0, Key.Space)]
    [InlineData(true, 0, Key.Right, Key.Right, Key.Enter)]
    public void KeysDoNotBuyOffersThatOpenByThemselves(bool isUnasked, int bought, params Key[] keys)
    {
        using var stage = new Scene(20, "").Open(out var lobby);
        stage.Manager.ShowView<TitleScreenViewModel>();
        ScreenInput.Run(_host, 0.2f);
        var offer = stage.Canvas.SceneObject.GetComponentInChildren<TitleScreenView>()!.ViewModel!.OfferSubViewModel!;
        // The two branches open the same offer, by itself or on request. Space buys it only in the
        // second case.
        if (isUnasked)
            offer.ShowPopup();
        else
            offer.OfferClickHandler();
        // The window must be open before the first key is pressed, or the key would go to the
        // screen below.
        ScreenInput.Run(_host, 0.5f);
        foreach (var key in keys)
        {
            ScreenInput.Press(_host, key);
            ScreenInput.Run(_host, 0.5f);
        }
        Assert.Equal(bought, lobby.Server.Sent.Count(static request => request is PlayerMessage.InAppPurchaseInternalC2S));
    }

    /// <summary>
    /// Only keeps the good it's given, so tests can see it without a real shop window.
    /// </summary>
    private sealed class Window : IShopPurchasingModel
    {
        public GoodData? Good { get; private set; }

        public void SetGood(GoodData good) => Good = good;
    }

    /// <summary>A lobby with three active offers.</summary>
    private sealed class Scene(int battles, string shown) : LobbyScene
    {
        private ILifetimeScope _container = null!;

        public FakeServer Server { get; } = new();

        /// <summary>
        /// If null, the profile has no pending slot.
        /// </summary>
        public DateTime? NextOffer { get; init; }

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        /// <summary>
        /// Returns the stage for a using declaration and hands out the scene, whose container is
        /// ready by then. The caller has to dispose the stage.
        /// </summary>
        public VisualStage Open(out Scene scene)
        {
            scene = this;
            return new VisualStage(Register);
        }

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            builder.RegisterInstance<IGameServerApi>(Server);
            builder.RegisterBuildCallback(container =>
            {
                _container = container;
                // The text starts with the latest offer, but the last call determines the last
                // offer. Reversed, "92 6, 91 20" records 91 first and then 92.
                foreach (var offer in shown.Split(", ", StringSplitOptions.RemoveEmptyEntries).Reverse())
                {
                    // The first number is the offer, the second the minutes since it was shown.
                    var numbers = Array.ConvertAll(offer.Split(' '), static number => int.Parse(number, CultureInfo.InvariantCulture));
                    Get<IOfferStateModel>().SetLastOfferShowTime(numbers[0], DateTime.UtcNow.AddMinutes(-numbers[1]));
                }
            });
        }

        public override void Open(VisualStage stage)
        {
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            (profile.Resources[ResourceType.BattleCount], profile.Resources[ResourceType.GoldKrobles]) = (battles, 500);
            // The order of the slots is the order in which the offers take turns.
            profile.SpecialOffer = new()
            {
                Slots =
                [
                    .. new[] { StarterPack, LevelUpPack, Jitters }.Select(static good =>
                        new UserSpecialOfferSlotEntry { GoodId = good, State = SpecialOfferState.Active, ExpireTime = DateTime.UtcNow.AddDays(1) }),
                ],
            };
            // The pending slot comes after the active ones, and its expiry is the time at which
            // the next offer is due.
            if (NextOffer is { } next)
                profile.SpecialOffer.Slots.Add(new() { State = SpecialOfferState.PendingOffer, ExpireTime = next });
            return profile;
        }
    }
}
