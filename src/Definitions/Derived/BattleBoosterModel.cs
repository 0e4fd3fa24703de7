using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.StoreShop;

namespace Game.Common.Definitions.Derived;

/// <summary>Finds the goods that sell a battle booster, and the boosters that a game mode allows.</summary>
public sealed class BattleBoosterModel
{
    private static readonly BattleBoosterType[] PercentBoosters =
        [BattleBoosterType.KroblesPercentLvl1, BattleBoosterType.KroblesPercentLvl2, BattleBoosterType.KroblesPercentLvl3];

    private static readonly BattleBoosterType[] AllBoosters = [BattleBoosterType.KroblesInsurance, .. PercentBoosters];

    private readonly Dictionary<BattleBoosterType, int> _goodIdsForMatchmaking = [];
    private readonly HashSet<int> _goodIdsForShop = [];

    public BattleBoosterModel(DefinitionsDto dto, StuffModel stuffModel)
    {
        foreach (var booster in BattleBoosterExtensions.AllBoosterTypes)
        {
            var stuff = stuffModel.GetStuffDef(StuffTypeCode.Resources, SlotCode.Any, (int)booster.ConvertToResourceType());
            _goodIdsForMatchmaking.Add(booster, GoodId(good => good.Amount == 1));
            _goodIdsForShop.Add(GoodId(good => good.Amount > 1));

            int GoodId(Func<GoodDef, bool> isWanted) =>
                Array.Find(dto.GoodDefs, good => good.StuffId == stuff.Id && isWanted(good))?.Id
                ?? throw new InvalidOperationException($"There's no good for battle booster {booster}");
        }
        BonusValues = dto.BattleBoostersDef.BonusValues;
    }

    /// <summary>The goods that sell a single booster.</summary>
    public IReadOnlyDictionary<BattleBoosterType, int> BoosterGoodIdsForMatchmaking => _goodIdsForMatchmaking;

    /// <summary>The goods that sell several boosters at once.</summary>
    public IReadOnlySet<int> BoosterGoodIdsForShop => _goodIdsForShop;

    /// <inheritdoc cref="BattleBoostersDef.BonusValues"/>
    public IReadOnlyDictionary<BattleBoosterType, int> BonusValues { get; }

    /// <summary>Returns the minimum number of krobles that a player with an insurance gets for a match.</summary>
    /// <param name="mostKrobles">The highest number of krobles that the player has carried at one time.</param>
    public int GetInsuredKrobles(int mostKrobles) => Math.Max(BonusValues.GetValueOrDefault(BattleBoosterType.KroblesInsurance), mostKrobles / 2);

    public IEnumerable<BattleBoosterType> GetValidBoostersForGameMode(GameModeCode gameModeCode) => gameModeCode switch
    {
        GameModeCode.BattleForKrobles or GameModeCode.BattleForKroblesHardcore => AllBoosters,
        GameModeCode.CoopHotSpot or GameModeCode.CoopLama or GameModeCode.FlagCapture => PercentBoosters,
        _ => [],
    };
}
