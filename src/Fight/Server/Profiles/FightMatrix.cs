using Game.Server.Fight.Actors;

namespace Game.Server.Fight;

/// <summary>Who fights whom. It is settled when the match begins.</summary>
public interface IFightMatrix
{
    void Initialize(IReadOnlyCollection<Player> players);

    /// <summary>Everyone is their own team mate; those who are not in the matrix have none.</summary>
    bool IsTeammates(byte leftNetId, byte rightNetId);

    /// <summary>The node ids of the team, the participant's own among them; nothing for a stranger.</summary>
    IReadOnlySet<int>? GetTeammatesEntitiesIds(byte netId);
}

public sealed class FightMatrix : IFightMatrix
{
    private readonly Dictionary<byte, byte> _teamIds = [];
    private readonly Dictionary<byte, HashSet<int>> _entityIds = [];

    public void Initialize(IReadOnlyCollection<Player> players)
    {
        _teamIds.Clear();
        _entityIds.Clear();
        foreach (var player in players)
        {
            var teamId = player.Profile!.Team!.Id;
            _teamIds.Add(player.PlayerNetId, teamId);
            if (!_entityIds.TryGetValue(teamId, out var entityIds))
                _entityIds.Add(teamId, entityIds = []);
            entityIds.Add(player.EntityId);
        }
    }

    public bool IsTeammates(byte leftNetId, byte rightNetId) =>
        _teamIds.TryGetValue(leftNetId, out var left) && _teamIds.TryGetValue(rightNetId, out var right) && left == right;

    public IReadOnlySet<int>? GetTeammatesEntitiesIds(byte netId) =>
        _teamIds.TryGetValue(netId, out var teamId) ? _entityIds[teamId] : null;
}
