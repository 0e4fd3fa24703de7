using System.Text.Json.Serialization;

namespace Engine.Sound;

/// <summary>A sound that the game plays by name: its samples and how to play them. This is how banks describe events:</summary>
/// <example><code>
/// "Weapons/Shot": {
///   "samples": ["shot1.wav", "shot2.ogg"],          // one of them is chosen each time
///   "bus": "Effects", "volume": 0.8, "pitchSpread": 0.05,
///   "isSpatial": true, "near": 2, "far": 12,        // fades with the distance to the listener
///   "parameters": { "Charge": { "to": 3, "pitch": [1, 1.5] } }
/// },
/// "Music/Match": { "samples": ["calm.qoa"], "layers": { "Tense": "tense.qoa" }, "loop": "Forever", "bus": "Music" },
/// "Match/LastSeconds": { "moods": ["Tense"], "lasts": 10 },
/// "Weapons/Hose": { "stateParameter": "WeaponState", "states": { "3": "Hose/Reload", "4": "Hose/Spray" } }
/// </code></example>
public sealed record SoundEvent
{
    // A sound that is louder than the previous one by this factor is closer.
    private const float CloserFactor = 1.25f;

    // Sounds that are softer than this come from other players.
    private const float OwnLoudness = 0.9f;

    private int _next;
    private double _lastOfRun = double.NegativeInfinity;
    private double _lastTime = double.NegativeInfinity;
    private float _lastLoudness;

    [JsonIgnore]
    public string Name { get; internal set; } = "";

    /// <summary>Files in the bank. An event without samples can still affect others or select one of its states.</summary>
    public IReadOnlyList<string> Samples { get; init; } = [];

    /// <summary>
    /// If the event is started again within this time in seconds, the next sample is played, otherwise the first one. Samples are random
    /// if this is 0, and always for distant sounds: the sequence belongs to the listening player.
    /// </summary>
    public float RunWithin { get; init; }

    /// <summary>If the event is started again within this time in seconds, it is only played if it is closer: a dozen at once are noise.</summary>
    public float Rest { get; init; }

    /// <summary>Files that are played in parallel, by the <see cref="Moods">mood</see> that makes them audible.</summary>
    public IReadOnlyDictionary<string, string> Layers { get; init; } = new Dictionary<string, string>();

    /// <summary>The path of the bus, such as "Effects/Weapons". Changes of the bus "Effects" apply as well.</summary>
    public string Bus { get; init; } = "";

    public float Volume { get; init; } = 1f;

    /// <summary>The factor for pitch and speed: 2 is an octave higher.</summary>
    public float Pitch { get; init; } = 1f;

    /// <summary>The maximum random change of the pitch, which makes repetitions sound different: 0.05 means up to 5 %.</summary>
    public float PitchSpread { get; init; }

    public SoundLoop Loop { get; init; }

    /// <summary>Whether volume and balance depend on the position.</summary>
    public bool IsSpatial { get; init; }

    /// <summary>The distance up to which the sound has its full volume.</summary>
    public float Near { get; init; } = 1f;

    /// <summary>The distance from which on the sound is inaudible.</summary>
    public float Far { get; init; } = 20f;

    /// <summary>In seconds.</summary>
    public float FadeIn { get; init; }

    /// <inheritdoc cref="FadeIn"/>
    public float FadeOut { get; init; } = 0.1f;

    public IReadOnlyDictionary<string, SoundParameter> Parameters { get; init => (field, ParameterList) = (value, [.. value]); }
        = new Dictionary<string, SoundParameter>();

    /// <summary>Volumes of buses while the event is playing, for example to turn down the music during speech.</summary>
    public IReadOnlyDictionary<string, float> Buses { get; init => (field, BusList) = (value, [.. value]); } = new Dictionary<string, float>();

    /// <summary>Moods that are active while the event is playing, such as "Tense". They fade in the layers with that name.</summary>
    public IReadOnlyList<string> Moods { get; init; } = [];

    /// <summary>The duration of an event without samples, in seconds. If it is 0, the event lasts until it is stopped.</summary>
    public float Lasts { get; init; }

    /// <summary>A parameter that selects one of the <see cref="States"/>. Setting it starts the event of that state.</summary>
    public string StateParameter { get; init; } = "";

    /// <summary>Other events, by the value of the <see cref="StateParameter"/>.</summary>
    public IReadOnlyDictionary<int, string> States { get; init; } = new Dictionary<int, string>();

    [JsonIgnore]
    internal Sample[] Recordings { get; set; } = [];

    [JsonIgnore]
    internal KeyValuePair<string, Sample>[] LayerRecordings { get; set; } = [];

    // Arrays, because they are read in each frame: enumerating them doesn't allocate.
    [JsonIgnore]
    internal KeyValuePair<string, SoundParameter>[] ParameterList { get; private init; } = [];

    [JsonIgnore]
    internal KeyValuePair<string, float>[] BusList { get; private init; } = [];

    public override string ToString() => Name;

    /// <param name="time">The current time, in seconds.</param>
    /// <param name="loudness">The volume that the sound would have.</param>
    /// <returns>The sample to play, or null to stay silent because of <see cref="Rest"/>.</returns>
    internal Sample? Choose(double time, float loudness)
    {
        var pause = time - _lastTime;
        if (pause < Rest && loudness <= _lastLoudness * CloserFactor)
            return null;
        (_lastTime, _lastLoudness) = (time, loudness);
        if (RunWithin <= 0f || loudness < OwnLoudness)
            return Recordings[Random.Shared.Next(Recordings.Length)];
        _next = time - _lastOfRun <= RunWithin ? Math.Min(_next + 1, Recordings.Length - 1) : 0;
        _lastOfRun = time;
        return Recordings[_next];
    }
}

public enum SoundLoop
{
    None,
    Forever,

    /// <summary>Repeats until <see cref="SoundInstance.KeyOff"/> is called, and then plays to the end.</summary>
    UntilKeyOff,
}

/// <summary>A number that the game can change while the sound is playing.</summary>
public sealed record SoundParameter
{
    public float From { get; init; }

    public float To { get; init; } = 1f;

    /// <summary>The factors for <see cref="From"/> and <see cref="To"/>.</summary>
    public float[] Volume { get; init; } = [1f, 1f];

    /// <inheritdoc cref="Volume"/>
    public float[] Pitch { get; init; } = [1f, 1f];

    /// <summary>The maximum change per second. If it is 0, changes are immediate.</summary>
    public float Speed { get; init; }
}
