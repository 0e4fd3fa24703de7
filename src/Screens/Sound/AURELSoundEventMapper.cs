using Core.Client.Utilities;
using Core.Client.Vellum.GameEventSystem;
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

/// <summary>Lets what happens be heard: plays the sounds that the map names for game events. Nobody else plays any.</summary>
public sealed class AURELSoundEventMapper(
    ICoroutineManager coroutineManager, IResourceManager resourceManager, ILocalPlayerPrefs prefs, ILogger log) : ISoundEventMapper, IService
{
    public const string ConfigResourceId = "core_system_sounds_aureleventmapperconfig";

    // Stored files say so: true means silence.
    private const string MuteKey = "IsSoundOn";

    // Scenes bring the listener of what comes from nowhere first, then that of the arena.
    private const int FirstListener = 1;
    private const int SecondListener = 2;

    private readonly Dictionary<object, SoundInstance> _loopEvents = new(100);
    private readonly Dictionary<string, SoundInstance> _snapshotEvents = [];
    private readonly HashSet<string> _missing = [];
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly ulong _changeBackgroundCoroutineTag = coroutineManager.NewCoroutineTag();
    private AURELSoundEventMapperConfig _config = new();
    private ICompositeDisposable? _compositeDisposable;
    private SoundInstance? _backgroundMusic;
    private SoundInstance? _nextMusic;
    private State _state;

    private enum State
    {
        Disposed = 0,
        Initializing = 1,
        Initialized = 2,
    }

    public bool IsSoundMute { get; private set; }

    public void InitializeAsync(Action onDone)
    {
        if (_state != State.Disposed)
            return;
        _state = State.Initializing;
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        resourceManager.LoadAsync<AURELSoundEventMapperConfig>(ConfigResourceId, resourceManager.GetNotifier(_compositeDisposable)
            .OnSuccess<AURELSoundEventMapperConfig>(config =>
            {
                InitializeInternal(config);
                Mute(prefs.GetBool(MuteKey));
                onDone();
            })
            .OnFail(() =>
            {
                log.Error($"Unable to load config for {this.GetTypeName()}");
                onDone();
            }));
    }

    public void StopAllSounds(string groupId) => Audio.GetBus(groupId).StopAll();

    public void StopBackgroundMusic(bool immediate)
    {
        if (IsPlaying(_backgroundMusic))
            _backgroundMusic!.Stop(immediate);
    }

    public void Mute(bool value)
    {
        prefs.SetBool(MuteKey, value);
        Audio.GetBus("").IsMuted = IsSoundMute = value;
    }

    public void PauseAllSounds(bool value) => Audio.GetBus("").IsPaused = value;

    /// <summary>All routines have just ended: those of this one begin again.</summary>
    public void Reset()
    {
        if (_state != State.Initialized)
            return;
        coroutineManager.KillCoroutines(_coroutineTag);
        coroutineManager.RunCoroutine(MaintenanceCoroutine(), _coroutineTag);
        if (_nextMusic is { } next)
            ChangeBackgroundMusic(next);
    }

    public void Dispose()
    {
        if (_state == State.Disposed)
            return;
        _state = State.Disposed;
        coroutineManager.KillCoroutines(_changeBackgroundCoroutineTag);
        coroutineManager.KillCoroutines(_coroutineTag);
        foreach (var instance in _loopEvents.Values.Concat(_snapshotEvents.Values))
            instance.Stop(immediately: true);
        _backgroundMusic?.Stop(immediately: true);
        (_backgroundMusic, _nextMusic) = (null, null);
        _loopEvents.Clear();
        _snapshotEvents.Clear();
        _compositeDisposable?.Dispose();
        resourceManager.Unload(ConfigResourceId);
    }

    private static bool IsPlaying(SoundInstance? instance) => instance?.State is SoundState.Playing or SoundState.Starting;

    private void InitializeInternal(AURELSoundEventMapperConfig config)
    {
        _config = config;
        foreach (var row in config.Events)
        {
            var type = row.GameEventType.Type;
            Action? playAlone = row switch
            {
                { HasPathPostfix: true } => null,
                { AURELEventType: AURELEventType.BackgroundMusic } => () => PlayBackgroundMusic(row.AURELEventId),
                { AURELEventType: AURELEventType.OneShot2D } when !typeof(IGameEventSoundParameters).IsAssignableFrom(type) =>
                    () => TryCreate(row.AURELEventId, false, null)?.Start(),
                _ => null,
            };
            if (playAlone is not null)
            {
                // Also when it is published without data.
                _compositeDisposable!.Subscribe(type, playAlone, GameEventQueue.Immediately);
                continue;
            }
            Action<string, IGameEvent> play = row.AURELEventType switch
            {
                AURELEventType.OneShot2D => (id, gameEvent) => TryCreate(id, false, gameEvent)?.Start(),
                AURELEventType.OneShot3D => (id, gameEvent) => PlayOneShot3D(id, gameEvent, isAttached: false),
                AURELEventType.OneShot3DAttached => (id, gameEvent) => PlayOneShot3D(id, gameEvent, isAttached: true),
                AURELEventType.Loop2D => (id, gameEvent) => TryStartLoop(id, false, gameEvent),
                AURELEventType.Loop3D => (id, gameEvent) => PlayLoop3D(id, gameEvent, isAttached: false),
                AURELEventType.Loop3DAttached => (id, gameEvent) => PlayLoop3D(id, gameEvent, isAttached: true),
                AURELEventType.BackgroundMusic => (id, _) => PlayBackgroundMusic(id),
                AURELEventType.Snapshot => EnableSnapshot,
                _ => throw new ArgumentOutOfRangeException(nameof(config), row.AURELEventType, "Nothing plays sounds like this"),
            };
            _compositeDisposable!.Subscribe(
                type, gameEvent => play(row.HasPathPostfix ? GetEventIdWithPostfix(row.AURELEventId, gameEvent) : row.AURELEventId, gameEvent),
                GameEventQueue.Immediately);
        }
        _state = State.Initialized;
        coroutineManager.RunCoroutine(MaintenanceCoroutine(), _coroutineTag);
    }

    private string GetEventIdWithPostfix(string id, IGameEvent gameEvent)
    {
        if (gameEvent is IGameEventIdPostfix { Postfix: var postfix })
            return id + postfix;
        log.Error($"Trying to use aurel event with postfix but game event doesn't implement : {typeof(IGameEventIdPostfix).TypeName()}");
        return id;
    }

    /// <summary>Nothing when it can't be heard, which is logged where somebody has to mend it.</summary>
    private SoundInstance? TryCreate(string id, bool is3D, IGameEvent? gameEvent)
    {
        if (Audio.Find(id) is not { } found)
        {
            // Once: some things happen in every second of a match.
            if (!_config.IgnoreMissingSounds && _missing.Add(id))
                log.Error($"Invalid event path: {id}");
            return null;
        }
        // There is no arena.
        if (is3D && SoundListener.Count == 1)
            return null;
        if (found.IsSpatial != is3D)
        {
            log.Error(is3D ? $"AUREL event \"{id}\" is 2d. But is used like 3d!" : $"AUREL event \"{id}\" is 3d. But is used like 2d!");
            return null;
        }
        var instance = Audio.Create(id)!;
        instance.Listeners = is3D ? SecondListener : FirstListener;
        SetParameters(instance, gameEvent);
        return instance;
    }

    private static void SetParameters(SoundInstance instance, IGameEvent? gameEvent)
    {
        if (gameEvent is not IGameEventSoundParameters { Parameters: { } parameters })
            return;
        foreach (var (name, value) in parameters)
            instance.SetParameter(name, value);
    }

    private void PlayOneShot3D(string id, IGameEvent gameEvent, bool isAttached)
    {
        if (TryCreate(id, true, gameEvent) is not { } instance)
            return;
        Place(instance, gameEvent, isAttached);
        instance.Start();
    }

    private void PlayLoop3D(string id, IGameEvent gameEvent, bool isAttached)
    {
        if (TryStartLoop(id, true, gameEvent) is { } instance)
            Place(instance, gameEvent, isAttached);
    }

    private void Place(SoundInstance instance, IGameEvent gameEvent, bool isAttached)
    {
        var transform = (gameEvent as IGameEventWithTransform)?.Transform;
        if (transform is not null)
            instance.Position = transform.Position;
        else if (gameEvent is IGameEventWithPosition { Position: var position })
            instance.Position = position;
        else
            log.Error($"Unable to apply 3d attributes from event: {gameEvent.GetTypeName()}");
        if (!isAttached)
            return;
        if (transform is not null)
            instance.Follow(transform);
        else
            log.Error($"Game event doesn't support \"Attach mode\": \"{gameEvent.GetTypeName()}\"");
    }

    /// <returns>The loop if it has just begun.</returns>
    private SoundInstance? TryStartLoop(string id, bool is3D, IGameEvent gameEvent)
    {
        var name = typeof(IGameEventSoundLoop).TypeName();
        if (gameEvent is not IGameEventSoundLoop loop)
        {
            log.Error($"Unable to create aurel event controller for event which doesn't implement interface: {name}");
            return null;
        }
        if (loop.SourceId is not { } sourceId)
        {
            log.Error($"Trying to use loop event without source id: {name}");
            return null;
        }
        var isKnown = _loopEvents.TryGetValue(sourceId, out var instance);
        if (!loop.IsStart)
        {
            instance?.Stop();
            _loopEvents.Remove(sourceId);
            return null;
        }
        if (isKnown)
        {
            SetParameters(instance!, gameEvent);
            if (loop.IsKeyOff)
                instance!.KeyOff();
            return null;
        }
        instance = TryCreate(id, is3D, gameEvent);
        if (instance is null)
            return null;
        instance.Start();
        return _loopEvents[sourceId] = instance;
    }

    private void PlayBackgroundMusic(string id)
    {
        var isPlaying = IsPlaying(_backgroundMusic);
        if ((isPlaying && _backgroundMusic!.Event.Name == id) || TryCreate(id, false, null) is not { } next)
            return;
        // Whatever was to come after the current music doesn't any more.
        coroutineManager.KillCoroutines(_changeBackgroundCoroutineTag);
        if (isPlaying)
            coroutineManager.RunCoroutine(FadeBackgroundMusicCoroutine(next), _changeBackgroundCoroutineTag);
        else
            ChangeBackgroundMusic(next);
    }

    private IEnumerator<YieldData> FadeBackgroundMusicCoroutine(SoundInstance next)
    {
        _nextMusic = next;
        _backgroundMusic?.Stop();
        while (_backgroundMusic is { State: not SoundState.Stopped })
            yield return default;
        ChangeBackgroundMusic(next);
    }

    private void ChangeBackgroundMusic(SoundInstance next)
    {
        (_backgroundMusic, _nextMusic) = (next, null);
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
            if (_snapshotEvents.Remove(id, out var enabled))
                enabled.Stop();
            return;
        }
        if (_snapshotEvents.ContainsKey(id) || TryCreate(id, false, gameEvent) is not { } instance)
            return;
        instance.Start();
        _snapshotEvents.Add(id, instance);
    }

    /// <summary>Forgets what has ended by itself. What is held goes on, and somebody will want to end it.</summary>
    private IEnumerator<YieldData> MaintenanceCoroutine()
    {
        while (_state == State.Initialized)
        {
            foreach (var (sourceId, instance) in _loopEvents)
            {
                if (instance.State == SoundState.Stopped)
                    _loopEvents.Remove(sourceId);
            }
            foreach (var (id, instance) in _snapshotEvents)
            {
                if (instance.State == SoundState.Stopped)
                    _snapshotEvents.Remove(id);
            }
            yield return _config.MaintenanceDelay;
        }
    }
}
