using Game.Common.Entities.Badges;
using Game.Common.Protocol;

namespace Game.Common.Entities.Champ;

public enum UserChampResultStatus : byte
{
    None = 0,
    Loser = 1,
    Participant = 2,
    Awardee = 3,
    Winner = 4,
}

/// <summary>A member of the group in which a player competes.</summary>
[ProtoRecord]
public sealed partial class ChampBinUserEntry
{
    /// <summary>Starts at 0.</summary>
    public byte Place;

    public long UserId;
    public string? UserName;
    public int Score;
    public UserChampResultStatus Status;
    public UserBadgesEntry? Badges = new();
    public int AvatarId;
    public string? CountryCode;
}

[ProtoRecord]
public sealed partial class ClientChampLeagueInfo
{
    public short Id;
    public bool IsFrozen;

    /// <summary>The number of players in one group.</summary>
    public byte BinSize;

    /// <summary>The number of winners, of awardees and of participants.</summary>
    public byte[]? Places;

    /// <summary>The minimum score for a place and its reward.</summary>
    public int ScoreThreshold;

    /// <summary>The stuff ids of the rewards: for the first promotion, for winners, for awardees and for participants; 0 for none.</summary>
    public int[]? Rewards;

    public int[]? RewardCounts;
}

[ProtoRecord]
public sealed partial class ClientChampSeasonInfo
{
    /// <summary>The last one is the top league.</summary>
    public ClientChampLeagueInfo?[]? Leagues;
}
