using Client.Rewards;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.LoginReward;

namespace Lobby.DailyReward;

/// <summary>The daily rewards of a week, with the big one at its end, and those for consecutive days.</summary>
public sealed partial class DailyRewardModel(
    IRoomController roomController,
    IUserProfileController profile,
    IGameServerState serverState,
    ITimerManager timerManager,
    ModelCollection<DailyRewardDayModel> days,
    ModelCollection<DailyRewardDayModel> daysInRow,
    ILogger log) : ModelBase<DailyRewardModel>(log)
{
    private static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(30);

    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    private IDailyLoginRewardContext? _context;

    public ModelCollection<DailyRewardDayModel> Days => days;

    public ModelCollection<DailyRewardDayModel> DaysInRow => daysInRow;

    /// <summary>The number of consecutive days on which the player has logged in.</summary>
    [Observable] public partial int RowLength { get; private set; }

    /// <summary>Whether a reward can be claimed.</summary>
    [Observable] public partial bool CanTake { get; private set; }

    /// <summary>Whether the server's reply is pending.</summary>
    [Observable] public partial bool IsTaking { get; private set; }

    [Observable] public partial int SecondsToNext { get; private set; }

    /// <summary>Claims the rewards. Returns null if there are none, or while the reply to an earlier claim is pending.</summary>
    public IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)>? Take()
    {
        if (!CanTake || IsTaking)
            return null;
        IsTaking = true;
        var answer = _context!.ClaimRewards();
        answer.Subscribe(_ => IsTaking = false, _ => IsTaking = false).AddTo(CompositeDisposable);
        return answer;
    }

    protected override void OnInitialize()
    {
        _context = roomController.Room?.RequestContext<IDailyLoginRewardContext>()
            ?? throw new InvalidOperationException("Daily rewards are not available in this room");
        CompositeDisposable.Follow(_context, context => context.DailyLoginRewardEntry, Show);
        WaitForTomorrow(serverState.GetServerNow().Date.AddDays(1) - serverState.GetServerNow());
        // The day may have changed while the player was in the lobby.
        CheckForNewDay();
    }

    protected override void OnDispose()
    {
        _countdown.Clear();
        days.Clear();
        daysInRow.Clear();
    }

    private void Show(DailyLoginRewardEntry? entry)
    {
        var presents = BaseDataFacade.Instance.DailyLoginRewardDef;
        if (entry is not { TotalLoginDays: > 0 })
            return;
        CanTake = entry.LastRewardTotal < entry.TotalLoginDays;
        RowLength = entry.ConsecutiveLoginDays;

        // The last day in the list always ends a week, even if it isn't marked so. The list then starts again.
        var first = entry.TotalLoginDays - 1;
        while (first % presents.Main.Count != 0 && !presents.Main[(first - 1) % presents.Main.Count].IsEndOfBlock)
            first--;
        var end = entry.TotalLoginDays;
        while (end % presents.Main.Count != 0 && !presents.Main[(end - 1) % presents.Main.Count].IsEndOfBlock)
            end++;
        Update(days, first, end - first, day => presents.Main[day % presents.Main.Count].Reward, entry.TotalLoginDays, entry.LastRewardTotal);

        var row = presents.Consecutive;
        var begin = (entry.ConsecutiveLoginDays - 1) / row.Count * row.Count;
        Update(
            daysInRow, begin, row.Count, day => row[day % row.Count].Reward, entry.ConsecutiveLoginDays,
            CanTake ? Math.Min(entry.LastRewardConsecutive, entry.ConsecutiveLoginDays - 1) : entry.ConsecutiveLoginDays);
    }

    private void Update(
        ModelCollection<DailyRewardDayModel> items, int first, int count, Func<int, StuffRewardDescription> getReward, int today, int lastTaken)
    {
        if (items.Count != count || items[0].Day != first + 1)
        {
            items.Clear();
            var characterIds = profile.Characters.Keys.Order().ToArray();
            items.AddRange(Enumerable.Range(first, count), (day, model) =>
                model.InitializeFromData(day + 1, day - first + 1, day - first + 1 == count, getReward(day), characterIds[day % characterIds.Length]));
        }
        foreach (var item in items)
            item.Update(today, lastTaken);
    }

    private void WaitForTomorrow(TimeSpan time)
    {
        _countdown.Clear();
        var timer = timerManager.GetCountdownClientTimer(time).AddTo(_countdown);
        _countdown.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => SecondsToNext = seconds);
        timer.When(timer => timer.IsExpired).Where(static isExpired => isExpired).Subscribe(_ => CheckForNewDay()).AddTo(_countdown);
    }

    private void CheckForNewDay() => _context!.UpdateByTimer().Subscribe(
        answer => WaitForTomorrow(answer.TimeUntilUpdate),
        error =>
        {
            Log.Error("Unable to ask for the next present", error);
            // The day is over, and nothing else would ask again.
            if (SecondsToNext == 0)
                WaitForTomorrow(RetryDelay);
        }).AddTo(CompositeDisposable);
}

/// <summary>The reward of a day.</summary>
public sealed partial class DailyRewardDayModel(IStuffExtractorService stuffs, ILogger log) : ModelBase<DailyRewardDayModel>(log)
{
    /// <summary>Counted from 1, over all login days or, for rewards in a row, over the consecutive ones.</summary>
    public int Day { get; private set; }

    /// <summary>The number of the day within the week or row that is shown, from 1.</summary>
    public int Number { get; private set; }

    public bool IsBig { get; private set; }

    /// <summary>Null if the reward can't be shown.</summary>
    public StuffData? Reward { get; private set; }

    /// <summary>The character that replaces the reward in its wagon once it has been taken.</summary>
    public int Friend { get; private set; }

    [Observable] public partial bool IsToday { get; private set; }

    [Observable] public partial bool IsTaken { get; private set; }

    public void InitializeFromData(int day, int number, bool isBig, StuffRewardDescription reward, int friend)
    {
        Day = day;
        Number = number;
        IsBig = isBig;
        Reward = stuffs.GetData(reward);
        Friend = friend;
        Initialize();
    }

    public void Update(int today, int lastTaken) => (IsToday, IsTaken) = (Day == today, Day <= lastTaken);
}
