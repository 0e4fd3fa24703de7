using Fight.Tests.Matches;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight.MatchView.InteractiveObjects;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;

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

    private static string? Playing(PushedCollectorCheckpointView view) => ((Figure)view.SkeletonAnimation!).Playing[0];
}
