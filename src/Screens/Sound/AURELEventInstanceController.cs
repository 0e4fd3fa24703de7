using Engine.Sound;
using Screens.Events;

namespace Core.Client.Vellum.SoundSystem;

/// <summary>A sound that plays because of a game event. The default value is none: whatever is asked of it does nothing.</summary>
/// <param name="instance">What is heard.</param>
internal readonly struct AURELEventInstanceController(SoundInstance instance)
{
    private readonly SoundInstance? _instance = instance;

    public string Path => _instance?.Event.Name ?? "";

    public bool IsPlaying => _instance?.State is SoundState.Playing or SoundState.Starting;

    public bool IsStopped => _instance is null or { State: SoundState.Stopped };

    public void Start() => _instance?.Start();

    /// <summary>Fades out, or ends at once.</summary>
    public void Stop(bool immediately = false) => _instance?.Stop(immediately);

    /// <summary>Lets a held sound play on to its end.</summary>
    public void KeyOff() => _instance?.KeyOff();

    /// <summary>Makes it sound as the event says, if that says anything.</summary>
    public void SetParameters(IGameEvent? gameEvent)
    {
        if (_instance is null || gameEvent is not IGameEventSoundParameters { Parameters: { } parameters })
            return;
        foreach (var (name, value) in parameters)
            _instance.SetParameter(name, value);
    }

    /// <summary>Lets it come from where the event happens.</summary>
    /// <returns>Not when that is nowhere.</returns>
    public bool TrySet3dAttributes(IGameEvent gameEvent)
    {
        var position = (gameEvent as IGameEventWithTransform)?.Transform?.Position ?? (gameEvent as IGameEventWithPosition)?.Position;
        if (_instance is not null && position is not null)
            _instance.Position = position.Value;
        return position is not null;
    }

    /// <summary>Lets it go along with what the event happens to.</summary>
    /// <returns>Not when that is no object.</returns>
    public bool TryAttach(IGameEvent gameEvent)
    {
        if (gameEvent is not IGameEventWithTransform { Transform: { } transform })
            return false;
        _instance?.Follow(transform);
        return true;
    }
}
