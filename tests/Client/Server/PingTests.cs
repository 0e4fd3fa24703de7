/*
 * Checks how PingHandler judges the connection, with time under the control of the test. The clock
 * measures round trips, while the coroutine manager decides when the next ping is sent, and a test
 * can move each without the other. Pings go to FakeServer, replies are pushed back by RequestId,
 * and reported errors land in _errors.
 */
using Client.App;
using Client.Server;
using Core.Coroutines;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.Server;

public sealed class PingTests : IErrorHandler
{
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly FakeServer _server = new();
    private readonly TestClock _clock = new();
    private readonly PingHandler _ping;
    private readonly List<AppExceptionCode> _errors = [];

    public PingTests() => _ping = new PingHandler(_coroutines, _server, this, NullLogger.Instance, _clock);

    /// <summary>
    /// The newest ping. Its Latency reports the round trip of an earlier one, so it is read after
    /// an update.
    /// </summary>
    private PlayerMessage.PingDtoA2A Last => (PlayerMessage.PingDtoA2A)_server.Sent[^1];

    [Fact]
    public void AConnectionWithoutRepliesIsAnErrorAfterHalfAMinute()
    {
        _ping.Initialize();
        var story = new List<string>();
        for (var second = 1; _errors.Count == 0; second++)
        {
            var before = (_ping.IsBadConnection, _ping.IsCriticalPing);
            Pass();
            if (before != (_ping.IsBadConnection, _ping.IsCriticalPing))
                story.Add($"{second}: {(_ping.IsCriticalPing ? "critical" : "bad")}");
            // Keeps the loop from running forever if no error comes.
            Assert.True(second < 100);
        }
        Assert.Equal(["1: bad", "6: critical"], story);
        // The first ping was sent at 0 seconds and is still open at 31, so its age is shown as the
        // ping.
        Assert.Equal(31000, _ping.PingValueMs);
        Assert.Equal([AppExceptionCode.Network_PingTimeoutByDisconnectDuration], _errors);

        // A reply to the last ping also settles those before it.
        _server.Push(new PlayerMessage.PingDtoA2A { RequestId = Last.RequestId });
        Pass();
        // The answered ping was sent and settled at the same clock time, hence a latency of 0.
        Assert.Equal((false, false, 0), (_ping.IsBadConnection, _ping.IsCriticalPing, Last.Latency));
    }

    [Fact]
    public void ThePingIsTheShortestOfTheLastFiveRoundTrips()
    {
        _ping.Initialize();
        // Nothing is shown until five trips are known. The 600 of the fifth trip then stays the
        // minimum until the tenth pushes it out, leaving 900, 700, 700, 700, 700 and so 700.
        foreach (var (delay, shown) in new[] { (900, 0), (900, 0), (900, 0), (900, 0), (600, 600), (900, 600), (700, 600), (700, 600), (700, 600), (700, 700) })
        {
            _clock.Passed += TimeSpan.FromMilliseconds(delay);
            _server.Push(new PlayerMessage.PingDtoA2A { RequestId = Last.RequestId });
            Assert.Equal(shown, _ping.PingValueMs);
            _coroutines.Update(1.01f);
            Assert.Equal((shown > 0, delay), (_ping.IsBadConnection, Last.Latency));
        }
    }

    [Fact]
    public void AResetRestartsPingingAndForgetsOverduePings()
    {
        _ping.Reset();
        Assert.Empty(_server.Sent);
        _ping.Initialize();
        _clock.Passed += TimeSpan.FromSeconds(3);
        // This kills the running ping loop, so Reset has to start another. The three pings come
        // from Initialize, Reset and the update.
        _coroutines.Reset();
        _ping.Reset();
        _coroutines.Update(1.01f);
        Assert.Equal((false, 3), (_ping.IsBadConnection, _server.Sent.Count));
        _ping.Dispose();
        Pass();
        Assert.Equal(3, _server.Sent.Count);
    }

    void IErrorHandler.Handle(AppException exception) => _errors.Add(exception.Code);

    private void Pass()
    {
        _clock.Passed += TimeSpan.FromSeconds(1);
        // Slightly more than a second, so that a wait of one second is over despite rounding.
        _coroutines.Update(1.01f);
    }
}
