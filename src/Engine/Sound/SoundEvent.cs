using System.Text.Json.Serialization;

namespace Engine.Sound;

/// <summary>A sound that the game asks for by name: which samples may be heard, and how. Written like this in a bank.</summary>
/// <example><code>
/// "event:/Weapons/Shot": {
///   "samples": ["shot1.wav", "shot2.ogg"],          // one of them is chosen each time
///   "bus": "Effects", "volume": 0.8, "pitchSpread": 0.05,
///   "isSpatial": true, "near": 2, "far": 12,        // fades with the distance to the listener
///   "parameters": { "Charge": { "to": 3, "pitch": [1, 1.5] } }
/// }
/// </code></example>
public sealed record SoundEvent
{
    [JsonIgnore]
    public string Name { get; internal set; } = "";

    /// <summary>Files of the bank. Without any it lasts until it is stopped, for what it does to buses.</summary>
    public IReadOnlyList<string> Samples { get; init; } = [];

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

    public IReadOnlyDictionary<string, SoundParameter> Parameters { get; init; } = new Dictionary<string, SoundParameter>();

    /// <summary>Volumes of buses while it is heard: music steps back behind a voice.</summary>
    public IReadOnlyDictionary<string, float> Buses { get; init; } = new Dictionary<string, float>();

    [JsonIgnore]
    internal Sample[] Recordings { get; set; } = [];

    public override string ToString() => Name;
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
