using System.Collections.Concurrent;
using Game.Common.Definitions.Enums;
using Game.Common.Entities;
using Game.Common.Fight.Generated;
using Game.Common.Protocol;

namespace GameServer.Matches;

/// <summary>What a client says to its match. The message that brought it is used again at once.</summary>
internal readonly record struct MatchInput(bool IsReadyForState, NetEventDtoBase?[]? Events, DevModeGameToolCommandCode? Command);

/// <summary>One client's place in a match.</summary>
public sealed class MatchConnection(NetPlayer netPlayer, Action<PlayerMessage> send)
{
    // An input has nine properties, and a client tells each of them once per tick.
    private const int MostChanges = 16;

    // A client sends one message per tick, and gives up after thirty seconds without an answer. Forty seconds of them may wait for a match
    // that has stalled, or come at once from a line that has.
    private const int MostAhead = 400;
    private const int ForgottenPerTick = 2;

    // So a backlog is worked off at once, or nearly, and no tick takes long.
    private const int MostTakenPerTick = 10;

    private readonly ConcurrentQueue<MatchInput> _received = [];
    private int _ahead;
    private volatile bool _isClosed;
    private volatile bool _isFlooded;

    public NetPlayer NetPlayer { get; } = netPlayer;

    /// <summary>Whether a failure has been told already.</summary>
    internal bool HasFailed { get; set; }

    /// <summary>The tick in which it got the whole match.</summary>
    internal int? LastStateFrame { get; set; }

    /// <summary>From any thread; the match takes it in with its next tick.</summary>
    /// <returns>False for a client that sends more than any honest one: end its connection.</returns>
    public bool Receive(PlayerMessage message)
    {
        MatchInput? input = message switch
        {
            PlayerMessage.ReadyMsg ready => new(ready.IsReadyForState, ready.NetControllersEventDtos, null),
            PlayerMessage.CheatDevModeCommandC2S cheat => new(false, null, cheat.Command),
            _ => null,
        };
        if (_isClosed || input is null)
            return !_isFlooded;
        if (input.Value.Events is { Length: > MostChanges } || Interlocked.Increment(ref _ahead) > MostAhead)
        {
            _isFlooded = true;
            Close();
            return false;
        }
        _received.Enqueue(input.Value);
        // Whoever has closed it meanwhile may have missed this one.
        if (_isClosed)
            _received.Clear();
        return true;
    }

    internal void Send(PlayerMessage message) => send(message);

    /// <summary>Gives what has come for this tick.</summary>
    internal void TakeReceived(Action<MatchConnection, MatchInput> take)
    {
        Interlocked.Add(ref _ahead, -Math.Min(ForgottenPerTick, Volatile.Read(ref _ahead)));
        for (var i = 0; i < MostTakenPerTick && _received.TryDequeue(out var input); i++)
            take(this, input);
    }

    internal void Close()
    {
        _isClosed = true;
        _received.Clear();
    }
}
