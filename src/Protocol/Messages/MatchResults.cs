using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Badges;
using Game.Common.Protocol;

namespace Game.Common.Entities.MatchResult;

/// <summary>The results of one participant.</summary>
[ProtoRecord]
public sealed partial class PlayerMatchResultDto
{
    public long ProfileId;
    public bool IsEmbeddedBot;

    /// <summary>Starts at 1.</summary>
    public int Place;

    public int TransferredKrobles;
    public int ZombiesKilled;
    public int KillAssists;
    public int Reputation;
    public int ReputationDiff;
    public int BattleCount;
    public int Score;
    public int Rank;
    public int MaxKrobles;
    public UserBadgesEntry? Badges;
}

/// <summary>The reward of the receiving player for a match.</summary>
[ProtoRecord]
public sealed partial class PlayerMatchRewardDto
{
    public PlayerMatchRewardDetailedVariant? DetailedReceived;
    public PlayerMatchRewardDetailedVariant? DetailedCollected;
    public int League;

    /// <summary>Whether the reward was increased by <c>FromIncreased</c>, for the first win of the day in the mode.</summary>
    public bool IsIncreasedReward;

    public bool IsFirstEmptied;
    public bool IsAdBonusApplied;
    public int AdBonusCount;
    public bool HasInsurance;
    public int KroblesWithoutInsurance;
    public BattleBoosterType KroblePercentBooster;

    /// <summary>The reward that the player actually gets.</summary>
    public PlayerMatchRewardDetailedVariant? DetailedActual => IsFirstEmptied ? DetailedCollected : DetailedReceived;
}

[ProtoRecord]
public sealed partial class PlayerMatchRewardDetailedVariant
{
    public PlayerMatchRewardDetailedDto? Krobles;

    /// <summary>Battle points.</summary>
    public PlayerMatchRewardDetailedDto? Bp;
}

/// <summary>The parts that make up the amount of one currency.</summary>
[ProtoRecord]
public sealed partial class PlayerMatchRewardDetailedDto
{
    public int BaseValue;
    public int EnemyBonus;
    public int FromIncreased;
    public int FromMultipliers;

    /// <summary>The part that the treasury pays. It isn't added to the total.</summary>
    public int ToBeSubtractedFromTreasury;

    public int FromAdBonus;
    public int FromMmBooster;

    public int Total => BaseValue + EnemyBonus + FromIncreased + FromMultipliers + FromAdBonus + FromMmBooster;
}

/// <summary>The game mode and the duration of a match on the server.</summary>
public sealed record GameModeEntry(GameModeCode GameMode, int DurationInSeconds);

public enum KillAssistTag
{
    Unknown = 0,
    StatusEffect = 1,
    Enemy = 2,
    Wall = 3,
    BlackEnemy = 4,
    FatEnemy = 5,
    BaitStatusEffect = 6,
    FreezeStatusEffect = 7,
    InkStatusEffect = 8,
    NetTrapStatusEffect = 9,
    SleepStatusEffect = 10,
    WeaknessesStatusEffect = 11,
}

/// <summary>The statistics of one participant, as counted by the server.</summary>
public sealed class PlayerBattleRawStatsDto
{
    public long ProfileId { get; set; }

    public GameModeCode GameMode { get; set; }

    public int CharacterId { get; set; }

    public bool IsEmbeddedBot { get; set; }

    /// <summary>Starts at 1. Equal scores share a place.</summary>
    public int Place { get; set; }

    /// <summary>The score of the participant's team.</summary>
    public int Score { get; set; }

    public int ZombiesKilled { get; set; }

    public Dictionary<int, int> ZombiesKilledByTags { get; set; } = [];

    public int RageUsages { get; set; }

    public int PerkUsages { get; set; }

    public int KillAssists { get; set; }

    public Dictionary<KillAssistTag, int> KillAssistsByTags { get; set; } = [];

    public Dictionary<ArenaResourceType, int> CollectedResources { get; set; } = [];

    public int KroblesTakenAway { get; set; }

    public int KroblesPutIntoCollector { get; set; }

    public int ManualAims { get; set; }

    public int Deaths { get; set; }

    public int DeathsByPerk { get; set; }

    public int DeathsByZombieAssisted { get; set; }

    public int ShotsTriggered { get; set; }

    public int TimesBecomeLeader { get; set; }

    public bool IsFirstLeader { get; set; }

    public int DamageToZombies { get; set; }

    public Dictionary<int, int> DamageToZombiesByTags { get; set; } = [];

    public int MaxKrobles { get; set; }

    public int LastFrame { get; set; }

    public int KroblesFromGraves { get; set; }

    public int KroblesByPerk { get; set; }

    public int SecondsAsLeader { get; set; }

    public int ReplacedByBotFrame { get; set; }

    public int StartFrame { get; set; }

    /// <summary>The krobles of a player who was dead at the end. They don't count for the place.</summary>
    public int KroblesLeftOnFallen { get; set; }
}

public enum CheatType : short
{
    Undefined = 0,
    HighMessageRate = 1,
}

/// <summary>A player whom the server has caught cheating.</summary>
public sealed class CheaterPlayerDto
{
    public long UserId { get; set; }

    public int SessionId { get; set; }

    public CheatType CheatType { get; set; }

    public DateTime AddedAt { get; set; }
}
