/*
 * Records the messages that a real match sends to an observer, then replays them into a client
 * core to measure the two kinds separately. Record runs once and keeps the state and the events
 * only as formatted bytes, so parsing them is part of what is measured. Before an iteration, Empty
 * builds a new client core, and Join also applies the state to it, because the recorded events
 * continue from that state. State and Tick then feed the packets to the session as if they came
 * from the server's player.
 */
using BenchmarkDotNet.Attributes;
using Core.Coroutines;
using Core.Logging;
using Game.Client.Fight;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PvpCore;
using Game.Common.Protocol;
using GameServer.Matches;
using Microsoft.Extensions.Logging.Abstractions;

namespace Benchmarks.Fight;

/// <summary>
/// Processing the messages of a match with 16 players on the client: the full state of some 300 entities, which arrives once, and the events of a
/// tick, which arrive ten times a second and are processed within one frame.
/// </summary>
[MemoryDiagnoser]
public class ClientMirror
{
    private const int Before = 500;
    private const int Ticks = 500;

    private readonly PlayerMessageProtoFormatter _formatter = new();
    private readonly ListNetEventDtoProtoFormatter _events = new();
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly List<byte[]> _ticks = [];
    /// <summary>
    /// Holds the last state message that was recorded. It stays empty if none arrives, and then
    /// State has nothing to read.
    /// </summary>
    private byte[] _state = [];
    private ClientMatchSetup _setup = null!;
    private ClientCore? _core;
    private Session _session = null!;
    private NetPlayer _server = null!;

    [GlobalSetup]
    public void Record()
    {
        LogManager.Initialize(new NoLogging());
        var factory = MatchFactory.Load();
        // The host is disposed at the end of this method, so nothing of the server's match is
        // alive during the measurements except the recorded bytes.
        using var host = factory.Create(factory.GetMode((long)GameModeCode.BattleForKrobles), 16, 1);
        var parameters = host.Match.Core.Domain.Get<MatchStaticParameters>()!;
        _setup = new()
        {
            UserId = long.MaxValue,
            NetPlayerId = NetPlayerManager.ObserverNetPlayerId,
            LocationId = parameters.LocationId,
            Config = parameters.Config,
            IsReplay = true,
        };
        for (var i = 0; i < Before; i++)
            host.Tick();
        // Watching starts only after 500 ticks, so the state describes a match that is well under
        // way.
        host.Watch(message =>
        {
            if (message is PlayerMessage.StateMsg state)
            {
                _state = _formatter.Format(state);
                Console.WriteLine($"// {state.EntityDtos!.Length} entities in {_state.Length} bytes");
            }
            else if (message is PlayerMessage.EventsMsg)
            {
                _ticks.Add(_formatter.Format(message));
            }
        }).Receive(new PlayerMessage.ReadyMsg { IsReadyForState = true });
        for (var i = 0; i <= Ticks; i++)
            host.Tick();
    }

    /// <summary>
    /// With an iteration setup, BenchmarkDotNet invokes the benchmark once per iteration by
    /// default, so the state is applied to an empty core and not on top of itself.
    /// </summary>
    [IterationSetup(Target = nameof(State))]
    public void Empty()
    {
        _core?.Dispose();
        _core = new ClientCore(_setup, _coroutines);
        _session = new Session(_core.Core);
        _server = _core.Core.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerManager.ServerNetPlayerId);
    }

    /// <summary>
    /// Tick consumes the recording from its start, so it needs a core that has the state but none
    /// of the events yet.
    /// </summary>
    [IterationSetup(Target = nameof(Tick))]
    public void Join()
    {
        Empty();
        State();
    }

    [Benchmark]
    public void State() => _session.ApplyState(Read<PlayerMessage.StateMsg>(_state), _server);

    [Benchmark(OperationsPerInvoke = Ticks)]
    public void Tick()
    {
        foreach (var packet in _ticks)
        {
            var message = Read<PlayerMessage.EventsMsg>(packet);
            _session.ApplyEventsFromServer(_events.ReadEvents(message.Events, message.EventsCount), _server);
            // Runs the loop once per packet, so that a packet corresponds to one frame.
            _core!.Core.LoopProvider.Update();
        }
    }

    /// <summary>
    /// Expects one message per packet, as Record wrote them: it takes the first one, and the cast
    /// throws if the type is another.
    /// </summary>
    private T Read<T>(byte[] packet)
        where T : PlayerMessage => (T)_formatter.ReadMessages(packet)[0].Message!;

    private sealed class Session(ZariDoro core) : ClientGameSessionBase(core, new NetEventDtoConverter(), new EntityDtoConverter())
    {
        public override void OnUpdate(int frameId)
        {
            // Drops what earlier updates left behind, so that it does not accumulate over the
            // replayed ticks.
            Core.Dispatcher.ClearOldEvents();
            Core.Dispatcher.CleanSubscriptions();
        }
    }
}
