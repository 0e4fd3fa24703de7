/*
 * Keeps the time in one clock and lets timers measure against it without counting down themselves.
 */
using Game.Common.Entities;

namespace Sample;

public partial class Clock : Entity, ISingleton
{
    [Sync(Always = true)] public partial int Now { get; set; }
}

public partial class Timer : Entity, ISubEntity
{
    [Tracked] public partial Clock Clock { get; set; }

    [Sync] public partial int Started { get; set; }

    [Sync] public partial int Duration { get; set; }

    [Sync] public partial bool IsStarted { get; set; }

    public int Remained => Started + Duration - Clock.Now;

    /// <summary>
    /// Zero remaining isn't finished yet: started at 4 for 3, a timer finishes at 8, not 7.
    /// </summary>
    public bool IsFinished => IsStarted && Remained < 0;

    public void Start(int duration)
    {
        Started = Clock.Now;
        Duration = duration;
        IsStarted = true;
    }
}
