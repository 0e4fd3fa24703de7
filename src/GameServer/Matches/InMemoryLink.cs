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
    private MatchConnection? _connection;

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
        foreach (var (_, received) in _serverFormatter.ReadMessages(_clientFormatter.Format(message)))
            _connection!.Receive(received!);
    }

    private void Deliver(PlayerMessage message)
    {
        var packet = _serverFormatter.Format(message);
        BytesToClient += packet.Length;
        LastPacketSize = packet.Length;
        foreach (var (_, received) in _clientFormatter.ReadMessages(packet))
        {
            foreach (var (type, handler) in _handlers)
            {
                if (type.IsInstanceOfType(received))
                    handler(received!);
            }
        }
    }

    private sealed class Subscription(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
