using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using GameServer.Players;
using GameServer.Requests;

namespace GameServer.Rooms;

/// <summary>Where a player is. The client builds its side of it, and says when it is ready to hear what happens there.</summary>
internal abstract class Room
{
    public abstract RoomExtendDescriptor Describe(Player player);

    /// <summary>The client is about to build its side.</summary>
    public virtual void OnJoined(Player player)
    {
    }

    /// <summary>The client hears everything from now on.</summary>
    public virtual void OnEntered(Player player)
    {
    }

    /// <summary>The player goes to another room, or the line is cut.</summary>
    public virtual void OnLeft(Player player)
    {
    }

    /// <summary>Players may look at the bots too with whom they are here.</summary>
    public virtual UserProfileBattleEntry? FindBot(long id) => null;
}

/// <summary>The lobby: everybody is alone in it.</summary>
internal sealed class LobbyRoom(GameWorld world) : Room
{
    /// <summary>It may have become midnight in the match.</summary>
    public override void OnJoined(Player player)
    {
        world.Refresh(player);
        TeamRequests.LookAround(player);
    }

    public override void OnEntered(Player player)
    {
        ChampionshipRequests.Tell(player, world);
        player.Team?.Tell();
    }

    /// <summary>Whoever goes to play alone, or to look at his results, isn't ready any more.</summary>
    public override void OnLeft(Player player) => TeamRequests.LookAround(player);

    public override RoomExtendDescriptor Describe(Player player) => new RoomExtendDescriptor.Meta
    {
        Descriptor = new RoomDescriptor(Guid.NewGuid(), RoomTypeCode.Meta, GameModeIdent.DefaultFor(GameModeCode.Undefined), 0),
    };
}
