using Core.Client.Utilities;
using Core.Coroutines;
using Core.Logging;
using Core.Time;
using Microsoft.Extensions.Logging;

namespace Client.Server;

/// <summary>Counts down to a moment. Whoever has lost interest disposes it.</summary>
public interface ITimer : IReactiveObject<ITimer>, IDisposable
{
    int TimeLeftInSeconds { get; }

    bool IsExpired { get; }

    bool IsDisposed { get; }
}

/// <summary>
/// Gives timers. Plain ones end when less than a second is left, perhaps within the call. Those with a mandatory call end after their
/// moment, so that whoever subscribes hears of it.
/// </summary>
public interface ITimerManager : IService
{
    ITimer GetClientServerTimer(DateTime expireTime);

    ITimer GetClientServerTimerWithMandatoryCall(DateTime expireTime);

    ITimer GetClientTimer(DateTime expireTime);

    ITimer GetClientTimerWithMandatoryCall(DateTime expireTime);

    ITimer GetCountdownClientTimer(TimeSpan timeToEnd);
}

/// <summary>One routine serves all timers, and only while there are any.</summary>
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

    /// <summary>Those handed out keep their last values.</summary>
    public void Dispose()
    {
        _timers.Clear();
        _processor = null;
        coroutineManager.KillCoroutines(_coroutineTag);
    }

    private Timer Add(DateTime expireTime, IGameServerState? server, bool hasMandatoryCall)
    {
        // Some moments never come.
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
        // A new timer must not end before anybody can listen to it.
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

    /// <param name="expireTime">By the clock of the server, if there is one, else by that of the client.</param>
    /// <param name="server">Whose clock counts.</param>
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
