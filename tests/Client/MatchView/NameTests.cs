/*
 * Moves three players past each other on a vertical line and checks that their names still form
 * one stack. The players are placed again in each tick, because two of them are bots that would
 * walk away.
 */
using Client.Hud.World;
using Engine;
using Game.Client.Fight.Actors;
using Game.Common.Base;
using KrobleView.MatchView;

namespace Client.Tests.MatchView;

public sealed class NameTests() : MatchViewTests(bots: 2)
{
    /// <summary>Three players could once each be above the next, so that their names overlapped or rose forever.</summary>
    [Fact]
    public void NamesStayStackedWhenPlayersPassEachOther()
    {
        foreach (var player in Domain.All<Player>())
            Container.Create<PlayerView>(view => view.Model = player);
        for (var tick = 0; tick < 50; tick++)
        {
            // The distance shrinks from 0.1 to 0 at tick 10, which reverses the order of the
            // players, and stays at -0.06 from tick 16.
            var step = Math.Clamp(0.1f - tick * 0.01f, -0.06f, 0.1f);
            for (var i = 0; i < 3; i++)
                Match.Players[i].ApplyTeleport(new Vector2(5f, 5f + i * step));
            Run(1);
        }
        var names = SceneManager.FindComponents<PlayerInformerWidget>();
        Assert.Equal(3, names.Count);
        // A smaller lift would mean that names overlap, a larger one that they keep rising.
        Assert.InRange(names.Max(static name => name.Lift), 0.7f, 1.1f);
    }
}
