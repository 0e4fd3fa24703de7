/*
 * Links each treasury booster level to a good that sells it, and finds the next level and its
 * good. The constructor goes from level to stuff id through StuffModel, then from the goods' stuff
 * ids back to levels, and fails if a level has no good.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Treasury;

namespace Game.Common.Definitions.Derived;

/// <summary>The levels of the treasury booster and the goods that sell them.</summary>
public sealed class TreasuryModel
{
    /// <summary>
    /// Ascending, so the first level above the current one is the next, even with gaps: with 1, 2
    /// and 5, 2 leads to 5.
    /// </summary>
    private readonly TreasuryBoosterLevel[] _boostersSorted;
    private readonly Dictionary<int, TreasuryBoosterLevel> _boostersByLevels;
    private readonly Dictionary<int, int> _boosterGoodsByLevels;

    public TreasuryModel(DefinitionsDto dto, StuffModel stuffModel)
    {
        var boosters = dto.TreasuryDef.MultiLevelBoosters;
        _boostersSorted = [.. boosters.OrderBy(booster => booster.Level)];
        _boostersByLevels = boosters.ToDictionary(booster => booster.Level);

        var stuffs = boosters.ToDictionary(
            booster => stuffModel.GetStuffDef(StuffTypeCode.TreasuryBooster, SlotCode.Any, booster.Level).Id, booster => booster.Level);
        // If several goods sell the same booster, the first in the definitions counts; without
        // DistinctBy, the repeated level would make ToDictionary throw.
        _boosterGoodsByLevels = dto.GoodDefs.Where(good => stuffs.ContainsKey(good.StuffId)).DistinctBy(good => good.StuffId)
            .ToDictionary(good => stuffs[good.StuffId], good => good.Id);
        // GetNextBoosterGoodId relies on this check, as it reads the good of a level without
        // testing that it exists.
        if (_boostersSorted.FirstOrDefault(booster => !_boosterGoodsByLevels.ContainsKey(booster.Level)) is { } unsold)
            throw new InvalidOperationException($"No good for treasury booster #{unsold.Level}");
    }

    public TreasuryBoosterLevel GetBoosterByLevel(int level) =>
        _boostersByLevels.TryGetValue(level, out var booster)
            ? booster
            : throw new ArgumentException($"Invalid treasury booster level: {level}");

    /// <summary>Returns 0 if there is no higher level.</summary>
    public int GetNextLevel(int currentLevel) => Array.Find(_boostersSorted, booster => booster.Level > currentLevel)?.Level ?? 0;

    /// <summary>Returns 0 if there is no higher level.</summary>
    public int GetNextBoosterGoodId(int currentBoosterLevel) =>
        GetNextLevel(currentBoosterLevel) is not 0 and var next ? _boosterGoodsByLevels[next] : 0;
}
