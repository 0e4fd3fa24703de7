/*
 * Keeps a team's synced id and score, and links players and team in both directions through
 * AddPlayer.
 */
using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight;

[ServerSyncedEntity(EntityTypeCode.PlayerTeam)]
public sealed partial class PlayerTeam : Entity, IPlayerTeam
{
    [Sync] public partial byte Id { get; set; }

    [Sync] public partial int Score { get; set; }

    /// <summary>The players in the order of the match's participants.</summary>
    public List<Player> Players { get; } = new(2);

    public void AddPlayer(Player player)
    {
        ArgumentNullException.ThrowIfNull(player);
        // Adding a player twice changes nothing; a new one must already have a profile.
        if (Players.Contains(player))
            return;
        player.Profile!.Team = this;
        Players.Add(player);
    }
}
