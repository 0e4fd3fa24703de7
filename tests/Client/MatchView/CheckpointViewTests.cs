using Client.Hud.World;
using Fight.Tests.Matches;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight.MatchView.InteractiveObjects;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;

namespace Client.Tests.MatchView;

public sealed class CheckpointViewTests() : MatchViewTests(GameModeCode.CoopTrain, TestGame.Location, new CoopTrainConfig())
{
    /// <summary>The view outlives the place: whoever comes later sees how far the train has got.</summary>
    [Fact]
    public void CheckpointsCheerOnceTheTrainIsThere()
    {
        PushedCollectorCheckpointView[] views = [.. Domain.All<PushedCollectorCheckpoint>().OrderBy(static place => place.Position.x)
            .Select(place => Container.Create<PushedCollectorCheckpointView>(view => view.Model = place))];
        Run(2);
        Assert.Equal(["active", "active"], views.Select(Playing));

        Match.Match.Core.Domain.All<Game.Server.Fight.Actors.InteractiveObjects.PushedCollector>().Single().LoadKrobles(Match.Players[0], 70);
        for (var i = 0; i < 50 && Domain.All<PushedCollectorCheckpoint>().Count == 2; i++)
            Run(10);
        Run(2);
        Assert.Equal(["get", "active"], views.Select(Playing));
    }

    [Fact]
    public void ATrainRollsWhileItIsLoadedAndStaysWhereItEnds()
    {
        var view = ShowTrain();
        var train = view.Model!;
        var load = view.Transform.Parent!.SceneObject.GetComponentInChildren<GraveInformerWidget>(includeInactive: true)!;
        var body = (Figure)view.SkeletonAnimation!;
        Run(2);
        Assert.Equal(("passive", 0), (body.Playing[0], load.CurrentKrobleCount));

        (train.IsCollecting, train.CollectedCount, train.Position) = (true, 12, new(3f, -10f));
        Run(20);
        Assert.Equal(("active", 12, 3f), (body.Playing[0], load.CurrentKrobleCount, MathF.Round(view.Transform.Position.X, 1)));

        (train.IsDead, train.Position) = (true, default);
        Run(5);
        Assert.Equal(3f, MathF.Round(view.Transform.Position.X, 1));
    }

    /// <summary>Its krobles come in packs, so that every fourth tick brings it no further.</summary>
    [Fact]
    public void ATrainRollsOnEvenly()
    {
        var view = ShowTrain();
        List<float> steps = [];
        for (var tick = 0; tick < 40; tick++)
        {
            if (tick % 4 > 0)
                view.Model!.Position += new Game.Common.Base.Vector2(0.1f, 0f);
            for (var frame = 0; frame < 5; frame++)
            {
                var before = view.Transform.Position.X;
                Host.Step(0.02f);
                steps.Add(view.Transform.Position.X - before);
            }
        }
        Assert.InRange(steps.Skip(100).Max() / steps.Skip(100).Min(), 1f, 1.5f);
    }

    private PushedCollectorView ShowTrain() => Container.Create<ModelPool<PushedCollectorView>>()
        .GetOrCreate(view => (view.GraphicsName, view.Model) = ("train", Domain.All<PushedCollector>().Single()));

    private static string? Playing(PushedCollectorCheckpointView view) => ((Figure)view.SkeletonAnimation!).Playing[0];
}
