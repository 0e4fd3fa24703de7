using Core.Logging;
using Game.Common.Definitions;
using Game.Common.Fight.Actors;
using Game.Common.Protocol;
using GameServer.Matches;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace GameServer.Tests;

public sealed class MatchHostTests : IDisposable
{
    private readonly MatchHost _host;

    public MatchHostTests()
    {
        LogManager.Initialize(new NoLogging());
        var factory = MatchFactory.Load();
        var user = MatchFactory.CreateParticipant(1, 1, "user", BaseDataFacade.Instance.CharacterDefs.Values.First());
        _host = factory.Create(factory.GetMode(20), 4, 1, user);
    }

    [Fact]
    public void A_match_begins_when_its_users_are_there()
    {
        var received = new List<PlayerMessage>();
        var connection = _host.Join(1, received.Add);
        Tick(20);
        Assert.Equal(MatchState.Waiting, _host.Match.Mode.State);
        connection.Receive(new PlayerMessage.ReadyMsg { IsReadyForState = true });
        Tick(2);
        Assert.Equal(MatchState.InProgress, _host.Match.Mode.State);
        Assert.Equal([typeof(PlayerMessage.StateMsg), typeof(PlayerMessage.EventsMsg)], received.Select(static message => message.GetType()));
    }

    [Fact]
    public void Nobody_waits_for_ever()
    {
        Tick(100);
        Assert.Equal(MatchState.Waiting, _host.Match.Mode.State);
        Tick(1);
        Assert.Equal(MatchState.InProgress, _host.Match.Mode.State);
    }

    public void Dispose() => _host.Dispose();

    private void Tick(int times)
    {
        for (var i = 0; i < times; i++)
            _host.Tick();
    }

    private sealed class NoLogging : ILoggerProvider
    {
        public ILogger GetLogger(Type type) => NullLogger.Instance;
    }
}
