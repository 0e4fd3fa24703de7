using System.Collections.Concurrent;
using Game.Common.Entities;
using Game.Common.Protocol;

namespace GameServer.Matches;

/// <summary>One client's place in a match.</summary>
public sealed class MatchConnection(NetPlayer netPlayer, Action<PlayerMessage> send)
{
    private volatile bool _isClosed;

    public NetPlayer NetPlayer { get; } = netPlayer;

    internal ConcurrentQueue<PlayerMessage> Received { get; } = [];

    /// <summary>Whether a failure has been told already.</summary>
    internal bool HasFailed { get; set; }

    /// <summary>From any thread; the match takes it in with its next tick.</summary>
    public void Receive(PlayerMessage message)
    {
        if (!_isClosed && message is PlayerMessage.ReadyMsg or PlayerMessage.CheatDevModeCommandC2S)
            Received.Enqueue(message);
    }

    internal void Send(PlayerMessage message) => send(message);

    internal void Close()
    {
        _isClosed = true;
        Received.Clear();
    }
}
