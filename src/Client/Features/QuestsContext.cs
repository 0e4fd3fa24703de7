using Client.App;
using Client.Server;
using Core.Rx;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Features;

/// <summary>The player's quests, for the screens of a room.</summary>
public interface IQuestsContext : IReactiveObject<IQuestsContext>, ICommunicationContext
{
    IReadOnlyList<IQuestRx> Quests { get; }

    /// <inheritdoc cref="IQuestManager.OnQuestsUpdated"/>
    IObservable<bool> OnQuestsUpdated { get; }

    /// <summary>Asks for the quests that hold now: they change with the day.</summary>
    IObservable<bool> RefreshQuests();

    /// <summary>Takes what a quest brings. Gives what was granted, nothing when the server refuses, or one error.</summary>
    IObservable<IReadOnlyList<StuffRewardDescription>> FinishQuest(int questId);

    /// <summary>The player has done what only this side can see.</summary>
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
