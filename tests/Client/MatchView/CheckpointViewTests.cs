/*
 * Checks the views of the pushed train and its checkpoints in the cooperative train mode. The
 * first test loads the train on the server and lets the match carry it to a checkpoint. The others
 * set values directly on the client's model and watch the view follow. ShowTrain takes that view
 * from a pool.
 */
using Client.Hud.World;
using Engine;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight.MatchView.InteractiveObjects;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;

namespace Client.Tests.MatchView;

public sealed class CheckpointViewTests() : MatchViewTests(GameModeCode.CoopTrain, TestGame.Location, new CoopTrainConfig())
{
    [Fact]
    public void CheckpointsDisappearWhenTheTrainArrives()
    {
        // Sorted from left to right, so the expected values say that the left checkpoint is
        // reached first.
        PushedCollectorCheckpointView[] views = [.. Domain.All<PushedCollectorCheckpoint>().OrderBy(static checkpoint => checkpoint.Position.x)
            .Select(checkpoint => Container.Create<PushedCollectorCheckpointView>(view => view.Model = checkpoint))];
        Run(2);
        Match.Match.Core.Domain.All<Game.Server.Fight.Actors.InteractiveObjects.PushedCollector>().Single().LoadKrobles(Match.Players[0], 70);
        // The loop gives up after 50 rounds, so a train that never arrives leads to a failed
        // assertion and not to an endless test.
        for (var i = 0; i < 50 && Domain.All<PushedCollectorCheckpoint>().Count == 2; i++)
            Run(10);
        Run(2);
        Assert.Equal([false, true], views.Select(static view => view.IsAlive()));
    }

    [Fact]
    public void TrainsMoveWhileTheyAreLoadedAndStayInPlaceWhenRemoved()
    {
        var view = ShowTrain();
        var train = view.Model!;
        // The load is shown beside the train and not below it, so the search starts at the parent.
        var load = view.Transform.Parent!.SceneObject.GetComponentInChildren<GraveInformerWidget>(includeInactive: true)!;
        var body = (Figure)view.SkeletonAnimation!;
        Run(2);
        Assert.Equal(("passive", 0), (body.Playing[0], load.CurrentKrobleCount));

        train.IsCollecting = true;
        train.CollectedCount = 12;
        train.Position = new(3f, -10f);
        Run(20);
        Assert.Equal(("active", 12, 3f), (body.Playing[0], load.CurrentKrobleCount, MathF.Round(view.Transform.Position.X, 1)));

        // The position is reset along with the train's death, and the view must not jump to the
        // origin.
        train.IsDead = true;
        train.Position = default;
        Run(5);
        Assert.Equal(3f, MathF.Round(view.Transform.Position.X, 1));
    }

    [Fact]
    public void TrainsMoveHalfOfTheRemainingDistancePerFrame()
    {
        var view = ShowTrain();
        var start = view.Transform.Position.X;
        view.Model!.Position += new Game.Common.Base.Vector2(1f, 0f);
        // Half of 1 is 0.5, and half of the remaining 0.5 makes 0.75.
        foreach (var expected in new[] { 0.5f, 0.75f })
        {
            Host.Step(0.02f);
            Assert.Equal(expected, view.Transform.Position.X - start, 0.001f);
        }
    }

    private PushedCollectorView ShowTrain() => Container.Create<ModelPool<PushedCollectorView>>()
        .GetOrCreate(view => (view.GraphicsName, view.Model) = ("train", Domain.All<PushedCollector>().Single()));
}
