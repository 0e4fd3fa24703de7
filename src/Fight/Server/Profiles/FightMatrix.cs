using Game.Server.Fight.Actors;

namespace Game.Server.Fight;

/// <summary>The teams of a match. They are fixed at its start.</summary>
public interface IFightMatrix
{
    void Initialize(IReadOnlyCollection<Player> players);

    /// <summary>Whether both are in the same team. Participants are also teammates of themselves. False if one isn't in the match.</summary>
    bool IsTeammates(byte leftNetId, byte rightNetId);

    /// <summary>Returns the node ids of the participant's team, including their own, or null if the participant isn't in the match.</summary>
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
