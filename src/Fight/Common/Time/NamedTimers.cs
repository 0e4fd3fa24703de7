using Tessivar.Common;

namespace Game.Common.Fight;

/// <summary>Start times by name, on this side only.</summary>
public abstract partial class NamedTimersBase : Entity, ISubEntity
{
    // A handful at most.
    private SmallList<(string Name, int Time)> _started;

    [Tracked] public partial TimersService TimersService { get; set; }

    protected abstract int Now { get; }

    /// <summary>Replaces an earlier start.</summary>
    public void Start(string name)
    {
        Reset(name);
        _started.Add((name, Now));
    }

    public void Reset(string name) => TryReset(name);

    public void ResetAll() => _started.Clear();

    /// <summary>Whether it was started, however long ago.</summary>
    public bool IsInProgress(string name) => Find(name) >= 0;

    public bool IsFinished(string name, int limit) => Find(name) is >= 0 and var index && Now - _started.Items[index].Time > limit;

    /// <summary>True, and the timer is gone, once more than the limit has passed since its start.</summary>
    public bool TryEnd(string name, int limit) => IsFinished(name, limit) && TryReset(name);

    /// <summary>True, and started anew, at the first call and whenever more than the limit has passed.</summary>
    public bool Cooldown(string name, int limit)
    {
        if (IsInProgress(name) && !IsFinished(name, limit))
            return false;
        Start(name);
        return true;
    }

    /// <summary>Starts at the first call; true, and started anew, whenever more than the limit has passed since.</summary>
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

/// <summary>Counts milliseconds of game time.</summary>
public sealed class NamedTimers : NamedTimersBase
{
    public int NowMs => (int)TimersService.GameTimeNow.TotalMilliseconds;

    protected override int Now => NowMs;
}

/// <summary>Counts ticks.</summary>
public sealed class NamedTickTimers : NamedTimersBase
{
    public int TickNow => TimersService.GameTickNow;

    protected override int Now => TickNow;
}
