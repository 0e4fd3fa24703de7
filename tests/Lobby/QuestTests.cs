/*
 * Tests quests from the manager that counts their progress up to the screens, badges and lobby
 * button that show them. Two tests build a QuestsManager on a fake server, and the others call
 * Open, which builds the stage and its container from the nested Quests scene, so Known and IsVip
 * have to be set before. The server's Push delivers a message at once, while replies wait for
 * Reply, and several tests depend on which comes first. Taking a reward uses both: the click sends
 * a request, and Reply pushes the finished quest before it delivers the rewards.
 */
using Autofac;
using Client.Features;
using Client.Platform;
using Client.Profile;
using Client.Server;
using Core.Rx;
using Core.Time;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using Lobby.Arsenal;
using Lobby.Quests;
using Lobby.Shop;
using Lobby.TitleScreen;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Widgets.Tooltips;
using Visual.Lobby;

namespace Lobby.Tests;

public sealed class QuestTests : IDisposable
{
    /// <summary>
    /// Ids of quests, as the definitions and the server's messages use them.
    /// </summary>
    private const int PlayDaily = 2;
    /// <summary>
    /// A quest about character 1.
    /// </summary>
    private const int WinAsNappo = 31;
    /// <summary>
    /// Belongs to the mode CoopHotSpot.
    /// </summary>
    private const int PlayHotSpots = 8;
    /// <summary>
    /// Locked unless the player is a VIP.
    /// </summary>
    private const int VipDaily = 22;
    /// <summary>
    /// Locked unless the player has the pass of the season.
    /// </summary>
    private const int PaidOfSeason = 111;
    /// <summary>
    /// A task, which is found under "Any time" and not among the daily quests.
    /// </summary>
    private const int FirstTask = 211;
    /// <summary>
    /// The id of a quest as well, also found under "Any time".
    /// </summary>
    private const int BigChest = 204;

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Quests _lobby = new();
    /// <summary>
    /// Null until Open is called, and it stays null in the tests that only need a manager.
    /// </summary>
    private VisualStage? _stage;

    /// <summary>A reset starts a new count, and removes finished quests.</summary>
    [Fact]
    public void QuestProgressIsCountedUntilTheReset()
    {
        GameData.Load();
        var server = new FakeServer();
        var quests = new QuestsManager(server, new GameServerState(), NullLogger.Instance);
        var updates = new List<bool>();
        quests.OnQuestsUpdated.Subscribe(updates.Add);
        // The counters given here are the base of Delta. Quest 2 starts at 1, so a counter of 3 is
        // described as 3+2. Quest 211 isn't in the list, so its first update adds it with a
        // counter of 1 and a delta of 0.
        quests.Initialize([Quest(PlayDaily, 1), Quest(WinAsNappo, 0)]);
        Update(PlayDaily, 2, UserQuestState.Running);
        Update(PlayDaily, 3, UserQuestState.Completed);
        Update(FirstTask, 1, UserQuestState.Running);
        Assert.Equal("2:3+2 31:0+0 211:1+0", Describe());
        // True reports a changed list: once for Initialize and once for the added quest 211. The
        // two updates of quest 2 only change a known quest and report false.
        Assert.Equal([true, false, false, true], updates);
        Update(PlayDaily, 3, UserQuestState.Finished);
        // Only the finished quest 2 goes. The running ones keep their counters.
        quests.Reset();
        Assert.Equal("31:0+0 211:1+0", Describe());
        // The same quest comes again on another day.
        quests.Initialize([Quest(WinAsNappo, 0), Quest(PlayDaily, 0)]);
        // Initialize replaces the whole list: 211 is gone, the order is that of the argument, and
        // quest 2 starts at 0 without a delta against its earlier counter of 3.
        Assert.Equal("31:0+0 2:0+0", Describe());

        void Update(int id, int counter, UserQuestState state) =>
            server.Push(new PlayerMessage.QuestUpdatedS2C { UserQuest = new() { Id = id, Counter = counter, State = state } });

        string Describe() => string.Join(' ', quests.Quests.Select(static quest => $"{quest.Id}:{quest.Counter}+{quest.Delta}"));
    }

    /// <summary>Days end by the server's clock, even if the client's clock is wrong.</summary>
    [Theory]
    [InlineData(-26)]
    [InlineData(0)]
    [InlineData(26)]
    public void QuestDaysFollowTheServerClock(int hours)
    {
        GameData.Load();
        // 26 hours are more than a day, so the server's date differs from the client's at whatever
        // time the test runs.
        var now = PreciseDateTime.Now.AddHours(hours);
        var state = new GameServerState();
        state.Init(now, default, 1, [], 0);
        var quests = new QuestsManager(new FakeServer(), state, NullLogger.Instance);
        quests.Initialize([]);
        Assert.Equal(now.Date.AddDays(1), quests.NextDailyQuests);
        Assert.Equal(DayOfWeek.Monday, quests.NextSeasonQuests.DayOfWeek);
        // Seen from a Sunday the next Monday is 1 day away, and seen from a Monday it is 7. A
        // distance of 0 would mean that the quests of the season are already due.
        Assert.InRange(quests.NextSeasonQuests - now.Date, TimeSpan.FromDays(1), TimeSpan.FromDays(7));
    }

    /// <summary>
    /// The button stays until the server replies, so the second click does hit it, but it must not
    /// send a second request.
    /// </summary>
    [Fact]
    public void QuestRewardsAreTakenOnce()
    {
        // The VIP quest is completed but locked, so it shows neither its 2/2 nor a button for the
        // reward.
        _lobby.Known = [Quest(PlayDaily, 3, UserQuestState.Completed), Quest(WinAsNappo, 0), Quest(VipDaily, 2, UserQuestState.Completed), Quest(FirstTask, 2)];
        Open<QuestsViewModel>();
        // Quests that need a pass don't show their progress.
        Assert.True(ScreenInput.IsShown("Take it") && ScreenInput.IsShown("0/1") && ScreenInput.IsShown("Only with VIP"));
        Assert.False(ScreenInput.IsShown("2/2"));
        ScreenInput.Click(_host, "Take it");
        Assert.True(ScreenInput.IsShown("Take it"));
        ScreenInput.Click(_host, "Take it");
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.1f);
        Assert.Equal([PlayDaily], _lobby.Server.Sent.OfType<PlayerMessage.QuestFinishC2S>().Select(static request => request.QuestId));
        // No button is left, although the locked VIP quest is still completed.
        Assert.False(ScreenInput.IsShown("Take it"));
        Assert.True(ScreenInput.IsShown("0/1"));
        // The task is on another tab, where its counter of 2 is shown against the 6 matches it
        // needs.
        ScreenInput.Click(_host, "Any time");
        Assert.True(ScreenInput.IsShown("Play 6 matches") && ScreenInput.IsShown("2/6"));
    }

    /// <summary>Another card would otherwise move under the pointer between two clicks.</summary>
    [Fact]
    public void QuestCardsKeepTheirPlacesWhileRewardsAreTaken()
    {
        int[] done = [PlayDaily, 1, 3];
        _lobby.Known = [.. done.Select(static id => Quest(id, 99, UserQuestState.Completed)), Quest(WinAsNappo, 0)];
        var model = Open<QuestsViewModel, QuestsModel>();
        // The places are looked up once, before the first click. If the cards closed the gap after
        // a reward, a later click would miss its quest, and the requests compared below would not
        // cover all three.
        var buttonPositions = _stage!.Canvas.SceneObject.GetComponentsInChildren<Button>().Where(static button => button.SceneObject.Name == "Take")
            .Select(static button => ScreenInput.FindPlace(button.RectTransform)).ToArray();
        Assert.Equal(3, buttonPositions.Length);
        foreach (var buttonPosition in buttonPositions)
        {
            ScreenInput.Click(_host, buttonPosition);
            // Pushes the finished quest and then delivers the reward, which the long run below
            // leaves time to show.
            _lobby.Server.Reply();
            // A quest that arrives in the meantime must not move the cards either. The first push
            // adds it, and the later ones repeat what is already known.
            _lobby.Server.Push(new PlayerMessage.QuestUpdatedS2C { UserQuest = Quest(PlayHotSpots, 0) });
            InputDevices.MoveMouse(default);
            ScreenInput.Run(_host, 3f);
        }
        Assert.Equal(done.Order(), _lobby.Server.Sent.OfType<PlayerMessage.QuestFinishC2S>().Select(static request => request.QuestId).Order());
        // Finished quests keep their places while the screen is open, and the new quest is put at
        // the end although its id is lower than that of its neighbour.
        Assert.Equal([.. done.Order(), WinAsNappo, PlayHotSpots], model.Daily.Select(static quest => quest.Quest.Id));
        model.Dispose();
        // Finished quests leave the manager once the screen's model is disposed.
        Assert.Equal([PlayHotSpots, WinAsNappo], _lobby.Get<IQuestManager>().Quests.Select(static quest => quest.Id).Order());
    }

    /// <summary>Finished quests only stay until those of the new day arrive.</summary>
    [Fact]
    public void FinishedQuestsDisappearOnANewDay()
    {
        _lobby.Known = [Quest(PlayDaily, 3, UserQuestState.Completed), Quest(WinAsNappo, 0)];
        var model = Open<QuestsViewModel, QuestsModel>();
        ScreenInput.Click(_host, "Take it");
        _lobby.Server.Reply();
        // Stands for the arrival of the new day's quests. Until then the finished quest would keep
        // its place on the open screen.
        _lobby.Get<IQuestManager>().Initialize([Quest(1, 0), Quest(PlayHotSpots, 0)]);
        Assert.Equal([1, PlayHotSpots], model.Daily.Select(static quest => quest.Quest.Id));
    }

    /// <summary>When the screen closes, all quests count as seen.</summary>
    [Fact]
    public void CompletedQuestsComeFirstAndLockedOnesLast()
    {
        // The quests are given in mixed order. Expected are the completed 2, then 1 and 8 by id,
        // then the locked 22. Task 211 isn't in Daily, but it has to count as seen as well.
        _lobby.Known = [Quest(VipDaily, 0), Quest(PlayHotSpots, 0), Quest(PlayDaily, 3, UserQuestState.Completed), Quest(1, 0), Quest(FirstTask, 0)];
        var model = Open<QuestsViewModel, QuestsModel>();
        Assert.Equal([PlayDaily, 1, PlayHotSpots, VipDaily], model.Daily.Select(static quest => quest.Quest.Id));
        // All daily quests are visible at once, so there is no scroll bar.
        Assert.False(_stage!.Canvas.SceneObject.GetComponentsInChildren<ScrollBar>()
            .Single(static bar => bar.Transform.Parent!.SceneObject.Name == "DailyBar").Transform.Find("Thumb")!.SceneObject.IsActive);
        // Disposing the model closes the screen, and only this marks the quests as seen.
        model.Dispose();
        var seen = _lobby.Get<ISeenEntitiesManager>();
        // What was seen is kept by category and id, and the category of a quest is the Type in its
        // definition.
        Assert.All(_lobby.Known, quest => Assert.True(seen.WasSeen((Category)BaseDataFacade.Instance.QuestClientDefs[quest.Id].Type, quest.Id)));
    }

    /// <summary>The click selects the quest's character or available mode, or opens the pass that the quest needs.</summary>
    [Theory]
    [InlineData(WinAsNappo, "SelectInventoryC2S", null)]
    [InlineData(10, "ChangeGameModeC2S", null)]
    [InlineData(PlayHotSpots, "", "Quests")]
    [InlineData(PlayDaily, "", "Quests")]
    [InlineData(VipDaily, "", "Shop")]
    [InlineData(PaidOfSeason, "", "Kroble pass")]
    public void ClickOnAQuestLeadsToWhereItCanBeDone(int quest, string expected, string? screen)
    {
        _lobby.Known = [Quest(quest, 0)];
        var model = Open<QuestsViewModel, QuestsModel>();
        // Drops what opening the screen may have sent, so that only the messages of the click are
        // compared.
        _lobby.Server.Sent.Clear();
        ClickOn(quest);
        Assert.Equal(expected, string.Join(' ', _lobby.Server.Sent.Select(static message => message.GetType().Name)));
        // The quests close if the click has selected something. They stay open if it does nothing,
        // and also below the shop or the pass.
        Assert.Equal(screen is not null, model.IsInitialized);
        // The mode button in the lobby blinks then.
        _lobby.Server.Reply();
        Assert.Equal(quest == 10, _lobby.Get<IQuestManager>().WasModeSmartSelected);
        ScreenInput.Run(_host, 0.2f);
        Assert.True(screen is null || ScreenInput.IsShown(screen));
        // The VIP pass belongs to the tab of offers.
        var shop = _stage!.Canvas.SceneObject.GetComponentInChildren<ShopView>()?.ViewModel!.Model;
        // In the other cases no shop is open, so both sides are null.
        Assert.Equal(quest == VipDaily ? ClientStoreGroupType.Offers : null, shop?.Categories.Single(static tab => tab.IsActive).CategoryType);
    }

    /// <summary>The game may have been started in the previous season.</summary>
    [Fact]
    public void BuyingThePassUnlocksItsQuestsImmediately()
    {
        // The quest is completed, but the player doesn't have the pass. It therefore has no button
        // and doesn't count as done in the lobby.
        _lobby.Known = [Quest(PaidOfSeason, 9, UserQuestState.Completed)];
        Open<QuestsViewModel>();
        var lobby = _lobby.Get<TitleScreenQuestsSubModel>();
        lobby.Initialize();
        Assert.Equal((false, 0), (ScreenInput.IsShown("Take it"), lobby.DoneCount));
        // Only a new profile is pushed, and no quest is sent again. The screen and the lobby
        // button have to react to the profile alone.
        _lobby.BuyPassOfNextSeason();
        ScreenInput.Run(_host, 0.1f);
        Assert.Equal((true, 1), (ScreenInput.IsShown("Take it"), lobby.DoneCount));
    }

    /// <summary>
    /// The blinking is limited in time: it is on 0.3 seconds after the reply and over 2 seconds
    /// later. Its end also clears WasModeSmartSelected.
    /// </summary>
    [Fact]
    public void ModeButtonBlinksAfterAQuestHasSelectedTheMode()
    {
        _lobby.Known = [Quest(10, 0)];
        Open<TitleScreenViewModel>();
        var quests = _lobby.Get<IQuestManager>();
        Assert.False(IsBlinking());
        _stage!.Manager.ShowView<QuestsViewModel>();
        ScreenInput.Run(_host, 0.3f);
        ClickOn(10);
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.3f);
        Assert.True(IsBlinking());
        ScreenInput.Run(_host, 2f);
        Assert.False(IsBlinking() || quests.WasModeSmartSelected);

        // Sets the flag by hand, as if the button hadn't blinked yet. It must not outlast the
        // opening of the quests.
        quests.WasModeSmartSelected = true;
        _stage.Manager.ShowView<QuestsViewModel>();
        ScreenInput.Run(_host, 0.1f);
        Assert.False(quests.WasModeSmartSelected);

        // The blinking object is named Chosen and is a sibling of the button, so the search goes
        // through their common parent.
        bool IsBlinking() => _stage!.Canvas.SceneObject.GetComponentsInChildren<Button>().Single(static button => button.SceneObject.Name == "Modes")
            .Transform.Parent!.Find("Chosen") is { SceneObject.IsActive: true };
    }

    /// <summary>
    /// Character 1 has a quest and a task but gets a badge of 1. Character 2 has nothing, and only
    /// quest 8 belongs to the mode.
    /// </summary>
    [Theory]
    [InlineData(QuestRelation.Character, 1, 1)]
    [InlineData(QuestRelation.Character, 2, 0)]
    [InlineData(QuestRelation.GameMode, (int)GameModeCode.CoopHotSpot, 1)]
    public void QuestBadgesDoNotCountTasks(QuestRelation relation, int id, int expected)
    {
        // One of them is a task about Nappo, which doesn't count.
        _lobby.Known = [Quest(WinAsNappo, 0), Quest(201, 0), Quest(PlayHotSpots, 0), Quest(PlayDaily, 0)];
        Open<QuestsViewModel>();
        var counter = _lobby.Get<QuestCounterSubModel>();
        counter.Initialize();
        counter.InitFromData(relation, id, enableTransition: false);
        Assert.Equal(expected, counter.RelatedQuestsAmount);
        // The badge has to follow at once, since the host doesn't run before the next check.
        // Finishing the quest about character 1 leaves the badge of the mode at 1.
        _lobby.Server.Push(new PlayerMessage.QuestUpdatedS2C { UserQuest = new() { Id = WinAsNappo, Counter = 1, State = UserQuestState.Finished } });
        Assert.Equal(relation == QuestRelation.Character ? 0 : expected, counter.RelatedQuestsAmount);
    }

    /// <summary>The badge is on the card of a character, which must open when the badge is clicked.</summary>
    [Fact]
    public void QuestBadgesHaveATooltipAndPassClicksToTheirCard()
    {
        const string Hint = "There is something to win with this. Look under Quests!";
        // A single quest about one character gives a single badge, and the search by Single below
        // relies on that.
        _lobby.Known = [Quest(WinAsNappo, 0)];
        Open<ArsenalViewModel>();
        ScreenInput.Run(_host, 1f);
        var badge = _stage!.Canvas.SceneObject.GetComponentsInChildren<TooltipOnHover>().Single().Transform.Rect!;
        InputDevices.MoveMouse(ScreenInput.FindPlace(badge));
        ScreenInput.Run(_host, 1f);
        Assert.True(ScreenInput.IsShown(Hint));
        // The tooltip is open at this moment, and neither it nor the badge may keep the click from
        // the card.
        ScreenInput.Click(_host, badge);
        ScreenInput.Run(_host, 0.5f);
        Assert.NotNull(_stage.Canvas.SceneObject.GetComponentInChildren<ArsenalCharacterInfoView>());
    }

    /// <summary>The button in the lobby is marked for completed tasks and unseen quests, and shows the number of rewards to take.</summary>
    [Theory]
    [InlineData(PlayDaily, UserQuestState.Completed, true, false, 1)]
    [InlineData(PlayDaily, UserQuestState.Running, false, true, 0)]
    [InlineData(FirstTask, UserQuestState.Completed, true, true, 1)]
    [InlineData(FirstTask, UserQuestState.Finished, true, true, 0)]
    [InlineData(FirstTask, UserQuestState.Running, true, false, 0)]
    [InlineData(VipDaily, UserQuestState.Completed, true, false, 0)]
    public void QuestButtonIsMarkedForCompletedTasksAndUnseenQuests(int quest, UserQuestState state, bool wasSeen, bool isHighlighted, int done)
    {
        _lobby.Known = [Quest(quest, 1, state)];
        // Builds the container that the calls of Get need. The screen stays open, because closing
        // it would mark the quest as seen and spoil the rows with unseen ones.
        Open<QuestsViewModel>();
        if (wasSeen)
            _lobby.Get<ISeenEntitiesManager>().MarkAsSeen((Category)BaseDataFacade.Instance.QuestClientDefs[quest].Type, quest);
        var model = _lobby.Get<TitleScreenQuestsSubModel>();
        model.Initialize();
        // A completed daily quest that was seen counts as 1 but doesn't mark the button, because
        // only tasks mark it by being done. The completed VIP quest is locked and changes neither
        // value.
        Assert.Equal((isHighlighted, done), (model.HasFinishedTasks || model.HasUnseenQuests, model.DoneCount));
        // A finished task still counts here, although its reward has been taken and DoneCount is
        // 0.
        Assert.Equal(quest == FirstTask && state != UserQuestState.Running, model.HasFinishedTasks);
    }

    /// <summary>
    /// The player has no pass, so an unseen quest that needs one must not draw attention to the
    /// button.
    /// </summary>
    [Theory]
    [InlineData(PlayDaily, true)]
    [InlineData(VipDaily, false)]
    [InlineData(PaidOfSeason, false)]
    public void QuestsThatNeedAPassDoNotMarkTheButton(int quest, bool isHighlighted)
    {
        _lobby.Known = [Quest(quest, 0)];
        Open<QuestsViewModel>();
        using var service = _lobby.Get<IQuestAutoRerollService>();
        service.Initialize();
        var lobby = _lobby.Get<TitleScreenQuestsSubModel>();
        lobby.Initialize();
        Assert.Equal(isHighlighted, lobby.HasUnseenQuests);
    }

    /// <summary>
    /// A finished task marks the button for as long as the manager has it. The reply finishes the
    /// task and disposing the model then removes it, so the mark is only checked after both, in
    /// this order.
    /// </summary>
    [Fact]
    public void FinishedTasksDoNotMarkTheButton()
    {
        _lobby.Known = [Quest(FirstTask, 6, UserQuestState.Completed)];
        var model = Open<QuestsViewModel, QuestsModel>();
        var lobby = _lobby.Get<TitleScreenQuestsSubModel>();
        lobby.Initialize();
        Assert.True(lobby.HasFinishedTasks);
        ScreenInput.Click(_host, "Any time");
        ScreenInput.Run(_host, 0.1f);
        ScreenInput.Click(_host, "Take it");
        _lobby.Server.Reply();
        model.Dispose();
        Assert.False(lobby.HasFinishedTasks || lobby.HasUnseenQuests);
    }

    /// <summary>A finished quest makes room for another one. VIPs get it immediately, and others for a video.</summary>
    [Theory]
    [InlineData(true, 3, 1)]
    [InlineData(true, 4, 0)]
    [InlineData(false, 3, 0)]
    public void VipsGetAnotherQuestWithoutAVideo(bool isVip, int count, int expected)
    {
        _lobby.IsVip = isVip;
        // There is room for four daily quests. With three, a VIP's client asks for the fourth by
        // itself, while others are offered a video. With four, nobody gets another one.
        _lobby.Known = [.. new[] { 1, 2, 3, 4 }.Take(count).Select(static id => Quest(id, 0))];
        Open<QuestsViewModel>();
        Assert.Equal(!isVip && count == 3, ScreenInput.IsShown("Another quest for a video"));
        var service = _lobby.Get<IQuestAutoRerollService>();
        service.Initialize();
        _lobby.Server.Push(new PlayerMessage.QuestUpdatedS2C { UserQuest = Quest(1, 2) });
        // Counts the requests since the service was initialized, including the update just pushed.
        // A second request while the first is unanswered would make the test fail.
        Assert.Equal(expected, _lobby.Server.Sent.OfType<PlayerMessage.ClaimExtraQuestC2S>().Count(static request => request.VideoId == ""));
        service.Dispose();
    }

    /// <summary>A player who becomes a VIP may have finished several quests by then.</summary>
    [Fact]
    public void VipsGetAsManyQuestsAsThereIsRoomFor()
    {
        _lobby.IsVip = true;
        _lobby.Known = [Quest(1, 0)];
        // The id of the newest quest. Each answer raises it before the push, so the new quests are
        // 2, 3 and 4.
        var last = 1;
        _lobby.Server.Answer = _ =>
        {
            _lobby.Server.Push(new PlayerMessage.QuestUpdatedS2C { UserQuest = Quest(++last, 0) });
            return new PlayerMessage.ClaimExtraQuestS2C { Result = AdRewardResultCode.Success };
        };
        Open<QuestsViewModel>();
        var service = _lobby.Get<IQuestAutoRerollService>();
        service.Initialize();
        // Each answered request may lead to the next one. Three of them fill the places, since 1 +
        // 3 = 4, and the last two rounds must find nothing to answer, or the id would go beyond 4.
        for (var i = 0; i < 5; i++)
            _lobby.Server.Reply();
        Assert.Equal(4, last);
        service.Dispose();
    }

    /// <summary>A client whose clock is fast must not ask too early, since it doesn't ask again until the next midnight.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(10, 1)]
    public void NewQuestsAreRequestedSecondsAfterMidnight(int seconds, int expected)
    {
        // With half a second of running, the clock is at about 1.5 seconds past midnight in the
        // first row, which is too early, and at 10.5 in the second.
        EnterLobbyAfterMidnight(seconds);
        Assert.Equal(expected, _lobby.Server.Sent.OfType<PlayerMessage.QuestGetAllC2S>().Count());
    }

    /// <summary>
    /// The lost reply must not use up the only request of the day. The client asks once more within
    /// the 31 seconds that follow.
    /// </summary>
    [Fact]
    public void NewQuestsAreRequestedAgainIfTheReplyIsLost()
    {
        EnterLobbyAfterMidnight(seconds: 10);
        // The answer is only made when Reply is called, so this still affects the request that has
        // already been sent.
        _lobby.Server.Answer = static _ => null;
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 31f);
        Assert.Equal(2, _lobby.Server.Sent.OfType<PlayerMessage.QuestGetAllC2S>().Count());
        TestLog.Shared.Take();
    }

    /// <summary>The server may report the end of the quest before it replies.</summary>
    [Fact]
    public void QuestRewardIsRevealedIfTheReplyIsLate()
    {
        _lobby.Known = [Quest(BigChest, 3, UserQuestState.Completed), Quest(WinAsNappo, 0)];
        Open<QuestsViewModel>();
        Assert.True(IsTabMarked());
        ScreenInput.Click(_host, "Any time");
        ScreenInput.Run(_host, 0.1f);
        // The player sees the reward now.
        Assert.False(IsTabMarked());
        ScreenInput.Click(_host, "Take it");
        // The quest is finished before the rewards arrive, so the screen must still remember that
        // it waits for them. Reply then pushes the finished quest once more, which must not
        // disturb this either.
        _lobby.Server.Push(new PlayerMessage.QuestUpdatedS2C { UserQuest = Quest(BigChest, 3, UserQuestState.Finished) });
        ScreenInput.Run(_host, 0.5f);
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.5f);
        // The view that reveals the reward is recognized by its button of this name.
        Assert.Contains(_stage!.Canvas.SceneObject.GetComponentsInChildren<Button>(), static button => button.SceneObject.Name == "Anywhere");

        bool IsTabMarked() => _stage!.Canvas.SceneObject.GetComponentsInChildren<RectTransform>(includeInactive: true)
            .First(static rect => rect.SceneObject.Name == "AnyTime").Transform.Find("Dot")!.SceneObject.IsActive;
    }

    /// <summary>
    /// The Answer of the scene returns null for requests other than changing the mode and finishing
    /// a quest. ShowVideo therefore ends without a reward, and the player has to be told.
    /// </summary>
    [Fact]
    public void VideosWithoutARewardAreReported()
    {
        // VIPs don't have to watch the video.
        _lobby.IsVip = true;
        _lobby.Known = [Quest(PlayDaily, 0)];
        var model = Open<QuestsViewModel, QuestsModel>();
        model.ShowVideo();
        ScreenInput.Run(_host, 0.5f);
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("No video"));
    }

    public void Dispose()
    {
        // The tests that only use a manager have no stage. Where there is one, it goes before the
        // host, which was created earlier.
        _stage?.Dispose();
        _host.Dispose();
    }

    private static UserQuestDto Quest(int id, int counter, UserQuestState state = UserQuestState.Running) =>
        new() { Id = id, Counter = counter, State = state };

    /// <summary>
    /// Lets the service start shortly after a midnight for which new quests are due, without
    /// waiting for a real one.
    /// </summary>
    private void EnterLobbyAfterMidnight(int seconds)
    {
        Open<QuestsViewModel>();
        var (state, midnight) = (_lobby.Get<IGameServerState>(), new DateTime(2026, 5, 9, 0, 0, 0, DateTimeKind.Utc));
        // The manager derives the next change from the server's clock, so the clock is set to
        // 23:00 first. Initialized after midnight, the manager would wait for the following one,
        // and nothing would be due.
        state.Init(midnight.AddHours(-1), default, 1, [], 0);
        _lobby.Get<IQuestManager>().Initialize([]);
        // Moves only the clock. The manager still expects new quests at the midnight that has just
        // passed, and the service finds this when it starts.
        state.Init(midnight.AddSeconds(seconds), default, 1, [], 0);
        _lobby.Get<IQuestAutoRerollService>().Initialize();
        ScreenInput.Run(_host, 0.5f);
    }

    /// <summary>
    /// Builds a new stage from the scene and shows the view for half a second. Call it once in a
    /// test, because Dispose only reaches the last stage.
    /// </summary>
    private void Open<TViewModel>()
        where TViewModel : class, Core.Client.UI.IViewModel
    {
        _stage = new VisualStage(_lobby.Register, texts: new WrittenTexts());
        _stage.Manager.ShowView<TViewModel>();
        ScreenInput.Run(_host, 0.5f);
    }

    /// <summary>
    /// Does the same but returns the model, for tests that read its lists or close the screen by
    /// disposing it.
    /// </summary>
    private TModel Open<TViewModel, TModel>()
        where TViewModel : class, Core.Client.UI.IViewModel<TViewModel, TModel>
        where TModel : class, Core.Client.UI.IModel
    {
        _stage = new VisualStage(_lobby.Register, texts: new WrittenTexts());
        var model = _stage.Manager.ShowView<TViewModel, TModel>()!;
        ScreenInput.Run(_host, 0.5f);
        return model;
    }

    private void ClickOn(int quest)
    {
        // The stage uses WrittenTexts too, so this text equals that of the quest's label. If
        // several labels had the same text, the first would be clicked.
        var text = BaseDataFacade.Instance.QuestClientDefs[quest].GetText(new WrittenTexts());
        ScreenInput.Click(_host, _stage!.Canvas.SceneObject.GetComponentsInChildren<Label>().First(label => label.Text == text).RectTransform);
    }

    /// <summary>
    /// The lobby scene with quests, a VIP licence and server answers that a test can choose.
    /// </summary>
    private sealed class Quests : LobbyScene
    {
        /// <summary>
        /// Set while the stage is built, so Get can't be used before Open.
        /// </summary>
        private ILifetimeScope _container = null!;

        /// <summary>
        /// The answers refer to Server itself, which works because they only run for a request,
        /// long after the property is set. Whatever isn't handled here gets null, as if the reply
        /// were lost.
        /// </summary>
        public Quests() => Server = new()
        {
            Waiting = [],
            Answer = request =>
            {
                if (request is PlayerMessage.ChangeGameModeC2S)
                    return new PlayerMessage.ChangeGameModeS2C { Status = StatusCode.Ok };
                if (request is not PlayerMessage.QuestFinishC2S finish)
                    return null;
                // The news that the quest is finished arrives before the reply with the reward.
                Server!.Push(new PlayerMessage.QuestUpdatedS2C { UserQuest = Quest(finish.QuestId, 3, UserQuestState.Finished) });
                return new PlayerMessage.QuestFinishS2C
                {
                    Rewards = [new StuffRewardDescription { StuffId = BaseDataFacade.Instance.QuestClientDefs[finish.QuestId].RewardStuffId, Amount = 1 }],
                };
            },
        };

        public FakeServer Server { get; }

        /// <summary>
        /// Returned by CreateQuests, so it has to be set before the stage is built.
        /// </summary>
        public UserQuestDto[] Known { get; set; } = [];

        public bool IsVip { get; set; }

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        /// <summary>
        /// Pushes a profile of the next season together with its pass. The increment comes first,
        /// so LastBpSeasonId and the only entry of BpPremiums name the same season.
        /// </summary>
        public void BuyPassOfNextSeason()
        {
            var profile = CreateProfile();
            profile.BpPremiums = [++profile.LastBpSeasonId];
            Push(new PlayerMessage.ChangeProfileS2C { Profile = profile, ChangeType = Game.Common.Entities.Enums.UserProfileChangeType.InitProfile });
        }

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            // Comes after base.Register, since Autofac resolves the last registration of a
            // service.
            builder.RegisterInstance<IGameServerApi>(Server);
            builder.RegisterBuildCallback(container =>
            {
                _container = container;
                // These services are initialized as soon as the container exists, before a view
                // can ask them about the pass or a video.
                container.Resolve<IVipPassInfo>().Initialize(container.Resolve<IUserProfileController>());
                container.Resolve<IAdvertisingManager>().Initialize(1, 1);
            });
        }

        /// <summary>
        /// Opens nothing, because Open of the tests shows the view that each of them needs.
        /// </summary>
        public override void Open(VisualStage stage)
        {
        }

        protected override UserQuestDto[] CreateQuests() => Known;

        /// <summary>
        /// The licence of a VIP ends at the last possible date, so it stays valid even when a test
        /// moves the server's clock.
        /// </summary>
        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            if (IsVip)
                profile.Licences[LicenceFlags.Vip] = DateTime.MaxValue;
            return profile;
        }
    }
}
