/*
 * Checks that game events start, stop and change the sounds a map assigns to them, and that sound
 * banks stay loaded as long as they are needed. A test calls StartMapper, publishes events, moves
 * time on with Step and lets Hears compare the mixer's output with the expected level. Loader
 * tests deliver or fail resources by hand and spin in WaitFor until a request is answered. The
 * mixer, its buses and TestLog.Shared outlast a test, so the constructor and Dispose tidy them,
 * and tests take the messages they cause.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Core.Client.Vellum;
using Core.Client.Vellum.SoundSystem;
using Core.Coroutines;
using Engine;
using Engine.Running;
using Engine.Sound;
using Engine.Storage;
using Screens.Events;
using Screens.Storage;
using Screens.Tests.Events;
using Audio = Engine.Sound.SoundSystem;

namespace Screens.Tests.Sound;

/// <summary>Each sound has its own level, so that the level of the mix shows which sounds are playing.</summary>
public sealed class SoundTests : IDisposable
{
    /// <summary>
    /// Each row holds an event, a way of playing and a sound. A plus sign is replaced by the
    /// event's Postfix, so a Hit with Wood plays Hit/Wood. The last two rows are wrong on purpose:
    /// Click is no spatial sound, and no event is called Misspelt.
    /// </summary>
    private const string Map = """
        Clicked   OneShot2D      Click
        Hit       OneShot3D      Hit/+       # says what was hit
        Walked    Loop3DAttached Steps
        Cheered   BackgroundMusic Cheer
        Fought    BackgroundMusic Fight/+
        Muffled   Snapshot       Quiet
        Wound     Loop2D         Spring
        Clicked   OneShot3D      Click
        Misspelt  OneShot2D      Click
        """;

    private readonly Stage _stage = new();
    private readonly CoroutineManagerBase _coroutines = new(1, 1, TestLog.Shared);
    private readonly FakeResources _resources = new();
    private readonly AURELSoundEventMapper _mapper;
    private readonly AURELSoundLoader _loader;

    public SoundTests()
    {
        // Runs the static constructor of the other test class unless it has run already, so that
        // what it sets up doesn't depend on the order of tests.
        RuntimeHelpers.RunClassConstructor(typeof(EventComponentTests).TypeHandle);
        // Sounds left by an earlier test would add to every level measured here.
        Audio.GetBus("").StopAll();
        // Levels double from one sound to the next, so each sum stands for one mixture. Quiet has
        // no samples and only halves the Music bus.
        var bank = Audio.LoadBank("Test", Bank(
            ("Click", 0.01f, new SoundEvent()),
            ("Hit/Wood", 0.02f, new SoundEvent { IsSpatial = true }),
            ("Steps", 0.04f, new SoundEvent { IsSpatial = true, Loop = SoundLoop.Forever, FadeOut = 0 }),
            ("Cheer", 0.08f, new SoundEvent { Loop = SoundLoop.Forever, FadeOut = 1, Bus = "Music" }),
            ("Fight/1", 0.16f, new SoundEvent { Loop = SoundLoop.Forever, FadeOut = 1, Bus = "Music" }),
            ("Spring", 0.32f, new SoundEvent { Loop = SoundLoop.UntilKeyOff, FadeOut = 0 }),
            ("Quiet", 0f, new SoundEvent { Buses = new Dictionary<string, float> { ["Music"] = 0.5f } })));
        // The bank finishes on its own time, and no test can play a sound before that.
        SpinWait.SpinUntil(() => bank.IsDone, 10_000);
        Assert.Null(bank.Error);
        _mapper = new AURELSoundEventMapper(_coroutines, _resources, new VellumLocalPlayerPrefs(new Preferences()), TestLog.Shared);
        _loader = new AURELSoundLoader(_resources, _coroutines, TestLog.Shared);
        TestLog.Shared.Take();
    }

    public void Dispose()
    {
        _mapper.Dispose();
        _loader.Dispose();
        Audio.UnloadBank("Test");
        // The bus outlives the mapper, and a mute left on it would silence the tests that follow.
        Audio.GetBus("").IsMuted = false;
        _stage.Dispose();
    }

    [Fact]
    public void GameEventsPlayTheirSounds()
    {
        StartMapper();
        new Clicked().Publish();
        this.Publish<Clicked>();
        // Two clicks at 0.01 each; the row that uses Click as a 3D sound adds nothing but a
        // message.
        Hears(0.02f);
        // The map also assigns this 2D sound to a 3D event.
        Assert.Contains("AUREL event \"Click\" is 2d. But is used like 3d!", TestLog.Shared.Take());
        // Lets the clicks run out, as they would add to the next level.
        Step(1);

        new Hit("Wood", new Vector3(3, 0, 0)).Publish();
        Hears(0);
        // One listener isn't enough for a spatial sound, as the next test shows.
        AddListeners(2);
        new Hit("Wood", default).Publish();
        Hears(0.02f);
        new Hit("Air", default).Publish();
        // The bank has no Hit/Air. Two hits must give one message, not two.
        new Hit("Air", default).Publish();
        Assert.Equal(["Invalid event path: Hit/Air"], TestLog.Shared.Take());
    }

    [Fact]
    public void SpatialSoundsAreSilentWithoutAListenerInTheArena()
    {
        StartMapper();
        AddListeners(1);
        new Hit("Wood", default).Publish();
        // Silence is the expected outcome here and no error, so nothing is logged either.
        Hears(0);
        Assert.Empty(TestLog.Shared.Take());
    }

    [Fact]
    public void LoopsPlayUntilTheirSourceStopsThem()
    {
        StartMapper();
        AddListeners(2);
        var (walker, source) = (new SceneObject("Walker").Transform, Guid.NewGuid());
        // The sound starts out of earshot.
        walker.LocalPosition = new Vector3(100, 0, 0);
        new Walked(walker, source, true).Publish();
        Hears(0);
        // The loop has been running unheard, so coming closer is enough to hear it, without a new
        // start.
        walker.LocalPosition = default;
        Step(0);
        // The parsed id is equal to the first but another object. Sources are compared by value,
        // so no second loop starts and the level is 0.04, not 0.08.
        new Walked(walker, Guid.Parse(source.ToString()), true).Publish();
        Hears(0.04f);
        walker.LocalPosition = new Vector3(100, 0, 0);
        Step(0);
        Hears(0);
        walker.LocalPosition = default;
        // Stopping a source that plays nothing leaves the walker's loop alone.
        new Walked(null, Guid.NewGuid(), false).Publish();
        Step(0);
        Hears(0.04f);
        // The source alone decides what stops; the transform may be null.
        new Walked(null, source, false).Publish();
        Step(0);
        Hears(0);

        // All sounds stop at the end of a match, and can start again in the next one.
        new Walked(walker, source, true).Publish();
        _mapper.StopAllSounds("");
        // Stopping everything also has to forget the source, or this start would count as a
        // repetition and stay silent.
        new Walked(walker, source, true).Publish();
        Hears(0.04f);
        new Walked(null, source, false).Publish();

        // A sustained sound isn't removed, however long it takes.
        new Wound("a", true).Publish();
        Step(100);
        Hears(0.32f);
        new Wound("a", false).Publish();
        Step(0);
        Hears(0);
        Assert.Empty(TestLog.Shared.Take());
    }

    [Fact]
    public void NextMusicStartsWhenThePreviousOneHasFadedOut()
    {
        StartMapper();
        this.Publish<Cheered>();
        // Asking again for the music that is playing doesn't add a second copy, which would give
        // 0.16.
        this.Publish<Cheered>();
        Hears(0.08f);
        new Fought("1").Publish();
        // Cheer fades out over one second, so half of its 0.08 is left, and Fight isn't heard yet.
        Step(0.5f);
        Hears(0.04f);
        Step(0.6f);
        // The fade is over after 1.1 seconds; the empty step gives the mapper a frame to start the
        // next music.
        Step(0);
        Hears(0.16f);

        // Music that waits for its turn is cancelled when other music is requested.
        this.Publish<Cheered>();
        Step(0.5f);
        // Fight is fading out for Cheer at this point. Asking for it again drops Cheer and brings
        // Fight back once the fade is over.
        new Fought("1").Publish();
        Step(1.1f);
        Step(0);
        Hears(0.16f);
        _mapper.StopBackgroundMusic(true);
        // Empty steps take no time, so silence after them means that the music was cut without its
        // fade of one second.
        Step(0);
        Step(0);
        Hears(0);

        // Leaving a room kills all coroutines, but the music goes on.
        this.Publish<Cheered>();
        new Fought("1").Publish();
        // The change to Fight is still waiting for Cheer to fade when both resets come, and has to
        // outlast them.
        _coroutines.Reset();
        _mapper.Reset();
        Step(1.1f);
        Hears(0.16f);

        new Muffled(true).Publish();
        // Enabling the snapshot twice halves the music once, from 0.16 to 0.08, and a single
        // disabling event ends it.
        new Muffled(true).Publish();
        Step(0);
        Hears(0.08f);
        new Muffled(false).Publish();
        Step(1);
        Step(0);
        Hears(0.16f);
    }

    [Fact]
    public void MuteSettingIsStored()
    {
        StartMapper();
        Assert.False(_mapper.IsSoundMute);
        _mapper.Mute(true);
        this.Publish<Cheered>();
        Hears(0);
        _mapper.Dispose();
        Assert.Equal([AURELSoundEventMapper.ConfigResourceId], _resources.Unloaded);
        // After Dispose the same mapper can be initialized again, and has to find the setting it
        // stored.
        StartMapper();
        Assert.True(_mapper.IsSoundMute);
        _mapper.Mute(false);
        this.Publish<Cheered>();
        Step(0);
        Hears(0.08f);

        // The setting also survives a start at which the map can't be loaded.
        _mapper.Mute(true);
        _mapper.Dispose();
        // The callback writes back the setting it reads. If it runs while the mapper wrongly
        // reports sound as on, the stored mute is lost.
        _mapper.InitializeAsync(() => _mapper.Mute(_mapper.IsSoundMute));
        _resources.Fail(AURELSoundEventMapper.ConfigResourceId);
        _mapper.Dispose();
        Assert.Equal(["Unable to load config for Core.Client.Vellum.SoundSystem.AURELSoundEventMapper"], TestLog.Shared.Take());
        StartMapper();
        Assert.True(_mapper.IsSoundMute);
    }

    [Fact]
    public void SoundBanksStayLoadedWhileReferenced()
    {
        var first = new Request();
        var second = new Request();
        var third = new Request();
        _loader.LoadSounds("a", first.Notifier);
        _loader.LoadSounds(["a", "a"], second.Notifier);
        // The second request joins the load that is under way, so the resource is asked for once.
        Assert.Equal(["a"], _resources.Asked);
        _resources.Deliver("a", Group("Extra"));
        WaitFor(second);
        Assert.Equal(("done", "done"), (first.Result, second.Result));
        Assert.NotNull(Audio.Find("Extra"));
        _loader.LoadSounds("a", third.Notifier);
        // The bank is already there, so the answer comes within the call.
        Assert.Equal("done", third.Result);

        // Unloads mirror the loads above, with the doubled id on both sides. The bank outlasts the
        // first two calls and is gone after the last, and its resource is unloaded just once.
        _loader.UnloadSounds(["a", "a"]);
        _loader.UnloadSounds("a");
        Assert.NotNull(Audio.Find("Extra"));
        _loader.UnloadSounds("a");
        _loader.UnloadSounds("a");
        Assert.Null(Audio.Find("Extra"));
        Assert.Equal(["a"], _resources.Unloaded);

        // If nobody needs the banks any more, they are unloaded after the load.
        _loader.LoadSounds("a", (first = new Request()).Notifier);
        // Nobody needs the bank when it arrives. It must not stay, and the request gets no answer;
        // the count of 2 includes the unload above.
        _loader.UnloadSounds("a");
        _resources.Deliver("a", Group("Extra"));
        SpinWait.SpinUntil(() => Pass() && _resources.Unloaded.Count == 2, 10_000);
        Assert.Equal((null, ""), (Audio.Find("Extra"), first.Result));
    }

    [Fact]
    public void FailedAndCancelledSoundLoadsCanBeRepeated()
    {
        var (first, second) = (new Request(), new Request());
        _loader.LoadSounds(["a", "b"], first.Notifier);
        // One failed bank fails the whole request, even though b never arrives.
        _resources.Fail("a");
        WaitFor(first);
        Assert.Equal("failed", first.Result);
        Assert.Equal(["Failed to load resource with id: a"], TestLog.Shared.Take());

        _loader.LoadSounds("a", (first = new Request()).Notifier);
        // The resource arrives, but its bytes are no sound bank, so the failure comes from a later
        // step than the one before.
        _resources.Deliver("a", new TextGroupAsset("a", [new TextAsset("Extra", [1, 2, 3])]));
        WaitFor(first);
        Assert.Equal("failed", first.Result);
        TestLog.Shared.Take();

        _loader.LoadSounds("a", (first = new Request()).Notifier);
        _coroutines.Reset();
        // The reset forgets the load under way: its request stays without an answer, while the
        // next one for the same id starts afresh and succeeds.
        _loader.Reset();
        _loader.LoadSounds(["a"], second.Notifier);
        _resources.Deliver("a", Group("Extra"));
        WaitFor(second);
        Assert.Equal(("", "done"), (first.Result, second.Result));
        _loader.Dispose();
        Assert.Null(Audio.Find("Extra"));
    }

    /// <summary>
    /// The group is written and read back, so the loader gets it as it comes from a file.
    /// </summary>
    private static TextGroupAsset Group(string name) =>
        TextGroupAsset.Read("group", new TextGroupAsset("", [new TextAsset(name, Bank((name, 0.5f, new SoundEvent())))]).Write());

    private static byte[] Bank(params (string Name, float Level, SoundEvent Sound)[] sounds)
    {
        // All samples have the same value, so any point of the output shows the level.
        var wave = (float level) => Qoa.Write([.. Enumerable.Repeat((short)(level * short.MaxValue), 4000)], 1, 8000);
        // A sound of level 0 keeps its definition as it is; the others get a copy that names their
        // samples.
        return SoundBank.Write(
            sounds.ToDictionary(
                static sound => sound.Name,
                static sound => sound.Level == 0 ? sound.Sound : sound.Sound with { Samples = [$"{sound.Name}.qoa"] }),
            sounds.Select(sound => KeyValuePair.Create($"{sound.Name}.qoa", wave(sound.Level))));
    }

    private static void AddListeners(int count)
    {
        for (var i = 0; i < count; i++)
            new SceneObject("Listener").AddComponent<SoundListener>();
    }

    /// <summary>
    /// Only the last value of the second buffer counts, so what happens at the start of the mix
    /// doesn't matter. At 0.16 the tolerance is 0.0122, and for silence 0.001, well below the
    /// quietest sound.
    /// </summary>
    private static void Hears(float level)
    {
        var output = new float[20];
        Audio.Mixer.Mix(output);
        Audio.Mixer.Mix(output);
        // Compression changes the level a little.
        Assert.Equal(level, output[^1], 0.001f + level * 0.07f);
    }

    /// <summary>
    /// Leaves the mapper ready and the log empty. The callback has to come during the delivery of
    /// the map, and from the first call only.
    /// </summary>
    private void StartMapper()
    {
        var isReady = false;
        _mapper.InitializeAsync(() => isReady = true);
        _mapper.InitializeAsync(() => Assert.Fail("The second initialization must be ignored."));
        _resources.Deliver(AURELSoundEventMapper.ConfigResourceId, AURELSoundEventMapperConfig.Read(Map, "map"));
        // A row with an unknown event only loses its own sound.
        Assert.True(isReady);
        Assert.Equal(["Unable to subscribe to the event of sound: Click Game Event Type is not valid: Misspelt"], TestLog.Shared.Take());
    }

    /// <summary>
    /// The engine's frame comes first, so coroutines see its outcome in the same step. Zero seconds
    /// still run both once, which lets waiting work go on without moving time.
    /// </summary>
    private void Step(float seconds)
    {
        FrameLoop.Step(seconds);
        _coroutines.Update(seconds);
    }

    /// <summary>
    /// Always true, so it can stand in a wait condition and keep the coroutines going on each turn;
    /// otherwise the loader would stand still while the test waits.
    /// </summary>
    private bool Pass()
    {
        _coroutines.Update(0);
        return true;
    }

    /// <summary>
    /// Fails the test if no answer has come after ten seconds.
    /// </summary>
    private void WaitFor(Request request) => Assert.True(SpinWait.SpinUntil(() => Pass() && request.Result.Length > 0, 10_000));
}

public sealed class Clicked : IGameEvent;

public sealed class Cheered : IGameEvent;

/// <summary>
/// The postfix fills in the plus sign of the map, so "1" plays Fight/1.
/// </summary>
public sealed record Fought(string? Postfix) : IGameEventIdPostfix;

public sealed record Hit(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;

public sealed record Muffled(bool IsEnable) : IGameEventSoundSnapshot
{
    public IReadOnlyDictionary<string, float>? Parameters => null;
}

public sealed record Walked(Transform? Transform, object? SourceId, bool IsStart) : IGameEventWithTransform, IGameEventSoundLoop
{
    public bool IsKeyOff => false;

    public IReadOnlyDictionary<string, float>? Parameters => null;
}

/// <summary>
/// Its sound loops until key off, but the test ends it with a stop event instead, as IsKeyOff is
/// false for both start and stop.
/// </summary>
public sealed record Wound(object? SourceId, bool IsStart) : IGameEventSoundLoop
{
    public bool IsKeyOff => false;

    public IReadOnlyDictionary<string, float>? Parameters => null;
}
