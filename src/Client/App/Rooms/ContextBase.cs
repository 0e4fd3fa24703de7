using Client.Server;
using Core.Logging;
using Core.Reflection;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.App;

/// <summary>The base class of feature contexts.</summary>
/// <typeparam name="TSelf">The interface of the context.</typeparam>
public abstract partial class ContextBase<TSelf>(IGameServerApi gameServerApi, IRoomController roomController, ILogger log)
    : ReactiveObject<TSelf>, ICommunicationContext
    where TSelf : class, IReactiveObject<TSelf>
{
    [Observable] public partial bool IsInitialized { get; private set; }

    protected ILogger Log { get; } = log;

    protected IGameServerApi GameServerApi { get; } = gameServerApi;

    protected IRoomController RoomController { get; } = roomController;

    /// <summary>Disposed together with the context.</summary>
    protected ICompositeDisposable? CompositeDisposable { get; private set; }

    protected BaseRoom? Room => RoomController.Room;

    public void Initialize()
    {
        if (IsInitialized)
        {
            Log.Error($"Context {GetType().TypeName()} is already initialized!");
            return;
        }
        CompositeDisposable = RxExtensions.CreateCompositeDisposable();
        try
        {
            OnInitialize();
            IsInitialized = true;
            Log.Trace($"{typeof(TSelf).TypeName()} is initialized.");
        }
        catch (Exception exception)
        {
            Log.Error("Unhandled error on context initialization", exception);
        }
    }

    public void Dispose()
    {
        OnDispose();
        CompositeDisposable?.Dispose();
        CompositeDisposable = null;
        IsInitialized = false;
        Log.Trace($"{typeof(TSelf).TypeName()} is disposed.");
        GC.SuppressFinalize(this);
    }

    /// <summary>Sends a request. The observable emits one value, or an error if the request fails.</summary>
    /// <param name="read">Extracts the result from the reply.</param>
    /// <param name="isBlocking">Whether to block the player's input until the reply arrives.</param>
    protected IObservable<TAnswer> Ask<TReply, TAnswer>(RpcRequestPlayerMessage<TReply> request, Func<TReply, TAnswer> read, bool isBlocking = true)
        where TReply : RpcPlayerMessage => GameServerApi.Request(request).SetBlocking(isBlocking).Observe(read);

    protected virtual void OnInitialize()
    {
    }

    protected virtual void OnDispose()
    {
    }
}
