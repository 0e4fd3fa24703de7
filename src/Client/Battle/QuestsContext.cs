using Client.App;
using Client.Features;
using Client.Server;
using Core.Reactive;
using Core.Rx;
using Game.Common.Definitions;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Battle;

/// <summary>A quest, and what this match has done for it.</summary>
/// <param name="Info">What is to be done.</param>
/// <param name="State">Whether it is done.</param>
/// <param name="Counter">How much of it.</param>
/// <param name="Delta">How much in this match.</param>
public sealed record MatchQuest(QuestClientInfo Info, UserQuestState State, int Counter, int Delta);

public interface IQuestsContext : IReactiveObject<IQuestsContext>
{
    IReadOnlyCollection<MatchQuest> Quests { get; }
}

/// <summary>Listens to what the server tells of the player's quests during a match.</summary>
public sealed class QuestsContext(IGameServerApi gameServerApi, IRoomController roomController, IQuestManager questManager, ILogger log)
    : ContextBase<IQuestsContext>(gameServerApi, roomController, log), IQuestsContext
{
    private readonly Dictionary<int, MatchQuest> _quests = [];

    public IReadOnlyCollection<MatchQuest> Quests => _quests.Values;

    protected override void OnInitialize()
    {
        foreach (var quest in questManager.UserQuests)
        {
            if (BaseDataFacade.Instance.QuestClientDefs.TryGetValue(quest.Id, out var info))
                _quests[quest.Id] = new MatchQuest(info, quest.State, quest.Counter, 0);
        }
        GameServerApi.Subscribe<PlayerMessage.QuestUpdatedS2C>(message => Update(message.UserQuest)).AddTo(CompositeDisposable!);
    }

    private void Update(UserQuestDto quest)
    {
        if (_quests.TryGetValue(quest.Id, out var before))
            _quests[quest.Id] = before with { State = quest.State, Counter = quest.Counter, Delta = before.Delta + quest.Counter - before.Counter };
    }
}
