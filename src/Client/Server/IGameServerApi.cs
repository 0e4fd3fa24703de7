using Core.Client.Utilities;
using Game.Client;
using Game.Common.Protocol;

namespace Client.Server;

/// <summary>Everything that the client says to the game server and hears from it.</summary>
/// <example><code>
/// api.Request(new PlayerMessage.ChangeNameC2S { Name = name }).SetBlocking(true).Send(reply => Show(reply.Status), Report);
/// api.Subscribe&lt;PlayerMessage.ChampFinishedS2C&gt;(Celebrate).AddTo(CompositeDisposable);
/// </code></example>
public interface IGameServerApi : IMatchLink, IService
{
    /// <summary>The player waits for an answer.</summary>
    bool RequestBlocked { get; }

    /// <summary>Any request, whether the player waits for it or not.</summary>
    bool IsWaitingForReply => RequestBlocked;

    /// <summary>Begins to watch for requests that nobody answers.</summary>
    void Init();

    /// <summary>Prepares a request; nothing is sent yet.</summary>
    IOperation<TResponse> Request<TResponse>(RpcRequestPlayerMessage<TResponse> request)
        where TResponse : RpcPlayerMessage;

    /// <summary>Holds the caller until every request has its reply, or his patience ends: for what is asked for last of all.</summary>
    void WaitForReplies(TimeSpan patience)
    {
    }

    /// <summary>Sends what needs no reply.</summary>
    void Message(PlayerMessage message, Action<Exception>? errorHandler = null);

    /// <summary>Like <see cref="IMatchLink.Subscribe"/>, but the handler runs on the thread of the network, at once.</summary>
    IDisposable SubscribeUnsafe<TMessage>(Action<TMessage> onMessage)
        where TMessage : PlayerMessage;
}

/// <summary>One request.</summary>
public interface IOperation<out TResponse>
{
    /// <summary>Whether the player has to wait for the reply.</summary>
    IOperation<TResponse> SetBlocking(bool isBlocking);

    /// <summary>Exactly one of both is called, on the main thread, unless the result is disposed before.</summary>
    /// <param name="onResponse">Without it the request is sent as a message that needs no reply.</param>
    /// <param name="onError">The reply has not come in time, or can't come.</param>
    IDisposable? Send(Action<TResponse>? onResponse, Action<Exception>? onError = null);
}
