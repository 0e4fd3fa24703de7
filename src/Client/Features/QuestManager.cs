/*
 * Holds the quest list last passed to Initialize, which replaces the whole list by reference
 * without copying or merging; Reset leaves it as it is, and Dispose puts back an empty one.
 */
using Core.Client.Utilities;
using Game.Common.Entities.Quest;

namespace Client.Features;

public interface IQuestManager : IService
{
    IReadOnlyList<UserQuestDto> UserQuests { get; }

    void Initialize(IReadOnlyList<UserQuestDto> userQuests);
}

/// <summary>The player's quests as the server has told them.</summary>
public sealed class QuestManager : IQuestManager
{
    public IReadOnlyList<UserQuestDto> UserQuests { get; private set; } = [];

    public void Initialize(IReadOnlyList<UserQuestDto> userQuests) => UserQuests = userQuests;

    public void Reset()
    {
    }

    public void Dispose() => UserQuests = [];
}
