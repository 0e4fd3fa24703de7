namespace Game.Common.Fight;

/// <summary>A timer that counts ticks. It is still in progress during its last tick.</summary>
[ServerSyncedEntity(EntityTypeCode.FightTickTimer)]
[ClientSyncedEntity(EntityTypeCode.FightTickTimer)]
public sealed partial class FightTickTimer : Entity, ISubEntity
{
    [Tracked] public partial TimersService TimersService { get; set; }

    [Sync] public partial int Started { get; set; }

    [Sync] public partial int Duration { get; set; }

    /// <summary>Changes with every start, so that the other side is also notified of a restart with the same values.</summary>
    [Sync] public partial bool StartRetrigger { get; set; }

    [Sync] public partial bool IsStarted { get; set; }

    /// <summary>The remaining ticks, negative after the end.</summary>
    public int Remained => Started + Duration - TimersService.GameTickNow;

    public bool IsInProgress => IsStarted && Remained >= 0;

    public bool IsFinished => IsStarted && Remained < 0;

    /// <summary>Whether the time has passed, even if the timer was stopped before.</summary>
    public bool IsEnded => Remained < 0;

    public float Progress => IsStarted ? (TimersService.GameTickNow - Started) / (float)Math.Max(1, Duration) : 0f;

    public void Start(int duration)
    {
        Started = TimersService.GameTickNow;
        Duration = duration;
        IsStarted = true;
        StartRetrigger = !StartRetrigger;
    }

    public void Stop() => IsStarted = false;
}
