using Engine;
using Engine.Graphics;
using Game.Client.Fight.Actors;
using Game.Common.Entities;

namespace KrobleView.Services;

public interface IIPlayerTeamInfoServiceSettings
{
    Color CurrentPlayerColor { get; }

    Color TeammateColor { get; }

    Color EnemyColor { get; }
}

/// <summary>Stands in <c>content/views/Informers/Colors.view</c>.</summary>
public sealed class PlayerTeamInfoServiceSettings : Component, IIPlayerTeamInfoServiceSettings
{
    public Color CurrentPlayerColor { get; set; }

    public Color TeammateColor { get; set; }

    public Color EnemyColor { get; set; }
}

/// <summary>Tells who belongs to the own player, and in which colour he is shown.</summary>
public interface IPlayerTeamInfoService
{
    Color GetTeamColorByPlayerNetId(byte playerNetId);

    /// <summary>The own team has the colour of team mates.</summary>
    Color GetTeamColorByTeamId(byte teamId);

    bool IsCurrentPlayerTeam(byte teamId);

    /// <summary>The own player is one as well.</summary>
    bool IsTeammate(byte netId);
}

public sealed class DefaultPlayerTeamInfoService(Domain domain, IIPlayerTeamInfoServiceSettings settings) : IPlayerTeamInfoService
{
    private Player? _currentPlayer;

    /// <summary>There must be one by now.</summary>
    public Player CurrentPlayer => _currentPlayer ??= domain.All<Player>().Single(static player => player.Profile is { IsCurrent: true });

    public Color GetTeamColorByPlayerNetId(byte playerNetId)
    {
        if (playerNetId == CurrentPlayer.PlayerNetId)
            return settings.CurrentPlayerColor;
        return IsTeammate(playerNetId) ? settings.TeammateColor : settings.EnemyColor;
    }

    public Color GetTeamColorByTeamId(byte teamId) => IsCurrentPlayerTeam(teamId) ? settings.TeammateColor : settings.EnemyColor;

    public bool IsCurrentPlayerTeam(byte teamId) => CurrentPlayer.Profile?.Team is { } team && team.Id == teamId;

    public bool IsTeammate(byte netId) =>
        domain.All<Player>().SingleOrDefault(player => player.PlayerNetId == netId)?.Profile?.Team is { } team && IsCurrentPlayerTeam(team.Id);
}
