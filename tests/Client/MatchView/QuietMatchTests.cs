using Engine.Hosting;
using Game.Common.Definitions;
using Visual.Matches;

namespace Client.Tests.MatchView;

public class QuietMatchTests
{
    private const int Location = 80100;
    private const int FramesPerSecond = 60;

    /// <summary>
    /// Allocations in every frame or tick would cause garbage collections in the middle of a fight. Seconds in which something is shown for the first
    /// time don't count.
    /// </summary>
    [Fact]
    public void NothingIsAllocatedWhileNothingHappens()
    {
        using var matches = new StagedMatches(WindowKind.None);
        var settings = BaseDataFacade.Instance.Location.GetEnemySettings(Location).Raw;
        settings.MaxEnemies = 0;
        matches.Begin(mode: 20, players: 1);
        matches.Run(seconds: 5f);
        var seconds = new long[25];
        for (var frame = 0; frame < seconds.Length * FramesPerSecond; frame++)
        {
            if (frame % 6 == 0)
                matches.Tick();
            var before = GC.GetAllocatedBytesForCurrentThread();
            matches.Show(StagedMatches.FrameTime);
            seconds[frame / FramesPerSecond] += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Assert.True(seconds.Contains(0), $"Bytes in each second: {string.Join(' ', seconds)}");
    }
}
