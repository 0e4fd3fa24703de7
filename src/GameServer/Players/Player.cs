using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using GameServer.Connections;
using GameServer.Rooms;

namespace GameServer.Players;

/// <summary>A player who is connected, or still has a match or a team.</summary>
internal sealed class Player(PlayerSave save)
{
    public long Id { get; } = save.Profile.Id;

    /// <summary>
    /// The player's data as stored, except for the team and what the server's options determine at sign-in. Requests never modify it: they replace
    /// it once their change is stored.
    /// </summary>
    public PlayerSave Save { get; set; } = save;

    public UserProfileEntry Profile => Save.Profile;

    public Session? Session { get; set; }

    public Room? Room { get; set; }

    /// <summary>The running match in which the player has a place, even while they are in another room or offline.</summary>
    public BattleRoom? Battle { get; set; }

    public Team? Team { get; set; }

    /// <summary>When the player's team last started a match with them.</summary>
    public DateTime StartedAt { get; set; }

    public DateTime StickerShownAt { get; set; }

    /// <summary>The mode that a developer has chosen for the next matches.</summary>
    public GameModeCode? WantedMode { get; set; }

    public int? WantedLeague { get; set; }

    public int? WantedLocation { get; set; }

    public int League => WantedLeague ?? Profile.Champ?.LeagueCur ?? 0;

    /// <summary>Whether the player has finished the onboarding, but hasn't been in the lobby since.</summary>
    public bool HasJustFinishedOnboarding { get; set; }

    /// <summary>Whether the client has loaded the room and receives its events.</summary>
    public bool HasEntered { get; set; }

    public void Send(PlayerMessage message) => Session?.Connection.Send(message);

    /// <summary>Sends an event of the room. Clients only understand it once they have loaded the room.</summary>
    public void SendInRoom(PlayerMessage message)
    {
        if (HasEntered)
            Send(message);
    }
}
