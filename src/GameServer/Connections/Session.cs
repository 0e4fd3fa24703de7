using GameServer.Matches;
using GameServer.Players;

namespace GameServer.Connections;

/// <summary>One connection, and who it turned out to be. Whatever it sends is done in the name of that player alone.</summary>
internal sealed class Session(PlayerConnection connection)
{
    private const int MostWaitingRequests = 4;

    private volatile MatchConnection? _match;

    public PlayerConnection Connection { get; } = connection;

    /// <summary>One for each request that may wait for the thread of the server.</summary>
    public SemaphoreSlim Turns { get; } = new(MostWaitingRequests);

    /// <summary>The client's build and content are those of the server.</summary>
    public bool IsIdentified { get; set; }

    public Player? Player { get; set; }

    /// <summary>The line is cut.</summary>
    public bool IsOver { get; set; }

    public bool IsDeveloper { get; set; }

    /// <summary>Where input goes while the player fights, without waiting for anything else.</summary>
    public MatchConnection? Match
    {
        get => _match;
        set => _match = value;
    }
}
