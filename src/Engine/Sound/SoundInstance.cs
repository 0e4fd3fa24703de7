using System.Numerics;

namespace Engine.Sound;

/// <summary>An event that can be started and stopped. It needn't be released.</summary>
public sealed class SoundInstance
{
    private readonly Dictionary<string, (float Value, float Target)> _parameters = [];
    private Voice? _voice;
    private Voice[] _layers = [];
    private SoundInstance? _current;
    private int? _state;
    private Transform? _follows;
    private float _time;
    private float _pitch = 1f;
    private float _fade;

    internal SoundInstance(SoundEvent soundEvent, SoundBus bus) => (Event, Bus) = (soundEvent, bus);

    public SoundEvent Event { get; }

    public SoundState State { get; private set; }

    public float Volume { get; set; } = 1f;

    public float Pitch { get; set; } = 1f;

    /// <summary>The position of the sound, for spatial events.</summary>
    public Vector3 Position { get; set; }

    /// <summary>The listeners that can hear the sound, one bit for each in the order in which they were enabled.</summary>
    public int Listeners { get; set; } = ~0;

    internal SoundBus Bus { get; }

    internal float Fade => _fade;

    /// <summary>The volume on the louder side.</summary>
    internal float Loudness => _voice is null ? 0f : Math.Max(_voice.Left, _voice.Right);

    internal IEnumerable<Voice> Voices => _voice is null ? [] : _layers.Prepend(_voice);

    private bool IsSounding => State != SoundState.Stopped;

    /// <summary>Starts the event, or restarts it. It stays silent if it has to <see cref="SoundEvent.Rest">rest</see>.</summary>
    public void Start()
    {
        End();
        Sample? recording = null;
        if (Event.Recordings.Length > 0)
        {
            var (left, right) = Hear();
            recording = Event.Choose(SoundSystem.Time, Math.Max(left, right) * Volume);
            if (recording is null)
                return;
        }
        _pitch = 1f + (Random.Shared.NextSingle() * 2f - 1f) * Event.PitchSpread;
        _fade = Event.FadeIn > 0f ? 0f : 1f;
        State = Event.FadeIn > 0f ? SoundState.Starting : Steady;
        _time = 0f;
        var isLooping = Event.Loop != SoundLoop.None;
        if (recording is not null)
        {
            _voice = new Voice(recording, isLooping);
            _layers = Event.LayerRecordings.Length == 0 ? [] : [.. Event.LayerRecordings.Select(layer => new Voice(layer.Value, isLooping))];
        }
        Update(0f);
        SoundSystem.Begin(this, _voice, _layers);
        PlayState();
    }

    /// <summary>Fades the event out, or stops it immediately.</summary>
    public void Stop(bool immediately = false)
    {
        if (!IsSounding)
            return;
        if (immediately || Event.FadeOut <= 0f)
            End();
        else
            State = SoundState.Stopping;
        LeaveState(immediately);
    }

    /// <summary>Ends the repetition of a sustained sound, so that it plays to its end.</summary>
    public void KeyOff()
    {
        if (Event.Loop != SoundLoop.UntilKeyOff || State is not (SoundState.Sustaining or SoundState.Starting) || _voice is null)
            return;
        _voice.IsLooping = false;
        foreach (var layer in _layers)
            layer.IsLooping = false;
        State = SoundState.Playing;
    }

    /// <summary>Sets a parameter. Parameters that the event doesn't have are ignored.</summary>
    public void SetParameter(string name, float value)
    {
        if (name == Event.StateParameter)
        {
            _state = (int)value;
            if (IsSounding)
                PlayState();
            return;
        }
        if (!Event.Parameters.TryGetValue(name, out var parameter))
            return;
        var isKnown = _parameters.TryGetValue(name, out var before);
        _parameters[name] = (isKnown && IsSounding && parameter.Speed > 0f ? before.Value : value, value);
    }

    /// <summary>Moves the sound with an object, as long as the object exists.</summary>
    public void Follow(Transform transform)
    {
        _follows = transform;
        Position = transform.Position;
    }

    /// <summary>Mutes the sound until the next update.</summary>
    internal void Silence()
    {
        foreach (var voice in Voices)
            (voice.Left, voice.Right) = (0f, 0f);
    }

    /// <summary>Updates the position, the fade, the volume and the pitch.</summary>
    /// <returns>Whether the event is still playing.</returns>
    internal bool Update(float deltaTime)
    {
        if (!IsSounding || (_voice is { IsOver: true } && Event.BusList.Length == 0))
        {
            End();
            return false;
        }
        // Fade out, so that the volume of other buses is restored gradually.
        if (_voice is { IsOver: true })
            State = SoundState.Stopping;
        var isPaused = Bus.IsTotallyPaused;
        if (!isPaused && !MoveFade(deltaTime))
        {
            End();
            return false;
        }
        if (_follows is not null)
        {
            if (_follows.SceneObject.IsDestroyed)
                _follows = null;
            else
                Position = _follows.Position;
        }
        if (_voice is null)
            return AdvanceWithoutSamples(isPaused ? 0f : deltaTime);

        var volume = Event.Volume * Volume * _fade * Bus.TotalVolume;
        var pitch = Event.Pitch * Pitch * _pitch;
        foreach (var (name, parameter) in Event.ParameterList)
        {
            var fraction = MoveParameter(name, parameter, deltaTime);
            volume *= float.Lerp(parameter.Volume[0], parameter.Volume[^1], fraction);
            pitch *= float.Lerp(parameter.Pitch[0], parameter.Pitch[^1], fraction);
        }
        var (left, right) = Hear();
        (left, right) = (left * volume, right * volume);
        pitch = Math.Max(pitch, 0.01f);
        (_voice.Left, _voice.Right) = (left, right);
        _voice.Pitch = pitch;
        _voice.IsPaused = isPaused;
        for (var i = 0; i < _layers.Length; i++)
        {
            var strength = SoundSystem.GetMood(Event.LayerRecordings[i].Key);
            (_layers[i].Left, _layers[i].Right) = (left * strength, right * strength);
            _layers[i].Pitch = pitch;
            _layers[i].IsPaused = isPaused;
        }
        return true;
    }

    private (float Left, float Right) Hear() => Event.IsSpatial ? SoundListener.Hear(this) : (1f, 1f);

    private SoundState Steady => Event.Loop == SoundLoop.UntilKeyOff ? SoundState.Sustaining : SoundState.Playing;

    /// <summary>Updates an event without samples. Returns whether it is still active.</summary>
    private bool AdvanceWithoutSamples(float deltaTime)
    {
        _time += deltaTime;
        if (Event.Lasts <= 0f || _time < Event.Lasts)
            return true;
        if (State != SoundState.Stopping)
            Stop();
        return IsSounding;
    }

    private void PlayState()
    {
        if (_state is not { } state)
            return;
        LeaveState(false);
        if (!Event.States.TryGetValue(state, out var name) || SoundSystem.Create(name) is not { } next)
            return;
        next.Position = Position;
        next._follows = _follows;
        next.Listeners = Listeners;
        next.Volume = Volume;
        next.Start();
        _current = next;
    }

    /// <summary>
    /// Ends the current state. Unless that has to happen immediately, only loops are stopped: a shot, for example, isn't cut off because the weapon
    /// is reloaded.
    /// </summary>
    private void LeaveState(bool immediately)
    {
        if (immediately || _current is { Event.Loop: not SoundLoop.None })
            _current?.Stop(immediately);
        _current = null;
    }

    private void End()
    {
        if (_voice is not null)
            SoundSystem.Mixer.Remove(_voice);
        foreach (var layer in _layers)
            SoundSystem.Mixer.Remove(layer);
        (_voice, _layers) = (null, []);
        State = SoundState.Stopped;
    }

    private bool MoveFade(float deltaTime)
    {
        if (State == SoundState.Stopping)
            return (_fade -= deltaTime / Event.FadeOut) > 0f;
        if (_fade < 1f)
            _fade = Math.Min(1f, _fade + deltaTime / Event.FadeIn);
        if (State == SoundState.Starting && _fade >= 1f)
            State = Steady;
        return true;
    }

    /// <returns>The position between <see cref="SoundParameter.From"/> and <see cref="SoundParameter.To"/>, from 0 to 1.</returns>
    private float MoveParameter(string name, SoundParameter parameter, float deltaTime)
    {
        if (!_parameters.TryGetValue(name, out var current))
            return 0f;
        var difference = current.Target - current.Value;
        var step = parameter.Speed * deltaTime;
        current.Value = parameter.Speed <= 0f || MathF.Abs(difference) <= step ? current.Target : current.Value + MathF.CopySign(step, difference);
        _parameters[name] = current;
        return Math.Clamp((current.Value - parameter.From) / (parameter.To - parameter.From), 0f, 1f);
    }
}

public enum SoundState
{
    Stopped,

    /// <summary>Fading in.</summary>
    Starting,
    Playing,

    /// <summary>Repeating until <see cref="SoundInstance.KeyOff"/> is called.</summary>
    Sustaining,

    /// <summary>Fading out.</summary>
    Stopping,
}
