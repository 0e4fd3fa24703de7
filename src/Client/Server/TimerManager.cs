using Core.Client.Utilities;
using Core.Coroutines;
using Core.Logging;
using Core.Time;
using Microsoft.Extensions.Logging;

namespace Client.Server;

/// <summary>Counts down to a point in time. Dispose it when it isn't needed any more.</summary>
public interface ITimer : IReactiveObject<ITimer>, IDisposable
{
    int TimeLeftInSeconds { get; }

    bool IsExpired { get; }

    bool IsDisposed { get; }
}

/// <summary>
/// Creates timers. Client-server timers take a time by the server's clock, client timers one by the client's, in UTC. Plain ones expire when less
/// than a second is left, perhaps before the method returns. Those with a mandatory call expire after their time, so that subscribers are always
/// notified.
/// </summary>
public interface ITimerManager : IService
{
    ITimer GetClientServerTimer(DateTime expireTime);

    ITimer GetClientServerTimerWithMandatoryCall(DateTime expireTime);

    ITimer GetClientTimer(DateTime expireTime);

    ITimer GetClientTimerWithMandatoryCall(DateTime expireTime);

    ITimer GetCountdownClientTimer(TimeSpan timeToEnd);
}

/// <summary>Updates all timers in one coroutine, which only runs while there are any.</summary>
public sealed partial class TimerManager(IGameServerState gameServerState, ICoroutineManager coroutineManager, ILogger log) : ITimerManager
{
    private const float UpdateInterval = 0.33f;

    private static readonly TimeSpan MandatoryCallDelay = TimeSpan.FromSeconds(1);

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly List<Timer> _timers = [];
    private CoroutineProcess? _processor;

    public ITimer GetClientServerTimer(DateTime expireTime) => Add(expireTime, gameServerState, hasMandatoryCall: false);

    public ITimer GetClientServerTimerWithMandatoryCall(DateTime expireTime) => Add(expireTime, gameServerState, hasMandatoryCall: true);

    public ITimer GetClientTimer(DateTime expireTime) => Add(expireTime, null, hasMandatoryCall: false);

    public ITimer GetClientTimerWithMandatoryCall(DateTime expireTime) => Add(expireTime, null, hasMandatoryCall: true);

    public ITimer GetCountdownClientTimer(TimeSpan timeToEnd) => GetClientTimerWithMandatoryCall(PreciseDateTime.Now + timeToEnd);

    public void Reset() => Dispose();

    /// <summary>Stops all timers. They keep their last values.</summary>
    public void Dispose()
    {
        _timers.Clear();
        _processor = null;
        coroutineManager.KillCoroutines(_coroutineTag);
    }

    private Timer Add(DateTime expireTime, IGameServerState? server, bool hasMandatoryCall)
    {
        // Times close to MaxValue mean never, and would overflow.
        if (hasMandatoryCall && expireTime < DateTime.MaxValue - MandatoryCallDelay)
            expireTime += MandatoryCallDelay;
        var timer = new Timer(expireTime, server);
        _timers.Add(timer);
        StartProcessor();
        if (hasMandatoryCall)
            timer.UpdateValue();
        else
            timer.Update();
        return timer;
    }

    private void StartProcessor()
    {
        if (_processor is null or { IsDone: true })
            _processor = coroutineManager.RunCoroutine(ProcessTimers(), _coroutineTag);
    }

    private IEnumerator<YieldData> ProcessTimers()
    {
        // The caller must be able to subscribe before the timer expires.
        yield return 0f;
        while (true)
        {
            _timers.RemoveAll(static timer => timer.IsDisposed);
            if (_timers.Count == 0)
                yield break;
            foreach (var timer in _timers.ToArray())
            {
                try
                {
                    timer.Update();
                    if (log.IsEnabled(LogLevel.Information))
                        log.Info(timer.ToString());
                }
                catch (Exception exception)
                {
                    log.Error("error in timer subscriptions", exception);
                }
            }
            if (log.IsEnabled(LogLevel.Information))
                log.Info($"timer manager update count:{_timers.Count}");
            yield return UpdateInterval;
        }
    }

    /// <param name="expireTime">In the server's time if there is a server, or else in the client's.</param>
    /// <param name="server">The server whose clock is used, or null for the client's clock.</param>
    private sealed partial class Timer(DateTime expireTime, IGameServerState? server) : ReactiveObject<ITimer>, ITimer
    {
        [Observable] public partial int TimeLeftInSeconds { get; private set; }

        [Observable] public partial bool IsExpired { get; private set; }

        public bool IsDisposed { get; private set; }

        public void UpdateValue()
        {
            var now = PreciseDateTime.Now;
            if (server is not null)
                now = server.ServerDatetime + (now - server.ClientDatetime);
            TimeLeftInSeconds = (int)Math.Clamp((expireTime - now).TotalSeconds, 0, int.MaxValue);
        }

        public void Update()
        {
            if (IsDisposed)
                return;
            UpdateValue();
            if (TimeLeftInSeconds >= 1)
                return;
            IsDisposed = true;
            IsExpired = true;
        }

        public void Dispose() => IsDisposed = true;

        public override string ToString() =>
            $"{(server is null ? "client timer" : "client server timer")}:{GetHashCode()} time left:{TimeLeftInSeconds} is expired:{IsExpired}";
    }
}
