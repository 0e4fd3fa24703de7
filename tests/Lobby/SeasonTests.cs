/*
 * Checks the season screens, the order of the views that open on entering the lobby, and the
 * purchases and rewards of the pass, all on a windowless host with a fake server. A test shapes
 * the profile with Change, opens a view directly or through EnterLobby, and then alternates input,
 * elapsed time and server replies. Results are read from the topmost view, the visible texts and
 * the requests that the server recorded. The nested scene holds the profile and the server, and
 * gives access to the container once the stage has been built.
 */
using Autofac;
using Client.Events.Analytics;
using Client.Features;
using Client.Profile;
using Client.Rewards;
using Client.Server;
using Client.Widgets.Paths;
using Core.Coroutines;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Client.DevTools;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Profile;
using Game.Common.Entities.SpecialOffer;
using Game.Common.Protocol;
using Lobby.App;
using Lobby.BattlePass;
using Lobby.GameModes;
using Lobby.Lessons;
using Lobby.Purchases;
using Lobby.TitleScreen;
using Lobby.TrophyRoad;
using Screens.Events;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>The player has reached 7 levels of the second season. The last two free rewards and the last four paid ones haven't been taken.</summary>
public sealed class SeasonTests : IDisposable
{
    /// <summary>
    /// Names of the views' scene objects, as Shown returns them.
    /// </summary>
    private const string IsOver = "BattlePassSeasonCompleted";
    private const string IsNew = "BattlePassNewSeason";

    /// <summary>
    /// A small reward for fake replies. The tests only need something to be granted, so its amount
    /// isn't checked.
    /// </summary>
    private static readonly StuffRewardDescription Krobles =
        new() { StuffId = StuffModel.StuffId(StuffTypeCode.Resources, SlotCode.Any, (int)ResourceType.Krobles), Amount = 5 };

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Seasons _lobby = new();
    private readonly VisualStage _stage;

    /// <summary>
    /// Opens no view, so that a test can change the profile first.
    /// </summary>
    public SeasonTests() => _stage = new VisualStage(_lobby.Register);

    /// <summary>
    /// Name of the last active view over all layers, which is the one on top, or null if there is
    /// none. Afterimages of views, the top controls and the fly-outs are skipped, because they
    /// would hide the name of the actual view.
    /// </summary>
    private string? Shown => _stage.Canvas.Transform.Children.SelectMany(static layer => layer.Children)
        .Where(static view => view.SceneObject.IsActive
            && view.SceneObject.GetComponent<Afterimage>() is null
            && view.SceneObject.Name is not ("TopControlsContainer" or "FlyOuts"))
        .Select(static view => view.SceneObject.Name).LastOrDefault();

    /// <summary>Usually, players have to close at most one view before they can play. The end of a season adds up to two.</summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("day", "DailyReward")]
    [InlineData("season", $"{IsOver} {IsNew}")]
    [InlineData("season day", $"{IsOver} {IsNew}")]
    [InlineData("season day comeback", $"ComebackReward {IsOver} {IsNew}")]
    [InlineData("season taken", IsNew)]
    [InlineData("season lessons", "")]
    [InlineData("first day", "DailyReward")]
    [InlineData("first offer", "ShopPurchasing")]
    [InlineData("day comeback", "ComebackReward")]
    [InlineData("offer", "ShopPurchasing")]
    [InlineData("day offer", "DailyReward")]
    [InlineData("matches", "TutorialCompleted")]
    [InlineData("matches day", "TutorialCompleted")]
    [InlineData("games", "ZoviModeNew")]
    public void DueViewsOpenBeforeTheTitleScreen(string events, string expected)
    {
        // The words in the first argument describe what is due. With "season day", both the season
        // views and the daily reward are due, but only the season views may open. The daily reward
        // has to give way.
        _lobby.Change(profile => Seasons.ApplyEvents(profile, events));
        // Comes after Change, because it sends the profile that Change has created, and before the
        // lobby decides what to open.
        if (events.Contains("games"))
            _lobby.OpenGames();
        EnterLobby();
        var opened = new List<string>();
        // The limit ends the loop if a view can't be closed or keeps coming back. The test then
        // fails on the comparison below and doesn't hang.
        while (Shown is { } view and not "TitleScreen" && opened.Count < 9)
        {
            opened.Add(view);
            // Each view closes with a single key press.
            ScreenInput.Press(_host, Key.Escape);
            // Closing a view may send a request, and the next view may depend on its reply.
            _lobby.Server.Reply();
            ScreenInput.Run(_host, 0.3f);
        }
        Assert.Equal(expected, string.Join(' ', opened));
        Assert.Equal("TitleScreen", Shown);
    }

    /// <summary>The server may not reply to the request to skip the tutorial.</summary>
    [Fact]
    public void LobbyIsReachableAfterATeamInvitationWithoutReply()
    {
        // With this word the tutorial isn't marked as skipped, so the lobby has to ask the server
        // to skip it before the invitation can open.
        _lobby.Change(static profile => Seasons.ApplyEvents(profile, "lessons"));
        var teams = _lobby.Get<ITeamManager>();
        teams.RiseForceTeamInvite();
        EnterLobby();
        // The request was sent, the invitation opened without waiting for the reply, and the
        // forced invitation was used up, so it can't open again.
        Assert.Equal(("GroupByInvitation", true, false), (Shown, _lobby.HasAskedToSkipLessons, teams.ForceTeamInviteRequired));
        ScreenInput.Press(_host, Key.Escape);
        ScreenInput.Run(_host, 0.3f);
        Assert.Equal("TitleScreen", Shown);
        TestLog.Shared.Take();
    }

    [Fact]
    public void DevelopersSeeTheIdsOfLevelsAndGoals()
    {
        // Has to be set before the views open, as they are expected to show the ids right away.
        _lobby.Get<IDevToolSettings>().MetaSettings.ShowDebugInfo = true;
        _stage.Manager.ShowView<BattlePassViewModel>();
        var season = _lobby.Get<IUserProfileController>().BattlePassCurrentSeasonId;
        Assert.Equal(BaseDataFacade.Instance.BattlePassDef.SeasonsByIds[season].Tiers.Select(static tier => tier.Id), FindIds());
        // FindIds searches the whole canvas, so the ids of the first screen must be gone before
        // the next one is read.
        _stage.Manager.CloseLastView();
        ScreenInput.Run(_host, 0.5f);
        _stage.Manager.ShowView<TrophyRoadViewModel>();
        // The toy box, cards and Dotsy
        Assert.Equal([8, 67, 9], FindIds().Take(3));

        // Waits until the screen has been built, then reads the ids in the order of the hierarchy.
        // The comparison with the content thus checks the order of the levels too. A label that
        // holds no number makes the test fail in int.Parse.
        IEnumerable<int> FindIds()
        {
            ScreenInput.Run(_host, 0.5f);
            return _stage.Canvas.SceneObject.GetComponentsInChildren<Label>()
                .Where(static label => label.SceneObject is { Name: "Id", IsActive: true }).Select(static label => int.Parse(label.Text!));
        }
    }

    /// <summary>The player may use the button or the Escape key, and the reply may be lost.</summary>
    [Theory]
    [InlineData(true, true, "RewardSeries")]
    [InlineData(false, true, IsNew)]
    [InlineData(true, false, IsNew)]
    public void RewardsLeftFromTheLastSeasonAreTakenOnce(bool isTaken, bool isAnswered, string next)
    {
        _lobby.Change(static profile => Seasons.ApplyEvents(profile, "season"));
        // Null means that the server stays silent. The lobby must then go on to the new season
        // without showing rewards.
        _lobby.Server.Answer = request => isAnswered ? new PlayerMessage.UpdateShownBattlePassSeasonS2C { Rewards = [Krobles] } : null;
        EnterLobby();
        // Showing the summary doesn't claim anything yet.
        Assert.Equal((IsOver, 0), (Shown, _lobby.Count<PlayerMessage.UpdateShownBattlePassSeasonC2S>()));
        // The second click or key press comes while the first request is still unanswered. It must
        // not claim the rewards again.
        for (var i = 0; i < 2; i++)
        {
            if (isTaken)
                ScreenInput.Click(_host, "Take it all!");
            else
                ScreenInput.Press(_host, Key.Escape);
        }
        // Escape claims the rewards as well. It only skips the view that presents them, which is
        // why the second case goes on to the new season.
        Assert.Equal(1, _lobby.Count<PlayerMessage.UpdateShownBattlePassSeasonC2S>());
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.3f);
        Assert.Equal(next, Shown);
        TestLog.Shared.Take();
    }

    /// <summary>Equal rewards are merged. There are 2 kinds of free rewards, and 4 of the pass. Both contain krobles.</summary>
    [Theory]
    [InlineData(false, 0, "150, 8", "300, 200, 10, 1")]
    [InlineData(true, 0, "450, 200, 10, 8, 1", "")]
    [InlineData(false, 3, "150, 8, 3", "300, 200, 10, 1")]
    public void SeasonSummaryShowsRewardsThatAreLeftAndMissed(bool hasPass, int finalRewards, string left, string missed)
    {
        // Without the pass, the free rewards of 150 and 8 are left, and the paid ones of 300, 200,
        // 10 and 1 are missed. With it, nothing is missed, and the krobles are added up: 150 + 300
        // = 450. Three final rewards add an entry of 3.
        _lobby.Change(profile =>
        {
            Seasons.ApplyEvents(profile, "season");
            profile.BpPremiums = hasPass ? [2] : [];
            profile.BpFinalRewards[2] = finalRewards;
        });
        var model = _stage.Manager.ShowView<BattlePassSeasonCompletedViewModel, BattlePassSeasonCompletedModel>()!;
        Assert.Equal((left, missed), (Describe(model.Rewards), Describe(model.MissedRewards)));

        // Sorted by amount, so the test doesn't depend on the order of the rewards in the model.
        static string Describe(IEnumerable<SeasonRewardModel> rewards) =>
            string.Join(", ", rewards.Select(static reward => reward.Reward!.Amount).OrderDescending());
    }

    /// <summary>The lobby continues when both screens are closed.</summary>
    [Fact]
    public void ClosingTheNewSeasonLeadsToTheLobby()
    {
        // Without any levels there is nothing to summarize, so the new season is the first view.
        _lobby.Change(static profile => Seasons.ApplyEvents(profile, "season taken"));
        EnterLobby();
        ScreenInput.Run(_host, 1f);
        ScreenInput.Click(_host, "Have a look");
        ScreenInput.Run(_host, 0.3f);
        Assert.Equal("BattlePass", Shown);
        ScreenInput.Press(_host, Key.Escape);
        ScreenInput.Run(_host, 0.3f);
        Assert.Equal("TitleScreen", Shown);
    }

    /// <summary>The title screen must be the lowest one, because only the lowest one stays open when the player returns to the lobby.</summary>
    [Theory]
    [InlineData("reputation", "TrophyRoad")]
    [InlineData("menu_pass", "BattlePass")]
    public void TitleScreenOpensAfterTheScreensThatTheNewSeasonLeadsTo(string way, string expected)
    {
        _lobby.Change(static profile =>
        {
            Seasons.ApplyEvents(profile, "season taken");
            // Without diamonds, the click on the pass leads to the offer of ways to get some
            // instead of a purchase.
            profile.Resources[ResourceType.GoldKrobles] = 0;
        });
        EnterLobby();
        ScreenInput.Run(_host, 1f);
        ScreenInput.Click(_host, "Have a look");
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Click(_host, "Kroble pass");
        ScreenInput.Run(_host, 0.5f);
        // The ways are clicked by their amount, since that is the text on the screen. Single makes
        // the test fail if the way is missing or offered twice.
        ScreenInput.Click(_host, _lobby.Get<CurrencyWayFinder>().Find(ResourceType.GoldKrobles).Single(item => item.Icon == way).Amount);
        ScreenInput.Run(_host, 1f);
        Assert.Equal(expected, Shown);
        // The number of views to close depends on the way taken, but three key presses must be
        // enough.
        for (var i = 0; i < 3 && Shown != "TitleScreen"; i++)
        {
            ScreenInput.Press(_host, Key.Escape);
            ScreenInput.Run(_host, 0.3f);
        }
        // Closes everything above the lowest view. If the title screen had been opened on top of
        // another one, that other view would now be shown.
        _stage.Manager.ToMainView();
        Assert.Equal("TitleScreen", Shown);
    }

    [Theory]
    [InlineData(false, "Take both", "206 FreeReward, 207 FreeReward")]
    [InlineData(true, "Take all", "204 PaidReward, 205 PaidReward, 206 FreeReward, 206 PaidReward, 207 FreeReward, 207 PaidReward")]
    public void OneClickTakesAllRewardsOfTheSeason(bool hasPass, string caption, string expected)
    {
        // The seven levels have the ids 201 to 207. Free rewards are left at 206 and 207, paid
        // ones at 204 to 207. That makes two requests without the pass and six with it.
        _lobby.Change(profile => profile.BpPremiums = hasPass ? [2] : []);
        _lobby.Server.Answer = static _ => new PlayerMessage.GetBattlePassRewardS2C { Result = StatusCode.Ok, Rewards = [Krobles] };
        _stage.Manager.ShowView<BattlePassViewModel>();
        ScreenInput.Run(_host, 0.3f);
        // The second click arrives before any reply. Since the expected list names each reward
        // once, it must not send anything.
        for (var i = 0; i < 2; i++)
            ScreenInput.Click(_host, caption);
        var requestedRewards = _lobby.Server.Sent.OfType<PlayerMessage.GetBattlePassRewardC2S>()
            .Select(static request => $"{request.TierId} {request.RewardType}");
        // The requests are in the order of the levels, with the free reward before the paid one.
        Assert.Equal(expected, string.Join(", ", requestedRewards));
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.3f);
        Assert.Equal("RewardSeries", Shown);

        // Once everything has been received, neither the button for a single reward nor the one
        // for all of them may remain.
        _lobby.Change(static profile =>
        {
            foreach (var tier in profile.BpTiers.Values)
                tier.IsFreeRewardReceived = tier.IsPaidRewardReceived = true;
        });
        _stage.Manager.CloseLastView();
        ScreenInput.Run(_host, 0.3f);
        Assert.False(ScreenInput.IsShown("Take"));
        Assert.False(ScreenInput.IsShown(caption));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TakeButtonReplacesTheNameOfAMainReward(bool canTake)
    {
        _lobby.Change(profile =>
        {
            profile.BpPremiums = [2];
            // All ten levels are reached and their rewards received, except for the paid reward of
            // level 210 when canTake is set. That one is the main reward whose name and button
            // share a place.
            for (var tier = 201; tier <= 210; tier++)
                profile.BpTiers[tier] = new() { IsFreeRewardReceived = true, IsPaidRewardReceived = tier < 210 || !canTake };
        });
        _stage.Manager.ShowView<BattlePassViewModel>();
        ScreenInput.Run(_host, 0.5f);
        var names = _stage.Canvas.SceneObject.GetComponentsInChildren<Label>()
            .Where(static label => label.SceneObject.Name == "Name" && label.Transform.Parent!.SceneObject.Name == "Large");
        Assert.Equal(canTake, ScreenInput.IsShown("Take"));
        // The query runs only here, after the screen has been built. Exactly one large reward
        // shows its name, unless the button has taken its place.
        Assert.Equal(canTake ? 0 : 1, names.Count());
    }

    /// <summary>The free rewards of the levels with main rewards are chests.</summary>
    [Fact]
    public void PinsShowThePaidMainRewards()
    {
        _stage.Manager.ShowView<BattlePassViewModel>();
        ScreenInput.Run(_host, 0.5f);
        var pins = _stage.Canvas.SceneObject.GetComponentsInChildren<Button>().Where(static button => button.Transform.Parent!.SceneObject.Name == "Pin");
        // The image of a chest sits below an object called "StuffChest". A pin that showed the
        // free reward of its level would be excluded here and lower the count.
        Assert.Equal(3, pins.Count(static pin => pin.SceneObject.GetComponentInChildren<Image>()!.Transform.Parent!.SceneObject.Name != "StuffChest"));
    }

    /// <summary>The last season in the content has no end.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LastSeasonHasNoCountdown(bool isLast)
    {
        // Without this change the profile stays in the second season, which has a successor and
        // therefore shows the time left.
        if (isLast)
            _lobby.Change(static profile => profile.LastBpSeasonId = BaseDataFacade.Instance.BattlePassDef.Seasons[^1].Id);
        _stage.Manager.ShowView<BattlePassViewModel>();
        ScreenInput.Run(_host, 0.5f);
        Assert.Equal(
            !isLast,
            _stage.Canvas.SceneObject.GetComponentsInChildren<Label>().Any(static label => label.SceneObject is { Name: "Left", IsActive: true }));
    }

    /// <summary>The player may take the rewards of a whole season at once.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void ManyRewardsCanBeSkipped(int rewardsPerLevel, bool canSkip)
    {
        _lobby.Change(static profile => profile.BpPremiums = [2]);
        // With the pass, six rewards are requested at once, so the replies bring 6 or 12 rewards
        // in total. Six are too few for the button that skips them, twelve are enough.
        _lobby.Server.Answer = _ =>
            new PlayerMessage.GetBattlePassRewardS2C { Result = StatusCode.Ok, Rewards = [.. Enumerable.Repeat(Krobles, rewardsPerLevel)] };
        _stage.Manager.ShowView<BattlePassViewModel>();
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Click(_host, "Take all");
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 1f);
        Assert.Equal(canSkip, _stage.Canvas.SceneObject.GetComponentsInChildren<Button>().Any(static button => button.SceneObject.Name == "All"));
    }

    /// <summary>The season may change while the screen is open.</summary>
    [Fact]
    public void ScreenSwitchesToTheNewSeason()
    {
        _lobby.Change(static profile => profile.BpPremiums = [2]);
        _stage.Manager.ShowView<BattlePassViewModel>();
        ScreenInput.Run(_host, 0.3f);
        // The pass of the current season is owned, so the bundle isn't offered.
        Assert.False(ScreenInput.IsShown("Pass + 10 levels"));
        // The profile now is in season 3 but only has the pass of season 2. The open screen must
        // offer the pass again, and the purchase must use the good of the new season.
        _lobby.Change(static profile => (profile.LastBpSeasonId, profile.BpPremiums) = (3, [2]));
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Click(_host, "Kroble pass");
        Assert.Equal(
            BaseDataFacade.Instance.BattlePassDef.SeasonsByIds[3].PremiumGoodId,
            _lobby.Server.Sent.OfType<PlayerMessage.InAppPurchaseInternalC2S>().Single().GoodId);
        // The server refuses to sell levels until the lobby has introduced the season.
        foreach (var lastShown in new[] { 2, 3 })
        {
            // Having the pass isn't enough for buying levels. With season 2 as the last one shown,
            // the button is missing. It appears once season 3 has been shown.
            _lobby.Change(profile => (profile.LastBpSeasonId, profile.LastShownBpSeasonId, profile.BpPremiums) = (3, lastShown, [3]));
            ScreenInput.Run(_host, 0.3f);
            Assert.Equal(lastShown == 3, ScreenInput.IsShown("Buy"));
        }
    }

    [Fact]
    public void LessonsFindTheFreeRewardOfALevel()
    {
        _lobby.Change(static profile => Seasons.ApplyEvents(profile, "lessons"));
        _stage.Manager.ShowView<BattlePassViewModel>();
        ScreenInput.Run(_host, 0.3f);
        var paths = _lobby.Get<IUIPathNodeSystem>();
        foreach (var level in new[] { 5, 6 })
        {
            Assert.True(paths.GetPath(UIPathNodeId.BattlePassScreen_TierFreeReward, level, out var path));
            // A path alone proves little, so the test also follows it from the canvas and expects
            // an active object at its end.
            Assert.Contains($"/BattlePassTier[{level}]/", path);
            Assert.True(TransformPathHelper.GetTransform(path, _stage.Canvas.Transform)?.SceneObject.IsActive);
        }
    }

    /// <summary>The pass costs 400 diamonds, and 750 with ten levels.</summary>
    [Fact]
    public void PassCannotBeBoughtWithoutEnoughDiamonds()
    {
        // Exactly enough for the pass alone, which tests the limit: 400 of 400 can be paid, 400 of
        // 750 can't.
        _lobby.Change(static profile => profile.Resources[ResourceType.GoldKrobles] = 400);
        _stage.Manager.ShowView<BattlePassViewModel>();
        ScreenInput.Run(_host, 0.3f);
        Assert.True(ScreenInput.IsShown("400/750"));
        // The amount owned is only displayed next to a price that the player can't pay.
        Assert.False(ScreenInput.IsShown("400/400"));
        ScreenInput.Click(_host, "Pass + 10 levels");
        ScreenInput.Run(_host, 0.3f);
        // The missing diamonds are noticed on the client, so no purchase reaches the server.
        Assert.Equal(("NotEnoughCurrency", 0), (Shown, _lobby.Count<PlayerMessage.InAppPurchaseInternalC2S>()));
        _stage.Manager.CloseLastView();
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Click(_host, "Kroble pass");
        Assert.Equal(73, _lobby.Server.Sent.OfType<PlayerMessage.InAppPurchaseInternalC2S>().Single().GoodId);
        _lobby.Change(static profile => profile.BpPremiums = [2]);
        // Shorter than the other waits on purpose, so that the next click falls into the time in
        // which the button has just changed.
        ScreenInput.Run(_host, 0.05f);
        // The second click of a double click hits the next level, which appears in the same place.
        ScreenInput.Click(_host, "Level 8");
        ScreenInput.Run(_host, 0.3f);
        Assert.False(ScreenInput.IsShown("Pass + 10 levels"));
        // The click was ignored: no view for buying a level has opened on top.
        Assert.Equal("BattlePass", Shown);
    }

    /// <summary>The eleventh bought level costs more. The final reward can't be bought.</summary>
    [Theory]
    [InlineData(9, 75, 60)]
    [InlineData(10, 76, 100)]
    public void PlayersWithThePassCanBuyTheNextLevel(int bought, int good, int price)
    {
        var boughtLevels = new List<GameViewEventBattlePassTierLevelBought>();
        // Collects the events as they are raised. The subscription ends with the test, so it
        // doesn't reach into others that use the same event bus.
        using var listening = GameEventSystemExtensions.EventBus
            .Subscribe<GameViewEventBattlePassTierLevelBought>(boughtLevels.Add, GameEventQueue.Immediately);
        _lobby.Server.Answer = static _ => new PlayerMessage.InAppPurchaseInternalS2C { Status = StatusCode.Ok, Rewards = [] };
        Reach(7, bought);
        _stage.Manager.ShowView<BattlePassViewModel>();
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Click(_host, "Level 8");
        ScreenInput.Run(_host, 0.5f);
        // The click on the level only asks for confirmation. The purchase is sent when Space is
        // pressed.
        Assert.Equal(0, _lobby.Count<PlayerMessage.InAppPurchaseInternalC2S>());
        ScreenInput.Press(_host, Key.Space);
        Assert.Equal(good, _lobby.Server.Sent.OfType<PlayerMessage.InAppPurchaseInternalC2S>().Single().GoodId);
        // The changed profile arrives before the reply, because the event reports the state after
        // the purchase. With 9 levels bought before, it has to contain season 2, price 60, 10
        // bought levels and level 8.
        Reach(8, bought + 1);
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.3f);
        Assert.Equal(
            (2, price, bought + 1, 8),
            boughtLevels.Select(static level => (level.SeasonId, level.Price, level.AlreadyBoughtThisSeason, level.Level)).Single());
        _stage.Manager.CloseLastView();
        ScreenInput.Run(_host, 1f);
        Assert.True(ScreenInput.IsShown("Level 9"));
        // At level 30 only the final reward is left, so the offer to buy has to disappear.
        Reach(30, bought + 1);
        ScreenInput.Run(_host, 0.3f);
        Assert.False(ScreenInput.IsShown("Buy"));

        // Gives the player the pass, the levels from 201 to 200 + levels, and the number of bought
        // levels. The rewards of these levels count as not received.
        void Reach(int levels, int bought) => _lobby.Change(profile =>
        {
            (profile.BpPremiums, profile.BpTiersBought) = ([2], bought);
            for (var i = 1; i <= levels; i++)
                profile.BpTiers[200 + i] = new();
        });
    }

    /// <summary>The first level costs nothing, the next ones cost 20 and 25 battle points, and the final reward costs 500.</summary>
    [Theory]
    [InlineData(0, 0, "1", "0/20")]
    [InlineData(1, 19, "1", "19/20")]
    [InlineData(2, 0, "2", "0/25")]
    [InlineData(2, 24, "2", "24/25")]
    [InlineData(30, 450, null, "450/500")]
    [InlineData(30, 650, null, "500/500")]
    public void LobbyShowsTheProgressInTheSeason(int levels, int points, string? level, string progress)
    {
        _lobby.Change(profile =>
        {
            profile.BpTiers.Clear();
            // Only the first level keeps its free reward. The dot is therefore expected as soon as
            // there is one level, and not without any.
            for (var i = 1; i <= levels; i++)
                profile.BpTiers.Add(200 + i, new() { IsFreeRewardReceived = i > 1 });
            // Points beyond the price of the final reward are cut off: 650 is shown as 500/500.
            profile.Resources[ResourceType.BattlePointsBP] = points;
        });
        _stage.Manager.ShowView<TitleScreenViewModel>();
        ScreenInput.Run(_host, 0.3f);
        // The level, the progress and the dot are next to the button, not inside it, so the search
        // starts at its parent.
        var panel = _stage.Canvas.SceneObject.GetComponentsInChildren<Button>().Single(static button => button.SceneObject.Name == "Pass").Transform.Parent!;
        // After the last level there is a check mark instead.
        Assert.Equal(
            new[] { level, "Kroble pass" }.OfType<string>(),
            panel.SceneObject.GetComponentsInChildren<Label>().Select(static label => label.Text)
                .Where(text => text == level || text == "Kroble pass"));
        Assert.True(ScreenInput.IsShown(progress));
        // The dot depends on rewards that can be taken, not on the points.
        Assert.Equal(levels > 0, panel.Find("Dot")!.SceneObject.IsActive);
    }

    /// <summary>Rewards of the pass only count for players who have it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PaidRewardsOnlyMarkTheButtonWithThePass(bool hasPass)
    {
        // The only level has its free reward taken and its paid one left. Whether the dot appears
        // thus depends on the pass alone.
        _lobby.Change(profile => (profile.BpTiers, profile.BpPremiums) = (new() { [202] = new() { IsFreeRewardReceived = true } }, hasPass ? [2] : []));
        _stage.Manager.ShowView<TitleScreenViewModel>();
        ScreenInput.Run(_host, 0.3f);
        var panel = _stage.Canvas.SceneObject.GetComponentsInChildren<Button>().Single(static button => button.SceneObject.Name == "Pass").Transform.Parent!;
        Assert.Equal(hasPass, panel.Find("Dot")!.SceneObject.IsActive);
    }

    /// <summary>The other present opens, even if the server refuses the first one.</summary>
    [Fact]
    public void RefusedPresentDoesNotBlockOtherViews()
    {
        _lobby.Change(static profile => Seasons.ApplyEvents(profile, "day comeback"));
        // Replaces the default answer, which grants the reward. With that one, the same profile
        // shows the comeback reward and no daily one.
        _lobby.Server.Answer = static _ => new PlayerMessage.ClaimComebackRewardS2C { Status = StatusCode.Error };
        EnterLobby();
        Assert.Equal("DailyReward", Shown);
        TestLog.Shared.Take();
    }

    public void Dispose()
    {
        // The stage runs on the host, so it is disposed first.
        _stage.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// Enters the lobby as far as the views that open by themselves. Afterwards the first due view,
    /// or the title screen, is shown. Profile, answers and invitations have to be set up before,
    /// because the decision is made here.
    /// </summary>
    private void EnterLobby()
    {
        var popups = _lobby.Get<IViewTriggerSystem>();
        popups.Initialize();
        _lobby.Get<ICoroutineManager>().RunCoroutine(ShowAll());
        // The comeback reward is requested before any view opens.
        for (var i = 0; i < 4; i++)
        {
            ScreenInput.Run(_host, 0.1f);
            // The coroutine may wait for a reply before it continues, so time and replies take
            // turns. Requests that get a null answer remain without one.
            _lobby.Server.Reply();
        }

        // Join makes the coroutine wait for each task. The preparation has to finish before the
        // update opens views based on it.
        IEnumerator<YieldData> ShowAll()
        {
            yield return YieldData.Join(popups.PrepareAsync());
            yield return YieldData.Join(popups.UpdateAsync());
        }
    }

    /// <summary>
    /// The scene of the battle pass with a server under the control of the test, and with shortcuts
    /// to change the profile and reach services.
    /// </summary>
    private sealed class Seasons : BattlePassScene
    {
        /// <summary>
        /// Set when the container is built, so Get only works after the stage has been created.
        /// </summary>
        private ILifetimeScope _container = null!;
        /// <summary>
        /// The profile of the last Change, and null before the first one. OpenGames sends it again.
        /// </summary>
        private UserProfileEntry? _profile;

        /// <summary>
        /// Grants the comeback and tutorial rewards by default, as the lobby can't present them
        /// otherwise, and leaves other requests without a reply. Tests replace Answer when they
        /// need something else.
        /// </summary>
        public FakeServer Server { get; } = new()
        {
            Waiting = [],
            Answer = static request => request switch
            {
                PlayerMessage.ClaimComebackRewardC2S =>
                    new PlayerMessage.ClaimComebackRewardS2C { Status = StatusCode.Ok, Rewards = [], InitialReward = Krobles },
                PlayerMessage.ClaimTutorialRewardC2S => new PlayerMessage.ClaimTutorialRewardS2C { Status = StatusCode.Ok, Rewards = [Krobles] },
                _ => null,
            },
        };

        /// <summary>
        /// Stays true after the first such request, so a test may check it at any later time.
        /// </summary>
        public bool HasAskedToSkipLessons { get; private set; }

        /// <summary>
        /// Turns words into changes of the profile. The words are searched as parts of the text, so
        /// they can be combined in any order, but a new word must not contain an existing one.
        /// Unknown words, such as "games", have no effect here.
        /// </summary>
        public static void ApplyEvents(UserProfileEntry profile, string events)
        {
            // Only the current season moves on. The season shown last stays behind, and this
            // difference makes the season views due.
            if (events.Contains("season"))
                profile.LastBpSeasonId = 3;
            // As if no season had ever been shown. There is then no earlier season to sum up or
            // replace.
            if (events.Contains("first"))
                profile.LastShownBpSeasonId = 0;
            if (events.Contains("taken"))
                profile.BpTiers.Clear();
            // One login day more than the last rewarded one, so exactly one daily reward is due.
            if (events.Contains("day"))
                profile.DailyLoginReward.TotalLoginDays = profile.DailyLoginReward.LastRewardTotal + 1;
            // Far enough in the future that the offer can't expire during a test.
            if (events.Contains("offer"))
                profile.SpecialOffer = new() { Slots = [new() { GoodId = 91, State = SpecialOfferState.Active, ExpireTime = DateTime.UtcNow.AddHours(5) }] };
            if (events.Contains("matches"))
                (profile.IsTutorialRewardReceived, profile.CurrentGameMode) = (false, GameModeCode.TutorialBattle);
            // These two are set on every call. Without the words, there is no comeback reward and
            // the tutorial counts as skipped.
            profile.ComebackReward.IsAvailable = events.Contains("comeback");
            profile.IsMetaTutorialSkipped = !events.Contains("lessons");
        }

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        /// <summary>
        /// Counts from the start of the test, including requests that were never answered.
        /// </summary>
        public int Count<T>() => Server.Sent.OfType<T>().Count();

        /// <summary>
        /// Starts from CreateProfile and not from the previous change, so a test has to repeat
        /// whatever should persist, such as the pass. The push then updates open views as well.
        /// </summary>
        public void Change(Action<UserProfileEntry> change)
        {
            _profile = CreateProfile();
            change(_profile);
            Push(new PlayerMessage.ChangeProfileS2C { Profile = _profile, ChangeType = Game.Common.Entities.Enums.UserProfileChangeType.InitProfile });
        }

        /// <summary>Unlocks game modes, as the reputation from a match does.</summary>
        public void OpenGames()
        {
            // The tracker has to know the state before the match. Otherwise it couldn't tell which
            // modes the following change unlocks.
            Get<IGmNewSlotTracker>().Initialize(Get<IUserProfileController>());
            // The profile itself is the same as before. The gained reputation of 62 is only in the
            // difference, and the change type marks it as the result of a battle.
            Push(new PlayerMessage.ChangeProfileS2C
            {
                Profile = _profile,
                ChangeType = Game.Common.Entities.Enums.UserProfileChangeType.Battle,
                Diff = new() { ResourcesDiff = new() { [ResourceType.TotalReputationMax] = 62 } },
            });
        }

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            // Registered after the base scene, so that Autofac resolves this server and not an
            // earlier registration.
            builder.RegisterInstance<IGameServerApi>(Server);
            builder.RegisterBuildCallback(container => _container = container);
        }

        /// <summary>
        /// Empty, so that the scene opens no view of its own and the tests decide what is shown
        /// first.
        /// </summary>
        public override void Open(VisualStage stage)
        {
        }

        protected override RpcPlayerMessage? Answer(RpcPlayerMessage request)
        {
            // Only takes note of the request. The reply still comes from the base scene.
            HasAskedToSkipLessons |= request is PlayerMessage.SkipMetaTutorialC2S;
            return base.Answer(request);
        }
    }
}
