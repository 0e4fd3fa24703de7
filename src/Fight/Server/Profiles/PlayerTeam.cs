using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight;

[ServerSyncedEntity(EntityTypeCode.PlayerTeam)]
public sealed partial class PlayerTeam : Entity, IPlayerTeam
{
    private readonly List<Player> _players = new(2);

    [Sync] public partial byte Id { get; set; }

    [Sync] public partial int Score { get; set; }

    /// <summary>In the order in which they joined.</summary>
    public IReadOnlyList<Player> Players => _players;

    public void AddPlayer(Player player)
    {
        ArgumentNullException.ThrowIfNull(player);
        if (_players.Contains(player))
            return;
        player.Profile!.Team = this;
        _players.Add(player);
    }
}
