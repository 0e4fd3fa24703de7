using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Profile;

/// <summary>The counts at which badges reach their levels.</summary>
[ProtoRecord]
public partial class BadgesDef
{
    /// <summary>The top-league badge belongs to leagues above this one.</summary>
    public int ProChampLeagueMin;

    /// <summary>The champion badge belongs to leagues above this one.</summary>
    public int ChampionLeague;

    public List<int> KroblePassLevels;
    public List<int> VipPassLevels;
    public List<int> KillerLevels;
    public List<int> ProLevels;
    public List<int> ChampionLevels;
}
