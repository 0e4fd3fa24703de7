/*
 * Loads a config that maps types of game events to sounds, subscribes to each of its rows, and
 * plays the matching sound when an event arrives. InitializeAsync starts the load,
 * InitializeInternal goes through the rows, and Subscribe picks the play method for each. The play
 * methods get their sounds from TryCreateEventController. One-shots are started and forgotten,
 * while loops, snapshots and music are kept in fields, so that later events can change or stop
 * them. A maintenance coroutine removes the loops and snapshots that have ended. Dispose undoes
 * all this, after which InitializeAsync may be called again.
 */
using Core.Client.Utilities;
using Core.Coroutines;
using Core.Logging;
using Core.Reflection;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Sound;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Resources;
using Screens.Storage;
using Audio = Engine.Sound.SoundSystem;

namespace Core.Client.Vellum.SoundSystem;

/// <summary>Plays the sounds that the sound map assigns to game events. No other code plays sounds.</summary>
public sealed class AURELSoundEventMapper(
    ICoroutineManager coroutineManager, IResourceManager resourceManager, ILocalPlayerPrefs prefs, ILogger log) : ISoundEventMapper, IService
{
    public const string ConfigResourceId = "core_system_sounds_aureleventmapperconfig";

    // Despite the name, true means muted: stored settings use it this way.
    private const string MuteKey = "IsSoundOn";

    // Bit masks of the listeners, in the order in which scenes add them: first the one for 2D sounds, then the one in the arena.
    private const int FirstListener = 1;
    private const int SecondListener = 2;

    /// <summary>
    /// Keyed by the source of the event, not by the sound, so a source has one loop at a time.
    /// While it plays, a start event from the same source updates that loop, even if its row names
    /// another sound.
    /// </summary>
    private readonly Dictionary<object, AURELEventInstanceController> _loopEvents = new(100);
    /// <summary>
    /// Keyed by the sound id with its postfix, so the event that disables a snapshot has to lead to
    /// the same id as the one that enabled it.
    /// </summary>
    private readonly Dictionary<string, AURELEventInstanceController> _snapshotEvents = [];
    /// <summary>
    /// Ids already reported as missing. Dispose keeps them, so they aren't reported again after
    /// another initialization.
    /// </summary>
    private readonly HashSet<string> _missing = [];
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// Separate from _coroutineTag, so that a change of music can be cancelled without ending the
    /// maintenance.
    /// </summary>
    private readonly ulong _changeBackgroundCoroutineTag = coroutineManager.NewCoroutineTag();
    private AURELSoundEventMapperConfig _config = new();
    private ICompositeDisposable? _compositeDisposable;
    private AURELEventInstanceController _backgroundMusic;
    /// <summary>
    /// Music that waits for the current one to fade out, or null. Reset needs it, because the
    /// coroutine that would have started it may be gone.
    /// </summary>
    private AURELEventInstanceController? _nextMusic;
    private State _state;

    private enum State
    {
        /// <summary>
        /// Zero, and so the state of a new mapper, which lets the first InitializeAsync through.
        /// </summary>
        Disposed = 0,
        Initializing = 1,
        Initialized = 2,
    }

    public bool IsSoundMute { get; private set; }

    public void InitializeAsync(Action onDone)
    {
        // A call in any other state starts no second load and doesn't call its onDone.
        if (_state != State.Disposed)
            return;
        // Stays so if the load fails. Reset then does nothing, and Dispose has to be called before
        // another attempt.
        _state = State.Initializing;
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        resourceManager.LoadAsync<AURELSoundEventMapperConfig>(ConfigResourceId, resourceManager.GetNotifier(_compositeDisposable)
            .OnSuccess<AURELSoundEventMapperConfig>(config =>
            {
                // Subscribes before onDone is called, so events published by the caller afterwards
                // are heard.
                InitializeInternal(config);
                Finish();
            })
            .OnFail(() =>
            {
                log.Error($"Unable to load config for {this.GetTypeName()}");
                Finish();
            }));

        void Finish()
        {
            // Needed even without a config: if the stored setting weren't read here, the next Mute(IsSoundMute) would overwrite it.
            Mute(prefs.GetBool(MuteKey));
            onDone();
        }
    }

    public void StopAllSounds(string groupId) => Audio.GetBus(groupId).StopAll();

    public void StopBackgroundMusic(bool immediate)
    {
        // The stopped music stays in the field. PlayBackgroundMusic goes by IsPlaying, so the same
        // id can be started again later.
        if (_backgroundMusic.IsPlaying)
            _backgroundMusic.Stop(immediate);
    }

    public void Mute(bool value)
    {
        // Stores the setting, mutes the bus and updates the property together, so that the three
        // agree.
        prefs.SetBool(MuteKey, value);
        Audio.GetBus("").IsMuted = IsSoundMute = value;
    }

    public void PauseAllSounds(bool value) => Audio.GetBus("").IsPaused = value;

    /// <summary>Continues after all coroutines have been killed. Music that was waiting for the previous one to fade out starts at once.</summary>
    public void Reset()
    {
        if (_state != State.Initialized)
            return;
        // Ends a maintenance coroutine that may still run. Otherwise there would be two of them.
        coroutineManager.KillCoroutines(_coroutineTag);
        coroutineManager.RunCoroutine(MaintenanceCoroutine(), _coroutineTag);
        if (_nextMusic is { } next)
            StartBackgroundMusic(next);
    }

    public void Dispose()
    {
        // Also goes on while the config is loading or after its load has failed, since the
        // composite and the resource are in use by then.
        if (_state == State.Disposed)
            return;
        _state = State.Disposed;
        // Comes before the music is stopped. Otherwise ChangeBackgroundMusic could see that the
        // old music has ended and start the next one.
        coroutineManager.KillCoroutines(_changeBackgroundCoroutineTag);
        coroutineManager.KillCoroutines(_coroutineTag);
        // One-shots aren't kept anywhere, so they aren't stopped here.
        foreach (var instance in _loopEvents.Values.Concat(_snapshotEvents.Values))
            instance.Stop(immediately: true);
        _backgroundMusic.Stop(immediately: true);
        (_backgroundMusic, _nextMusic) = (default, null);
        _loopEvents.Clear();
        _snapshotEvents.Clear();
        _compositeDisposable?.Dispose();
        resourceManager.Unload(ConfigResourceId);
    }

    private void InitializeInternal(AURELSoundEventMapperConfig config)
    {
        _config = config;
        foreach (var row in config.Events)
        {
            try
            {
                Subscribe(row);
            }
            catch (Exception error)
            {
                // Only this sound is lost. If the exception got out, callers would wait for onDone forever.
                log.Error($"Unable to subscribe to the event of sound: {row.AURELEventId}", error);
            }
        }
        // Set before the coroutine runs, because its loop ends as soon as the state is anything
        // else.
        _state = State.Initialized;
        coroutineManager.RunCoroutine(MaintenanceCoroutine(), _coroutineTag);
    }

    private void Subscribe(AURELEventMapConfig row)
    {
        var type = row.GameEventType.Type;
        // Picks the rows that can play without the event's data. The postfix case has to come
        // first: a music row with a postfix would otherwise match the second case and lose it. A
        // 2D one-shot whose event type has sound parameters ends up with null, because it needs
        // the event to read them.
        Action? playAlone = row switch
        {
            { HasPathPostfix: true } => null,
            { AURELEventType: AURELEventType.BackgroundMusic } => () => PlayBackgroundMusic(row.AURELEventId),
            { AURELEventType: AURELEventType.OneShot2D } when !typeof(IGameEventSoundParameters).IsAssignableFrom(type) =>
                () => PlayOneShot2D(row.AURELEventId, null),
            _ => null,
        };
        if (playAlone is not null)
        {
            // Subscribed without data, so that events that are published without data are heard as well.
            _compositeDisposable!.Subscribe(type, playAlone, GameEventQueue.Immediately);
            return;
        }
        // An unknown type throws here, during the subscription and not when the event arrives.
        // InitializeInternal catches it and goes on with the next row.
        Action<string, IGameEvent> play = row.AURELEventType switch
        {
            AURELEventType.OneShot2D => PlayOneShot2D,
            AURELEventType.OneShot3D => (id, gameEvent) => PlayOneShot3D(id, gameEvent, isAttached: false),
            AURELEventType.OneShot3DAttached => (id, gameEvent) => PlayOneShot3D(id, gameEvent, isAttached: true),
            AURELEventType.Loop2D => PlayLoop2D,
            AURELEventType.Loop3D => (id, gameEvent) => PlayLoop3D(id, gameEvent, isAttached: false),
            AURELEventType.Loop3DAttached => (id, gameEvent) => PlayLoop3D(id, gameEvent, isAttached: true),
            AURELEventType.BackgroundMusic => (id, _) => PlayBackgroundMusic(id),
            AURELEventType.Snapshot => EnableSnapshot,
            _ => throw new ArgumentOutOfRangeException(nameof(row), row.AURELEventType, "Unknown type of sound event"),
        };
        // The postfix is read from each event, so one row can lead to several sounds. The id
        // "step" with the postfix "_wood" plays "step_wood".
        _compositeDisposable!.Subscribe(
            type, gameEvent => play(row.HasPathPostfix ? GetEventIdWithPostfix(row.AURELEventId, gameEvent) : row.AURELEventId, gameEvent),
            GameEventQueue.Immediately);
    }

    private string GetEventIdWithPostfix(string id, IGameEvent gameEvent)
    {
        // An event without a postfix is logged, and the plain id is tried instead. A null postfix
        // also leaves the id unchanged.
        if (gameEvent is IGameEventIdPostfix { Postfix: var postfix })
            return id + postfix;
        log.Error($"Trying to use aurel event with postfix but game event doesn't implement : {typeof(IGameEventIdPostfix).TypeName()}");
        return id;
    }

    /// <summary>Creates a sound, or returns false if it can't be played. Mistakes in the content are logged.</summary>
    private bool TryCreateEventController(string id, bool is3D, IGameEvent? gameEvent, out AURELEventInstanceController controller)
    {
        // The default controller has no sound and its methods do nothing, so callers can use it
        // even after a failure.
        controller = default;
        if (Audio.Find(id) is not { } soundEvent)
        {
            // Logged once per sound, because some events happen every second.
            if (!_config.IgnoreMissingSounds && _missing.Add(id))
                log.Error($"Invalid event path: {id}");
            return false;
        }
        // A single listener means that there is no arena, where 3D sounds are heard.
        if (is3D && SoundListener.Count == 1)
            return false;
        // Comes after the check of the listeners, so a 3D row without an arena is dropped
        // silently, even if its sound is 2D.
        if (soundEvent.IsSpatial != is3D)
        {
            log.Error(is3D ? $"AUREL event \"{id}\" is 2d. But is used like 3d!" : $"AUREL event \"{id}\" is 3d. But is used like 2d!");
            return false;
        }
        var instance = Audio.Create(id)!;
        // Makes each sound heard by one listener: mask 2 for 3D sounds, mask 1 for the others.
        instance.Listeners = is3D ? SecondListener : FirstListener;
        controller = new AURELEventInstanceController(instance);
        // Done before callers start the sound, so that it has the right parameters from its first
        // moment. Music passes null, which changes nothing.
        controller.SetParameters(gameEvent);
        return true;
    }

    private void PlayOneShot2D(string id, IGameEvent? gameEvent)
    {
        if (TryCreateEventController(id, false, gameEvent, out var controller))
            controller.Start();
    }

    private void PlayOneShot3D(string id, IGameEvent gameEvent, bool isAttached)
    {
        if (!TryCreateEventController(id, true, gameEvent, out var controller))
            return;
        Place(controller, gameEvent, isAttached);
        controller.Start();
    }

    private void PlayLoop2D(string id, IGameEvent gameEvent)
    {
        // True just for a new loop. Loops that were updated, stopped or refused must not be
        // started here.
        if (TryUpdateLoopEventController(id, false, gameEvent, out var controller))
            controller.Start();
    }

    private void PlayLoop3D(string id, IGameEvent gameEvent, bool isAttached)
    {
        if (!TryUpdateLoopEventController(id, true, gameEvent, out var controller))
            return;
        // Placed before it starts. Otherwise its first moment would be heard from the center of the arena.
        Place(controller, gameEvent, isAttached);
        controller.Start();
    }

    private void Place(AURELEventInstanceController controller, IGameEvent gameEvent, bool isAttached)
    {
        // Mistakes are logged, but the sound still plays. An attached row whose event has a
        // position but no transform gets that position, logs the second error and stays where it
        // is.
        if (!controller.TrySet3dAttributes(gameEvent))
            log.Error($"Unable to apply 3d attributes from event: {gameEvent.GetTypeName()}");
        if (isAttached && !controller.TryAttach(gameEvent))
            log.Error($"Game event doesn't support \"Attach mode\": \"{gameEvent.GetTypeName()}\"");
    }

    /// <returns>Whether this is a new loop, which has to be started.</returns>
    private bool TryUpdateLoopEventController(string id, bool is3D, IGameEvent gameEvent, out AURELEventInstanceController controller)
    {
        controller = default;
        if (gameEvent is not IGameEventSoundLoop loop)
        {
            log.Error($"Unable to create aurel event controller for event which doesn't implement interface: {typeof(IGameEventSoundLoop).TypeName()}");
            return false;
        }
        if (loop.SourceId is not { } sourceId)
        {
            log.Error($"Trying to use loop event without source id: {typeof(IGameEventSoundLoop).TypeName()}");
            return false;
        }
        // An unknown source gives the default controller, which counts as stopped and ignores
        // Stop. The steps below therefore need no case for it.
        _loopEvents.TryGetValue(sourceId, out controller);
        if (!loop.IsStart)
        {
            // Fades out, but the entry goes at once. A start event during the fade then creates a
            // new sound and leaves the old one to end by itself.
            controller.Stop();
            _loopEvents.Remove(sourceId);
            return false;
        }
        // A loop that has stopped, as all do at the end of a match, may start again.
        if (!controller.IsStopped)
        {
            // A loop that is still heard is changed, not started again. After KeyOff it keeps its
            // entry until it has ended and the maintenance removes it.
            controller.SetParameters(gameEvent);
            if (loop.IsKeyOff)
                controller.KeyOff();
            return false;
        }
        if (!TryCreateEventController(id, is3D, gameEvent, out controller))
            return false;
        // Assigned by index, because an ended loop of this source may still have an entry until
        // the next maintenance. Add would throw then.
        _loopEvents[sourceId] = controller;
        return true;
    }

    private void PlayBackgroundMusic(string id)
    {
        var isPlaying = _backgroundMusic.IsPlaying;
        // Music that already plays isn't started over. If the new sound can't be created, the
        // current music and a change that is waiting both stay as they are.
        if ((isPlaying && _backgroundMusic.Path == id) || !TryCreateEventController(id, false, null, out var next))
            return;
        // Cancels the music that waits for the current one to fade out.
        coroutineManager.KillCoroutines(_changeBackgroundCoroutineTag);
        // Music that plays has to fade out first, which takes a coroutine. Otherwise the new one
        // can start right away.
        if (isPlaying)
            coroutineManager.RunCoroutine(ChangeBackgroundMusic(next), _changeBackgroundCoroutineTag);
        else
            StartBackgroundMusic(next);
    }

    private IEnumerator<YieldData> ChangeBackgroundMusic(AURELEventInstanceController next)
    {
        // Recorded before the wait, so that Reset can start this music if the coroutine is killed
        // meanwhile.
        _nextMusic = next;
        _backgroundMusic.Stop();
        // Checks IsStopped, not IsPlaying, so that a sound which is still fading out keeps the
        // next one waiting.
        while (!_backgroundMusic.IsStopped)
            yield return default;
        StartBackgroundMusic(next);
    }

    private void StartBackgroundMusic(AURELEventInstanceController next)
    {
        (_backgroundMusic, _nextMusic) = (next, null);
        // The next music is no longer waiting by now, so a later Reset won't start it a second
        // time.
        next.Start();
    }

    private void EnableSnapshot(string id, IGameEvent gameEvent)
    {
        if (gameEvent is not IGameEventSoundSnapshot snapshot)
        {
            var name = typeof(IGameEventSoundSnapshot).TypeName();
            log.Error($"Unable to create aurel event controller for event which doesn't implement interface: {name}");
            return;
        }
        if (!snapshot.IsEnable)
        {
            // Removed at once though it may still fade out, so the snapshot can be enabled again
            // meanwhile. Disabling one that isn't enabled does nothing.
            if (_snapshotEvents.Remove(id, out var enabled))
                enabled.Stop();
            return;
        }
        // Enabling a snapshot again neither restarts it nor updates its parameters, unlike a loop.
        // Checking the key first also avoids creating a sound for nothing and keeps Add from
        // throwing on a duplicate.
        if (_snapshotEvents.ContainsKey(id) || !TryCreateEventController(id, false, gameEvent, out var controller))
            return;
        controller.Start();
        _snapshotEvents.Add(id, controller);
    }

    /// <summary>Removes sounds that have stopped. The others stay, because their events still have to change or stop them.</summary>
    private IEnumerator<YieldData> MaintenanceCoroutine()
    {
        while (_state == State.Initialized)
        {
            // Current .NET allows Remove while a Dictionary is enumerated, but adding would make
            // the enumeration throw. Keep yields out of these two loops, because events that
            // arrive in between may add entries.
            foreach (var (sourceId, controller) in _loopEvents)
            {
                if (controller.IsStopped)
                    _loopEvents.Remove(sourceId);
            }
            foreach (var (id, controller) in _snapshotEvents)
            {
                if (controller.IsStopped)
                    _snapshotEvents.Remove(id);
            }
            // Entries of ended sounds can remain for this long, so code that reads the
            // dictionaries can't take an entry as proof that its sound still plays.
            yield return _config.MaintenanceDelay;
        }
    }
}
