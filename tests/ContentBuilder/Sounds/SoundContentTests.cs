/*
 * Checks the shipped sound content for consistency: the parsed banks, the sound map and the game's
 * event types are compared with each other, so that a row without a sound or an event without a
 * row fails here. The static fields are shared by the tests and initialised in the order of their
 * text, so Folder must stay above Banks, and Banks above Events. Just the loudness test renders
 * recordings; the other tests compare parsed text, reflected types or the compiled design.
 */
using ContentBuilder.Assets;
using ContentBuilder.Sounds;
using Core.Client.Vellum.SoundSystem;
using Engine.Sound;
using Game.Client.GameEvents;
using Game.Client.Vellum.GameViewEvents;
using Screens.Events;

namespace ContentBuilder.Tests.Sounds;

/// <summary>Tests the sounds of the game.</summary>
public sealed class SoundContentTests
{
    private static readonly SoundFolder Folder = new(ContentFolder.Original);
    private static readonly Dictionary<string, BankText> Banks = Folder.FindBanks().ToDictionary(static bank => bank, bank => BankText.Read(Folder, bank));
    /// <summary>
    /// Two banks can hold an event of the same name. DistinctBy keeps the first, since ToDictionary
    /// throws on a repeated key.
    /// </summary>
    private static readonly Dictionary<string, SoundEvent> Events = Banks.Values.SelectMany(static bank => bank.Events)
        .DistinctBy(static entry => entry.Key).ToDictionary();

    private static readonly AURELSoundEventMapperConfig Map =
        AURELSoundEventMapperConfig.Read(File.ReadAllText(Folder.GetPath(SoundFolder.Map)), SoundFolder.Map);

    [Fact]
    public void AllSoundsHaveTheLoudnessOfTheirBusAndNoneClips()
    {
        using var cache = BuildCache.Open(ContentFolder.Original, Path.Combine(AppContext.BaseDirectory, "sounds"));
        // Only one song is tested, because music takes long to compile.
        var recordings = Banks.Values.SelectMany(static bank => bank.Recordings).DistinctBy(static recording => recording.File)
            .Where(static recording => !recording.IsMusic || recording.File.StartsWith("Music/Battle/805", StringComparison.Ordinal));
        // The query is lazy: nothing is compiled until string.Join enumerates it below, which must
        // happen while the cache is still open. Good recordings yield null, which OfType drops, so
        // the failure message lists just the faulty ones.
        var faults = recordings.AsParallel().Select(recording =>
        {
            var channels = Qoa.Read(recording.Make(cache, Folder));
            // Peak is the largest absolute sample of all channels. With a target of -18, a
            // loudness from -19.5 to -17.7 passes.
            var (loudness, peak) = (Meter.GetLoudness(channels, recording.IsMusic), channels.Max(static channel => channel.Max(Math.Abs)));
            // When a loop restarts, the signal jumps from its last sample to its first. That jump
            // may not exceed the largest step between neighbouring samples, or it would stand out
            // as a click. Other recordings get 0, which can't exceed any step.
            var seam = recording.IsLoop ? Math.Abs(channels[0][0] - channels[0][^1]) : 0;
            var largest = channels[0].Zip(channels[0].Skip(1), static (first, second) => Math.Abs(first - second)).Max();
            // The shortest sounds can't be as loud as the others without distortion.
            return loudness < recording.Loudness - 1.5 || loudness > recording.Loudness + 0.3 || peak > 0.98 || seam > largest
                ? $"{recording.File}: {loudness:0.0} instead of {recording.Loudness} LUFS, peak {peak:0.00}, seam {seam:0.00}"
                : null;
        }).OfType<string>();
        Assert.Equal("", string.Join('\n', faults));
    }

    [Fact]
    public void AllSoundsOfABusHaveTheSameLoudness()
    {
        // Pairs each recording with the events of its bank that play it, then groups the declared
        // loudness, not the measured one, by bus. A recording played on two buses counts in both
        // groups.
        var loudness = from bank in Banks.Values
                       from recording in bank.Recordings
                       from sound in bank.Events.Values
                       where sound.Samples.Contains(recording.File)
                       group recording.Loudness by sound.Bus;
        Assert.All(loudness, static bus => Assert.Single(bus.Distinct()));
    }

    [Fact]
    public void EveryRowOfTheSoundMapHasASound()
    {
        // Background music without a postfix is left out here. A lookup returns an empty sequence
        // for a missing key, so either group may be empty.
        var names = Map.Events.Where(static row => row.AURELEventType != AURELEventType.BackgroundMusic || row.HasPathPostfix)
            .ToLookup(static row => row.HasPathPostfix, static row => row.AURELEventId);
        Assert.All(names[false], name => Assert.Contains(name, Events));
        // A row with a postfix holds only the start of a name, so one event that begins with it is
        // enough.
        Assert.All(names[true], name => Assert.Contains(Events.Keys, eventName => eventName.StartsWith(name, StringComparison.Ordinal)));
        // The engine rejects spatial sounds for other events, and the reverse.
        Assert.All(Map.Events, row =>
        {
            var isSpatial = row.AURELEventType is AURELEventType.OneShot3D or AURELEventType.OneShot3DAttached
                or AURELEventType.Loop3D or AURELEventType.Loop3DAttached;
            // Rows without a matching event pass, because the checks above already cover them.
            foreach (var (name, sound) in Events.Where(entry =>
                row.HasPathPostfix ? entry.Key.StartsWith(row.AURELEventId, StringComparison.Ordinal) : entry.Key == row.AURELEventId))
            {
                Assert.True(sound.IsSpatial == isSpatial, name);
            }
        });
    }

    [Fact]
    public void EveryGameEventIsInTheSoundMap()
    {
        var mapped = Map.Events.Select(static row => row.GameEventType.Type).ToHashSet();
        // Namespace is read only for types that implement IGameEvent, because && stops before it
        // for the others.
        var silent = from type in typeof(GameViewEventBattleMusic).Assembly.GetTypes()
                     where typeof(IGameEvent).IsAssignableFrom(type) && type.Namespace!.StartsWith("Game.Client", StringComparison.Ordinal)
                     where type != typeof(GameViewEventTrophyRoadChangeReputationMax) && !mapped.Contains(type)
                     select type.Name;
        Assert.Empty(silent);
    }

    /// <summary>The game composes the names of these sounds itself.</summary>
    [Fact]
    public void MissingSoundsOfTheDesignAreListed()
    {
        var design = ContentCompiler.Compile(ContentFolder.Original).Definitions;
        // The unchanged design must be checked first, because the next lines alter the same
        // object. One weapon postfix then gives two missing names and one death sound gives one,
        // weapons before enemies.
        Assert.Empty(SilentSounds.Find(ContentFolder.Original, design));
        design.WeaponDefs[0].SoundPostfixForClient = "Kazoo";
        design.EnemyViewDefs[0].DeathSound = "RobotDeath";
        Assert.Equal(["Weapons/Kazoo/State", "Weapons/Kazoo/BulletHit", "Enemies/RobotDeath"], SilentSounds.Find(ContentFolder.Original, design));
    }
}
