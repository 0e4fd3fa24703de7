namespace Game.Common.Fight;

/// <summary>A timer that counts game time.</summary>
[ServerSyncedEntity(EntityTypeCode.Timer)]
[ClientSyncedEntity(EntityTypeCode.Timer)]
public sealed partial class Timer : Entity, ISubEntity
{
    [Tracked] public partial TimersService TimersService { get; set; }

    [Sync] public partial TimeSpan Started { get; set; }

    [Sync] public partial TimeSpan Duration { get; set; }

    /// <summary>Changes with every start, so that the other side is also notified of a restart with the same values.</summary>
    [Sync] public partial bool StartRetrigger { get; set; }

    [Sync] public partial bool IsStarted { get; set; }

    public TimeSpan Elapsed => IsStarted && Now > Started ? Now - Started : TimeSpan.Zero;

    public TimeSpan Remained => Started + Duration > Now ? Started + Duration - Now : TimeSpan.Zero;

    public bool IsFinished => IsStarted && Remained <= TimeSpan.Zero;

    public bool IsInProgress => IsStarted && Remained > TimeSpan.Zero;

    /// <summary>The elapsed share of the duration, more than 1 after the end. Meaningless if the timer was never started.</summary>
    public float Progress => (Now - Started).Ticks / Mathf.Max(1f, Duration.Ticks);

    private TimeSpan Now => TimersService.GameTimeNow;

    public void Start(TimeSpan duration)
    {
        Started = Now;
        Duration = duration;
        IsStarted = true;
        StartRetrigger = !StartRetrigger;
    }

    public void Stop() => IsStarted = false;
}
