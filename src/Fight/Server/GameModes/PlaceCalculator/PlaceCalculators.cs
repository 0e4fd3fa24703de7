using Game.Server.Fight.Actors;

namespace Game.Server.Fight.GameModes.PlaceCalculator;

public sealed class AlwaysFirstPlaceCalculator : Entity, IPlaceCalculator
{
    public int CalculatePlace(BattleProfile profile) => 0;
}

/// <summary>Always returns 1, because modes with a single team use the second value of their tables.</summary>
public sealed class SingleTeamPlaceCalculator : Entity, IPlaceCalculator
{
    public int CalculatePlace(BattleProfile profile) => 1;
}

/// <summary>Ranks participants by the score of their team. If scores are equal, the team with the lower id is ahead.</summary>
public sealed class TeamPlaceCalculator : Entity, IPlaceCalculator
{
    private List<PlayerTeam>? _teams;

    private List<PlayerTeam> Teams => _teams ??= [.. this.GetAll<PlayerTeam>()];

    public int CalculatePlace(BattleProfile profile)
    {
        ArgumentNullException.ThrowIfNull(profile);
        Teams.Sort(CompareTeamScore);
        return profile.Team is { } team ? Teams.IndexOf(team) : -1;
    }

    public static int CompareTeamScore(PlayerTeam left, PlayerTeam right)
    {
        var order = right.Score.CompareTo(left.Score);
        return order == 0 ? left.Id.CompareTo(right.Id) : order;
    }
}

/// <summary>Ranks participants by the krobles that they have delivered and still carry.</summary>
public sealed class TotalKroblesPlaceCalculator : Entity, IPlaceCalculator
{
    private List<Player>? _allPlayers;

    private List<Player> AllPlayers => _allPlayers ??= [.. this.GetAll<Player>()];

    public int CalculatePlace(BattleProfile profile)
    {
        AllPlayers.Sort(ComparePlayersForPlace);
        return AllPlayers.FindIndex(player => player.Profile == profile);
    }

    public Player? GetLeader()
    {
        AllPlayers.Sort(ComparePlayersForPlace);
        return AllPlayers.FirstOrDefault();
    }

    private static int ComparePlayersForPlace(Player left, Player right)
    {
        var order = Total(right).CompareTo(Total(left));
        return order == 0 ? right.PlayerNetId.CompareTo(left.PlayerNetId) : order;
    }

    private static int Total(Player player) => player.Krobles + (player.Profile?.Results?.TransferredKrobles ?? 0);
}
