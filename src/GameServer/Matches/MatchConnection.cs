using System.Collections.Concurrent;
using Game.Common.Entities;
using Game.Common.Protocol;

namespace GameServer.Matches;

/// <summary>One client's place in a match.</summary>
public sealed class MatchConnection(NetPlayer netPlayer, Action<PlayerMessage> send)
{
    // An input has nine properties, and a client tells each of them once per tick.
    private const int MostChanges = 16;

    // A client sends one message per tick. Twenty seconds of them may wait for a match that has stalled.
    private const int MostAhead = 200;
    private const int ForgottenPerTick = 2;

    // So a backlog is worked off at once, or nearly, and no tick takes long.
    private const int MostTakenPerTick = 10;

    private readonly ConcurrentQueue<PlayerMessage> _received = [];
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
        if (_isClosed || message is not (PlayerMessage.ReadyMsg or PlayerMessage.CheatDevModeCommandC2S))
            return !_isFlooded;
        if (message is PlayerMessage.ReadyMsg { NetControllersEventDtos.Length: > MostChanges } || Interlocked.Increment(ref _ahead) > MostAhead)
        {
            _isFlooded = true;
            Close();
            return false;
        }
        _received.Enqueue(message);
        // Whoever has closed it meanwhile may have missed this one.
        if (_isClosed)
            _received.Clear();
        return true;
    }

    internal void Send(PlayerMessage message) => send(message);

    /// <summary>Gives what has come for this tick.</summary>
    internal void TakeReceived(Action<MatchConnection, PlayerMessage> take)
    {
        Interlocked.Add(ref _ahead, -Math.Min(ForgottenPerTick, Volatile.Read(ref _ahead)));
        for (var i = 0; i < MostTakenPerTick && _received.TryDequeue(out var message); i++)
            take(this, message);
    }

    internal void Close()
    {
        _isClosed = true;
        _received.Clear();
    }
}
