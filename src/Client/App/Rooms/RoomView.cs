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

/// <summary>What a room looks like. It loads what it needs, opens its first screens and enters the room.</summary>
public interface IRoomView : IDisposable
{
    /// <summary>Otherwise the view takes the loading screen away itself.</summary>
    bool HidePreloaderOnRoomEntered { get; }

    void Initialize();
}

/// <summary>Marks the class that shows the rooms of a type, or those of some modes only.</summary>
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

/// <summary>What room views load before they open.</summary>
public enum ResourcesType
{
    General = 0,

    /// <summary>Stays for the next rooms.</summary>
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

/// <summary>What all room views work with.</summary>
/// <param name="SoundManager">None where nothing can be heard.</param>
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

/// <summary>The base of room views. All their routines end with them, and so does what they have loaded.</summary>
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
    // Sounds are small beside pictures.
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
        // Earlier rooms have left them here.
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

    /// <summary>Ids of what has to be there before <see cref="LaunchCoroutine"/>. One that nobody knows keeps the player out of the room.</summary>
    protected virtual IEnumerable<string> GetResources(ResourcesType type) => [];

    /// <summary>Rooms with things of their own put them in the place of the usual ones.</summary>
    protected virtual string ResourceIdConverter(string id) => id;

    /// <summary>Opens the first screens and ends by entering the room.</summary>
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
            throw new InvalidDataException("Not everything could be loaded");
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
        // Left on the way in, it has nothing to give back: it would take from others what they hold.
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

    /// <summary>Without this, a room that fails to open would leave the player before the loading screen for ever.</summary>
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
                // Whatever fails, the player is led back.
                Services.ErrorHandler.Handle(new AppException(
                    AppExceptionCode.Resources_Room_DownloadFailed, $"Unable to load resources for room: {Services.RoomIdentity}", exception));
                yield break;
            }
            yield return routine.Current;
        }
    }
}
