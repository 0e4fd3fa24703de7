/*
 * Turns values into badge levels by counting the thresholds they reach. The threshold lists are
 * sorted once on creation, and each level method hands its list to GetLevel, which relies on the
 * ascending order.
 */
using Game.Common.Definitions.Models.Profile;

namespace Game.Common.Definitions.Derived;

public sealed class BadgesModel(BadgesDef def)
{
    public int ProChampLeagueMin { get; } = def.ProChampLeagueMin;

    public int ChampionLeague { get; } = def.ChampionLeague;

    public IReadOnlyList<int> KroblePassLevels { get; } = [.. def.KroblePassLevels.Order()];

    public IReadOnlyList<int> VipPassLevels { get; } = [.. def.VipPassLevels.Order()];

    public IReadOnlyList<int> KillerLevels { get; } = [.. def.KillerLevels.Order()];

    public IReadOnlyList<int> ProLevels { get; } = [.. def.ProLevels.Order()];

    public IReadOnlyList<int> ChampionLevels { get; } = [.. def.ChampionLevels.Order()];

    /// <summary>Returns how many of the ascending thresholds the value has reached.</summary>
    public static int GetLevel(IReadOnlyList<int> levels, int value)
    {
        // Goes down from the highest threshold until one is not above the value. With the
        // thresholds 10, 20 and 30, the value 20 gives 2 and 9 gives 0. An empty list gives 0.
        var level = levels.Count;
        while (level > 0 && levels[level - 1] > value)
            level--;
        return level;
    }

    public int GetKroblePassLevel(int value) => GetLevel(KroblePassLevels, value);

    public int GetVipPassLevel(int value) => GetLevel(VipPassLevels, value);

    public int GetKillerLevel(int value) => GetLevel(KillerLevels, value);

    public int GetProLevel(int value) => GetLevel(ProLevels, value);

    public int GetChampionLevel(int value) => GetLevel(ChampionLevels, value);
}
