using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>A clip that plays on a track, or waits for its turn.</summary>
public sealed class TrackEntry
{
    private const string EmptyName = "<empty>";

    internal TrackEntry(ClipData? clip, string? name, bool isLoop, float mixDuration, float delay)
    {
        Clip = clip;
        Name = name ?? EmptyName;
        IsLoop = isLoop;
        MixDuration = mixDuration;
        Delay = delay;
    }

    /// <summary>Once, when it begins.</summary>
    public event Action<TrackEntry>? Started;

    /// <summary>Once, when it has been played for the first time.</summary>
    public event Action<TrackEntry>? Completed;

    public string Name { get; }

    /// <summary>In seconds, at normal speed.</summary>
    public float Duration => Clip?.Length ?? MixDuration;

    public bool IsComplete => TrackTime >= Duration;

    public float TimeScale { get; set; } = 1f;

    /// <summary>How long what was seen before is blended into it.</summary>
    public float MixDuration { get; set; }

    /// <summary>Begins so long after the one before it began; 0: when that one ends.</summary>
    public float Delay { get; set; }

    /// <summary>How long it has played, all rounds together.</summary>
    public float TrackTime { get; set; }

    public bool IsLoop { get; set; }

    /// <summary>None: rests.</summary>
    internal ClipData? Clip { get; set; }

    internal float MixTime { get; set; }

    internal float ClipTime => IsLoop ? TrackTime % Duration : Math.Min(TrackTime, Duration);

    internal float MixShare => MixTime >= MixDuration ? 1f : MixTime / MixDuration;

    internal void TellStart()
    {
        var started = Started;
        Started = null;
        started?.Invoke(this);
    }

    internal void TellCompletion()
    {
        if (Completed is null || !IsComplete)
            return;
        var completed = Completed;
        Completed = null;
        completed(this);
    }
}
