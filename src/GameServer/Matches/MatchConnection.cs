using System.Collections.Concurrent;
using Game.Common.Entities;
using Game.Common.Protocol;

namespace GameServer.Matches;

/// <summary>One client's place in a match.</summary>
public sealed class MatchConnection(NetPlayer netPlayer, Action<PlayerMessage> send)
{
    public NetPlayer NetPlayer { get; } = netPlayer;

    internal ConcurrentQueue<PlayerMessage> Received { get; } = [];

    /// <summary>From any thread; the match takes it in with its next tick.</summary>
    public void Receive(PlayerMessage message)
    {
        if (message is PlayerMessage.ReadyMsg or PlayerMessage.CheatDevModeCommandC2S)
            Received.Enqueue(message);
    }

    internal void Send(PlayerMessage message) => send(message);
}
