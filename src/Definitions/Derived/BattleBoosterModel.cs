using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.StoreShop;

namespace Game.Common.Definitions.Derived;

/// <summary>Which goods sell a battle booster, and which boosters a mode allows.</summary>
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

    /// <summary>The good that sells one piece.</summary>
    public IReadOnlyDictionary<BattleBoosterType, int> BoosterGoodIdsForMatchmaking => _goodIdsForMatchmaking;

    /// <summary>The goods that sell more than one piece at once.</summary>
    public IReadOnlySet<int> BoosterGoodIdsForShop => _goodIdsForShop;

    /// <inheritdoc cref="BattleBoostersDef.BonusValues"/>
    public IReadOnlyDictionary<BattleBoosterType, int> BonusValues { get; }

    /// <summary>What an insurance brings home, whatever happens.</summary>
    /// <param name="mostKrobles">That the player has had at one time.</param>
    public int GetInsuredKrobles(int mostKrobles) => Math.Max(BonusValues.GetValueOrDefault(BattleBoosterType.KroblesInsurance), mostKrobles / 2);

    public IEnumerable<BattleBoosterType> GetValidBoostersForGameMode(GameModeCode gameModeCode) => gameModeCode switch
    {
        GameModeCode.BattleForKrobles or GameModeCode.BattleForKroblesHardcore => AllBoosters,
        GameModeCode.CoopHotSpot or GameModeCode.CoopLama or GameModeCode.FlagCapture => PercentBoosters,
        _ => [],
    };
}
