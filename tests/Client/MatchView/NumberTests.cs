/*
 * Checks that two heals in the same tick appear as two numbers at one height. The processor that
 * turns changes of health into numbers takes its settings from the game's own view.
 */
using Engine;
using Engine.Views;
using KrobleView.StatsTracker;

namespace Client.Tests.MatchView;

public sealed class NumberTests : MatchViewTests
{
    [Fact]
    public void SimultaneousHealthChangesShowSeparateNumbers()
    {
        var settings = Container.GetSingleton<ViewLibrary>().Instantiate("BattleColors").GetComponent<GameEntityStatViewProcessorDefaultSettings>()!;
        // Registered before the tracker is created, so that the tracker can find the processor.
        Container.AddResolver<IGameStateViewProcessor>(_ => new GameEntityStatViewProcessorDefault(Domain, settings));
        Container.Create<GameEntityStatsTrackerView>();
        Match.Players[0].ImpactHealth(-50, null);
        Run(1);
        // No tick runs between these two heals, so they reach the client together. The damage
        // above leaves room for healing.
        Match.Players[0].ImpactHealth(5, null);
        Match.Players[0].ImpactHealth(5, null);
        Run(2);

        var heights = SceneManager.FindComponents<GameEntityStatView>().Select(static number => number.Transform.Position.Y).Order().ToArray();

        Assert.Equal(2, heights.Length);
        Assert.Equal(heights[0], heights[1], 0.01f);
    }
}
