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

    /// <summary>Members of one group.</summary>
    public byte BinSize;

    /// <summary>How many winners, how many after them, how many participants.</summary>
    public byte[]? Places;

    /// <summary>The score that qualifies.</summary>
    public int ScoreThreshold;

    /// <summary>What everybody gets, then the extras of winner, awardee and participant.</summary>
    public int[]? Rewards;

    public int[]? RewardCounts;
}

[ProtoRecord]
public sealed partial class ClientChampSeasonInfo
{
    /// <summary>The last one is the top league.</summary>
    public ClientChampLeagueInfo?[]? Leagues;
}
