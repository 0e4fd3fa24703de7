using System.Collections.Concurrent;
using Game.Common.Definitions.Enums;
using Game.Common.Entities;
using Game.Common.Fight.Generated;
using Game.Common.Protocol;

namespace GameServer.Matches;

/// <summary>The content of a client's message to its match. The message itself is reused at once.</summary>
internal readonly record struct MatchInput(bool IsReadyForState, NetEventDtoBase?[]? Events, DevModeGameToolCommandCode? Command);

/// <summary>The connection of one client to a match.</summary>
public sealed class MatchConnection(NetPlayer netPlayer, Action<PlayerMessage> send)
{
    // Clients send each property of their input at most once per tick, and there are nine.
    private const int MaxEvents = 16;

    // Clients send one message per tick, and give up after 30 s without a reply. So 40 s of messages may wait for a match that has stalled, or
    // arrive at once after a network pause.
    private const int MaxExcessMessages = 400;
    private const int AllowedPerTick = 2;

    // Works off even the largest backlog within 5 s, without making any tick slow.
    private const int MaxInputsPerTick = 10;

    private readonly ConcurrentQueue<MatchInput> _received = [];
    private int _excessMessages;
    private volatile bool _isClosed;
    private volatile bool _isFlooded;

    public NetPlayer NetPlayer { get; } = netPlayer;

    /// <summary>Whether an error of this connection has been logged already.</summary>
    internal bool HasFailed { get; set; }

    /// <summary>The tick of the last full snapshot.</summary>
    internal int? LastStateFrame { get; set; }

    /// <summary>Queues a message for the next tick. Can be called from any thread.</summary>
    /// <returns>False if the client sends far too much: the caller must close its connection.</returns>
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
        if (input.Value.Events is { Length: > MaxEvents } || Interlocked.Increment(ref _excessMessages) > MaxExcessMessages)
        {
            _isFlooded = true;
            Close();
            return false;
        }
        _received.Enqueue(input.Value);
        // Close may have cleared the queue before this message was added.
        if (_isClosed)
            _received.Clear();
        return true;
    }

    internal void Send(PlayerMessage message) => send(message);

    /// <summary>Passes the input for this tick to an action.</summary>
    internal void TakeReceived(Action<MatchConnection, MatchInput> take)
    {
        Interlocked.Add(ref _excessMessages, -Math.Min(AllowedPerTick, Volatile.Read(ref _excessMessages)));
        for (var i = 0; i < MaxInputsPerTick && _received.TryDequeue(out var input); i++)
            take(this, input);
    }

    internal void Close()
    {
        _isClosed = true;
        _received.Clear();
    }
}
