using Engine.Graphics;
using Engine.Rendering;
using Fight.Tests.Matches;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight.MatchView.InteractiveObjects;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using KrobleView.Services;

namespace Client.Tests.MatchView;

public sealed class GoalViewTests()
    : MatchViewTests(GameModeCode.CoopLama, TestGame.Location, new CoopLamaConfig { CollectorsToFinish = 2, KrobleRewards = [[0, 0, 0], [10, 5, 0], [20, 15, 5]] })
{
    /// <summary>Whoever leads the llama to the wrong one gives the others a point.</summary>
    [Fact]
    public void GoalsAreInTheColoursOfTheirTeams()
    {
        var teams = Container.GetSingleton<IPlayerTeamInfoService>();
        var (own, others) = (teams.GetTeamColorByTeamId(1), teams.GetTeamColorByTeamId(2));
        Assert.NotEqual(own, others);
        foreach (var goal in Domain.All<PulledCollectorGoalZone>())
        {
            var view = Container.Create<PulledCollectorGoalZoneView>(view => view.Model = goal);
            var colors = view.SceneObject.GetComponentsInChildren<SpriteRenderer>().Select(static part => part.Color.WithAlpha(1f)).Where(static color => color != Color.White).Distinct();
            Assert.Equal([goal.Info!.TeamId == 1 ? own : others], colors);
        }
    }
}
