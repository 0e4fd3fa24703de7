namespace Lobby.Championships;

public interface IChampionshipResourceHelper
{
    /// <summary>The name of a picture.</summary>
    /// <param name="leagueId">From 0.</param>
    string GetSpriteForLeague(int leagueId);
}

/// <inheritdoc/>
public sealed class ChampionshipResourceHelper(IChampionshipLeaguesSpriteSettings settings) : IChampionshipResourceHelper
{
    public string GetSpriteForLeague(int leagueId) => settings.GetSpriteNameForLeague(leagueId);
}
