using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using GameServer.Players;
using GameServer.Requests;

namespace GameServer.Rooms;

/// <summary>
/// The place where a player is, such as the lobby or a match. Clients load a room, and then tell the server that they have entered it.
/// </summary>
internal abstract class Room
{
    public abstract RoomExtendDescriptor Describe(Player player);

    /// <summary>Called before the client loads the room.</summary>
    public virtual void OnJoined(Player player)
    {
    }

    /// <summary>Called when the client has loaded the room. It receives all events from now on.</summary>
    public virtual void OnEntered(Player player)
    {
    }

    /// <summary>Called when the player changes to another room or disconnects.</summary>
    public virtual void OnLeft(Player player)
    {
    }

    /// <summary>Returns a bot of this room by its id. Players can open the profiles of bots, too.</summary>
    public virtual UserProfileBattleEntry? FindBot(long id) => null;
}

/// <summary>The lobby, one room for all players. Only the members of a team see each other there.</summary>
internal sealed class LobbyRoom(GameWorld world) : Room
{
    /// <summary>Refreshes the player, because a new day may have started during the match.</summary>
    public override void OnJoined(Player player)
    {
        world.Refresh(player);
        TeamRequests.LeaveTeamScreen(player);
    }

    public override void OnEntered(Player player)
    {
        ChampionshipRequests.SendPlaceChange(player, world);
        player.Team?.SendUpdate();
    }

    /// <summary>Resets the status in the team: players who leave the lobby aren't ready any more.</summary>
    public override void OnLeft(Player player) => TeamRequests.LeaveTeamScreen(player);

    public override RoomExtendDescriptor Describe(Player player) => new RoomExtendDescriptor.Meta
    {
        Descriptor = new RoomDescriptor(Guid.NewGuid(), RoomTypeCode.Meta, GameModeIdent.DefaultFor(GameModeCode.Undefined), 0),
    };
}
