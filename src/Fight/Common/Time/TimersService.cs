/*
 * Derives the match clock from the loop's frame number. Step stores the frame as GameTickNow, and
 * its change hook converts it to GameTimeNow, so the time itself needs no replication.
 * LoopProvider must be set before the first Step.
 */
using Game.Common.Definitions.Models;

namespace Game.Common.Fight;

/// <summary>The clock of a match. Clients receive the server's tick.</summary>
[ServerSyncedEntity(EntityTypeCode.TimersService)]
[ClientSyncedEntity(EntityTypeCode.TimersService)]
public sealed partial class TimersService : Entity, ISingleton, ISteppable
{
    private readonly int _tickDurationMs = GlobalConfiguration.Shared.TickDurationMs;

    public LoopProvider LoopProvider { get; set; } = null!;

    [Sync(Always = true)] public partial int GameTickNow { get; set; }

    [Tracked] public partial TimeSpan GameTimeNow { get; set; }

    public void Step() => GameTickNow = LoopProvider.FrameNumber;

    /// <summary>
    /// With 50 ms per tick, tick 30 gives 1.5 seconds.
    /// </summary>
    partial void OnGameTickNowChanged(int value) => GameTimeNow = TimeSpan.FromMilliseconds(value * _tickDurationMs);
}
