namespace Game.Common.Entities;

/// <summary>Shortcuts that tell the role of a participant, from any node or entity of the match.</summary>
public static class NetPlayerManagerExtension
{
    public static bool NetPlayerIsCurrent(this Node node, byte netPlayerId) =>
        node.Domain.NetPlayerManager.CurrentNetPlayer?.NetPlayerId == netPlayerId;

    public static bool NetPlayerIsCurrent(this IEntity entity, byte netPlayerId) => entity.Node.NetPlayerIsCurrent(netPlayerId);

    public static bool NetPlayerIsServer(this Node node, byte netPlayerId) => netPlayerId == NetPlayerManager.ServerNetPlayerId;

    public static bool NetPlayerIsServer(this IEntity entity, byte netPlayerId) => netPlayerId == NetPlayerManager.ServerNetPlayerId;

    public static bool NetPlayerIsBot(this Node node, byte netPlayerId) => node.Domain.NetPlayerManager.Bots.Contains(netPlayerId);

    public static bool NetPlayerIsBot(this IEntity entity, byte netPlayerId) => entity.Node.NetPlayerIsBot(netPlayerId);

    /// <summary>Whether the participant is neither the server nor a bot.</summary>
    public static bool NetPlayerIsUser(this Node node, byte netPlayerId) =>
        !node.NetPlayerIsServer(netPlayerId) && !node.NetPlayerIsBot(netPlayerId);

    /// <summary>Whether the participant isn't a bot. Unlike the overload for nodes, this one also returns true for the server.</summary>
    public static bool NetPlayerIsUser(this IEntity entity, byte netPlayerId) => !entity.NetPlayerIsBot(netPlayerId);
}
