using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>The handlers of client requests by message type. Each feature of the lobby registers its own.</summary>
internal sealed class RequestTable(GameWorld world)
{
    private readonly Dictionary<Type, Action<Player, PlayerMessage>> _handlers = [];

    public GameWorld World { get; } = world;

    /// <summary>Handles a message. Returns false if there is no handler.</summary>
    public bool TryHandle(Player player, PlayerMessage message)
    {
        if (!_handlers.TryGetValue(message.GetType(), out var handler))
            return false;
        handler(player, message);
        return true;
    }

    public void On<TMessage>(Action<Player, TMessage> handler)
        where TMessage : PlayerMessage =>
        _handlers.Add(typeof(TMessage), (player, message) => handler(player, (TMessage)message));

    /// <summary>Registers a request and its reply. If the request changes a profile, the handler must store the change itself.</summary>
    public void Answer<TRequest, TReply>(Func<Player, TRequest, TReply> handler)
        where TRequest : RpcRequestPlayerMessage<TReply>
        where TReply : RpcPlayerMessage =>
        On<TRequest>((player, request) => Reply(player, request, handler(player, request)));

    /// <summary>Registers a request that may change the profile. An accepted change is stored and sent to the client before the reply.</summary>
    public void Change<TRequest, TReply>(Func<ProfileChange, TRequest, TReply> handler)
        where TRequest : RpcRequestPlayerMessage<TReply>
        where TReply : RpcPlayerMessage =>
        On<TRequest>((player, request) =>
        {
            var change = new ProfileChange(player);
            var reply = handler(change, request);
            if (change.IsAccepted)
                World.Apply(change);
            Reply(player, request, reply);
        });

    private static void Reply(Player player, RpcPlayerMessage request, RpcPlayerMessage reply)
    {
        reply.RequestId = request.RequestId;
        player.Send(reply);
    }
}
