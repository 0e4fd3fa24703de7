using Client.Server;
using Core.Logging;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.App;

public enum RoomState
{
    None = 0,
    Initializing = 1,
    Initialized = 2,
    Disposed = 3,
}

/// <summary>The client's side of a room on the server. It owns the contexts of the features that the room supports.</summary>
public abstract class BaseRoom(
    RoomExtendDescriptor descriptor, IGameServerApi gameServerApi, IContextsManager contextsManager, ILogger log) : IDisposable
{
    public RoomExtendDescriptor BaseDescriptor { get; } = descriptor;

    public RoomState State { get; private set; }

    public RoomTypeCode Type => BaseDescriptor.Descriptor!.RoomType;

    public GameModeIdent GameModeIdent => BaseDescriptor.Descriptor!.GameModeIdent;

    public GameModeCode GameMode => GameModeIdent.Mode;

    public int LocationId => BaseDescriptor.Descriptor!.LocationId;

    /// <summary>The context classes, in the order of their creation unless one depends on another.</summary>
    public abstract IReadOnlySet<Type> SupportedContexts { get; }

    protected IGameServerApi GameServerApi { get; } = gameServerApi;

    protected ILogger Log { get; } = log;

    public void Initialize()
    {
        if (State == RoomState.Initializing)
            return;
        if (State == RoomState.Initialized)
            throw new InvalidOperationException("Trying to initialize room which is already initialized!");
        State = RoomState.Initializing;
        contextsManager.CreateContexts(SupportedContexts);
        OnInitialize();
        State = RoomState.Initialized;
    }

    /// <summary>Tells the server that the client has finished loading the room.</summary>
    public void RoomEnter() => GameServerApi.Message(new PlayerMessage.EnterRoomC2S());

    /// <summary>Returns a context, or null if the room doesn't support it.</summary>
    public TContext? RequestContext<TContext>()
        where TContext : class
    {
        try
        {
            return contextsManager.GetContext<TContext>();
        }
        catch (Exception exception)
        {
            Log.Error($"Room: {Type}", exception);
            return null;
        }
    }

    public virtual void Dispose()
    {
        OnDispose();
        contextsManager.DisposeContexts();
        State = RoomState.Disposed;
        GC.SuppressFinalize(this);
    }

    /// <summary>Called when the server has confirmed the entry.</summary>
    public virtual void OnEntered()
    {
    }

    protected virtual void OnInitialize()
    {
    }

    protected virtual void OnDispose()
    {
    }
}
