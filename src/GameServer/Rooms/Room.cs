using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using GameServer.Players;

namespace GameServer.Rooms;

/// <summary>Where a player is. The client builds its side of it, and says when it is ready to hear what happens there.</summary>
internal abstract class Room
{
    public abstract RoomExtendDescriptor Describe(Player player);

    /// <summary>The client hears everything from now on.</summary>
    public virtual void OnEntered(Player player)
    {
    }

    /// <summary>The player goes to another room.</summary>
    public virtual void OnLeft(Player player)
    {
    }

    /// <summary>The line is cut, or the player has gone. Whether a way back remains.</summary>
    public virtual bool OnDisconnected(Player player)
    {
        OnLeft(player);
        return false;
    }
}

/// <summary>The lobby: everybody is alone in it.</summary>
internal sealed class LobbyRoom : Room
{
    public override RoomExtendDescriptor Describe(Player player) => new RoomExtendDescriptor.Meta
    {
        Descriptor = new RoomDescriptor(Guid.NewGuid(), RoomTypeCode.Meta, GameModeIdent.DefaultFor(GameModeCode.Undefined), 0),
    };
}
