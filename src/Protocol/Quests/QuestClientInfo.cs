using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Entities.Quest;

/// <summary>The definition of one quest.</summary>
[ProtoRecord]
public partial class QuestClientInfo
{
    public int Id;
    public QuestType Type;

    /// <summary>Whether the reward requires the pass of the season. Players without it get the quest, too.</summary>
    public bool IsPaid;

    /// <summary>Whether the reward requires an active VIP pass. Players without it get the quest, too.</summary>
    public bool IsVip;

    /// <summary>The count to reach.</summary>
    [Range(1, 1000000)] public int Amount;

    [Range(1, int.MaxValue)] public int RewardStuffId;
    [Range(1, 1000000)] public int RewardStuffCount;
    public QuestDescription ClientTextId;
    public QuestIcon ClientIconId;
    public int Order;

    /// <summary>The ids of what the quest is about, such as a character.</summary>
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

/// <summary>Actions of players that the game server can't see itself.</summary>
public enum SpecialQuestType
{
    VideoChannelVisit = 1,
}
