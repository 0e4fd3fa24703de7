/*
 * Stands in for the game server in memory, so that a test decides what the client receives.
 * Everything the client sends is recorded in Sent, in order. A request gets its reply from Answer,
 * either during Send or, if Waiting is a list, when Reply is called. Messages that the server
 * sends by itself go through Push to the handlers added with Subscribe.
 */
using Client.Server;
using Game.Common.Protocol;

namespace Visual;

/// <summary>A server that replies at once, or when <see cref="Reply"/> is called.</summary>
public sealed class FakeServer : IGameServerApi
{
    private readonly List<(Type Type, Action<PlayerMessage> Handler)> _handlers = [];

    public List<PlayerMessage> Sent { get; } = [];

    /// <summary>Returns the reply to a request. If it is null, the request fails.</summary>
    public Func<PlayerMessage, RpcPlayerMessage?> Answer { get; set; } = static _ => null;

    /// <summary>The replies that wait for <see cref="Reply"/>. If null, the server replies at once.</summary>
    public List<Action>? Waiting { get; set; }

    public bool RequestBlocked => false;

    public void Reply()
    {
        // Copies and empties the list before running the answers, since an answer may send another
        // request. That request is then added to Waiting and stays there until the next Reply.
        // Waiting must not be null here.
        var answers = Waiting!.ToArray();
        Waiting!.Clear();
        foreach (var answer in answers)
            answer();
    }

    public void Push(PlayerMessage message)
    {
        // Only handlers of exactly this type are called, not those of a base type. The copy lets a
        // handler subscribe or unsubscribe during the loop, but a handler removed meanwhile still
        // gets this message.
        foreach (var (_, handler) in _handlers.Where(entry => entry.Type == message.GetType()).ToArray())
            handler(message);
    }

    public void Init()
    {
    }

    /// <summary>
    /// Only creates the operation. Nothing is recorded or answered until its Send is called.
    /// </summary>
    public IOperation<TResponse> Request<TResponse>(RpcRequestPlayerMessage<TResponse> request)
        where TResponse : RpcPlayerMessage => new Operation<TResponse>(this, request);

    public void Message(PlayerMessage message, Action<Exception>? errorHandler = null) => Sent.Add(message);

    public void Send(PlayerMessage message) => Sent.Add(message);

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage
    {
        (Type, Action<PlayerMessage>) entry = (typeof(TMessage), message => handler((TMessage)message));
        _handlers.Add(entry);
        // Each call makes its own entry, so a handler that subscribed twice is called twice, and
        // disposing one subscription leaves the other. Disposing again finds nothing to remove.
        return new Subscription(() => _handlers.Remove(entry));
    }

    public IDisposable SubscribeUnsafe<TMessage>(Action<TMessage> onMessage)
        where TMessage : PlayerMessage => Subscribe(onMessage);

    public void Reset()
    {
    }

    public void Dispose()
    {
    }

    private sealed class Operation<TResponse>(FakeServer server, RpcRequestPlayerMessage<TResponse> request) : IOperation<TResponse>
        where TResponse : RpcPlayerMessage
    {
        public IOperation<TResponse> SetBlocking(bool isBlocking) => this;

        public IDisposable? Send(Action<TResponse>? onResponse, Action<Exception>? onError = null)
        {
            server.Sent.Add(request);
            var isOver = false;
            if (server.Waiting is { } waiting)
                waiting.Add(Answer);
            else
                Answer();
            // Disposing leaves the answer in Waiting but makes it do nothing. If the reply came at
            // once, it's too late to have an effect.
            return new Subscription(() => isOver = true);

            void Answer()
            {
                if (isOver)
                    return;
                // The reply is chosen now, not when the request was sent, so Answer can still be
                // changed while the request waits. Null and a reply of another type both end as a
                // timeout.
                if (server.Answer(request) is TResponse reply)
                    onResponse?.Invoke(reply);
                else
                    onError?.Invoke(new TimeoutException());
            }
        }
    }

    private sealed class Subscription(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
