using GameServer.Matches;
using GameServer.Players;

namespace GameServer.Connections;

/// <summary>A client's connection and, once it has signed in, its player. All its requests are executed as this player.</summary>
internal sealed class Session(PlayerConnection connection)
{
    private const int MaxPendingRequests = 4;

    private volatile MatchConnection? _matchConnection;

    public PlayerConnection Connection { get; } = connection;

    /// <summary>Limits how many requests may wait for the server thread.</summary>
    public SemaphoreSlim RequestSlots { get; } = new(MaxPendingRequests);

    /// <summary>Whether the client has the same protocol and content as the server.</summary>
    public bool IsIdentified { get; set; }

    public Player? Player { get; set; }

    public bool IsClosed { get; set; }

    public bool IsDeveloper { get; set; }

    /// <summary>The connection to the player's running match. Match input goes there directly, without the server thread.</summary>
    public MatchConnection? MatchConnection
    {
        get => _matchConnection;
        set => _matchConnection = value;
    }
}
