using Game.Common.Definitions.Models;

namespace Game.Server.Fight;

/// <summary>A clock that follows the ticks of a match, however fast it runs.</summary>
public sealed class MatchClock(LoopProvider loopProvider) : TimeProvider
{
    public override long TimestampFrequency => 1000;

    public override long GetTimestamp() => (long)loopProvider.FrameNumber * GlobalConfiguration.Shared.TickDurationMs;
}
