/*
 * Wraps the server API so that tests can make replies late or turn requests down while the game
 * runs. Request hands out an Operation, whose Send decides what the caller gets; the other calls
 * go straight to the real server. The settings are static, so they reach whichever instance the
 * container has created.
 */
using Autofac;
using Client.Server;
using Core.Coroutines;
using Game.Common.Entities.Enums;
using Game.Common.Protocol;

namespace Games.Tests;

/// <summary>The server API, with delayed replies. It can also reject the first request of each type.</summary>
internal sealed class SlowServer(IGameServerApi server, ICoroutineManager coroutines) : IGameServerApi
{
    /// <summary>
    /// Request types that have had their refusal. Add returns false for a known type, so its second
    /// request goes through.
    /// </summary>
    private static readonly HashSet<Type> Refused = [];

    /// <summary>The delay of replies, in seconds.</summary>
    public static float Delay { get; set; }

    public static bool RefusesFirst
    {
        get;
        set
        {
            // Any assignment forgets earlier refusals, even if the value stays the same.
            field = value;
            Refused.Clear();
        }
    }

    public bool RequestBlocked => server.RequestBlocked;

    /// <summary>
    /// Replies held back here have already arrived for the real server, so they are counted
    /// separately.
    /// </summary>
    public bool IsWaitingForReply => server.IsWaitingForReply || Late > 0;

    private int Late { get; set; }

    public void Init() => server.Init();

    public IOperation<TResponse> Request<TResponse>(RpcRequestPlayerMessage<TResponse> request)
        where TResponse : RpcPlayerMessage =>
            Delay == 0f && !RefusesFirst
                ? server.Request(request)
                : new Operation<TResponse>(this, server.Request(request), request);

    public void WaitForReplies(TimeSpan patience) => server.WaitForReplies(patience);

    public void Message(PlayerMessage message, Action<Exception>? errorHandler = null) => server.Message(message, errorHandler);

    public void Send(PlayerMessage message) => server.Send(message);

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage => server.Subscribe(handler);

    public IDisposable SubscribeUnsafe<TMessage>(Action<TMessage> onMessage)
        where TMessage : PlayerMessage => server.SubscribeUnsafe(onMessage);

    public void Reset() => server.Reset();

    public void Dispose() => server.Dispose();

    private sealed class Operation<TResponse>(SlowServer server, IOperation<TResponse> operation, PlayerMessage request) : IOperation<TResponse>
        where TResponse : RpcPlayerMessage
    {
        public IOperation<TResponse> SetBlocking(bool isBlocking)
        {
            operation.SetBlocking(isBlocking);
            // Returns the wrapper, because a chained Send on the inner operation would skip the
            // delay.
            return this;
        }

        public IDisposable? Send(Action<TResponse>? onResponse, Action<Exception>? onError = null)
        {
            // Without a handler there is nothing to delay or refuse.
            if (onResponse is null)
                return operation.Send(null, onError);
            if (RefusesFirst && Refused.Add(request.GetType()))
            {
                // In most replies, the default values mean that the request was rejected.
                var reply = Activator.CreateInstance<TResponse>();
                if (reply is PlayerMessage.UpdateCharacterS2C upgrade)
                    upgrade.Status = UpdateInventoryStatus.UnknownError;
                Later(() => onResponse(reply));
                // The real operation isn't sent, so nothing changes on the server and there is
                // nothing to dispose.
                return null;
            }
            return operation.Send(reply => Later(() => onResponse(reply)), onError);
        }

        private void Later(Action action)
        {
            server.Late++;
            server.Coroutines.ExecuteWithDelay(
                () =>
                {
                    // Counted down before the action, so that the handler no longer finds its own
                    // reply pending, and the count stays right if it throws.
                    server.Late--;
                    action();
                },
                Delay);
        }
    }

    private ICoroutineManager Coroutines => coroutines;
}

/// <summary>Registers <see cref="SlowServer"/> in front of the real server API.</summary>
internal sealed class SlowServerModule : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterDecorator<SlowServer, IGameServerApi>();
}
