using Tessivar.Common;

namespace Game.Common.Fight;

/// <summary>A set of timers with names, which aren't replicated.</summary>
public abstract partial class NamedTimersBase : Entity, ISubEntity
{
    // A few entries at most, so they are searched one by one.
    private SmallList<(string Name, int Time)> _started;

    [Tracked] public partial TimersService TimersService { get; set; }

    protected abstract int Now { get; }

    /// <summary>Starts or restarts a timer.</summary>
    public void Start(string name)
    {
        Reset(name);
        _started.Add((name, Now));
    }

    public void Reset(string name) => TryReset(name);

    public void ResetAll() => _started.Clear();

    /// <summary>Whether the timer was started, however long ago.</summary>
    public bool IsInProgress(string name) => Find(name) >= 0;

    public bool IsFinished(string name, int limit) => Find(name) is >= 0 and var index && Now - _started.Items[index].Time > limit;

    /// <summary>Returns true and removes the timer if more than the limit has passed since its start.</summary>
    public bool TryEnd(string name, int limit) => IsFinished(name, limit) && TryReset(name);

    /// <summary>Returns true and restarts the timer at the first call, and whenever more than the limit has passed.</summary>
    public bool Cooldown(string name, int limit)
    {
        if (IsInProgress(name) && !IsFinished(name, limit))
            return false;
        Start(name);
        return true;
    }

    /// <summary>Starts the timer at the first call. Returns true and restarts it whenever more than the limit has passed.</summary>
    public bool Delay(string name, int limit)
    {
        var isOver = IsFinished(name, limit);
        if (isOver || !IsInProgress(name))
            Start(name);
        return isOver;
    }

    private bool TryReset(string name)
    {
        var index = Find(name);
        if (index >= 0)
            _started.RemoveAt(index);
        return index >= 0;
    }

    private int Find(string name)
    {
        var started = _started.Items;
        for (var i = 0; i < started.Length; i++)
        {
            if (started[i].Name == name)
                return i;
        }
        return -1;
    }
}

/// <summary>Named timers that count milliseconds of game time.</summary>
public sealed class NamedTimers : NamedTimersBase
{
    public int NowMs => (int)TimersService.GameTimeNow.TotalMilliseconds;

    protected override int Now => NowMs;
}

/// <summary>Named timers that count ticks.</summary>
public sealed class NamedTickTimers : NamedTimersBase
{
    public int TickNow => TimersService.GameTickNow;

    protected override int Now => TickNow;
}
