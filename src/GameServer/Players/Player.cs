using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using GameServer.Connections;
using GameServer.Rooms;

namespace GameServer.Players;

/// <summary>Somebody who is connected, or whose match still runs.</summary>
internal sealed class Player(PlayerSave save)
{
    public long Id { get; } = save.Profile.Id;

    /// <summary>As stored, but for the team; only a stored change replaces it.</summary>
    public PlayerSave Save { get; set; } = save;

    public UserProfileEntry Profile => Save.Profile;

    public Session? Session { get; set; }

    public Room? Room { get; set; }

    /// <summary>The match that runs and in which the player has a seat, wherever he is meanwhile.</summary>
    public BattleRoom? Battle { get; set; }

    public Team? Team { get; set; }

    /// <summary>When his team has last begun a match with him.</summary>
    public DateTime StartedAt { get; set; }

    /// <summary>When he has last shown a sticker.</summary>
    public DateTime StickerShownAt { get; set; }

    /// <summary>What a developer has chosen for the matches to come.</summary>
    public GameModeCode? WantedMode { get; set; }

    public int? WantedLeague { get; set; }

    public int? WantedLocation { get; set; }

    public int League => WantedLeague ?? Profile.Champ?.LeagueCur ?? 0;

    /// <summary>The last of the first matches is over, and the lobby is still to be seen.</summary>
    public bool HasJustLearned { get; set; }

    /// <summary>The client has built its side of the room and hears what happens there.</summary>
    public bool HasEntered { get; set; }

    public void Send(PlayerMessage message) => Session?.Connection.Send(message);

    /// <summary>Events of the room, which only those in it understand.</summary>
    public void SendInRoom(PlayerMessage message)
    {
        if (HasEntered)
            Send(message);
    }
}
