using Core.Client.Utilities;
using Game.Client;
using Game.Common.Protocol;

namespace Client.Server;

/// <summary>Sends messages to the game server, and passes on those that it sends.</summary>
/// <example><code>
/// api.Request(new PlayerMessage.ChangeNameC2S { Name = name }).SetBlocking(true).Send(reply => Show(reply.Status), Report);
/// api.Subscribe&lt;PlayerMessage.ChampFinishedS2C&gt;(Celebrate).AddTo(CompositeDisposable);
/// </code></example>
public interface IGameServerApi : IMatchLink, IService
{
    /// <summary>Whether the player has to wait for a reply.</summary>
    bool RequestBlocked { get; }

    /// <summary>Whether any request is pending, even if the player doesn't have to wait for it.</summary>
    bool IsWaitingForReply => RequestBlocked;

    /// <summary>Starts to check the pending requests for timeouts.</summary>
    void Init();

    /// <summary>Prepares a request without sending it yet.</summary>
    IOperation<TResponse> Request<TResponse>(RpcRequestPlayerMessage<TResponse> request)
        where TResponse : RpcPlayerMessage;

    /// <summary>
    /// Blocks until every request has its reply, the connection is lost or the timeout has expired. For the last requests before the program ends.
    /// </summary>
    void WaitForReplies(TimeSpan timeout)
    {
    }

    /// <summary>Sends a message that needs no reply.</summary>
    void Message(PlayerMessage message, Action<Exception>? errorHandler = null);

    /// <summary>Like <see cref="IMatchLink.Subscribe"/>, but the handler runs at once, on the network thread.</summary>
    IDisposable SubscribeUnsafe<TMessage>(Action<TMessage> onMessage)
        where TMessage : PlayerMessage;
}

/// <summary>A request, which can be sent only once.</summary>
public interface IOperation<out TResponse>
{
    /// <summary>Sets whether the player has to wait for the reply.</summary>
    IOperation<TResponse> SetBlocking(bool isBlocking);

    /// <summary>Sends the request. Exactly one of the callbacks is called, on the main thread, unless the result is disposed before.</summary>
    /// <param name="onResponse">Handles the reply. If null, the request is sent as a message that needs no reply.</param>
    /// <param name="onError">Called if the reply doesn't arrive in time, or can't arrive.</param>
    IDisposable? Send(Action<TResponse>? onResponse, Action<Exception>? onError = null);
}
