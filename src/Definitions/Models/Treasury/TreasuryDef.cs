using Game.Common.Base;
using Game.Common.Entities.Treasury;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Treasury;

/// <summary>The treasury refills over time and pays the rewards of matches.</summary>
[ProtoRecord]
public partial class TreasuryDef
{
    /// <summary>The time between two refills, at least a minute.</summary>
    public TimeSpan RefillTimeout = TimeSpan.FromHours(3);

    /// <summary>The levels, starting at 0 as in the player's profile.</summary>
    public List<TreasuryLevel> Levels = [];

    /// <summary>The increased rewards for the first win of the day in each mode.</summary>
    public Dictionary<GameModeCode, TreasuryGameMode> GameModes = [];

    /// <summary>Boosters that permanently increase the capacity and the refills for krobles. Each needs a good that sells it.</summary>
    public List<TreasuryBoosterLevel> MultiLevelBoosters = [];

    /// <summary>The factor for both capacities and the kroble refill of VIP players.</summary>
    public float VipPassMultiplier;

    public int GetKroblesCapacity(int level, int boosterLevel, bool isVip) =>
        Scale(Levels[level].KroblesCapacity, TryGetTreasuryBoosterByLevel(boosterLevel)?.KroblesCapacityMultiplier, isVip);

    public int GetKroblesRefill(int level, int boosterLevel, bool isVip) =>
        Scale(Levels[level].RefillKrobles, TryGetTreasuryBoosterByLevel(boosterLevel)?.KroblesRefillMultiplier, isVip);

    /// <summary>Boosters have no effect on battle points.</summary>
    public int GetBpCapacity(int level, bool isVip) => Scale(Levels[level].BpCapacity, null, isVip);

    /// <summary>Returns the amounts of a player's treasury. An unknown level counts as the highest known one.</summary>
    public TreasurySums GetSums(TreasuryEntry treasury, bool isVip)
    {
        ArgumentNullException.ThrowIfNull(treasury);
        var level = Math.Clamp(treasury.Level, 0, Levels.Count - 1);
        return new(
            treasury.Krobles, GetKroblesCapacity(level, treasury.BoosterLevel, isVip), GetKroblesRefill(level, treasury.BoosterLevel, isVip),
            treasury.Bp, GetBpCapacity(level, isVip), Levels[level].RefillBp);
    }

    private TreasuryBoosterLevel? TryGetTreasuryBoosterByLevel(int level) => MultiLevelBoosters.Find(booster => booster.Level == level);

    private int Scale(float amount, float? booster, bool isVip) =>
        Mathf.RoundToInt((isVip ? VipPassMultiplier : 1f) * ((booster ?? 1f) * amount));
}

/// <summary>The contents of a player's treasury, its capacity, and the amount of each refill.</summary>
public readonly record struct TreasurySums(int Krobles, int KroblesCapacity, int KroblesRefill, int Bp, int BpCapacity, int BpRefill)
{
    public bool IsFull => Krobles >= KroblesCapacity && Bp >= BpCapacity;
}

[ProtoRecord]
public partial class TreasuryLevel
{
    public int KroblesCapacity;

    /// <summary>The maximum number of battle points.</summary>
    public int BpCapacity;

    /// <summary>The krobles that each refill adds.</summary>
    public int RefillKrobles;

    /// <summary>The battle points that each refill adds.</summary>
    public int RefillBp;
}

[ProtoRecord]
public partial class TreasuryGameMode
{
    /// <summary>The places that count as a win, starting at 1.</summary>
    public List<int> IncreasedRewardWinPlaces = [];

    /// <summary>The factor of an increased reward.</summary>
    public int IncreasedReward;

    /// <summary>The minimum number of krobles that the increase adds.</summary>
    public int MinKroblesForIncreasedReward;

    /// <summary>The minimum number of battle points that the increase adds.</summary>
    public int MinBpForIncreasedReward;
}

[ProtoRecord]
public partial class TreasuryBoosterLevel
{
    /// <summary>At least 1, because players without a booster have 0.</summary>
    public int Level;

    /// <summary>1 for no change.</summary>
    public float KroblesCapacityMultiplier;

    /// <summary>1 for no change.</summary>
    public float KroblesRefillMultiplier;
}
