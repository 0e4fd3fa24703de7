/*
 * Drives the trophy road screen and its panel in the lobby with simulated input, and checks what
 * is shown and which rewards are requested. A test first fills in the nested Road scene and then
 * creates the stage, because Road builds the player's profile from its properties. Road also
 * answers as the server: it notes a requested goal in Asked, and on success it pushes a changed
 * profile before the reply. ScreenInput.Run lets the game advance between an input and the checks
 * on its result.
 */
using Autofac;
using Client.Widgets.Paths;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.TitleScreen;
using Lobby.TrophyRoad;
using Screens.Skeletons;
using Screens.Widgets.Layout;
using Screens.Widgets.Lists;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>Tests with the real goals: cards at 46 ribbons, Dotsy at 50, a surprise at 60, and the last chest at 13400.</summary>
public sealed class TrophyRoadTests : IDisposable
{
    /// <summary>
    /// Ids of goals, not amounts of reputation. The rows below use the same numbers as text, so
    /// "67,9" means the cards and Dotsy.
    /// </summary>
    private const int ToyBox = 8;
    private const int Cards = 67;
    private const int Dotsy = 9;

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Road _road = new();
    /// <summary>
    /// Null until a test has filled in _road and opened the stage, so Dispose has to allow for a
    /// test that fails before that.
    /// </summary>
    private VisualStage? _stage;

    public void Dispose()
    {
        // The stage was created while the host was running, so it goes first.
        _stage?.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// The fill isn't current divided by wanted. For 58 of 60 the expected 0.6 fits a bar that runs
    /// from 55 to 60: (58 - 55) / (60 - 55). A reputation of 50 lies before that start, and the bar
    /// stays at 0 instead of going negative. With "67,9" waiting, the cards at 46 are offered
    /// before Dotsy at 50.
    /// </summary>
    [Theory]
    [InlineData(58, 58, "", "Next: Surprise", "58", "/60", 0.6f)]
    // Reached goals stay reached, but the bar shows the current reputation.
    [InlineData(50, 58, "", "Next: Surprise", "50", "/60", 0f)]
    [InlineData(5, 5, "", "Next: Blotta", "5", "/10", 0.5f)]
    // A reward that can be taken comes before the next goal.
    [InlineData(58, 58, "67,9", "For you: Blotta", "58", "/46", 1f)]
    [InlineData(13500, 13500, "", "More is on the way!", "13500", "", 1f)]
    [InlineData(100, 13500, "", "Next: Treasure chest", "100", "/13400", 0f)]
    [InlineData(13500, 13500, "63", "For you: Treasure chest", "13500", "/13400", 1f)]
    public void LobbyShowsTheNextRewardOfTheTrophyRoad(int now, int most, string waiting, string line, string current, string wanted, float fill)
    {
        _road.Now = now;
        _road.Most = most;
        // RemoveEmptyEntries keeps empty parts away from int.Parse, which would throw on them.
        _road.Waiting = [.. waiting.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];
        Open().Manager.ShowView<TitleScreenViewModel>();
        ScreenInput.Run(_host, 0.2f);
        var panel = Find("TrophyRoadPanel");
        // The labels are compared in the order in which the tree returns them, so Next, Current
        // and Wanted must also stay in this order there.
        Assert.Equal(
            [line, current, wanted],
            panel.GetComponentsInChildren<Label>()
                .Where(static label => label.SceneObject.Name is "Next" or "Current" or "Wanted")
                .Select(static label => label.Text));
        Assert.Equal(fill, panel.GetComponentsInChildren<Panel>().Single(static image => image.SceneObject.Name == "Fill").FillAmount, 0.001f);
        Assert.Equal(waiting.Length > 0, panel.GetComponentsInChildren<Panel>().Any(static image => image.SceneObject.Name == "Spot"));
        // The label doesn't tell whether the reward is the character or only cards.
        Assert.Equal(line == "For you: Blotta", ScreenInput.IsShown("3 cards"));
    }

    /// <summary>
    /// Takes three rewards in three steps: Dotsy with Enter, the cards with their own button, and
    /// the toy box with Enter again. The requests must come in the order 9, 67, 8, although the toy
    /// box is first in Waiting.
    /// </summary>
    [Fact]
    public void TrophyRoadRewardsAreTakenOnceAndCharactersFirst()
    {
        _road.Now = 52;
        _road.Most = 52;
        _road.Waiting = [ToyBox, Cards, Dotsy];
        Open().Manager.ShowView<TrophyRoadViewModel>();
        ScreenInput.Run(_host, 5f);
        Assert.True(ScreenInput.IsShown("Take Dotsy"));
        // Characters that the player's figure has passed are in colour. Pillo is still dark.
        Assert.Equal([0f, 1f], Find("Goals").GetComponentsInChildren<SkeltaWidget>().Select(static figure => figure.CoverAmount).TakeLast(2));
        // Two presses with no Run between them must lead to a single request, which the check of
        // Asked proves.
        ScreenInput.Press(_host, Key.Enter);
        ScreenInput.Press(_host, Key.Enter);
        ScreenInput.Run(_host, 0.5f);
        Assert.Equal([Dotsy], _road.Asked);
        ScreenInput.Click(_host, "Got it");
        ScreenInput.Run(_host, 0.5f);
        Assert.False(ScreenInput.IsShown("Take Dotsy"));

        // The main button takes the toy box now, and the cards have their own button below them.
        var take = Find("Goals").GetComponentsInChildren<Label>().Single(static label => label.Text == "Take").RectTransform;
        // The children of Goals have the same order as the goals in the definition, so an index
        // found there also finds the element on the screen.
        var goalIndex = BaseDataFacade.Instance.TrophyRoadDef.Goals.FindIndex(static goal => goal.Id == Cards);
        // A smaller Y is lower on the screen. This makes sure that the button found is the one
        // under the cards and not the main button.
        Assert.True(take.WorldArea.Center.Y < Find("Goals").Transform.Children[goalIndex].Find("Place/Shown/Name")!.Rect!.WorldArea.Y);
        ScreenInput.Click(_host, take);
        ScreenInput.Run(_host, 0.5f);
        Assert.Equal([Dotsy, Cards], _road.Asked);
        ScreenInput.Click(_host, "Got it");
        ScreenInput.Run(_host, 0.5f);
        ScreenInput.Press(_host, Key.Enter);
        ScreenInput.Run(_host, 0.5f);
        Assert.Equal([Dotsy, Cards, ToyBox], _road.Asked);
        Assert.Empty(TestLog.Shared.Take());
    }

    [Fact]
    public void ClickOnTheFigureTakesTheCharacter()
    {
        _road.Now = 52;
        _road.Most = 52;
        _road.Waiting = [Dotsy];
        Open().Manager.ShowView<TrophyRoadViewModel>();
        ScreenInput.Run(_host, 5f);
        var goalIndex = BaseDataFacade.Instance.TrophyRoadDef.Goals.FindIndex(static goal => goal.Id == Dotsy);
        // The figure's own place is at its feet, so the click goes 170 further up to hit the body.
        var feet = ScreenInput.FindPlace(Find("Goals").Transform.Children[goalIndex].Find("Place/Shown/Large/Figure")!.Rect!);
        ScreenInput.Click(_host, feet with { Y = feet.Y + 170f });
        ScreenInput.Run(_host, 0.5f);
        Assert.Equal([Dotsy], _road.Asked);
    }

    /// <summary>
    /// With an error status, Road answers without rewards and leaves Waiting and the profile as
    /// they are. The button must therefore be back once the message is closed with OK.
    /// </summary>
    [Fact]
    public void RefusedRewardCanBeTakenAgain()
    {
        _road.Now = 52;
        _road.Most = 52;
        _road.Waiting = [Cards];
        _road.Status = StatusCode.Error;
        Open().Manager.ShowView<TrophyRoadViewModel>();
        ScreenInput.Run(_host, 5f);
        ScreenInput.Click(_host, "Take");
        ScreenInput.Run(_host, 0.5f);
        Assert.False(ScreenInput.IsShown("Got it"));
        ScreenInput.Click(_host, "OK");
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("Take"));
    }

    [Fact]
    public void LessonsFindAndScrollToTrophyRoadGoals()
    {
        _road.Now = 52;
        _road.Most = 52;
        _road.Waiting = [Dotsy];
        _road.HasLessons = true;
        IUIPathNodeSystem? paths = null;
        // This test doesn't use Open because it needs a service from the container. The build
        // callback runs when the container is built and puts the service in paths, which is why
        // paths can be used after the stage exists.
        _stage = new VisualStage(builder =>
        {
            _road.Register(builder);
            builder.RegisterBuildCallback(container => paths = container.Resolve<IUIPathNodeSystem>());
        });
        _stage.Manager.ShowView<TrophyRoadViewModel>();
        ScreenInput.Run(_host, 0.2f);
        var goalIndex = BaseDataFacade.Instance.TrophyRoadDef.Goals.FindIndex(static goal => goal.Id == Dotsy);
        Assert.True(paths!.GetPath(UIPathNodeId.TrophyRoadScreen_RewardButton, goalIndex, out var path));
        // The path names the goal by its index among the children, not by its id. The lookup after
        // this checks that a button really is at that place.
        Assert.EndsWith($"TrophyRoadGoal[{goalIndex}]/Place/Reward", path);
        var goal = Find("Goals").Transform.Children[goalIndex];
        Assert.NotNull(goal.Find("Place/Reward")!.SceneObject.GetComponent<Button>());

        var list = Find("Road");
        var scroll = list.GetComponent<ScrollToTargetAnimate>()!;
        var here = list.GetComponentInChildren<MoveInParentWidget>()!;
        // The position in which the screen opens. Scrolling to the last goal and then back to the
        // marker must end here again.
        var start = scroll.NormalizedScrollPosition;
        // Switched off so that the component doesn't move the list itself. ToTarget has to work at
        // once, as the position is read with no Run after it.
        scroll.Enabled = false;
        scroll.Target = Find("Goals").Transform.Children[^1].Rect;
        scroll.ToTarget();
        Assert.Equal(1f, scroll.NormalizedScrollPosition, 0.01f);
        scroll.Target = here.RectTransform;
        scroll.ToTarget();
        Assert.Equal(start, scroll.NormalizedScrollPosition, 0.01f);
    }

    /// <summary>
    /// Single throws if the name is missing or is used twice, so the names passed in must be unique
    /// among the elements that exist at that moment.
    /// </summary>
    private static SceneObject Find(string name) => SceneManager.FindComponents<RectTransform>().Single(rect => rect.SceneObject.Name == name).SceneObject;

    private VisualStage Open()
    {
        // Empties the shared log, so that a later check sees just what was written since the stage
        // was opened.
        TestLog.Shared.Take();
        return _stage = new VisualStage(_road.Register);
    }

    private sealed class Road : TrophyRoadScene
    {
        public int Now { get; set; }

        public int Most { get; set; }

        /// <summary>
        /// Ids of reached goals whose reward hasn't been taken yet. An id whose goal lies above
        /// Most has no effect.
        /// </summary>
        public int[] Waiting { get; set; } = [];

        public StatusCode Status { get; set; } = StatusCode.Ok;

        /// <summary>
        /// Requested goal ids in the order of arrival, refused ones included.
        /// </summary>
        public List<int> Asked { get; } = [];

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            (profile.Resources[ResourceType.TotalReputation], profile.Resources[ResourceType.TotalReputationMax]) = (Now, Most);
            // Reached goals map to true if their reward is taken and to false if it waits. With
            // Most = 52 and Waiting = [67], goal 67 is false, the others up to 52 are true, and
            // the surprise at 60 has no entry.
            profile.ReachedTrGoals = new(BaseDataFacade.Instance.TrophyRoadDef.Goals.Where(goal => goal.Reputation <= Most)
                .ToDictionary(static goal => goal.Id, goal => !Waiting.Contains(goal.Id)));
            return profile;
        }

        protected override RpcPlayerMessage? Answer(RpcPlayerMessage request)
        {
            var answer = base.Answer(request);
            if (request is not PlayerMessage.GetTrophyRoadRewardC2S take)
                return answer;
            Asked.Add(take.GoalId);
            if (Status != StatusCode.Ok)
                return new PlayerMessage.GetTrophyRoadRewardS2C { Status = Status, Rewards = [] };
            // The profile arrives before the reply.
            Waiting = [.. Waiting.Except([take.GoalId])];
            // CreateProfile reads Waiting, so the goal has to be removed from it before this push.
            // Otherwise the client would still see the reward as waiting.
            Push(new PlayerMessage.ChangeProfileS2C { Profile = CreateProfile(), Diff = new() });
            return answer;
        }
    }
}
