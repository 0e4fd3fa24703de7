using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Profile;

/// <summary>The counts at which badges reach their levels.</summary>
[ProtoRecord]
public partial class BadgesDef
{
    /// <summary>The top-league badge belongs to leagues above this one, counted from 1.</summary>
    public int ProChampLeagueMin;

    /// <summary>The champion badge belongs to leagues above this one, counted from 1.</summary>
    public int ChampionLeague;

    /// <summary>The number of season passes for each level.</summary>
    public List<int> KroblePassLevels;

    /// <summary>The number of months with a VIP pass for each level.</summary>
    public List<int> VipPassLevels;

    /// <summary>The number of kill assists for each level.</summary>
    public List<int> KillerLevels;

    /// <summary>The number of championships in leagues above <see cref="ProChampLeagueMin"/> for each level.</summary>
    public List<int> ProLevels;

    /// <summary>The number of championships won in leagues above <see cref="ChampionLeague"/> for each level.</summary>
    public List<int> ChampionLevels;
}
