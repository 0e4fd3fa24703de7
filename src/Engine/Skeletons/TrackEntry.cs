using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>A clip that is playing or queued on a track.</summary>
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

    /// <summary>Raised once, when the clip starts.</summary>
    public event Action<TrackEntry>? Started;

    /// <summary>Raised once, when the clip has been played for the first time.</summary>
    public event Action<TrackEntry>? Completed;

    public string Name { get; }

    /// <summary>The duration in seconds, at normal speed.</summary>
    public float Duration => Clip?.Length ?? MixDuration;

    public bool IsComplete => TrackTime >= Duration;

    public float TimeScale { get; set; } = 1f;

    /// <summary>How long the previous pose is blended into the clip, in seconds.</summary>
    public float MixDuration { get; set; }

    /// <summary>The time between the starts of the previous clip and this one, in seconds. 0 waits for the end of the previous one.</summary>
    public float Delay { get; set; }

    /// <summary>How long the clip has been playing, including all rounds of a loop, in seconds.</summary>
    public float TrackTime { get; set; }

    public bool IsLoop { get; set; }

    /// <summary>Null for the pose at rest.</summary>
    internal ClipData? Clip { get; set; }

    internal float MixTime { get; set; }

    internal float ClipTime => IsLoop ? TrackTime % Duration : Math.Min(TrackTime, Duration);

    internal float MixShare => MixTime >= MixDuration ? 1f : MixTime / MixDuration;

    internal void NotifyStarted()
    {
        var started = Started;
        Started = null;
        started?.Invoke(this);
    }

    internal void NotifyCompleted()
    {
        if (Completed is null || !IsComplete)
            return;
        var completed = Completed;
        Completed = null;
        completed(this);
    }
}
