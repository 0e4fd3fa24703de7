using GameServer.Matches;

namespace GameServer.Tests;

public sealed class RehearsalTests
{
    /// <summary>In the game nobody would notice that it fails but by frames that come late.</summary>
    [Fact]
    public void APlayerTakesPartInTheMatchThatNobodySees() =>
        Assert.InRange(Rehearsal.Play(TestContent.Load()), 600, int.MaxValue);
}
