using System.Collections.Concurrent;
using Client.Events.Analytics;
using Client.Platform;
using Core.Coroutines;
using Core.Logging;
using Core.Reflection;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.Server;

/// <summary>Replies go to the request with their number, pushes to the subscribers of their exact class.</summary>
public sealed class GameServerApi : IGameServerApi
{
    private static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(20);

    private readonly ConnectionAdapter _adapter;
    private readonly ICoroutineManager _coroutineManager;
    private readonly ulong _coroutineTag;
    private readonly IAsyncOperationBlocker _operationBlocker;
    private readonly IUIDispatcher _dispatcher;
    private readonly ILogger _log;
    private readonly TimeProvider _time;
    private readonly ConcurrentDictionary<int, IPendingRequest> _pending = [];
    private readonly ConcurrentDictionary<Type, Subscribers> _subscribers = [];
    private int _lastRequestId;
    private int _packetId;
    private bool _isInitialized;

    public GameServerApi(
        ConnectionAdapter adapter,
        ICoroutineManager coroutineManager,
        IAsyncOperationBlocker operationBlocker,
        IUIDispatcher dispatcher,
        ILogger log,
        TimeProvider? time = null)
    {
        (_adapter, _coroutineManager, _operationBlocker, _dispatcher, _log) = (adapter, coroutineManager, operationBlocker, dispatcher, log);
        _time = time ?? TimeProvider.System;
        _coroutineTag = coroutineManager.NewCoroutineTag();
        adapter.SetMessageHandler(OnReceiveMessage);
    }

    /// <summary>One request that waits for its reply.</summary>
    private interface IPendingRequest
    {
        /// <summary>A time stamp of the clock, no date.</summary>
        long SentAt { get; }

        /// <summary>From any thread.</summary>
        void Answer(PlayerMessage message);

        void Fail(Exception exception);
    }

    public bool RequestBlocked => BlockingCount > 0;

    public bool IsWaitingForReply => !_pending.IsEmpty;

    private int BlockingCount => _operationBlocker.GetBlockCount(AsyncOperationBlockerCode.GameServerAPIBlockingRequest);

    public void Init()
    {
        if (_isInitialized)
            return;
        _isInitialized = true;
        _coroutineManager.RunCoroutine(CheckExpiredHandlers(), _coroutineTag);
    }

    public IOperation<TResponse> Request<TResponse>(RpcRequestPlayerMessage<TResponse> request)
        where TResponse : RpcPlayerMessage
    {
        ArgumentNullException.ThrowIfNull(request);
        return new Operation<TResponse>(this, request);
    }

    /// <summary>Replies arrive on the thread of the network.</summary>
    public void WaitForReplies(TimeSpan patience) => SpinWait.SpinUntil(() => _pending.IsEmpty || !_adapter.IsConnected, patience);

    public void Message(PlayerMessage message, Action<Exception>? errorHandler = null) => TrySend(message, errorHandler);

    public void Send(PlayerMessage message) => TrySend(message, null);

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage
    {
        var isDisposed = false;
        var received = new ConcurrentQueue<TMessage>();
        // One for all messages: a match brings ten a second.
        Action handleNext = () =>
        {
            // It may have ended while the message waited for the main thread.
            if (received.TryDequeue(out var message) && !isDisposed)
                Handle(handler, message);
        };
        var subscription = SubscribeUnsafe<TMessage>(message =>
        {
            received.Enqueue(message);
            _dispatcher.Dispatch(handleNext);
        });
        return new Subscription(() =>
        {
            isDisposed = true;
            subscription.Dispose();
        });
    }

    public IDisposable SubscribeUnsafe<TMessage>(Action<TMessage> onMessage)
        where TMessage : PlayerMessage => _subscribers.GetOrAdd(typeof(TMessage), static _ => new Subscribers()).Add(message => onMessage((TMessage)message));

    public void Reset()
    {
        Dispose();
        Init();
    }

    /// <summary>Every request that waits fails. Subscriptions stay.</summary>
    public void Dispose()
    {
        _isInitialized = false;
        _coroutineManager.KillCoroutines(_coroutineTag);
        int[] ids = [.. _pending.Keys];
        if (ids.Length > 0)
            _log.Warn($"CleanupHandlers callbackIds count: {ids.Length}");
        Expire(ids);
        _log.Info("Stop: CheckExpiredHandlers");
    }

    public override string ToString() => string.Join(
        Environment.NewLine,
        _subscribers.Where(static entry => entry.Value.Count > 0).Select(static entry => $"{entry.Key.Name} => {entry.Value}")
            .Prepend($"Pending requests: {BlockingCount}"));

    private void TrySend(PlayerMessage message, Action<Exception>? onError)
    {
        try
        {
            message.PacketId = Interlocked.Increment(ref _packetId);
            if (_log.IsEnabled(LogLevel.Debug))
                _log.Debug($"GS API => [{message.ClassType}]: {message}");
            _adapter.Send(message);
        }
        catch (Exception exception)
        {
            // Whoever sends is told.
            _log.Error($"try send  message[{message.ClassType}]", exception);
            onError?.Invoke(exception);
        }
    }

    /// <summary>On the thread of the network.</summary>
    private void OnReceiveMessage(PlayerMessage message)
    {
        if (_log.IsEnabled(LogLevel.Debug))
            _log.Debug($"GS API <= [{message.ClassType}]: {message}");
        if (message is RpcPlayerMessage reply)
        {
            if (_pending.TryRemove(reply.RequestId, out var request))
                request.Answer(message);
        }
        else if (!TryTell(message))
        {
            // The main thread may still have to open the room that it is for.
            _dispatcher.Dispatch(() => TryTell(message));
        }
    }

    /// <returns>Whether anybody wants to know.</returns>
    private bool TryTell(PlayerMessage message)
    {
        if (!_subscribers.TryGetValue(message.GetType(), out var subscribers) || subscribers.Count == 0)
            return false;
        subscribers.Invoke(message, _log);
        return true;
    }

    private void Handle<TMessage>(Action<TMessage> handler, TMessage message)
    {
        try
        {
            handler(message);
        }
        catch (Exception exception)
        {
            // A handler that fails has nothing to do with the others.
            _log.Error($"Operation handle fail {typeof(TMessage)}.", exception);
            new GameEventHandleMessageError(typeof(TMessage).TypeName()).Publish();
        }
    }

    private IEnumerator<YieldData> CheckExpiredHandlers()
    {
        _log.Info("Start: CheckExpiredHandlers");
        while (true)
        {
            if (!_pending.IsEmpty)
            {
                int[] ids = [.. _pending.Where(entry => _time.GetElapsedTime(entry.Value.SentAt) >= RequestTimeout).Select(static entry => entry.Key)];
                if (ids.Length > 0)
                    _log.Warn($"CheckExpiredOperations callbackIds by timeout count: {ids.Length}");
                Expire(ids);
            }
            yield return 0.1f;
        }
    }

    private void Expire(int[] requestIds)
    {
        foreach (var id in requestIds.Order())
        {
            if (!_pending.TryRemove(id, out var request))
                continue;
            _log.Warn($"CheckExpiredOperations handler: {request}");
            request.Fail(new TimeoutException());
        }
    }

    private sealed class Operation<TResponse>(GameServerApi api, RpcRequestPlayerMessage<TResponse> request) : IOperation<TResponse>
        where TResponse : RpcPlayerMessage
    {
        private bool _isBlocking;
        private bool _isSent;

        public IOperation<TResponse> SetBlocking(bool isBlocking)
        {
            _isBlocking = isBlocking;
            return this;
        }

        public IDisposable? Send(Action<TResponse>? onResponse, Action<Exception>? onError = null)
        {
            if (_isSent)
                throw new ObjectDisposedException("TRequest");
            _isSent = true;
            if (onResponse is null)
            {
                api.TrySend(request, onError);
                return null;
            }
            var id = request.RequestId = Interlocked.Increment(ref api._lastRequestId);
            var pending = new PendingRequest<TResponse>(api, id, onResponse, onError, _isBlocking);
            api._pending[id] = pending;
            api.TrySend(request, pending.Fail);
            return pending;
        }
    }

    /// <summary>Ends once, whatever comes first, and gives back then that the player had to wait.</summary>
    private sealed class PendingRequest<TResponse> : IPendingRequest, IDisposable
        where TResponse : RpcPlayerMessage
    {
        private readonly GameServerApi _api;
        private readonly int _id;
        private readonly Action<TResponse> _onResponse;
        private readonly Action<Exception>? _onError;
        private readonly IDisposable? _wait;
        private bool _isOver;

        public PendingRequest(GameServerApi api, int id, Action<TResponse> onResponse, Action<Exception>? onError, bool isBlocking)
        {
            (_api, _id, _onResponse, _onError) = (api, id, onResponse, onError);
            SentAt = api._time.GetTimestamp();
            if (isBlocking)
                _wait = api._operationBlocker.Block(AsyncOperationBlockerCode.GameServerAPIBlockingRequest);
        }

        public long SentAt { get; }

        public void Answer(PlayerMessage message) => _api._dispatcher.Dispatch(() =>
        {
            if (message is not TResponse response)
                Fail(new InvalidCastException("invalid type cast for callback"));
            else if (End())
                Tell(() => _api.Handle(_onResponse, response));
        });

        public void Fail(Exception exception)
        {
            if (End())
                Tell(() => _onError?.Invoke(exception));
        }

        public void Dispose()
        {
            if (End())
                _wait?.Dispose();
        }

        public override string ToString() => $"{typeof(TResponse).Name} {_id}";

        private bool End()
        {
            if (_isOver)
                return false;
            _isOver = true;
            _api._pending.TryRemove(_id, out _);
            return true;
        }

        /// <summary>Who asks for more at once keeps the player waiting without a gap.</summary>
        private void Tell(Action callback)
        {
            try
            {
                callback();
            }
            catch (Exception exception)
            {
                _api._log.Error("error Invoke action", exception);
            }
            finally
            {
                _wait?.Dispose();
            }
        }
    }

    /// <summary>Who hears of one class of messages, in the order of subscription. They may come and go while it is told.</summary>
    private sealed class Subscribers
    {
        private readonly Lock _lock = new();
        private volatile Action<PlayerMessage>[] _handlers = [];

        public int Count => _handlers.Length;

        /// <summary>Those that are active, and all: here none stays that isn't.</summary>
        public override string ToString() => Count == 0 ? "" : $"{Count}/{Count}";

        public Subscription Add(Action<PlayerMessage> handler)
        {
            lock (_lock)
                _handlers = [.. _handlers, handler];
            return new Subscription(() =>
            {
                lock (_lock)
                    _handlers = Array.FindAll(_handlers, known => known != handler);
            });
        }

        public void Invoke(PlayerMessage message, ILogger log)
        {
            if (log.IsEnabled(LogLevel.Debug))
                log.Debug($"HandlerManager.Invoke [{message.ClassType}] - count: {this}");
            foreach (var handler in _handlers)
            {
                try
                {
                    handler(message);
                }
                catch (Exception exception)
                {
                    // A handler that fails has nothing to do with the others.
                    log.Error($"HandlerManager.Invoke [{message.ClassType}] - error", exception);
                }
            }
        }
    }

    private sealed class Subscription(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
