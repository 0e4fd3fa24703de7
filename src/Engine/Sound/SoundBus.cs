namespace Engine.Sound;

/// <summary>A group of sounds that are turned down, muted, paused or stopped together with all groups below it.</summary>
public sealed class SoundBus
{
    internal SoundBus(string path, SoundBus? parent) => (Path, Parent) = (path, parent);

    /// <summary>Empty for the one that everything is heard through.</summary>
    public string Path { get; }

    public float Volume { get; set; } = 1f;

    public bool IsMuted { get; set; }

    public bool IsPaused { get; set; }

    internal SoundBus? Parent { get; }

    /// <summary>What sounding events do to it.</summary>
    internal float Share { get; set; } = 1f;

    internal float TotalVolume => IsMuted ? 0f : Volume * Share * (Parent?.TotalVolume ?? 1f);

    internal bool IsTotallyPaused => IsPaused || Parent is { IsTotallyPaused: true };

    public void StopAll(bool immediately = true) => SoundSystem.StopAll(this, immediately);

    internal bool IsBelow(SoundBus other) => this == other || Parent?.IsBelow(other) == true;
}
