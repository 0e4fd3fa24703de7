using Client.Features;

namespace Visual;

/// <summary>Every league has one.</summary>
public sealed class LeaguePictures : IChampionshipLeaguesSpriteSettings
{
    public string GetSpriteNameForLeague(int leagueId) => $"icon_league_{leagueId}";
}
