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
    private readonly PingHandler _ping;

    public PingTests() => _ping = new PingHandler(_coroutines, _server, this, NullLogger.Instance);

    [Fact]
    public void TheConnectionIsBadAsLongAsAnAnswerIsOverdue()
    {
        _ping.Initialize();
        Thread.Sleep(520);
        Pass();
        Assert.True(_ping.IsBadConnection);
        // Who answers the last one has had those before it.
        Answer(_server.Sent.Cast<PlayerMessage.PingDtoA2A>().Last().RequestId);
        Pass();
        Assert.False(_ping.IsBadConnection);
        Assert.True(_server.Sent.Cast<PlayerMessage.PingDtoA2A>().Last().Latency < 500);
    }

    [Fact]
    public void ItBeginsAnewWithTheServicesAndForgetsWhatWasOverdue()
    {
        _ping.Reset();
        Assert.Empty(_server.Sent);
        _ping.Initialize();
        Thread.Sleep(520);
        _coroutines.Reset();
        _ping.Reset();
        Pass();
        Assert.Equal((false, 3), (_ping.IsBadConnection, _server.Sent.Count));
        _ping.Dispose();
        Pass();
        Assert.Equal(3, _server.Sent.Count);
    }

    void IErrorHandler.Handle(AppException exception) => throw exception;

    private void Answer(int id) => _server.Push(new PlayerMessage.PingDtoA2A { RequestId = id });

    private void Pass() => _coroutines.Update(1.01f);
}
