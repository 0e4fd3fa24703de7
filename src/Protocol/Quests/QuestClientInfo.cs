using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Entities.Quest;

/// <summary>The definition of one quest.</summary>
[ProtoRecord]
public partial class QuestClientInfo
{
    public int Id;
    public QuestType Type;

    /// <summary>Only for players who bought the season's pass.</summary>
    public bool IsPaid;

    /// <summary>Only while the VIP pass is active.</summary>
    public bool IsVip;

    /// <summary>The count to reach.</summary>
    [Range(1, 1000000)] public int Amount;

    [Range(1, int.MaxValue)] public int RewardStuffId;
    [Range(1, 1000000)] public int RewardStuffCount;
    public QuestDescription ClientTextId;
    public QuestIcon ClientIconId;
    public int Order;

    /// <summary>What the quest is about, by id.</summary>
    public Dictionary<QuestRelation, int>? Relations;

    /// <summary>0 for an ordinary quest.</summary>
    public SpecialQuestType SpecialType;
}

/// <summary>How many quests of each kind are given on each day of the week, Sunday first.</summary>
[ProtoRecord]
public partial class QuestRollingInfo
{
    public List<int>? DailyCount;
    public List<int>? DailyVipCount;
    public List<int>? SeasonCountFree;
    public List<int>? SeasonCountPaid;
    public List<int>? SeasonCountVip;
}

public enum QuestType
{
    Daily = 1,
    Season = 2,
    Task = 3,
}

public enum QuestRelation
{
    None = 0,
    Character = 1,
    GameMode = 2,
    CustomizationItem = 3,
    Threshold = 4,
    Zombie = 5,
}

/// <summary>What the game server cannot see a player do by itself.</summary>
public enum SpecialQuestType
{
    VideoChannelVisit = 1,
}
