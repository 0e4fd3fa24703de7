namespace Engine.Sound;

/// <summary>A group of sounds with a common volume that can be muted, paused and stopped together, including all groups below it.</summary>
public sealed class SoundBus
{
    internal SoundBus(string path, SoundBus? parent) => (Path, Parent) = (path, parent);

    /// <summary>The path, such as "Effects/Weapons". It is empty for the bus of all sounds.</summary>
    public string Path { get; }

    public float Volume { get; set; } = 1f;

    public bool IsMuted { get; set; }

    public bool IsPaused { get; set; }

    internal SoundBus? Parent { get; }

    /// <summary>The factor by which events that are playing change the volume: see <see cref="SoundEvent.Buses"/>.</summary>
    internal float Share { get; set; } = 1f;

    internal float TotalVolume => IsMuted ? 0f : Volume * Share * (Parent?.TotalVolume ?? 1f);

    internal bool IsTotallyPaused => IsPaused || Parent is { IsTotallyPaused: true };

    public void StopAll(bool immediately = true) => SoundSystem.StopAll(this, immediately);

    internal bool IsBelow(SoundBus other) => this == other || Parent?.IsBelow(other) == true;
}
