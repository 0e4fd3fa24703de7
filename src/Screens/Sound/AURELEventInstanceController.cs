using Engine.Sound;
using Screens.Events;

namespace Core.Client.Vellum.SoundSystem;

/// <summary>Controls the sound of a game event. The default value has no sound, and its methods do nothing.</summary>
internal readonly struct AURELEventInstanceController(SoundInstance instance)
{
    private readonly SoundInstance? _instance = instance;

    public string Path => _instance?.Event.Name ?? "";

    public bool IsPlaying => _instance?.State is SoundState.Playing or SoundState.Starting;

    public bool IsStopped => _instance is null or { State: SoundState.Stopped };

    public void Start() => _instance?.Start();

    /// <summary>Fades out, or ends at once.</summary>
    public void Stop(bool immediately = false) => _instance?.Stop(immediately);

    /// <summary>Stops the loop of a sustained sound, which then plays on to its end.</summary>
    public void KeyOff() => _instance?.KeyOff();

    /// <summary>Sets the sound's parameters to those of the event, if it has any.</summary>
    public void SetParameters(IGameEvent? gameEvent)
    {
        if (_instance is null || gameEvent is not IGameEventSoundParameters { Parameters: { } parameters })
            return;
        foreach (var (name, value) in parameters)
            _instance.SetParameter(name, value);
    }

    /// <summary>Moves the sound to the position of the event.</summary>
    /// <returns>Whether the event has a position.</returns>
    public bool TrySet3dAttributes(IGameEvent gameEvent)
    {
        var position = (gameEvent as IGameEventWithTransform)?.Transform?.Position ?? (gameEvent as IGameEventWithPosition)?.Position;
        if (_instance is not null && position is not null)
            _instance.Position = position.Value;
        return position is not null;
    }

    /// <summary>Makes the sound follow the object of the event.</summary>
    /// <returns>Whether the event has an object.</returns>
    public bool TryAttach(IGameEvent gameEvent)
    {
        if (gameEvent is not IGameEventWithTransform { Transform: { } transform })
            return false;
        _instance?.Follow(transform);
        return true;
    }
}
