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

/// <summary>The colours from <c>content/views/Informers/Colors.view</c>.</summary>
public sealed class PlayerTeamInfoServiceSettings : Component, IIPlayerTeamInfoServiceSettings
{
    public Color CurrentPlayerColor { get; set; }

    public Color TeammateColor { get; set; }

    public Color EnemyColor { get; set; }
}

/// <summary>The teams as the current player sees them, and the colours of players and teams.</summary>
public interface IPlayerTeamInfoService
{
    Color GetTeamColorByPlayerNetId(byte playerNetId);

    /// <summary>Returns the colour of a team; the current player's own team has the colour of team mates.</summary>
    Color GetTeamColorByTeamId(byte teamId);

    bool IsCurrentPlayerTeam(byte teamId);

    /// <summary>Whether a player is on the current player's team. True for the current player, too.</summary>
    bool IsTeammate(byte netId);
}

public sealed class DefaultPlayerTeamInfoService(Domain domain, IIPlayerTeamInfoServiceSettings settings) : IPlayerTeamInfoService
{
    private Player? _currentPlayer;

    /// <summary>The player of this client. Throws if it doesn't exist yet.</summary>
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
