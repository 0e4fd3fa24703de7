using System.Diagnostics.CodeAnalysis;
using Client.Platform;
using Core.Coroutines;
using Core.Logging;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;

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

/// <summary>What all room views work with.</summary>
public sealed record RoomViewServices(
    ICoroutineManager CoroutineManager, IGamePreloader Preloader, IErrorHandler ErrorHandler, IRoomIdentity RoomIdentity, IMultiInputProvider MultiInput);

/// <summary>The base of room views. All their routines end with them.</summary>
public abstract class RoomView<TRoom>(TRoom room, RoomViewServices services, ILogger log) : IRoomView
    where TRoom : BaseRoom
{
    private bool _isInitialized;
    private bool _isDisposed;

    public virtual bool HidePreloaderOnRoomEntered => true;

    protected TRoom Room { get; } = room;

    protected ICoroutineManager CoroutineManager => services.CoroutineManager;

    protected ulong CoroutineTag { get; } = services.CoroutineManager.NewCoroutineTag();

    protected ILogger Log { get; } = log;

    public void Initialize()
    {
        if (_isInitialized)
            throw new InvalidOperationException("Trying to initialize Room View twice");
        _isInitialized = true;
        services.MultiInput.Reset();
        OnInitialize();
        services.Preloader.SetProgressView(true, "LOADING_GENERAL_TXT");
        CoroutineManager.RunCoroutine(Guard(Launch()), CoroutineTag);
    }

    public void Dispose()
    {
        if (_isDisposed)
            return;
        _isDisposed = true;
        CoroutineManager.KillCoroutines(CoroutineTag);
        OnDispose();
        services.MultiInput.Reset();
        Log.Info("Room is disposed");
        GC.SuppressFinalize(this);
    }

    /// <summary>Opens the first screens and ends by entering the room.</summary>
    protected abstract IEnumerator<YieldData> Launch();

    protected virtual void OnInitialize()
    {
    }

    protected virtual void OnDispose()
    {
    }

    /// <summary>A launch that fails would leave the player before the loading screen for ever.</summary>
    [SuppressMessage("Design", "CA1031", Justification = "Whatever fails, the player is led back.")]
    private IEnumerator<YieldData> Guard(IEnumerator<YieldData> launch)
    {
        while (true)
        {
            try
            {
                if (!launch.MoveNext())
                    yield break;
            }
            catch (Exception exception)
            {
                services.ErrorHandler.Handle(new AppException(
                    AppExceptionCode.Resources_Room_DownloadFailed, $"Unable to load resources for room: {services.RoomIdentity}", exception));
                yield break;
            }
            yield return launch.Current;
        }
    }
}
