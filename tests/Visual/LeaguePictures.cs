using Client.Features;

namespace Visual;

/// <summary>The names of the pictures for all leagues.</summary>
public sealed class LeaguePictures : IChampionshipLeaguesSpriteSettings
{
    public string GetSpriteNameForLeague(int leagueId) => $"icon_league_{leagueId}";
}
