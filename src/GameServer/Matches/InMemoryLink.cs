using System.Buffers;
using System.Collections.Concurrent;
using Game.Client;
using Game.Common.Protocol;

namespace GameServer.Matches;

/// <summary>Joins a client and a match in one process. What crosses it are bytes, as over a network.</summary>
public sealed class InMemoryLink : IMatchLink
{
    private readonly PlayerMessageProtoFormatter _clientFormatter = new(MessageSource.Server);
    private readonly PlayerMessageProtoFormatter _serverFormatter = new(MessageSource.Client);

    // Never changed but replaced: the match delivers on a thread of its own while the client comes and goes.
    private (Type Type, Action<PlayerMessage> Handler)[] _handlers = [];
    private readonly ConcurrentQueue<ArraySegment<byte>> _toServer = [];
    private readonly ConcurrentQueue<ArraySegment<byte>> _toClient = [];
    private MatchConnection? _connection;

    /// <summary>
    /// Packets wait until the other side is told to read them. By itself each reads as soon as something comes, at the cost of the
    /// sender.
    /// </summary>
    public bool IsHeld { get; set; }

    /// <summary>Sent by the server.</summary>
    public long BytesToClient { get; private set; }

    /// <summary>The size of the last packet of the server.</summary>
    public int LastPacketSize { get; private set; }

    public static InMemoryLink Join(MatchHost host, long playerId)
    {
        var link = new InMemoryLink();
        link._connection = host.Join(playerId, link.Deliver);
        return link;
    }

    public static InMemoryLink Watch(MatchHost host)
    {
        var link = new InMemoryLink();
        link._connection = host.Watch(link.Deliver);
        return link;
    }

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage
    {
        Action<PlayerMessage> call = message => handler((TMessage)message);
        _handlers = [.. _handlers, (typeof(TMessage), call)];
        return new Subscription(() => _handlers = Array.FindAll(_handlers, known => known.Handler != call));
    }

    public void Send(PlayerMessage message)
    {
        _toServer.Enqueue(_clientFormatter.FormatRented(message));
        if (!IsHeld)
            ReadAtServer();
    }

    /// <returns>Whether anything has come.</returns>
    public bool ReadAtServer()
    {
        var hasCome = false;
        while (_toServer.TryDequeue(out var packet))
        {
            hasCome = true;
            foreach (var (_, received) in _serverFormatter.ReadMessages(packet))
                _connection!.Receive(received!);
            ArrayPool<byte>.Shared.Return(packet.Array!);
        }
        return hasCome;
    }

    public void ReadAtClient()
    {
        while (_toClient.TryDequeue(out var packet))
        {
            foreach (var (_, received) in _clientFormatter.ReadMessages(packet))
            {
                foreach (var (type, handler) in _handlers)
                {
                    if (type.IsInstanceOfType(received))
                        handler(received!);
                }
            }
            ArrayPool<byte>.Shared.Return(packet.Array!);
        }
    }

    private void Deliver(PlayerMessage message)
    {
        var packet = _serverFormatter.FormatRented(message);
        BytesToClient += packet.Count;
        LastPacketSize = packet.Count;
        _toClient.Enqueue(packet);
        if (!IsHeld)
            ReadAtClient();
    }

    private sealed class Subscription(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
