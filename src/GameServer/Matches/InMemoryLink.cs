using System.Buffers;
using System.Collections.Concurrent;
using Game.Client;
using Game.Common.Protocol;

namespace GameServer.Matches;

/// <summary>Connects a client with a match in the same process. Messages are serialized, as over a network.</summary>
public sealed class InMemoryLink : IMatchLink
{
    private readonly PlayerMessageProtoFormatter _clientFormatter = new(MessageSource.Server);
    private readonly PlayerMessageProtoFormatter _serverFormatter = new(MessageSource.Client);

    // Replaced as a whole, never modified: the match delivers messages on its own thread while the client subscribes and unsubscribes.
    private (Type Type, Action<PlayerMessage> Handler)[] _handlers = [];
    private readonly ConcurrentQueue<ArraySegment<byte>> _toServer = [];
    private readonly ConcurrentQueue<ArraySegment<byte>> _toClient = [];
    private MatchConnection? _connection;

    /// <summary>Whether packets wait until the receiver is told to read them. By default, they are read at once, on the sender's thread.</summary>
    public bool IsHeld { get; set; }

    /// <summary>The number of bytes that the server has sent.</summary>
    public long BytesToClient { get; private set; }

    /// <summary>The size of the server's last packet, in bytes.</summary>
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
        return new Subscription(() => _handlers = Array.FindAll(_handlers, other => other.Handler != call));
    }

    public void Send(PlayerMessage message)
    {
        _toServer.Enqueue(_clientFormatter.FormatRented(message));
        if (!IsHeld)
            ReadAtServer();
    }

    /// <returns>Whether any packet was read.</returns>
    public bool ReadAtServer()
    {
        var hasReceived = false;
        while (_toServer.TryDequeue(out var packet))
        {
            hasReceived = true;
            foreach (var (_, received) in _serverFormatter.ReadMessages(packet))
                _connection!.Receive(received!);
            ArrayPool<byte>.Shared.Return(packet.Array!);
        }
        return hasReceived;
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
