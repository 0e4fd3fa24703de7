namespace Game.Common.Fight;

/// <summary>Start times by name, on this side only.</summary>
public abstract partial class NamedTimersBase : Entity, ISubEntity
{
    private readonly Dictionary<string, int> _started = [];

    [Tracked] public partial TimersService TimersService { get; set; }

    protected abstract int Now { get; }

    /// <summary>Replaces an earlier start.</summary>
    public void Start(string name) => _started[name] = Now;

    public void Reset(string name) => _started.Remove(name);

    public void ResetAll() => _started.Clear();

    /// <summary>Whether it was started, however long ago.</summary>
    public bool IsInProgress(string name) => _started.ContainsKey(name);

    public bool IsFinished(string name, int limit) => _started.TryGetValue(name, out var started) && Now - started > limit;

    /// <summary>True, and the timer is gone, once more than the limit has passed since its start.</summary>
    public bool TryEnd(string name, int limit) => IsFinished(name, limit) && _started.Remove(name);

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
