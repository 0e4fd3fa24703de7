using GameServer.Matches;

namespace GameServer.Tests;

public sealed class RehearsalTests
{
    /// <summary>In the game nobody would notice that it fails but by frames that come late.</summary>
    [Fact]
    public void A_player_takes_part_in_the_match_that_nobody_sees() =>
        Assert.InRange(Rehearsal.Play(TestContent.Load()), 600, int.MaxValue);
}
