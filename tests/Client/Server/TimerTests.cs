using Client.Server;
using Core.Coroutines;
using Core.Rx;
using Core.Time;
using Microsoft.Extensions.Logging.Abstractions;
using ITimer = Client.Server.ITimer;

namespace Client.Tests.Server;

public sealed class TimerTests
{
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly GameServerState _server = new();
    private readonly TimerManager _timers;

    public TimerTests() => _timers = new TimerManager(_server, _coroutines, NullLogger.Instance);

    [Theory]
    // A busy machine may take most of a second until the value is read.
    [InlineData(10.9, false, 10, false)]
    [InlineData(10.9, true, 11, false)]
    // With a mandatory call, the timer doesn't expire before anybody can subscribe.
    [InlineData(-5, false, 0, true)]
    [InlineData(-5, true, 0, false)]
    public void TimersCountWholeSeconds(double seconds, bool hasMandatoryCall, int shown, bool isExpired)
    {
        // The server's clock differs from the client's.
        var serverTime = new DateTime(2000, 1, 1, 0, 0, 0, DateTimeKind.Utc);
        _server.Init(serverTime, default, 0, [], 0);
        var (client, server) = (PreciseDateTime.Now.AddSeconds(seconds), serverTime.AddSeconds(seconds));
        ITimer[] timers = hasMandatoryCall
            ? [_timers.GetClientTimerWithMandatoryCall(client), _timers.GetClientServerTimerWithMandatoryCall(server)]
            : [_timers.GetClientTimer(client), _timers.GetClientServerTimer(server)];
        Assert.All(timers, timer => Assert.Equal((shown, isExpired), (timer.TimeLeftInSeconds, timer.IsExpired)));
    }

    [Fact]
    public void SubscribersAreNotifiedWhenATimerExpiresUnlessItWasReset()
    {
        var timer = _timers.GetCountdownClientTimer(TimeSpan.Zero);
        var (isTold, isBroken) = (false, false);
        _timers.GetCountdownClientTimer(TimeSpan.Zero).When(other => other.IsExpired).Subscribe(_ =>
        {
            isBroken = true;
            throw new InvalidOperationException("The other subscribers must still be notified");
        });
        timer.When(ticking => ticking.IsExpired).Subscribe(_ => isTold = true);
        _coroutines.Update(0.4f);
        Assert.Equal((true, true, true), (isTold, isBroken, timer.IsDisposed));

        var left = _timers.GetCountdownClientTimer(TimeSpan.Zero);
        _timers.Reset();
        _coroutines.Update(0.4f);
        Assert.False(left.IsExpired);
    }
}
