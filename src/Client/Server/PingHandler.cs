/*
 * Sends a numbered ping about once a second and judges the connection by how long the replies
 * take. A coroutine sends each ping and then updates the flags, while replies arrive on the
 * network thread and store their round trips; the lock guards the ping records that both sides
 * change. Unanswered pings count through their age, so a silent connection turns bad, then
 * critical, and is at last reported to the error handler. Initialize starts the work, and Dispose
 * stops it and clears the records.
 */
using Client.App;
using Core.Client.Utilities;
using Core.Coroutines;
using Core.Logging;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Server;

/// <summary>Measures the quality of the connection.</summary>
public interface IPingHandler : IReactiveObject<IPingHandler>, IService
{
    /// <summary>Whether the connection is being measured.</summary>
    bool IsInitialized { get; }

    bool IsBadConnection { get; }

    bool IsCriticalPing { get; }

    int BadConnectionDurationMs { get; }

    /// <summary>The shortest of the last five round trips (0 before the fifth), or the age of the oldest unanswered ping if that is longer.</summary>
    int PingValueMs { get; }

    void Initialize();
}

public sealed class PingHandler(
    ICoroutineManager coroutineManager, IGameServerApi gameServerApi, IErrorHandler errorHandler, ILogger log, TimeProvider? time = null)
    : ReactiveObject<IPingHandler>, IPingHandler
{
    private const float PingSendDelay = 1f;
    private const int RecentPingCount = 5;
    private const double BadConnectionThresholdMs = 500;
    private const double CriticalPingThresholdMs = 5000;
    private const double BadConnectionCriticalDurationMs = 10000;
    private const double ConnectionDisconnectDurationMs = 30000;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly TimeProvider _time = time ?? TimeProvider.System;

    // Replies are handled on the network thread. On the main thread, they would wait for the next frame and seem slower than they are.
    private readonly Lock _lock = new();
    /// <summary>
    /// Sending times by request id. The ascending order lets HandlePong stop at the first id that
    /// is newer than the reply.
    /// </summary>
    private readonly SortedDictionary<int, long> _pingSendingTimes = [];
    /// <summary>
    /// A ring of the latest round trips. Unused places hold 0, which keeps the minimum at 0 until
    /// the ring is full.
    /// </summary>
    private readonly double[] _lastPingValues = new double[RecentPingCount];
    private int _lastPingIndex;
    private int _lastPingMs;
    private double _minPingMs;
    private double _timeSinceOldestRequestMs;
    private int _lastRequestId;
    private long? _badConnectionStartTime;
    private bool _isBadConnection;
    private bool _isCriticalPing;
    private IDisposable? _pongSubscription;

    public bool IsInitialized => _pongSubscription is not null;

    public bool IsBadConnection => _isBadConnection;

    public bool IsCriticalPing => _isCriticalPing;

    /// <summary>
    /// Counts from the latest change from good to bad, even after a recovery. Before the first such
    /// change, double.MaxValue is clamped to int.MaxValue.
    /// </summary>
    public int BadConnectionDurationMs => ToInt(_badConnectionStartTime is { } start ? _time.GetElapsedTime(start).TotalMilliseconds : double.MaxValue);

    public int PingValueMs => ToInt(Math.Max(_minPingMs, _timeSinceOldestRequestMs));

    public void Initialize()
    {
        if (_pongSubscription is not null)
            return;
        _pongSubscription = gameServerApi.SubscribeUnsafe<PlayerMessage.PingDtoA2A>(HandlePong);
        coroutineManager.RunCoroutine(Ping(), _coroutineTag);
    }

    /// <summary>Restarts the measurement. The coroutine has been killed with those of all services, while the connection continues.</summary>
    public void Reset()
    {
        if (!IsInitialized)
            return;
        Dispose();
        Initialize();
    }

    public void Dispose()
    {
        if (_pongSubscription is null)
            return;
        _pongSubscription.Dispose();
        // Null also ends the loop in Ping, and lets Initialize start again.
        _pongSubscription = null;
        coroutineManager.KillCoroutines(_coroutineTag);
        lock (_lock)
        {
            Array.Clear(_lastPingValues);
            _pingSendingTimes.Clear();
            _minPingMs = 0;
            _lastPingMs = 0;
            _lastPingIndex = 0;
            _lastRequestId = 0;
            _timeSinceOldestRequestMs = 0;
        }
        SetField(ref _isBadConnection, false, nameof(IsBadConnection));
        SetField(ref _isCriticalPing, false, nameof(IsCriticalPing));
    }

    private static int ToInt(double milliseconds) => (int)Math.Clamp(milliseconds, int.MinValue, int.MaxValue);

    private IEnumerator<YieldData> Ping()
    {
        while (_pongSubscription is not null)
        {
            // CreatePing refreshes the age of the oldest unanswered ping, which Update then
            // judges, so the order matters.
            gameServerApi.Message(CreatePing());
            Update();
            yield return PingSendDelay;
        }
    }

    private PlayerMessage.PingDtoA2A CreatePing()
    {
        lock (_lock)
        {
            var now = _time.GetTimestamp();
            // Taken before the new ping is added, so 0 means that no ping was open. If the ping
            // sent at 0 s has no reply at 1 s, the age is about 1000 ms, already above the bad
            // threshold of 500.
            _timeSinceOldestRequestMs = _pingSendingTimes.Count > 0 ? _time.GetElapsedTime(_pingSendingTimes.Values.Min(), now).TotalMilliseconds : 0;
            _pingSendingTimes[_lastRequestId] = now;
            return new() { RequestId = _lastRequestId++, Latency = ToInt(Math.Max(_lastPingMs, _timeSinceOldestRequestMs)) };
        }
    }

    private void HandlePong(PlayerMessage.PingDtoA2A pong)
    {
        // Taken before the lock, so that waiting for it doesn't lengthen the round trip.
        var now = _time.GetTimestamp();
        lock (_lock)
        {
            // The id is gone if this reply is a duplicate, or if the reply to a newer ping came
            // first.
            if (!_pingSendingTimes.TryGetValue(pong.RequestId, out var sent))
                return;
            var roundTrip = _time.GetElapsedTime(sent, now).TotalMilliseconds;
            _lastPingValues[_lastPingIndex] = roundTrip;
            _lastPingIndex = (_lastPingIndex + 1) % RecentPingCount;
            _lastPingMs = ToInt(Math.Round(roundTrip));
            _minPingMs = _lastPingValues.Min();
            // Older pings without a reply won't get one any more.
            foreach (var id in _pingSendingTimes.Keys.TakeWhile(id => id <= pong.RequestId).ToArray())
                _pingSendingTimes.Remove(id);
        }
    }

    private void Update()
    {
        var wasBad = _isBadConnection;
        SetField(ref _isBadConnection, PingValueMs > BadConnectionThresholdMs, nameof(IsBadConnection));
        // Set before the critical check below, which would otherwise measure from an earlier bad
        // phase, or get int.MaxValue and turn critical at once.
        if (!wasBad && _isBadConnection)
            _badConnectionStartTime = _time.GetTimestamp();
        // A steady ping of 600 ms turns critical only after more than 10 s, one of 5001 ms at
        // once.
        SetField(
            ref _isCriticalPing,
            (_isBadConnection && BadConnectionDurationMs > BadConnectionCriticalDurationMs) || PingValueMs > CriticalPingThresholdMs,
            nameof(IsCriticalPing));
        if (log.IsEnabled(LogLevel.Trace))
        {
            log.Trace($"PINGHANDLER STATE: IsBadConnection: {_isBadConnection}; IsCriticalPing: {_isCriticalPing}; "
                + $"MinPingMs: {_minPingMs}; PingValueMs: {PingValueMs}");
        }
        if (_isBadConnection && PingValueMs > ConnectionDisconnectDurationMs)
            errorHandler.Handle(new AppException(AppExceptionCode.Network_PingTimeoutByDisconnectDuration));
    }
}
