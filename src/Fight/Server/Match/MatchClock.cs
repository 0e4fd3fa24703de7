using Game.Common.Definitions.Models;

namespace Game.Server.Fight;

/// <summary>Time that passes with the ticks of a match, however fast they come.</summary>
public sealed class MatchClock(LoopProvider loopProvider) : TimeProvider
{
    public override long TimestampFrequency => 1000;

    public override long GetTimestamp() => (long)loopProvider.FrameNumber * GlobalConfiguration.Shared.TickDurationMs;
}
