using GameServer.Matches;

namespace GameServer.Tests;

public sealed class RehearsalTests
{
    /// <summary>In the game, only delayed frames would show that the rehearsal fails.</summary>
    [Fact]
    public void TheRehearsalHasAClientThatPlays() =>
        Assert.InRange(Rehearsal.Play(TestContent.Load()), 600, int.MaxValue);
}
