using System.Text.Json.Serialization;

namespace Engine.Sound;

/// <summary>A sound that the game asks for by name: which samples may be heard, and how. Written like this in a bank.</summary>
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
    // How many times as loud as the last one a sound has to be to count as closer by.
    private const float Closer = 1.25f;

    // What is softer than this counts as somebody else's.
    private const float Own = 0.9f;

    private int _next;
    private double _lastOfRun = double.NegativeInfinity;
    private double _lastTime = double.NegativeInfinity;
    private float _lastLoudness;

    [JsonIgnore]
    public string Name { get; internal set; } = "";

    /// <summary>Files of the bank. Without any it is there for what it does to others.</summary>
    public IReadOnlyList<string> Samples { get; init; } = [];

    /// <summary>
    /// Started again within so many seconds, the next sample is heard; else the first. When 0, any, and always from further off: a run is
    /// that of whoever hears it.
    /// </summary>
    public float RunWithin { get; init; }

    /// <summary>Started again within so many seconds, it is only heard from closer by than before: a dozen at once are noise.</summary>
    public float Rest { get; init; }

    /// <summary>Files that play along, by the <see cref="Moods">mood</see> that makes them heard.</summary>
    public IReadOnlyDictionary<string, string> Layers { get; init; } = new Dictionary<string, string>();

    /// <summary>A path like "Effects/Weapons", below all of whose parts it is heard.</summary>
    public string Bus { get; init; } = "";

    public float Volume { get; init; } = 1f;

    /// <summary>2 is an octave higher.</summary>
    public float Pitch { get; init; } = 1f;

    /// <summary>How much higher or lower it may be by chance, so that repetitions don't sound the same.</summary>
    public float PitchSpread { get; init; }

    public SoundLoop Loop { get; init; }

    /// <summary>Heard from where it is.</summary>
    public bool IsSpatial { get; init; }

    /// <summary>Up to this distance it is as loud as can be.</summary>
    public float Near { get; init; } = 1f;

    /// <summary>From this distance on it can't be heard.</summary>
    public float Far { get; init; } = 20f;

    /// <summary>Seconds.</summary>
    public float FadeIn { get; init; }

    /// <inheritdoc cref="FadeIn"/>
    public float FadeOut { get; init; } = 0.1f;

    public IReadOnlyDictionary<string, SoundParameter> Parameters { get; init => (field, ParameterList) = (value, [.. value]); }
        = new Dictionary<string, SoundParameter>();

    /// <summary>Volumes of buses while it is heard: music steps back behind a voice.</summary>
    public IReadOnlyDictionary<string, float> Buses { get; init => (field, BusList) = (value, [.. value]); } = new Dictionary<string, float>();

    /// <summary>What holds while it is heard, like "Tense": layers of that name come in.</summary>
    public IReadOnlyList<string> Moods { get; init; } = [];

    /// <summary>How many seconds it goes on without samples; until it is stopped when 0.</summary>
    public float Lasts { get; init; }

    /// <summary>A parameter that says which of the <see cref="States"/> is heard. Whenever it is set, that one begins.</summary>
    public string StateParameter { get; init; } = "";

    /// <summary>Other events, by the value of the <see cref="StateParameter"/>.</summary>
    public IReadOnlyDictionary<int, string> States { get; init; } = new Dictionary<int, string>();

    [JsonIgnore]
    internal Sample[] Recordings { get; set; } = [];

    [JsonIgnore]
    internal KeyValuePair<string, Sample>[] LayerRecordings { get; set; } = [];

    // Read in each frame, and an array costs nothing there.
    [JsonIgnore]
    internal KeyValuePair<string, SoundParameter>[] ParameterList { get; private init; } = [];

    [JsonIgnore]
    internal KeyValuePair<string, float>[] BusList { get; private init; } = [];

    public override string ToString() => Name;

    /// <param name="time">The time now, in seconds.</param>
    /// <param name="loudness">How loud it would be.</param>
    /// <returns>None when it rests.</returns>
    internal Sample? Choose(double time, float loudness)
    {
        var pause = time - _lastTime;
        if (pause < Rest && loudness <= _lastLoudness * Closer)
            return null;
        (_lastTime, _lastLoudness) = (time, loudness);
        if (RunWithin <= 0f || loudness < Own)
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

    /// <summary>Until its key is let go; then it plays on to its end.</summary>
    UntilKeyOff,
}

/// <summary>A number that the game changes while the sound is heard.</summary>
public sealed record SoundParameter
{
    public float From { get; init; }

    public float To { get; init; } = 1f;

    /// <summary>Factors at both ends.</summary>
    public float[] Volume { get; init; } = [1f, 1f];

    /// <inheritdoc cref="Volume"/>
    public float[] Pitch { get; init; } = [1f, 1f];

    /// <summary>How far it goes in a second; at once when 0.</summary>
    public float Speed { get; init; }
}
