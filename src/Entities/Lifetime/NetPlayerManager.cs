using System.Data;

namespace Game.Common.Entities;

/// <summary>The participants that this side of a match knows. The server knows all players; a client only knows itself and the server.</summary>
public sealed class NetPlayerManager
{
    public const byte ServerNetPlayerId = 0;
    public const byte ObserverNetPlayerId = 200;
    public const byte UndefinedNetPlayerId = 255;

    private readonly Dictionary<long, NetPlayer> _netPlayers = [];

    /// <summary>The net-player ids of the bots.</summary>
    public HashSet<byte> Bots { get; } = [];

    public NetPlayer? CurrentNetPlayer { get; set; }

    public IEnumerable<NetPlayer> Players => _netPlayers.Values;

    public string IdsToLog => string.Join(", ", _netPlayers.Keys);

    public NetPlayer CreateNetPlayer(byte netPlayerId, long playerId, bool isCurrent)
    {
        if (_netPlayers.ContainsKey(playerId))
            throw new DuplicateNameException($"playerId: {playerId} exists");
        if (netPlayerId == ServerNetPlayerId && playerId != 0)
            throw new InvalidDataException($"ServerNetPlayerId: {playerId} not equal 0");
        var netPlayer = new NetPlayer(playerId, netPlayerId);
        if (isCurrent)
            CurrentNetPlayer = netPlayer;
        if (netPlayer.IsBot)
            Bots.Add(netPlayerId);
        _netPlayers.Add(playerId, netPlayer);
        return netPlayer;
    }

    public NetPlayer? GetNetPlayerById(long playerId) => _netPlayers.GetValueOrDefault(playerId);

    /// <summary>Returns the participant with the id. Throws if there is none or more than one.</summary>
    public NetPlayer GetNetPlayerByNetPlayerId(byte netPlayerId)
    {
        NetPlayer? participant = null;
        foreach (var netPlayer in _netPlayers.Values)
        {
            if (netPlayer.NetPlayerId != netPlayerId)
                continue;
            if (participant is not null)
                throw new InvalidOperationException($"{participant} and {netPlayer} have the same id {netPlayerId}");
            participant = netPlayer;
        }
        return participant ?? throw new InvalidOperationException($"There is no net player {netPlayerId}");
    }
}
