using Core.Logging;
using Game.Common.Definitions.Models.BattlePass;

namespace Game.Common.Helpers;

public static class BattlePassExtensions
{
    /// <summary>The season that started last, null before the first.</summary>
    public static BattlePassSeasonDef? GetCurrentSeason(this BattlePassDef bpd)
    {
        var now = DateTime.UtcNow;
        var season = bpd.Seasons.OrderByDescending(season => season.StartedAt).FirstOrDefault(season => season.StartedAt <= now);
        if (season is null)
            LogManager.GetLogger(typeof(BattlePassExtensions)).Error("Current Battle Pass season is not configured");
        return season;
    }
}
