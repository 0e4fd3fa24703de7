/*
 * Checks how hot spots and collectors show their progress through lamps, bars, colours and
 * messages. Both tests change an entity on the server, run two ticks so that the client receives
 * the change, and then read the view and its informer widget. Client and server entities are
 * matched by their node ids.
 */
using Client.Hud.Messages;
using Client.Hud.World;
using Core.Rx;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Actors.InteractiveObjects;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.InteractiveObjects;
using KrobleView.MatchView.InteractiveObjects;
using Screens.Events;

namespace Client.Tests.MatchView;

/// <summary>Tests the views of collectors and hot spots.</summary>
public sealed class SpotViewTests() : MatchViewTests(GameModeCode.CoopHotSpot, TestGame.Location, new CoopHotSpotConfig { TargetScore = 1000 })
{
    /// <summary>Players whose team has finished a hot spot have to go to another one.</summary>
    [Theory]
    [InlineData(1, "passive_R")]
    [InlineData(2, "passive_B")]
    public void LampsShowWhichTeamHasFinished(byte team, string lamps)
    {
        var spot = Domain.All<HotSpotCollector>()[0];
        var view = Container.Create<HotSpotCollectorView>(view => view.Model = spot);
        // Neither team has finished yet, so the lamps must show neither colour.
        Assert.Equal("passive", Playing());
        var messageTypes = new List<MainHUDMessageEventType>();
        using var owner = RxExtensions.CreateCompositeDisposable();
        // The subscription begins before the score changes, so the list holds the messages that
        // this change causes.
        owner.Subscribe<GameEventMainHUDMessage>(message => messageTypes.Add(message.MessageType), GameEventQueue.Immediately);
        // Each team has its own score entry for a spot, and this is the one on the server.
        var score = Match.Match.Core.Domain.All<HotSpotCollectorTeamScore>().Single(score => score.CollectorId == spot.Node.Id && score.TeamId == team);
        score.CurrentScore = score.MaxScore;
        Run(2);
        Assert.Equal(lamps, Playing());
        // Team 1 is the team of the current player, so its success is green and that of team 2 is
        // red. The list comparison also rejects a repeated message.
        Assert.Equal([team == 1 ? MainHUDMessageEventType.Green : MainHUDMessageEventType.Red], messageTypes);
        // The widget is not below the view but beside it, so the search starts at the parent.
        var bars = view.Transform.Parent!.SceneObject.GetComponentInChildren<HotSpotCollectorInformerWidget>(includeInactive: true)!;
        Assert.Equal(team == 1 ? (1f, 0f) : (0f, 1f), (bars.MyTeamProgress.FillAmount, bars.EnemyTeamProgress.FillAmount));

        // Reads the first track of the figure anew at each call, which allows the same check
        // before and after the change.
        string? Playing() => ((Figure)view.Lights!.Controller.SkeletonAnimation!).Playing[0];
    }

    [Fact]
    public void CollectorBarShowsTheRemainingCapacity()
    {
        var tube = (Game.Server.Fight.Actors.InteractiveObjects.Collector)Match.Players[0].GetSingleton<IInteractiveObjectFacade>()
            .Create(new CollectorDescriptor(new Game.Common.Base.Vector2(5f, 5f), 1))!;
        Run(2);
        var model = Domain.All<Collector>().Single(collector => collector.Node.Id == tube.Node.Id);
        var view = Container.Create<ModelPool<CollectorView>>().GetOrCreate(view => (view.GraphicsName, view.Model) = ("box", model));
        var bar = view.Transform.Parent!.SceneObject.GetComponentInChildren<CollectorInformerWidget>(includeInactive: true)!;
        // An empty collector has all its room left, so the bar starts full and in its normal
        // colour.
        Assert.Equal((1f, bar.Color), (bar.FillAmount, bar.ProgressWidget.Fill.Color));
        // With room for 100, 75 are collected and 25 remain, which gives 0.25. Multiplying before
        // dividing loses less if the numbers are whole.
        tube.CollectedCount = tube.RemainingCapacity * 3 / 4;
        Run(2);
        Assert.Equal((0.25f, bar.LittleRoomColor), (bar.FillAmount, bar.ProgressWidget.Fill.Color));
        // If both colours were equal, the colour checks above could not tell the two states apart.
        Assert.NotEqual(bar.Color, bar.LittleRoomColor);
    }
}
