namespace Game.Common.Fight;

/// <summary>Counts ticks. The last tick still belongs to it.</summary>
[ServerSyncedEntity(EntityTypeCode.FightTickTimer)]
[ClientSyncedEntity(EntityTypeCode.FightTickTimer)]
public sealed partial class FightTickTimer : Entity, ISubEntity
{
    [Tracked] public partial TimersService TimersService { get; set; }

    [Sync] public partial int Started { get; set; }

    [Sync] public partial int Duration { get; set; }

    /// <summary>Flips on every start, so that the other side hears of one with equal values.</summary>
    [Sync] public partial bool StartRetrigger { get; set; }

    [Sync] public partial bool IsStarted { get; set; }

    /// <summary>Below 0 after the end.</summary>
    public int Remained => Started + Duration - TimersService.GameTickNow;

    public bool IsInProgress => IsStarted && Remained >= 0;

    public bool IsFinished => IsStarted && Remained < 0;

    /// <summary>The time has passed, whether or not the timer was stopped on the way.</summary>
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
