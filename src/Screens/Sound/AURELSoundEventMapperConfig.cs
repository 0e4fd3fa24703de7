using System.Globalization;
using Core.Client.Vellum.GameEventSystem;

namespace Core.Client.Vellum.SoundSystem;

/// <summary>How a sound is played.</summary>
public enum AURELEventType
{
    OneShot2D = 0,
    OneShot3D = 1,
    OneShot3DAttached = 2,
    Loop2D = 3,
    Loop3D = 4,
    Loop3DAttached = 5,
    BackgroundMusic = 6,
    Snapshot = 7,
}

/// <summary>A row of the sound map.</summary>
/// <param name="AURELEventId">The name of the sound.</param>
/// <param name="GameEventType">The event that plays the sound.</param>
/// <param name="HasPathPostfix">Whether the event appends a postfix to the name of the sound.</param>
public sealed record AURELEventMapConfig(string AURELEventId, GameEventType GameEventType, AURELEventType AURELEventType, bool HasPathPostfix);

/// <summary>The sound map, which assigns sounds to game events. It is a text with one row per line.</summary>
/// <example><code>
/// GameViewEventBattleStart   OneShot2D   Match/Start
/// GameViewEventBulletHit     OneShot3D   Weapons/+        # the event says which weapon
/// MaintenanceDelay 60
/// </code></example>
public sealed class AURELSoundEventMapperConfig
{
    public IReadOnlyList<AURELEventMapConfig> Events { get; private init; } = [];

    /// <summary>The interval at which stopped sounds are removed, in seconds.</summary>
    public float MaintenanceDelay { get; private set; } = 60f;

    /// <summary>Whether missing sounds are not logged.</summary>
    public bool IgnoreMissingSounds { get; private set; }

    /// <param name="name">The file name, for error messages.</param>
    public static AURELSoundEventMapperConfig Read(string text, string name)
    {
        var events = new List<AURELEventMapConfig>();
        var config = new AURELSoundEventMapperConfig { Events = events };
        foreach (var (index, line) in text.Split('\n').Index())
        {
            var words = line.Split('#')[0].Split([' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
            switch (words)
            {
                case []:
                    break;
                case [var type, var mode, var sound] when Enum.TryParse<AURELEventType>(mode, out var how) && Enum.IsDefined(how):
                    events.Add(new AURELEventMapConfig(sound.TrimEnd('+'), new GameEventType(type), how, sound.EndsWith('+')));
                    break;
                case [nameof(MaintenanceDelay), var seconds] when float.TryParse(seconds, CultureInfo.InvariantCulture, out var delay):
                    config.MaintenanceDelay = delay;
                    break;
                case [nameof(IgnoreMissingSounds), var value] when bool.TryParse(value, out var isIgnored):
                    config.IgnoreMissingSounds = isIgnored;
                    break;
                default:
                    throw new FormatException($"{name}, line {index + 1}: expected an event, a sound event type and a sound: {line.Trim()}");
            }
        }
        return config;
    }
}
