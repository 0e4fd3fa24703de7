/*
 * Gives access to two scriptable configs, one for league pictures and one for the deep link
 * address. Both adapters read the inherited ConfigHolder on each call, and if it is null they log
 * an error and return a fallback instead of throwing.
 */
using Client.Platform;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Features;

/// <summary>
/// The names are returned as text by the league fallback, so renaming a member changes that result.
/// Wooden is the default because it is 0.
/// </summary>
public enum LeagueBackground
{
    Wooden = 0,
    Bronze = 1,
    Silver = 2,
    Gold = 3,
}

public interface IChampionshipLeaguesSpritesConfig : IBaseScriptableConfig
{
    IReadOnlyDictionary<int, LeagueBackground> LeagueSprites { get; }
}

public interface IChampionshipLeaguesSpriteSettings
{
    string GetSpriteNameForLeague(int leagueId);
}

public sealed class ChampionshipLeaguesSpriteAdapter(IScriptableConfigFactory configFactory, ILogger log)
    : BaseSettingsAdapter<IChampionshipLeaguesSpritesConfig>(configFactory), IChampionshipLeaguesSpriteSettings
{
    public string GetSpriteNameForLeague(int leagueId)
    {
        var leagues = ConfigHolder?.LeagueSprites;
        if (leagues?.ContainsKey(leagueId) == true)
            return $"icon_league_{leagueId}";
        log.Error($"Background not found for league: {leagueId}, check your scriptable settings.");
        // Uses the background enumerated last: if that is Gold, an unlisted league 7 gives "Gold".
        // A missing or empty config gives "Wooden".
        return $"{leagues?.LastOrDefault().Value ?? default}";
    }
}

public interface IDeepLinkConfig : IBaseScriptableConfig
{
    string DeepLinkUrl { get; }
}

public interface IDeepLinkSettings
{
    /// <summary>Returns the address that all team links begin with, or null if the settings aren't available.</summary>
    string? GetDeepLinkUrl();
}

public sealed class DeepLinkSettingsAdapter(IScriptableConfigFactory configFactory, ILogger log)
    : BaseSettingsAdapter<IDeepLinkConfig>(configFactory), IDeepLinkSettings
{
    public string? GetDeepLinkUrl()
    {
        if (ConfigHolder is { } config)
            return config.DeepLinkUrl;
        log.Error("Deep link config not found");
        return null;
    }
}
