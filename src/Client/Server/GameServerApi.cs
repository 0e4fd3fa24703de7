/*
 * Connects the game's code on the main thread with messages that arrive on the network thread.
 * Request creates an operation, whose Send registers a pending request under a new id and passes
 * the message to the adapter. OnReceiveMessage then removes the entry with the id of the reply and
 * lets it answer through the dispatcher, or hands other messages to the subscribers. Init starts a
 * coroutine that fails requests after the time limit, and Dispose fails those that are left. The
 * pending requests and the subscribers are shared between threads, so they are kept in concurrent
 * dictionaries.
 */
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

/// <summary>Passes each reply to the request with the same id, and other messages to the subscribers of their exact class.</summary>
public sealed class GameServerApi : IGameServerApi
{
    /// <summary>
    /// Must stay below the 20.5 seconds of AsyncOperationBlocker. Otherwise a blocking request
    /// would close the connection before its own error callback could run.
    /// </summary>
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
    /// <summary>
    /// The number that a reply is matched by. Only requests that expect a reply use one, while
    /// _packetId counts each message that is to be sent.
    /// </summary>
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
        _adapter = adapter;
        _coroutineManager = coroutineManager;
        _operationBlocker = operationBlocker;
        _dispatcher = dispatcher;
        _log = log;
        _time = time ?? TimeProvider.System;
        _coroutineTag = coroutineManager.NewCoroutineTag();
        // The adapter holds a single handler, so a second instance with the same adapter would
        // take all messages from this one.
        adapter.SetMessageHandler(OnReceiveMessage);
    }

    /// <summary>A request that waits for its reply.</summary>
    private interface IPendingRequest
    {
        /// <summary>A timestamp of the time provider, not a date.</summary>
        long SentAt { get; }

        /// <summary>Can be called on any thread.</summary>
        void Answer(PlayerMessage message);

        /// <summary>
        /// Reports the error to the sender, unless the request has already been completed.
        /// </summary>
        void Fail(Exception exception);
    }

    public bool RequestBlocked => BlockingCount > 0;

    /// <summary>
    /// Turns false as soon as the last reply has been received, although its callback may still be
    /// waiting for the main thread.
    /// </summary>
    public bool IsWaitingForReply => !_pending.IsEmpty;

    private int BlockingCount => _operationBlocker.GetBlockCount(AsyncOperationBlockerCode.GameServerAPIBlockingRequest);

    /// <summary>
    /// Until this has been called, requests can be sent and answered, but none of them expires. The
    /// flag keeps a second call from starting another coroutine.
    /// </summary>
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

    /// <summary>Blocks the main thread, which works because replies arrive on the network thread.</summary>
    public void WaitForReplies(TimeSpan timeout) => SpinWait.SpinUntil(() => _pending.IsEmpty || !_adapter.IsConnected, timeout);

    /// <summary>
    /// The error handler only learns of exceptions while sending. Without a connection, the adapter
    /// drops the message and no error is reported.
    /// </summary>
    public void Message(PlayerMessage message, Action<Exception>? errorHandler = null) => TrySend(message, errorHandler);

    public void Send(PlayerMessage message) => TrySend(message, null);

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage
    {
        var isDisposed = false;
        var received = new ConcurrentQueue<TMessage>();
        // The delegate is shared by all messages, to avoid an allocation for each: a match sends ten per second.
        Action handleNext = () =>
        {
            // The subscription may have ended while the message waited for the main thread.
            if (received.TryDequeue(out var message) && !isDisposed)
                Handle(handler, message);
        };
        // Each message adds one entry to the queue and dispatches one call, so every call of
        // handleNext finds its own entry.
        var subscription = SubscribeUnsafe<TMessage>(message =>
        {
            received.Enqueue(message);
            _dispatcher.Dispatch(handleNext);
        });
        return new Subscription(() =>
        {
            // Removing the subscription alone wouldn't be enough, because messages that are
            // already in the queue would still reach the handler.
            isDisposed = true;
            subscription.Dispose();
        });
    }

    /// <summary>
    /// The handler runs on the thread that publishes the message, usually the network thread, so it
    /// must not touch state of the main thread. The cast can't fail, because messages are looked up
    /// by their exact class. For the same reason, a subscriber to a base class doesn't receive
    /// derived messages.
    /// </summary>
    public IDisposable SubscribeUnsafe<TMessage>(Action<TMessage> onMessage)
        where TMessage : PlayerMessage => _subscribers.GetOrAdd(typeof(TMessage), static _ => new Subscribers()).Add(message => onMessage((TMessage)message));

    public void Reset()
    {
        Dispose();
        Init();
    }

    /// <summary>Lets all pending requests fail. Subscriptions remain.</summary>
    public void Dispose()
    {
        _isInitialized = false;
        _coroutineManager.KillCoroutines(_coroutineTag);
        // The ids are copied first, so a request that an error callback sends during the cleanup
        // isn't failed along with the old ones.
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
        // An exception goes to the log and the callback, never to the caller. A message that is
        // dropped for lack of a connection causes no exception, so a request then only fails when
        // its time is up.
        try
        {
            message.PacketId = Interlocked.Increment(ref _packetId);
            if (_log.IsEnabled(LogLevel.Debug))
                _log.Debug($"GS API => [{message.ClassType}]: {message}");
            _adapter.Send(message);
        }
        catch (Exception exception)
        {
            // The sender is notified.
            _log.Error($"try send  message[{message.ClassType}]", exception);
            onError?.Invoke(exception);
        }
    }

    /// <summary>Called on the network thread.</summary>
    private void OnReceiveMessage(PlayerMessage message)
    {
        if (_log.IsEnabled(LogLevel.Debug))
            _log.Debug($"GS API <= [{message.ClassType}]: {message}");
        if (message is RpcPlayerMessage reply)
        {
            // A reply without an entry is ignored. If request 7 fails after 20 seconds and its
            // reply arrives a second later, the id is gone and no callback runs twice.
            if (_pending.TryRemove(reply.RequestId, out var request))
                request.Answer(message);
        }
        else if (!TryPublish(message))
        {
            // There is no subscriber yet. The main thread may still have to open the room that the message is for.
            _dispatcher.Dispatch(() => TryPublish(message));
        }
    }

    /// <returns>Whether there are any subscribers.</returns>
    private bool TryPublish(PlayerMessage message)
    {
        // Both checks are needed, because the entry of a class remains after its last subscriber
        // has left.
        if (!_subscribers.TryGetValue(message.GetType(), out var subscribers) || subscribers.Count == 0)
            return false;
        subscribers.Invoke(message, _log);
        // Means that there was someone to receive the message, even if a handler failed, so it
        // isn't published a second time.
        return true;
    }

    private void Handle<TMessage>(Action<TMessage> handler, TMessage message)
    {
        // Also used for the callbacks of replies. An exception from such a callback ends here and
        // doesn't trigger the error callback of the request.
        try
        {
            handler(message);
        }
        catch (Exception exception)
        {
            // A handler that fails must not affect the others.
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
        // Ids grow with each request, so the oldest requests fail first.
        foreach (var id in requestIds.Order())
        {
            // A reply may have removed the entry on the network thread since the ids were
            // collected. Whoever removes it decides how the request ends.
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
        /// <summary>
        /// An operation can be sent once, because it writes the id into its only request object,
        /// and a second id would replace the one that the first reply is matched by.
        /// </summary>
        private bool _isSent;

        public IOperation<TResponse> SetBlocking(bool isBlocking)
        {
            // Only has an effect before Send, which passes the value to the pending request.
            _isBlocking = isBlocking;
            return this;
        }

        public IDisposable? Send(Action<TResponse>? onResponse, Action<Exception>? onError = null)
        {
            if (_isSent)
                throw new ObjectDisposedException("TRequest");
            _isSent = true;
            // Without a callback, nothing is tracked: the request gets no id, doesn't expire and
            // doesn't block the player, even after SetBlocking(true).
            if (onResponse is null)
            {
                api.TrySend(request, onError);
                return null;
            }
            var id = request.RequestId = Interlocked.Increment(ref api._lastRequestId);
            var pending = new PendingRequest<TResponse>(api, id, onResponse, onError, _isBlocking);
            // Has to happen before the message is sent, because the reply could otherwise arrive
            // on the network thread before there is an entry for it.
            api._pending[id] = pending;
            // If sending throws, Fail runs right here, so the error callback can be called before
            // Send returns.
            api.TrySend(request, pending.Fail);
            return pending;
        }
    }

    /// <summary>Completes once, with a reply, an error or when it is disposed, and then lets the player continue.</summary>
    private sealed class PendingRequest<TResponse> : IPendingRequest, IDisposable
        where TResponse : RpcPlayerMessage
    {
        private readonly GameServerApi _api;
        private readonly int _id;
        private readonly Action<TResponse> _onResponse;
        private readonly Action<Exception>? _onError;
        /// <summary>
        /// Null for requests that don't block. Otherwise each way of completing has to dispose it,
        /// or the player would stay blocked.
        /// </summary>
        private readonly IDisposable? _inputBlock;
        private bool _isCompleted;

        public PendingRequest(GameServerApi api, int id, Action<TResponse> onResponse, Action<Exception>? onError, bool isBlocking)
        {
            _api = api;
            _id = id;
            _onResponse = onResponse;
            _onError = onError;
            SentAt = api._time.GetTimestamp();
            if (isBlocking)
                _inputBlock = api._operationBlocker.Block(AsyncOperationBlockerCode.GameServerAPIBlockingRequest);
        }

        public long SentAt { get; }

        /// <summary>
        /// The check for completion runs on the main thread, so a request that is disposed while
        /// its reply is waiting there gets no callback.
        /// </summary>
        public void Answer(PlayerMessage message) => _api._dispatcher.Dispatch(() =>
        {
            if (message is not TResponse response)
                Fail(new InvalidCastException("invalid type cast for callback"));
            else if (TryComplete())
                InvokeCallback(() => _api.Handle(_onResponse, response));
        });

        public void Fail(Exception exception)
        {
            if (TryComplete())
                InvokeCallback(() => _onError?.Invoke(exception));
        }

        /// <summary>
        /// Cancels the request without calling either callback. The message isn't recalled, and a
        /// later reply is ignored.
        /// </summary>
        public void Dispose()
        {
            if (TryComplete())
                _inputBlock?.Dispose();
        }

        public override string ToString() => $"{typeof(TResponse).Name} {_id}";

        private bool TryComplete()
        {
            if (_isCompleted)
                return false;
            _isCompleted = true;
            // Does nothing if a reply or the time limit has already removed the entry. It is
            // needed when the request is disposed or couldn't be sent.
            _api._pending.TryRemove(_id, out _);
            return true;
        }

        /// <summary>Unblocks the player's input after the callback, so that a request from there keeps it blocked without a gap.</summary>
        private void InvokeCallback(Action callback)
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
                _inputBlock?.Dispose();
            }
        }
    }

    /// <summary>The subscribers for one class of messages, in the order of their subscription. They may change while a message is handled.</summary>
    private sealed class Subscribers
    {
        private readonly Lock _lock = new();
        /// <summary>
        /// The array is replaced and never changed, so readers need no lock. The lock only keeps
        /// two writers from losing each other's change.
        /// </summary>
        private volatile Action<PlayerMessage>[] _handlers = [];

        public int Count => _handlers.Length;

        /// <summary>The numbers of active and of all subscribers. They are equal, because inactive ones are removed at once.</summary>
        public override string ToString() => Count == 0 ? "" : $"{Count}/{Count}";

        public Subscription Add(Action<PlayerMessage> handler)
        {
            lock (_lock)
                _handlers = [.. _handlers, handler];
            // Removes just this subscription, even if the same method was subscribed twice,
            // because SubscribeUnsafe wraps each one in a delegate of its own. A second call finds
            // nothing to remove.
            return new Subscription(() =>
            {
                lock (_lock)
                    _handlers = Array.FindAll(_handlers, existing => existing != handler);
            });
        }

        public void Invoke(PlayerMessage message, ILogger log)
        {
            if (log.IsEnabled(LogLevel.Debug))
                log.Debug($"HandlerManager.Invoke [{message.ClassType}] - count: {this}");
            // The loop keeps the array that it started with. If A unsubscribes B while [A, B] is
            // running, B is still called for this message, and a handler that A adds only gets the
            // next one.
            foreach (var handler in _handlers)
            {
                try
                {
                    handler(message);
                }
                catch (Exception exception)
                {
                    // A handler that fails must not affect the others.
                    log.Error($"HandlerManager.Invoke [{message.ClassType}] - error", exception);
                }
            }
        }
    }

    /// <summary>
    /// Runs the action on each call of Dispose, so the action has to tolerate being repeated.
    /// </summary>
    private sealed class Subscription(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
