/*
 * Sends the client the mode, location and player profile for a match it runs itself; joining,
 * entering and leaving keep Room's empty defaults.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Server.Definitions;
using GameServer.Players;

namespace GameServer.Rooms;

/// <summary>A scripted match, which runs on the client.</summary>
internal sealed class TutorialRoom(HostMode mode) : Room
{
    public GameModeCode Mode => mode.Mode;

    /// <summary>
    /// Each call creates a new room GUID, so don't use it to recognise a room.
    /// </summary>
    public override RoomExtendDescriptor Describe(Player player) => new RoomExtendDescriptor.Tutorial
    {
        Descriptor = new RoomDescriptor(Guid.NewGuid(), RoomTypeCode.Tutorial, GameModeIdent.DefaultFor(mode.Mode), mode.LocationId),
        Player = player.Profile.ToProtect<UserProfileProtectedEntry>(),
    };
}
