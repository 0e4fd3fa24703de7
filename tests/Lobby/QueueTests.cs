/*
 * Runs the matchmaking screens on a windowless host against a fake server, and checks what they
 * show, which requests they send and which rooms they join. The constructor opens the matchmaking
 * view. Tests then push the state of the queue with SendQueue, let time pass with Run and read the
 * labels, the models or the recorded requests. Nothing moves between these calls, since the host
 * only advances when it is stepped. Requests for boosters stay pending until the test calls Reply.
 */
using Autofac;
using Client.Server;
using Core.Rx;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Lobby.Matchmaking;
using Screens.Events;
using Visual.Lobby;

namespace Lobby.Tests;

public sealed class QueueTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Queue _queue = new();
    private readonly VisualStage _stage;
    private readonly MatchmakingModel _model;

    public QueueTests()
    {
        // The host already exists here, because field initializers run before the constructor. The
        // short run at the end lets the view lay itself out before a test reads it.
        _stage = new VisualStage(_queue.Register);
        _model = _stage.Manager.ShowView<MatchmakingViewModel, MatchmakingModel>()!;
        Run(0.1f);
    }

    /// <summary>
    /// Texts of the player cards in the order in which the scene returns them. Empty labels are
    /// skipped, so a free place only counts through its placeholder, such as "Player 4".
    /// </summary>
    private string[] Cards =>
        [.. SceneManager.FindComponents<Label>()
            .Where(static label => label.SceneObject.Name is "Name" or "Who" && label.Text is { Length: > 0 })
            .Select(static label => label.Text!)];

    public void Dispose()
    {
        // Reverse order of creation: the stage goes before the host it runs on.
        _stage.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void PlayersAreShownBeforeFreePlaces()
    {
        SendQueue("Ann", "Bob", "Cid");
        Assert.Equal(["Ann", "Bob", "Cid", "Player 4"], Cards);
        SendQueue("Ann", "Cid");
        Assert.Equal(["Ann", "Cid", "Player 3", "Player 4"], Cards);
        // The cards don't follow the order of the message here. Dan gets the second place, which
        // Bob had left, and Cid is third again.
        SendQueue("Ann", "Cid", "Dan", "Eve");
        Assert.Equal(["Ann", "Dan", "Cid", "Eve"], Cards);
    }

    [Fact]
    public void DeactivatedBoostersAreRefunded()
    {
        var insurance = Find(BattleBoosterType.KroblesInsurance);
        var twice = Find(BattleBoosterType.KroblesPercentLvl1);
        var five = Find(BattleBoosterType.KroblesPercentLvl2);
        var money = _model.HardCurrency;
        _queue.Server.Answer = static _ => new PlayerMessage.BattleBoosterOperationS2C { Status = StatusCode.Ok };

        Use(insurance);
        Use(twice);
        Assert.Equal(money - insurance.Price - twice.Price, _model.HardCurrency);
        // Only one booster of a kind can be active. The other one is kept for another match.
        Use(five);
        // Activating the second percentage booster gives the first one back as an item, not as
        // money: it is idle with one available. The insurance is of another kind and stays active.
        Assert.Equal((MatchmakingBattleBoosterModel.State.Idle, 1), (twice.CurrentState, twice.AvailableCount));
        Assert.Equal(MatchmakingBattleBoosterModel.State.Activated, insurance.CurrentState);
        // Taken after the third purchase, so that the refund below can be measured against it.
        var left = _model.HardCurrency;

        // A refused deactivation must change nothing: the booster stays active and no money comes
        // back. With the accepted one below, exactly its price is returned.
        _queue.Server.Answer = static _ => new PlayerMessage.BattleBoosterOperationS2C { Status = StatusCode.Error };
        Use(five);
        Assert.Equal((MatchmakingBattleBoosterModel.State.Activated, left), (five.CurrentState, _model.HardCurrency));
        _queue.Server.Answer = static _ => new PlayerMessage.BattleBoosterOperationS2C { Status = StatusCode.Ok };
        Use(five);
        Assert.Equal((MatchmakingBattleBoosterModel.State.Idle, left + five.Price), (five.CurrentState, _model.HardCurrency));
    }

    [Fact]
    public void MissingBoostersLeaveNoGap()
    {
        var start = FindStart();
        // This booster has the first "Take" button, so a gap in its place would move the leftmost
        // remaining button to the right.
        _model.BattleBoosters.Remove(Find(BattleBoosterType.KroblesInsurance));
        Run(0.1f);
        Assert.Equal(start, FindStart(), 1f);

        float FindStart() => _stage.Canvas.SceneObject.GetComponentsInChildren<Button>()
            .Where(static button => button.SceneObject.Name == "Take").Min(static button => button.RectTransform.WorldArea.X);
    }

    [Fact]
    public void QueueCannotBeLeftOnceTheMatchStarts()
    {
        // Before the match starts, Escape leaves the queue by joining the meta room. This one
        // entry in Joined is the baseline for the checks below.
        Press(Key.Escape);
        Assert.Equal([RoomTypeCode.Meta], _queue.Joined);

        SendQueue("Ann", "Bob", "Cid", "Dan");
        _queue.Server.Push(new PlayerMessage.StartMatchS2C());
        Run(0.1f);
        // Pressed right after the start and again about 2.5 seconds later. Neither press may add a
        // second entry.
        Press(Key.Escape);
        Run(2.5f);
        Press(Key.Escape);
        Assert.Equal([RoomTypeCode.Meta], _queue.Joined);
        // By now, the levels of all players are visible.
        Assert.All(_model.Players, player => Assert.Equal(3 + player.Id, player.Level));
        // About 5.7 seconds have passed since the start by the end of this run, enough for the
        // match to be joined as the second room.
        Run(3f);
        Assert.Equal(2, _queue.Joined.Count);
    }

    [Fact]
    public void TitleStaysInTheMiddleWithoutABonusOfTheLeague()
    {
        SendQueue("Ann", "Bob", "Cid", "Dan");
        _queue.Server.Push(new PlayerMessage.StartMatchS2C());
        Run(3f);
        Assert.Equal(0, _model.LeagueBonusPercent);
        var parts = _stage.Canvas.SceneObject.GetComponentsInChildren<Graphic>();
        var icon = parts.Single(static part => part.SceneObject.Name == "Power").RectTransform.WorldArea;
        // The parent is checked too, because Single throws if another label is also called
        // "Number".
        var level = parts
            .Single(static part => part.SceneObject.Name == "Number" && part.Transform.Parent!.SceneObject.Name == "Strength")
            .RectTransform.WorldArea;
        var ribbon = parts.Single(static part => part.SceneObject.Name == "Ribbon").RectTransform.WorldArea;
        // Compares the middle of the ribbon with the middle of icon and number together. With an
        // icon at 90 and a number at 110 that is 30 wide, the pair spans 90 to 140 and its middle
        // is 115.
        Assert.Equal(ribbon.X + (ribbon.Width / 2f), (icon.X + level.X + level.Width) / 2f, 2f);
    }

    [Fact]
    public void GoalAndAdviceAreShownBeforeTheMatch()
    {
        const string Goal = "Have the most krobles at the end.";
        const string Advice = "Do not carry too many at once: whoever falls drops many of them.";
        SendQueue("Ann", "Bob", "Cid", "Dan");
        // A full queue alone doesn't show the texts. They need the start message.
        Assert.False(ScreenInput.IsShown(Goal));
        _queue.Server.Push(new PlayerMessage.StartMatchS2C());
        Run(1.5f);
        // Both texts stay visible until the match starts.
        Assert.Equal((true, true), (ScreenInput.IsShown(Goal), ScreenInput.IsShown(Advice)));
        Run(2.5f);
        Assert.Equal((true, true), (ScreenInput.IsShown(Goal), ScreenInput.IsShown(Advice)));
    }

    [Fact]
    public void BoostersCanBeBoughtUntilTheMatchIsJoined()
    {
        SendQueue("Ann", "Bob", "Cid", "Dan");
        _queue.Server.Push(new PlayerMessage.StartMatchS2C());
        // Late enough to be close to joining, but still before it: the room is joined between 4.5
        // and 5.5 seconds after the start.
        Run(4.5f);
        Assert.Empty(_queue.Joined);
        var button = _stage.Canvas.SceneObject.GetComponentsInChildren<Button>().First(static button => button.SceneObject.Name == "Take");
        ScreenInput.Click(_host, button.RectTransform);
        var request = Assert.Single(_queue.Server.Sent.OfType<PlayerMessage.BattleBoosterOperationC2S>());
        Assert.Equal((BattleBoosterType.KroblesInsurance, BattleBoosterOperationCode.Activate), (request.BoosterType, request.OperationCode));
        // The match doesn't wait for the reply.
        Run(1f);
        Assert.Equal([RoomTypeCode.Battle], _queue.Joined);
    }

    [Fact]
    public void StickersDisappearAndCannotBeRepeatedImmediately()
    {
        SendQueue("Ann", "Bob");
        var stickerEvents = 0;
        using var owner = RxExtensions.CreateCompositeDisposable();
        // Immediate delivery counts the event while it is raised, without waiting for a later
        // step.
        owner.Subscribe<GameViewEventStickerShown>(() => stickerEvents++, GameEventQueue.Immediately);
        _model.Stickers[0].ShowSticker();
        // The second sticker comes while the first is still visible, so it must cause neither a
        // request nor an event.
        _model.Stickers[1].ShowSticker();
        Assert.Single(_queue.Server.Sent.OfType<PlayerMessage.ShowStickerC2S>());
        Assert.Single(_model.Players, static player => player.StickerShown);
        Run(3.2f);
        Assert.DoesNotContain(_model.Players, static player => player.StickerShown);
        Assert.Equal(1, stickerEvents);
    }

    /// <summary>Other players are only shown once the current player is in the queue, since their side isn't known before.</summary>
    [Fact]
    public void PlayersAreShownOnTheSideOfTheirTeam()
    {
        // Team must hold Ann's side even though Bob is first in the message and has another team
        // number.
        var teams = _stage.Manager.ShowView<CoopMatchmakingViewModel, CoopMatchmakingModel>()!;
        SendQueue(("Bob", 2), ("Cid", 2), ("Ann", 1), ("Dan", 1));
        Assert.Equal(("Ann Dan", "Bob Cid"), Describe());
        SendQueue(("Bob", 2), ("Ann", 1), ("Eve", 1));
        Assert.Equal(("Ann Eve", "Bob {{MATCHMAKING_PLAYER}} 1"), Describe());
        // Each side has two places. Fay is the third of team 1, so she is left out and doesn't
        // fill the free place on the other side.
        SendQueue(("Bob", 2), ("Ann", 1), ("Eve", 1), ("Fay", 1));
        Assert.Equal(("Ann Eve", "Bob {{MATCHMAKING_PLAYER}} 1"), Describe());

        (string Own, string Others) Describe() =>
            (string.Join(' ', teams.Team.Select(static slot => slot.Name)), string.Join(' ', teams.EnemyTeam.Select(static slot => slot.Name)));
    }

    private MatchmakingBattleBoosterModel Find(BattleBoosterType type) => _model.BattleBoosters.Single(booster => booster.BattleBoosterType == type);

    /// <summary>
    /// Runs one booster operation from request to reply. One request locks all boosters, and the
    /// reply unlocks them whether it is a success or an error. Set Server.Answer before calling
    /// this.
    /// </summary>
    private void Use(MatchmakingBattleBoosterModel booster)
    {
        booster.UseBattleBooster();
        Assert.All(_model.BattleBoosters, static booster => Assert.True(booster.Pending));
        _queue.Server.Reply();
        Assert.All(_model.BattleBoosters, static booster => Assert.False(booster.Pending));
    }

    /// <summary>
    /// For tests in which teams don't matter: everybody gets team 0.
    /// </summary>
    private void SendQueue(params string[] names) => SendQueue([.. names.Select(static name => (name, (byte)0))]);

    /// <summary>
    /// Sends the whole queue, so whoever is missing from the list has left. Ids and levels come
    /// from the first letter: Ann gets id 1 and level 3, Bob 2 and 4. Names therefore need
    /// different capital initials within a test.
    /// </summary>
    private void SendQueue(params (string Name, byte Team)[] players)
    {
        _queue.Server.Push(new PlayerMessage.MatchMakingQueueChangedS2C
        {
            Players =
            [
                .. players.Select(player => new UserProfileBattleEntry
                {
                    Id = player.Name[0] - 'A' + 1,
                    Name = player.Name,
                    TeamId = player.Team,
                    Character = _queue.Create((byte)(player.Name[0] - 'A' + 3)),
                }),
            ],
        });
        Run(0.1f);
    }

    private void Run(float seconds)
    {
        // Small fixed steps let timers and animations advance as in a running game. Run(0.1f)
        // makes two steps.
        for (var time = 0f; time < seconds; time += 0.05f)
            _host.Step(0.05f);
    }

    /// <summary>
    /// The key is down for one step and up for another, so that the game sees both changes. A press
    /// takes 0.04 seconds of game time.
    /// </summary>
    private void Press(Key key)
    {
        InputDevices.Press(key);
        _host.Step(0.02f);
        InputDevices.Release(key);
        _host.Step(0.02f);
    }

    private sealed class Queue : MatchmakingScene
    {
        public FakeServer Server { get; } = new() { Waiting = [] };

        public override void Register(ContainerBuilder builder)
        {
            // The base registrations come first, because Autofac resolves a service to its last
            // registration. In the other order, the fake server could be replaced.
            base.Register(builder);
            builder.RegisterInstance<IGameServerApi>(Server);
        }

        public UserCharacterDto Create(byte level) => CreateCharacter(FindCharacter("nappo"), level);
    }
}
