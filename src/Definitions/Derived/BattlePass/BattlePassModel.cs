using Core.Logging;
using Core.Time;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.StoreShop;

namespace Game.Common.Definitions.Derived.BattlePass;

/// <summary>The seasons in chronological order. Each lasts until the next one starts, the last one forever.</summary>
public sealed class BattlePassModel
{
    private readonly BattlePassSeasonModel[] _seasons;

    public BattlePassModel(BattlePassDef def, IReadOnlyDictionary<int, GoodDef> goods)
    {
        var seasons = def.Seasons.OrderBy(season => season.StartedAt).ToArray();
        var ends = seasons.Skip(1).Select(season => season.StartedAt).Append(DateTime.MaxValue);
        _seasons = [.. seasons.Zip(ends, (season, end) => new BattlePassSeasonModel(season, end, goods))];
    }

    public IReadOnlyList<BattlePassSeasonModel> Seasons => _seasons;

    public BattlePassSeasonModel? GetCurrentSeason() => GetCurrentSeasonIndex() is >= 0 and var index ? _seasons[index] : null;

    /// <summary>Returns -1 if no season has started yet.</summary>
    public int GetCurrentSeasonIndex()
    {
        var now = PreciseDateTime.Now;
        var index = Array.FindLastIndex(_seasons, season => season.StartedAt <= now);
        if (index < 0)
            LogManager.GetLogger<BattlePassModel>().Error("Current Battle Pass season is not configured");
        return index;
    }

    /// <summary>Returns the season at the given time, or null before the first one.</summary>
    public BattlePassSeasonModel? GetSeason(DateTime now) => Array.FindLast(_seasons, season => season.StartedAt <= now);
}
