using Client.Events.Analytics;
using Client.Server;
using Core.Client.Utilities;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.Features;

/// <summary>One of the player's quests, with its progress.</summary>
public interface IQuestRx : IReactiveObject<IQuestRx>
{
    int Id { get; }

    QuestType Type { get; }

    /// <summary>The task and the reward.</summary>
    QuestClientInfo Info { get; }

    UserQuestState State { get; }

    int Counter { get; }

    /// <summary>The progress made in the last match.</summary>
    int Delta { get; }
}

/// <summary>The player's quests, as reported by the server. A reset removes the finished ones and clears the progress of the last match.</summary>
public interface IQuestManager : IReactiveObject<IQuestManager>, IService
{
    IReadOnlyList<IQuestRx> Quests { get; }

    /// <summary>Emits a value when quests have changed: true if some may have been added or removed.</summary>
    IObservable<bool> OnQuestsUpdated { get; }

    /// <summary>Whether a quest has selected the game mode, so that the lobby highlights it.</summary>
    bool WasModeSmartSelected { get; set; }

    /// <summary>When new quests become available, by the server's clock.</summary>
    DateTime NextDailyQuests { get; }

    /// <inheritdoc cref="NextDailyQuests"/>
    DateTime NextSeasonQuests { get; }

    /// <summary>Whether the player has fewer daily quests than a day offers.</summary>
    bool HasRoomForDailyQuest { get; }

    void Initialize(IReadOnlyList<UserQuestDto> userQuests);
}

public sealed partial class QuestsManager(IGameServerApi gameServerApi, IGameServerState serverState, ILogger log)
    : ReactiveObject<IQuestManager>, IQuestManager
{
    private readonly List<QuestRx> _quests = [];
    private readonly ISubject<bool> _questsUpdated = RxExtensions.CreateSubject<bool>();
    private IDisposable? _subscription;
    private int _dailyTotal;

    public IReadOnlyList<IQuestRx> Quests => _quests;

    public IObservable<bool> OnQuestsUpdated => _questsUpdated;

    [Observable] public partial bool WasModeSmartSelected { get; set; }

    public DateTime NextDailyQuests { get; private set; }

    public DateTime NextSeasonQuests { get; private set; }

    public bool HasRoomForDailyQuest =>
        _quests.Count(static quest => quest is { Type: QuestType.Daily, State: UserQuestState.Running or UserQuestState.Completed }) < _dailyTotal;

    public void Initialize(IReadOnlyList<UserQuestDto> userQuests)
    {
        ArgumentNullException.ThrowIfNull(userQuests);
        _subscription ??= gameServerApi.Subscribe<PlayerMessage.QuestUpdatedS2C>(message => OnUpdated(message.UserQuest));
        var days = BaseDataFacade.Instance.QuestRollingDefs;
        var now = serverState.GetServerNow();
        NextDailyQuests = QuestDays.GetNext(days.DailyCount, now);
        NextSeasonQuests = QuestDays.GetNext(days.SeasonCountFree, now);
        _dailyTotal = QuestDays.GetCount(days.DailyCount, now) + QuestDays.GetCount(days.DailyVipCount, now);
        // Screens may hold references to quests that continue, so these are updated instead of replaced.
        _quests.RemoveAll(quest => !userQuests.Any(userQuest => userQuest.Id == quest.Id));
        foreach (var quest in userQuests)
            Update(quest)?.ForgetDelta();
        _questsUpdated.OnNext(true);
    }

    public void Reset()
    {
        var count = _quests.RemoveAll(static quest => quest.State == UserQuestState.Finished);
        _quests.ForEach(static quest => quest.ForgetDelta());
        _questsUpdated.OnNext(count > 0);
    }

    public void Dispose()
    {
        _subscription?.Dispose();
        _subscription = null;
        _quests.Clear();
        WasModeSmartSelected = false;
    }

    private void OnUpdated(UserQuestDto update)
    {
        var count = _quests.Count;
        if (Update(update) is not { } quest)
            return;
        if (quest.State == UserQuestState.Completed)
            new GameViewEventQuestCompleted(quest.Id, (int)quest.Type, quest.Info.RewardStuffId).Publish();
        else if (quest.State == UserQuestState.Finished)
            new GameViewEventQuestRewardReceived(quest.Id, quest.Info.RewardStuffId).Publish();
        _questsUpdated.OnNext(_quests.Count != count);
    }

    private QuestRx? Update(UserQuestDto update)
    {
        if (_quests.Find(quest => quest.Id == update.Id) is { } existing)
        {
            existing.Update(update);
            return existing;
        }
        if (!BaseDataFacade.Instance.QuestClientDefs.TryGetValue(update.Id, out var info))
        {
            log.Error($"There is no quest {update.Id}");
            return null;
        }
        var quest = new QuestRx(info, update);
        _quests.Add(quest);
        return quest;
    }

    private sealed partial class QuestRx : ReactiveObject<IQuestRx>, IQuestRx
    {
        public QuestRx(QuestClientInfo info, UserQuestDto quest)
        {
            Info = info;
            State = quest.State;
            Counter = quest.Counter;
        }

        public int Id => Info.Id;

        public QuestType Type => Info.Type;

        public QuestClientInfo Info { get; }

        [Observable] public partial UserQuestState State { get; private set; }

        [Observable] public partial int Counter { get; private set; }

        [Observable] public partial int Delta { get; private set; }

        public void Update(UserQuestDto quest)
        {
            Delta += quest.Counter - Counter;
            (Counter, State) = (quest.Counter, quest.State);
        }

        public void ForgetDelta() => Delta = 0;
    }
}
