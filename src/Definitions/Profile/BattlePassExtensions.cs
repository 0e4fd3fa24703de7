/*
 * Picks the current season by start times alone, so a season stays current until the next one
 * starts.
 */
using Core.Logging;
using Game.Common.Definitions.Models.BattlePass;

namespace Game.Common.Helpers;

public static class BattlePassExtensions
{
    /// <summary>Returns the season that started last, or null before the first one.</summary>
    public static BattlePassSeasonDef? GetCurrentSeason(this BattlePassDef bpd)
    {
        var now = DateTime.UtcNow;
        // With starts on day 1 and day 31, day 20 skips the later season and gives the first.
        var season = bpd.Seasons.OrderByDescending(season => season.StartedAt).FirstOrDefault(season => season.StartedAt <= now);
        if (season is null)
            LogManager.GetLogger(typeof(BattlePassExtensions)).Error("Current Battle Pass season is not configured");
        return season;
    }
}
