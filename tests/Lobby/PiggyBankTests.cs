/*
 * Drives the treasury through a running game without a window: in the lobby, on the mode screen,
 * on its own screen, and on the way to the shop and the VIP pass. Each test creates a GameHost,
 * then a Bank that supplies the profile and the replies, then a VisualStage from Bank.Register;
 * the using statements dispose the stage before the host. The screen only moves on while
 * ScreenInput.Run or host.Step lets time pass, so checks come after such a call. Bank's properties
 * feed CreateProfile, so a test sets them before the stage is built, or changes them later and
 * calls Gain.
 */
using System.Diagnostics;
using Autofac;
using Client.Features;
using Client.Platform;
using Client.Profile;
using Client.Server;
using Engine;
using Engine.Hosting;
using Engine.Ui;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.GameModes;
using Lobby.Shop;
using Lobby.TitleScreen;
using Lobby.Treasury;
using Visual.Lobby;

namespace Lobby.Tests;

public sealed class PiggyBankTests
{
    /// <summary>Until the treasury is full, there is a countdown, and a video for players who don't want to wait.</summary>
    [Fact]
    public void LobbyShowsTheCountdownUntilTheTreasuryIsFull()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new Bank();
        using var stage = new VisualStage(lobby.Register);
        lobby.Open(stage);
        ScreenInput.Run(host, 1f);
        Assert.True(IsClockShown());
        ScreenInput.Click(host, FindVideo()!.RectTransform);
        ScreenInput.Run(host, 1f);
        Assert.True(ScreenInput.IsShown("Top it up"));

        // Setting the property changes no existing profile. Gain has to follow, so that the views
        // learn of the full treasury and drop both the countdown and the video.
        lobby.IsFull = true;
        lobby.Gain(0, UserProfileChangeType.AdPoint);
        ScreenInput.Run(host, 1f);
        Assert.False(IsClockShown());
        Assert.Null(FindVideo());
    }

    /// <summary>The video is offered in the lobby and on the screen with the game modes, at most three times a day.</summary>
    [Theory]
    [InlineData(false, 0, true)]
    [InlineData(true, 0, false)]
    [InlineData(false, 3, false)]
    public void VideoIsOfferedWhileItCanRefillTheTreasury(bool isFull, int watched, bool isOffered)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        // Either reason alone hides the video: a full treasury with no videos used, or three used
        // videos with room left in the treasury.
        var lobby = new Bank { IsFull = isFull, VideosWatched = watched };
        using var stage = new VisualStage(lobby.Register);
        lobby.Open(stage);
        ScreenInput.Run(host, 0.5f);
        Assert.Equal(isOffered, FindVideo() is not null);
        // FindVideo searches the whole scene, so a button left over from the title screen could
        // pass for the one on the mode screen.
        stage.Manager.ResetLayers();
        stage.Manager.ShowView<ZoviModeSelectViewModel>();
        ScreenInput.Run(host, 0.5f);
        Assert.Equal(isOffered, FindVideo() is not null);
    }

    /// <summary>New players already have enough to look at.</summary>
    [Theory]
    [InlineData(false, false, true)]
    [InlineData(true, false, false)]
    [InlineData(false, true, false)]
    public void VipPassIsNotOfferedToNewPlayersAndVips(bool isNewcomer, bool isVip, bool isOffered)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new Bank { IsNewcomer = isNewcomer, IsVip = isVip };
        using var stage = new VisualStage(lobby.Register);
        stage.Manager.ShowView<ZoviModeSelectViewModel>();
        ScreenInput.Run(host, 0.5f);
        Assert.Equal(isOffered, IsOffered());
        stage.Manager.ResetLayers();
        stage.Manager.ShowTreasury();
        ScreenInput.Run(host, 0.5f);
        Assert.Equal(isOffered, IsOffered());

        static bool IsOffered() => SceneManager.FindComponents<Button>().Any(static button => button.SceneObject.Name == "Vip");
    }

    [Fact]
    public void LobbyShowsTheContentsOfTheTreasury()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new Bank();
        using var stage = new VisualStage(lobby.Register);
        lobby.Open(stage);
        ScreenInput.Run(host, 0.2f);
        var bank = stage.Canvas.SceneObject.GetComponentInChildren<TitleScreenView>()!.ViewModel!.ZoviGameModeSubViewModel!;
        // The 70 krobles come from Bank, the 25 battle points from the base profile, and 1200 and
        // 200 are the capacities. The floats are compared exactly, which works as long as the view
        // model does the same division.
        Assert.Equal((70f / 1200f, 25f / 200f), (bank.ProgressBarKrobleFillValue, bank.ProgressBarBattlePointFillValue));
    }

    [Fact]
    public void TreasuryShowsWhatTheNextRefillOrVideoBrings()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new Bank();
        using var stage = new VisualStage(lobby.Register);
        stage.Manager.ShowView<TreasuryViewModel>();
        ScreenInput.Run(host, 0.5f);
        // A video refills half of the capacity.
        Assert.True(ScreenInput.IsShown("70 <color=#00FE0A>+600") && ScreenInput.IsShown("0/3"));

        // Only battle points are missing.
        lobby.Krobles = 1200;
        // The krobles are at their capacity now, but the battle points are still at 25 of 200, so
        // the treasury is not full and the video must stay on offer.
        lobby.Gain(0, UserProfileChangeType.AdPoint);
        ScreenInput.Run(host, 0.5f);
        Assert.True(ScreenInput.IsShown("1200") && ScreenInput.IsShown("Top it up"));

        (lobby.Krobles, lobby.VideosWatched) = (70, 3);
        // With three of three videos used, only the timed refill is left, so the promised gain
        // drops from 600 to 250 krobles and the button disappears.
        lobby.Gain(0, UserProfileChangeType.AdPoint);
        ScreenInput.Run(host, 0.5f);
        Assert.True(ScreenInput.IsShown("70 <color=#00FE0A>+250"));
        Assert.False(ScreenInput.IsShown("Top it up"));
    }

    [Fact]
    public void TreasuryLeadsToBonusesInTheShop()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new Bank();
        using var stage = new VisualStage(lobby.Register);
        stage.Manager.ShowTreasury();
        ScreenInput.Run(host, 0.5f);
        ScreenInput.Click(host, SceneManager.FindComponents<Button>().Single(static button => button.SceneObject.Name == "Shop").RectTransform);
        ScreenInput.Run(host, 2f);
        var shop = SceneManager.FindComponents<ShopView>().Single().ViewModel!.Model;
        // Single also proves that exactly one tab is active, so Bonuses can't merely be
        // highlighted beside another tab.
        Assert.Equal(ClientStoreGroupType.Bonuses, shop.Categories.Single(static tab => tab.IsActive).CategoryType);
        Assert.Empty(SceneManager.FindComponents<TreasuryView>());
    }

    /// <summary>The offer opens after the sixth video of the day, above the windows of the treasury.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PageOfTheVipPassIsNotCoveredByTheTreasury(bool isOnModeScreen)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        // These videos are counted under StoreGifts, not TreasuryRefill. The treasury's own count
        // stays at 0, so its video is still on offer although six is above its limit of three.
        var lobby = new Bank { ShopVideosWatched = 6 };
        using var stage = new VisualStage(lobby.Register);
        if (isOnModeScreen)
            stage.Manager.ShowView<ZoviModeSelectViewModel>();
        else
            stage.Manager.ShowTreasury();
        ScreenInput.Run(host, 1f);
        // The mode screen names its button "Fill", and the pattern accepts "Watch" too, so one
        // line serves both starting points. Single fails if there is no such button or more than
        // one.
        ScreenInput.Click(host, SceneManager.FindComponents<Button>().Single(static button => button.SceneObject.Name is "Watch" or "Fill").RectTransform);
        // Bank.Answer grants the refill in this time, and the offer has to be open at the end of
        // it, because the next click needs its button.
        ScreenInput.Run(host, 7f);
        ScreenInput.Click(host, "Have a look");
        ScreenInput.Run(host, 0.5f);
        Assert.True(ScreenInput.IsShown("A VIP gift every day"));
        // Both the message about the refill and the treasury itself must be gone, whichever screen
        // the video was started from.
        Assert.False(ScreenInput.IsShown("Topped up!") || SceneManager.FindComponents<TreasuryView>().Any());
    }

    /// <summary>Some buttons in the shop lead to the title screen, and close the mode screen too.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TreasuryReopensAfterTheShopOnlyOnTheModeScreen(bool isModeScreenClosed)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new Bank();
        using var stage = new VisualStage(lobby.Register);
        lobby.Open(stage);
        stage.Manager.ShowView<ZoviModeSelectViewModel>();
        ScreenInput.Run(host, 0.5f);
        ScreenInput.Click(host, SceneManager.FindComponents<Button>().Single(static button => button.SceneObject.Name == "Treasury").RectTransform);
        ScreenInput.Run(host, 0.5f);
        SceneManager.FindComponents<TreasuryView>().Single().ViewModel!.ShopClickHandler();
        ScreenInput.Run(host, 2f);
        Assert.Empty(SceneManager.FindComponents<TreasuryView>());
        // ToMainView drops the mode screen together with the shop, while CloseLastView goes back
        // just one step. Only in the second case is there still a mode screen on which the
        // treasury can reopen.
        if (isModeScreenClosed)
            stage.Manager.ToMainView();
        else
            stage.Manager.CloseLastView();
        ScreenInput.Run(host, 0.5f);
        Assert.Equal(!isModeScreenClosed, SceneManager.FindComponents<TreasuryView>().Any());
        Assert.Empty(SceneManager.FindComponents<ShopView>());
    }

    /// <summary>The server's clock may be slow.</summary>
    [Fact]
    public void DueRefillsAreRequestedUntilTheyArrive()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new Bank { IsDue = true };
        // Other requests get no reply. While fewer than two timer requests have been sent, the
        // reply says that nothing was updated and no time is left, so the client has to ask again.
        // From the second on, the refill has arrived and the next is three hours away.
        lobby.Server.Answer = request => request is not PlayerMessage.CheckTreasuryTimerC2S ? null
            : lobby.Server.Sent.OfType<PlayerMessage.CheckTreasuryTimerC2S>().Count() < 2
            ? new PlayerMessage.CheckTreasuryTimerS2C { TimeUntilUpdate = TimeSpan.Zero }
            : new PlayerMessage.CheckTreasuryTimerS2C { WasUpdated = true, TimeUntilUpdate = TimeSpan.FromHours(3) };
        using var stage = new VisualStage(lobby.Register);
        lobby.Open(stage);
        // Stops as soon as the second request is out. If it never comes, RunUntil just returns
        // after a minute, and the assertion below fails.
        RunUntil(() => CountQuestions() == 2, seconds: 60);
        // The condition is never met, so this runs for the full time and gives an unwanted third
        // request the chance to show up.
        RunUntil(static () => false, seconds: 1.5);
        Assert.Equal(2, CountQuestions());

        int CountQuestions() => lobby.Server.Sent.OfType<PlayerMessage.CheckTreasuryTimerC2S>().Count();

        // The countdown uses the real clock.
        void RunUntil(Func<bool> isReached, double seconds)
        {
            // The limit is measured in real time, and the pause keeps the loop from spinning. Each
            // pass advances the game by 0.05 s and then delivers replies, so an answer takes
            // effect in a later step.
            for (var watch = Stopwatch.StartNew(); watch.Elapsed < TimeSpan.FromSeconds(seconds) && !isReached(); Thread.Sleep(10))
            {
                host.Step(0.05f);
                lobby.Server.Reply();
            }
        }
    }

    /// <summary>
    /// The zero is part of the prefix, so only a remaining time whose first digit is 0 counts as
    /// the clock.
    /// </summary>
    private static bool IsClockShown() =>
        SceneManager.FindComponents<Label>().Any(static label => label.Text.StartsWith("More in 0", StringComparison.Ordinal));

    /// <summary>
    /// Returns null if there is no such button, and throws if there are two, so a video offered
    /// twice fails the test.
    /// </summary>
    private static Button? FindVideo() => SceneManager.FindComponents<Button>().SingleOrDefault(static button => button.SceneObject.Name == "Fill");

    /// <summary>
    /// A title screen whose player is described by the properties. Those with a setter can change
    /// during a test, the init-only ones hold for all of it.
    /// </summary>
    private sealed class Bank : TitleScreenScene
    {
        public FakeServer Server { get; } = new() { Waiting = [] };

        public bool IsFull { get; set; }

        public bool IsDue { get; init; }

        public bool IsNewcomer { get; init; }

        public bool IsVip { get; init; }

        public int Krobles { get; set; } = 70;

        public int VideosWatched { get; set; }

        public int ShopVideosWatched { get; init; }

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            // Runs once the container is built, so the VIP pass and the advertising are
            // initialized before a test shows its first view.
            builder.RegisterBuildCallback(static lobby =>
            {
                lobby.Resolve<IVipPassInfo>().Initialize(lobby.Resolve<IUserProfileController>());
                lobby.Resolve<IAdvertisingManager>().Initialize(1, 1);
            });
            // Autofac resolves the latest registration of a service, so this has to come after
            // base.Register. Without IsDue, requests don't go to Server.
            if (IsDue)
                builder.RegisterInstance<IGameServerApi>(Server);
        }

        protected override RpcPlayerMessage? Answer(RpcPlayerMessage request) => request is PlayerMessage.RefillTreasuryC2S
            ? new PlayerMessage.RefillTreasuryS2C { Result = AdRewardResultCode.Success }
            : base.Answer(request);

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            profile.Treasury!.Krobles = Krobles;
            // Replaces the whole treasury, so IsFull wins over Krobles. It has to come before the
            // next step, which changes the start time of whichever treasury is in place.
            if (IsFull)
                profile.Treasury = new() { Krobles = 1200, Bp = 200 };
            // Moving the start back by one whole timeout makes the refill due at once, without
            // waiting for it.
            if (IsDue)
                profile.Treasury!.StartRefillingTime -= BaseDataFacade.Instance.TreasuryDef.RefillTimeout;
            if (IsNewcomer)
                profile.OnboardBattleCount = new() { [GameModeCode.BattleNewbieLocation2] = 1 };
            // The licence has to end in the future to count, and three days leave ample room for
            // the length of a test.
            if (IsVip)
                profile.Licences[LicenceFlags.RoleVipPass] = DateTime.UtcNow.AddDays(3);
            // The two counters are kept apart, so a test can use up the treasury's videos without
            // touching those of the shop, and the other way round.
            profile.AdRewards.Points[AdRewardPointCode.TreasuryRefill] = new() { UsedCount = VideosWatched };
            profile.AdRewards.Points[AdRewardPointCode.StoreGifts] = new() { UsedCount = ShopVideosWatched };
            return profile;
        }
    }
}
