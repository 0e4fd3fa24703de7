using Game.Common.Entities.Quest;

namespace GameServer.Players;

/// <summary>The quests of a player. Finished ones stay until new ones replace them, tasks forever.</summary>
internal sealed record QuestSave
{
    /// <summary>The day of the current daily quests.</summary>
    public DateTime DailyDate { get; set; }

    /// <summary>The day of the current season quests.</summary>
    public DateTime SeasonDate { get; set; }

    public List<UserQuestDto> Quests { get; init; } = [];

    public QuestSave Copy() => this with { Quests = [.. Quests] };
}
