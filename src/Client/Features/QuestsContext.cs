using Client.App;
using Client.Server;
using Core.Rx;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Features;

/// <summary>Gives the screens of a room access to the player's quests.</summary>
public interface IQuestsContext : IReactiveObject<IQuestsContext>, ICommunicationContext
{
    IReadOnlyList<IQuestRx> Quests { get; }

    /// <inheritdoc cref="IQuestManager.OnQuestsUpdated"/>
    IObservable<bool> OnQuestsUpdated { get; }

    /// <summary>Requests the current quests, which change every day.</summary>
    IObservable<bool> RefreshQuests();

    /// <summary>Claims the reward of a quest. Emits what was granted, an empty list if the server refuses, or an error.</summary>
    IObservable<IReadOnlyList<StuffRewardDescription>> FinishQuest(int questId);

    /// <summary>Reports that the player has done something that only the client can detect.</summary>
    void TriggerSpecialQuest(SpecialQuestType type);
}

public sealed class QuestsContext(IGameServerApi gameServerApi, IRoomController roomController, IQuestManager questManager, ILogger log)
    : ContextBase<IQuestsContext>(gameServerApi, roomController, log), IQuestsContext
{
    public IReadOnlyList<IQuestRx> Quests => questManager.Quests;

    public IObservable<bool> OnQuestsUpdated => questManager.OnQuestsUpdated;

    public IObservable<bool> RefreshQuests() => Ask(
        new PlayerMessage.QuestGetAllC2S(),
        reply =>
        {
            questManager.Initialize(reply.UserQuests ?? []);
            return true;
        },
        isBlocking: false);

    public IObservable<IReadOnlyList<StuffRewardDescription>> FinishQuest(int questId) => Ask(
        new PlayerMessage.QuestFinishC2S { QuestId = questId },
        static reply => (IReadOnlyList<StuffRewardDescription>)[.. (reply.Rewards ?? []).OfType<StuffRewardDescription>()]);

    public void TriggerSpecialQuest(SpecialQuestType type) => GameServerApi.Send(new PlayerMessage.QuestTriggerSpecialC2S { QuestType = type });
}
