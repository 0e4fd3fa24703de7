using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Sound;

/// <summary>Plays all sounds. Without a sound card, everything works the same, only silently.</summary>
/// <example><code>
/// var bank = SoundSystem.LoadBank("Weapons", content);
/// yield return bank;
/// SoundSystem.Play("Weapons/Shot", position);          // it needn't be released
///
/// var engine = SoundSystem.Create("Train/Engine")!;
/// engine.Follow(train);
/// engine.Start();
/// engine.SetParameter("Speed", 3f);
/// engine.Stop();
/// </code></example>
public static class SoundSystem
{
    /// <summary>How long a mood takes to fade in or out, in seconds.</summary>
    private const float MoodFadeTime = 2.5f;

    /// <summary>The maximum number of spatial sounds at once. Only the loudest ones are played, because more would just be noise.</summary>
    private const int MaxSpatialSounds = 16;

    private static readonly Dictionary<string, SoundBank> Banks = [];
    private static readonly Dictionary<string, SoundBus> Buses = [];
    private static readonly List<SoundInstance> Playing = [];
    private static readonly List<SoundInstance> SpatialSounds = [];
    private static readonly HashSet<string> Missing = [];
    private static readonly Dictionary<string, Mood> Moods = [];

    internal static Mixer Mixer { get; } = new();

    /// <summary>The time that has passed for sounds, in seconds.</summary>
    internal static double Time { get; private set; }

    /// <summary>The events that have started and not ended yet.</summary>
    internal static IReadOnlyList<SoundInstance> PlayingSounds => Playing;

    /// <summary>Advances the voices by some seconds while there is no sound card.</summary>
    internal static Action<float> Pass { get; set; } = Mixer.Skip;

    /// <summary>Loads a bank. Its events are available when it is done.</summary>
    public static SoundBank LoadBank(string name, byte[] content) => Banks[name] = new SoundBank(name, content);

    /// <summary>Removes the events of a bank. Sounds that are playing continue to their end.</summary>
    public static void UnloadBank(string name) => Banks.Remove(name);

    public static SoundEvent? Find(string eventName)
    {
        foreach (var bank in Banks.Values)
        {
            if (bank.IsDone && bank.Events.TryGetValue(eventName, out var found))
                return found;
        }
        return null;
    }

    /// <summary>Creates an instance without starting it. If no bank has the event, logs an error once and returns null.</summary>
    public static SoundInstance? Create(string eventName)
    {
        if (Find(eventName) is { } found)
            return new SoundInstance(found, GetBus(found.Bus));
        if (Missing.Add(eventName))
            EngineLog.Error(typeof(SoundSystem), $"There is no sound {eventName}.");
        return null;
    }

    /// <summary>Starts a new instance of an event. Returns null if no bank has the event.</summary>
    public static SoundInstance? Play(string eventName, Vector3 position = default)
    {
        var instance = Create(eventName);
        if (instance is not null)
            instance.Position = position;
        instance?.Start();
        return instance;
    }

    /// <summary>Returns a bus by its path, such as "Effects/Weapons". The bus of all sounds has an empty path.</summary>
    public static SoundBus GetBus(string path)
    {
        if (Buses.TryGetValue(path, out var known))
            return known;
        var slash = path.LastIndexOf('/');
        return Buses[path] = new SoundBus(path, path.Length == 0 ? null : GetBus(slash < 0 ? "" : path[..slash]));
    }

    /// <summary>Returns the strength of a mood, from 0 to 1.</summary>
    internal static float GetMood(string name) => Moods.TryGetValue(name, out var mood) ? mood.Strength : 0f;

    internal static void Begin(SoundInstance instance, Voice? voice, Voice[] layers)
    {
        if (!Playing.Contains(instance))
            Playing.Add(instance);
        // Do this immediately, so that it also applies to sounds that start in the same frame.
        LowerBuses(instance);
        if (voice is not null)
            Mixer.Add([voice, .. layers]);
    }

    internal static void StopAll(SoundBus bus, bool immediately)
    {
        foreach (var instance in Playing)
        {
            if (instance.Bus.IsBelow(bus))
                instance.Stop(immediately);
        }
    }

    /// <summary>Updates all sounds, once per frame.</summary>
    internal static void Step(float deltaTime)
    {
        Time += deltaTime;
        SoundDevice.Step(deltaTime);
        if (!SoundDevice.IsPlaying)
            Pass(deltaTime);
        foreach (var bus in Buses.Values)
            bus.Share = 1f;
        foreach (var mood in Moods.Values)
            mood.Holds = false;
        foreach (var instance in Playing)
        {
            if (instance.State == SoundState.Stopped)
                continue;
            LowerBuses(instance);
            for (var i = 0; i < instance.Event.Moods.Count; i++)
                (CollectionsMarshal.GetValueRefOrAddDefault(Moods, instance.Event.Moods[i], out _) ??= new Mood()).Holds = true;
        }
        foreach (var mood in Moods.Values)
            mood.Strength = Math.Clamp(mood.Strength + (mood.Holds ? deltaTime : -deltaTime) / MoodFadeTime, 0f, 1f);
        using (Mixer.Enter())
        {
            for (var i = Playing.Count - 1; i >= 0; i--)
            {
                if (!Playing[i].Update(deltaTime))
                    Playing.RemoveAt(i);
            }
            MuteQuietest();
        }
    }

    private static void LowerBuses(SoundInstance instance)
    {
        foreach (var (path, volume) in instance.Event.BusList)
            GetBus(path).Share *= float.Lerp(1f, volume, instance.Fade);
    }

    private static void MuteQuietest()
    {
        SpatialSounds.Clear();
        foreach (var instance in Playing)
        {
            if (instance is { Event.IsSpatial: true, Loudness: > 0f })
                SpatialSounds.Add(instance);
        }
        if (SpatialSounds.Count <= MaxSpatialSounds)
            return;
        SpatialSounds.Sort(static (first, second) => second.Loudness.CompareTo(first.Loudness));
        foreach (var instance in CollectionsMarshal.AsSpan(SpatialSounds)[MaxSpatialSounds..])
            instance.Silence();
    }

    private sealed class Mood
    {
        public bool Holds { get; set; }

        public float Strength { get; set; }
    }
}
