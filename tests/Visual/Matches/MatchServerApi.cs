/*
 * Lets client code talk to a match or a scene through the interface of the game server. Messages
 * and subscriptions go straight to the link, while requests are answered by the given function.
 * The reply is looked up when the request is created, but delivered only through the post function
 * once the operation is sent.
 */
using Client.Server;
using Game.Client;
using Game.Common.Protocol;

namespace Visual.Matches;

/// <summary>The connection of scenes without a server. Requests get their reply from the given function, and fail without one.</summary>
public sealed class MatchServerApi(IMatchLink link, Func<RpcPlayerMessage, RpcPlayerMessage?>? answer = null, Action<Action>? post = null) : IGameServerApi
{
    public bool RequestBlocked => false;

    public void Init()
    {
    }

    /// <summary>
    /// A reply of null or of another type counts as no answer and throws here, before anything is
    /// sent. Whoever passes an answer function must pass a post function too, because the operation
    /// calls it.
    /// </summary>
    public IOperation<TResponse> Request<TResponse>(RpcRequestPlayerMessage<TResponse> request)
        where TResponse : RpcPlayerMessage => answer?.Invoke(request) is TResponse reply
        ? new AnsweredOperation<TResponse>(reply, post!)
        : throw new NotSupportedException($"There is no server to answer {request.ClassType}");

    public void Message(PlayerMessage message, Action<Exception>? errorHandler = null) => link.Send(message);

    public void Send(PlayerMessage message) => link.Send(message);

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage => link.Subscribe(handler);

    public IDisposable SubscribeUnsafe<TMessage>(Action<TMessage> onMessage)
        where TMessage : PlayerMessage => link.Subscribe(onMessage);

    public void Reset()
    {
    }

    public void Dispose()
    {
    }

    private sealed class AnsweredOperation<TResponse>(TResponse reply, Action<Action> post) : IOperation<TResponse>
    {
        public IOperation<TResponse> SetBlocking(bool isBlocking) => this;

        /// <summary>
        /// Returns null, as there is nothing to cancel, and never calls onError.
        /// </summary>
        public IDisposable? Send(Action<TResponse>? onResponse, Action<Exception>? onError = null)
        {
            // The reply comes after the call has returned, as from a real server.
            post(() => onResponse?.Invoke(reply));
            return null;
        }
    }
}
