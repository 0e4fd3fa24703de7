using Client.Events.Analytics;
using Client.Platform;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Quest;
using Lobby.Gifts;
using ITimer = Client.Server.ITimer;

namespace Lobby.Quests;

/// <summary>The player's quests: those of the day, those of the week (season quests), and tasks, which have no time limit.</summary>
public sealed partial class QuestsModel(
    IRoomController roomController,
    IQuestManager questManager,
    IVipPassInfo vipPassInfo,
    ISeenEntitiesManager seenEntities,
    IAdvertisingManager advertising,
    ITimerManager timerManager,
    ModelCollection<QuestItemModel> daily,
    ModelCollection<QuestItemModel> season,
    ModelCollection<QuestItemModel> tasks,
    ILogger log) : ModelBase<QuestsModel>(log)
{
    private IQuestsContext? _context;
    private IDisposable? _updates;
    private IBonusGiftContext? _gifts;
    private RewardedVideo _video = null!;
    private ITimer? _dailyTimer;
    private ITimer? _seasonTimer;

    public ModelCollection<QuestItemModel> Daily => daily;

    public ModelCollection<QuestItemModel> Season => season;

    public ModelCollection<QuestItemModel> Tasks => tasks;

    [Observable] public partial int SecondsToDaily { get; private set; }

    [Observable] public partial int SecondsToSeason { get; private set; }

    /// <summary>Whether the player can watch a video to replace a finished quest.</summary>
    [Observable] public partial bool HasVideoForQuest { get; private set; }

    [Observable] public partial bool CanTakeOfSeason { get; private set; }

    [Observable] public partial bool CanTakeTask { get; private set; }

    /// <summary>Whether the list is empty: all rewards were taken before the screen opened, and the next quests aren't available yet.</summary>
    [Observable] public partial bool IsDailyDone { get; private set; }

    [Observable] public partial bool IsSeasonDone { get; private set; }

    [Observable] public partial bool AreTasksDone { get; private set; }

    public IObservable<AdvertisingErrorType> VideoFailed => _video.Failed;

    public void ShowVideo() => _video.Show();

    protected override void OnInitialize()
    {
        _context = roomController.Room?.RequestContext<IQuestsContext>() ?? throw new InvalidOperationException("Quests are not available in this room");
        _gifts = roomController.Room.RequestContext<IBonusGiftContext>();
        _video = new RewardedVideo(
            advertising, GameEventAdEx.Placement.DailyQuestReroll, ScreenType.QuestsScreen, ActionName.QuestReroll,
            videoId => _video.OnClaiming(_gifts!.GetAdvertisingVideoRewardsForQuestReroll(videoId), static () => { }, Log))
        {
            StartAction = ActionName.FreeButton,
        }.AddTo(CompositeDisposable);
        _updates = _context.OnQuestsUpdated.StartWith(true).Subscribe(_ => Update());
        _gifts?.When(gifts => gifts.AdRewardsEntry).Subscribe(_ => UpdateVideo()).AddTo(CompositeDisposable);
        vipPassInfo.When(info => info.IsVipPassActive).Subscribe(_ => UpdateVideo()).AddTo(CompositeDisposable);
    }

    protected override void OnDispose()
    {
        _updates?.Dispose();
        _dailyTimer?.Dispose();
        _seasonTimer?.Dispose();
        foreach (var quest in _context?.Quests.ToArray() ?? [])
            seenEntities.MarkAsSeen((Category)quest.Type, quest.Id);
        daily.Clear();
        season.Clear();
        tasks.Clear();
        // Without this, the lobby would still show markers for tasks whose rewards have been taken.
        questManager.Reset();
    }

    private static void Follow(ref ITimer? timer, ITimer next, Action<int> show)
    {
        timer?.Dispose();
        timer = next;
        next.When(timer => timer.TimeLeftInSeconds).StartWith(next.TimeLeftInSeconds).Subscribe(show);
    }

    private void Update()
    {
        var quests = _context!.Quests.Where(static quest => quest.State != UserQuestState.Finished).ToLookup(static quest => quest.Type);
        Show(daily, quests[QuestType.Daily]);
        Show(season, quests[QuestType.Season]);
        Show(tasks, quests[QuestType.Task]);
        Follow(ref _dailyTimer, timerManager.GetClientServerTimer(questManager.NextDailyQuests), seconds => SecondsToDaily = seconds);
        Follow(ref _seasonTimer, timerManager.GetClientServerTimer(questManager.NextSeasonQuests), seconds => SecondsToSeason = seconds);
        CanTakeOfSeason = season.Any(static quest => quest.CanTake);
        CanTakeTask = tasks.Any(static quest => quest.CanTake);
        IsDailyDone = daily.Count == 0;
        IsSeasonDone = season.Count == 0;
        AreTasksDone = tasks.Count == 0;
        UpdateVideo();
    }

    /// <summary>
    /// Updates a list. Completed quests come first when the screen opens. After that no card moves until the next day, so that no click hits the
    /// wrong one: finished quests keep their places, and new ones are appended.
    /// </summary>
    private void Show(ModelCollection<QuestItemModel> items, IEnumerable<IQuestRx> quests)
    {
        IQuestRx[] currentQuests = [.. quests];
        foreach (var item in items.Where(item => !_context!.Quests.Contains(item.Quest)).ToArray())
        {
            items.Remove(item);
            item.Dispose();
        }
        foreach (var quest in currentQuests.Where(quest => items.All(item => item.Quest != quest))
            .OrderBy(static quest => quest.State != UserQuestState.Completed).ThenBy(static quest => quest.Info.IsVip || quest.Info.IsPaid)
            .ThenBy(static quest => quest.Info.Order))
        {
            items.AddNew((quest, _context!), static (data, model) => model.InitializeFromData(data.quest, data.Item2));
        }
        // Quests are only marked as new beside others that the player has seen. Locked ones don't count, since they are always marked as seen.
        var hasOld = items.Any(static item => item.WasSeen && !item.IsLocked);
        foreach (var item in items)
            item.IsNew = hasOld && !item.WasSeen;
    }

    private void UpdateVideo() =>
        HasVideoForQuest = !vipPassInfo.IsVipPassActive && questManager.HasRoomForDailyQuest && _gifts?.HasVideoLeft(AdRewardPointCode.ExtraDailyQuest) == true;
}
