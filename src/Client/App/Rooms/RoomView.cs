using Client.Platform;
using Core.Client.Vellum.SoundSystem;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;
using Screens.Resources;
using Screens.Skeletons;

namespace Client.App;

/// <summary>The view of a room. It loads the resources, opens the first screens and enters the room.</summary>
public interface IRoomView : IDisposable
{
    /// <summary>Whether the loading screen disappears when the room is entered. If not, the view hides it itself.</summary>
    bool HidePreloaderOnRoomEntered { get; }

    void Initialize();
}

/// <summary>Marks the view class for rooms of a type, or only for some of its game modes.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RoomViewAttribute(RoomTypeCode room, params GameModeCode[] gameModes) : Attribute
{
    public RoomTypeCode Room { get; } = room;

    public IReadOnlyList<GameModeCode> GameModes { get; } = gameModes;
}

public interface IRoomViewFactory
{
    IRoomView Create(BaseRoom room);
}

/// <summary>The kinds of resources that room views preload.</summary>
public enum ResourcesType
{
    General = 0,

    /// <summary>Stays loaded for later rooms.</summary>
    GeneralSingleton = 1,

    Sound = 2,

    /// <summary>Skeletons.</summary>
    Skelta = 3,
}

public enum RoomViewState
{
    None = 0,
    Loading = 1,
    Ready = 2,
    Disposing = 3,
    Disposed = 4,
}

/// <summary>The services that all room views use.</summary>
/// <param name="SoundManager">Null if the client runs without sound.</param>
public sealed record RoomViewServices(
    ICoroutineManager CoroutineManager,
    IGamePreloader Preloader,
    IErrorHandler ErrorHandler,
    IRoomIdentity RoomIdentity,
    IMultiInputProvider MultiInput,
    IResourceManager ResourceManager,
    IResourcesLocator Resources,
    ISkeltaSkeletonManager Skeletons,
    ISoundManager? SoundManager = null);

/// <summary>The base class of room views. When a view is disposed, its coroutines are killed and its resources unloaded.</summary>
/// <example><code>
/// [RoomView(RoomTypeCode.Meta)]
/// public sealed class MetaRoomView(MetaRoom room, RoomViewServices services, IUIManager screens, ILogger log) : RoomView&lt;MetaRoom&gt;(room, services, log)
/// {
///     protected override IEnumerable&lt;string&gt; GetResources(ResourcesType type) => type == ResourcesType.Sound ? ["sounds_titlescreen"] : [];
///
///     protected override IEnumerator&lt;YieldData&gt; LaunchCoroutine()
///     {
///         screens.ShowView&lt;TitleScreenViewModel&gt;();
///         yield return 0f;
///         Room.RoomEnter();
///     }
/// }
/// </code></example>
public abstract class RoomView<TRoom>(TRoom room, RoomViewServices services, ILogger log) : IRoomView
    where TRoom : BaseRoom
{
    // The share of the progress bar for everything but sounds, which are small by comparison.
    private const float PicturesShare = 0.8f;

    private readonly Dictionary<ResourcesType, HashSet<string>> _resources = [];
    private readonly ICompositeDisposable _loading = RxExtensions.CreateCompositeDisposable();
    private bool _holdsResources;
    private bool _hasLockedSkeletons;

    public RoomViewState State { get; private set; }

    public virtual bool HidePreloaderOnRoomEntered => true;

    protected TRoom Room { get; } = room;

    protected RoomViewServices Services { get; } = services;

    protected ICoroutineManager CoroutineManager => Services.CoroutineManager;

    protected ulong CoroutineTag { get; } = services.CoroutineManager.NewCoroutineTag();

    protected ILogger Log { get; } = log;

    public void Initialize()
    {
        if (State != RoomViewState.None)
            throw new InvalidOperationException($"Trying to initialize Room View with state: {State}");
        State = RoomViewState.Loading;
        Services.Resources.SetResourceIdConverter(ResourceIdConverter);
        Services.MultiInput.Reset();
        OnInitialize();
        foreach (var type in Enum.GetValues<ResourcesType>())
            _resources[type] = [.. GetResources(type).Select(Services.Resources.ConvertResourceId)];
        // Leaves out the singletons that earlier rooms have loaded, because they are never unloaded.
        _resources[ResourcesType.GeneralSingleton].RemoveWhere(Services.ResourceManager.IsCached);
        Services.Preloader.SetProgressView(true, "LOADING_GENERAL_TXT");
        CoroutineManager.RunCoroutine(Guard(LoadAndLaunch()), CoroutineTag);
    }

    public void Dispose()
    {
        if (State == RoomViewState.Disposed)
            return;
        var wasInitialized = State != RoomViewState.None;
        State = RoomViewState.Disposing;
        CoroutineManager.KillCoroutines(CoroutineTag);
        _loading.Dispose();
        OnDispose();
        if (wasInitialized)
            Unload();
        Services.MultiInput.Reset();
        State = RoomViewState.Disposed;
        Log.Info("Room is disposed");
        GC.SuppressFinalize(this);
    }

    /// <summary>Returns the ids of the resources to load before <see cref="LaunchCoroutine"/>. An unknown id makes the room fail.</summary>
    protected virtual IEnumerable<string> GetResources(ResourcesType type) => [];

    /// <summary>Maps a resource id to the one that this room uses instead.</summary>
    protected virtual string ResourceIdConverter(string id) => id;

    /// <summary>Opens the first screens, and then enters the room.</summary>
    protected abstract IEnumerator<YieldData> LaunchCoroutine();

    protected virtual void OnInitialize()
    {
    }

    protected virtual void OnDispose()
    {
    }

    private IEnumerator<YieldData> LoadAndLaunch()
    {
        var isLoaded = false;
        var isFailed = false;
        var notifier = Services.ResourceManager.GetNotifier(_loading)
            .OnProgressChange(progress => Services.Preloader.SetProgress(progress * PicturesShare))
            .OnSuccess(() =>
            {
                Log.Info("RoomView resources are loaded");
                isLoaded = _holdsResources = true;
            })
            .OnFail(() => isFailed = true);
        Services.ResourceManager.PreloadAsync(_resources.Values.SelectMany(static ids => ids).Distinct(), notifier);
        while (!isLoaded && !isFailed)
            yield return 0f;
        if (isFailed)
            throw new InvalidDataException("Some resources couldn't be loaded");
        Services.Skeletons.LockResources(_resources[ResourcesType.Skelta]);
        _hasLockedSkeletons = true;

        if (_resources[ResourcesType.Sound].Count > 0 && Services.SoundManager is { } soundManager)
        {
            isLoaded = false;
            soundManager.Loader.LoadSounds(_resources[ResourcesType.Sound], Services.ResourceManager.GetNotifier(_loading)
                .OnProgressChange(progress => Services.Preloader.SetProgress(PicturesShare + (progress * (1f - PicturesShare))))
                .OnSuccess(() =>
                {
                    Log.Info("Battle sounds are loaded");
                    isLoaded = true;
                })
                .OnFail(() => isFailed = true));
            while (!isLoaded && !isFailed)
                yield return 0f;
            if (isFailed)
            {
                Services.ErrorHandler.Handle(new AppException(
                    AppExceptionCode.Resources_Room_DownloadFailed, $"Unable to load sounds for room: {Services.RoomIdentity}", null));
                yield break;
            }
        }
        yield return YieldData.Join(Guard(LaunchCoroutine()));
        State = RoomViewState.Ready;
    }

    private void Unload()
    {
        // If the room was left while it was loading, it holds nothing yet: releasing would free resources that others still use.
        if (_hasLockedSkeletons)
            Services.Skeletons.UnlockResources(_resources[ResourcesType.Skelta]);
        if (Services.SoundManager is { } soundManager)
        {
            soundManager.Mapper.StopAllSounds("");
            if (_hasLockedSkeletons)
                soundManager.Loader.UnloadSounds(_resources[ResourcesType.Sound]);
        }
        if (_holdsResources)
        {
            Services.ResourceManager.Unload(
                _resources.Where(static entry => entry.Key != ResourcesType.GeneralSingleton).SelectMany(static entry => entry.Value).Distinct());
        }
        Services.Resources.SetResourceIdConverter(null);
    }

    /// <summary>Runs a coroutine and reports its exceptions, which would otherwise leave the player at the loading screen forever.</summary>
    private IEnumerator<YieldData> Guard(IEnumerator<YieldData> routine)
    {
        while (true)
        {
            try
            {
                if (!routine.MoveNext())
                    yield break;
            }
            catch (Exception exception)
            {
                Services.ErrorHandler.Handle(new AppException(
                    AppExceptionCode.Resources_Room_DownloadFailed, $"Unable to load resources for room: {Services.RoomIdentity}", exception));
                yield break;
            }
            yield return routine.Current;
        }
    }
}
