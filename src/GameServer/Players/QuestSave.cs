using Game.Common.Entities.Quest;

namespace GameServer.Players;

/// <summary>The quests that somebody has or had: paid ones stay until others take their place, tasks for ever.</summary>
internal sealed record QuestSave
{
    /// <summary>When the daily ones were given out.</summary>
    public DateTime DailyDate { get; set; }

    /// <summary>When those of the season were given out.</summary>
    public DateTime SeasonDate { get; set; }

    public List<UserQuestDto> Quests { get; init; } = [];

    public QuestSave Copy() => this with { Quests = [.. Quests] };
}
