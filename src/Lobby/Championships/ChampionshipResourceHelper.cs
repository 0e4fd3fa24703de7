namespace Lobby.Championships;

public interface IChampionshipResourceHelper
{
    /// <summary>Returns the name of the league's sprite.</summary>
    /// <param name="leagueId">The league, counted from 0.</param>
    string GetSpriteForLeague(int leagueId);
}

/// <inheritdoc/>
public sealed class ChampionshipResourceHelper(IChampionshipLeaguesSpriteSettings settings) : IChampionshipResourceHelper
{
    public string GetSpriteForLeague(int leagueId) => settings.GetSpriteNameForLeague(leagueId);
}
