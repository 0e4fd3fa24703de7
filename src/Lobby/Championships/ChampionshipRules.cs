/*
 * Backs two championship screens: the rules, which hold no data, and the wait for the next
 * championship. SetTime starts a client timer for the time left; its seconds and its expiry flow
 * into the schedule model, and the view model turns the seconds into text. The rules screen also
 * sets the top controls whenever it gains focus.
 */
using Core.Rx.IoC;
using Screens.Formatting;

namespace Lobby.Championships;

/// <summary>Empty, since all rules are texts in the view.</summary>
public sealed class ChampionshipRulesModel(ILogger log) : ModelBase<ChampionshipRulesModel>(log);

public sealed class ChampionshipRulesViewModel(ITopControlsController topControls, ChampionshipRulesModel model, ILogger log)
    : ViewModelBase<ChampionshipRulesModel, ChampionshipRulesViewModel>(model, log)
{
    public void CloseHandler() => CloseScreen();

    /// <summary>
    /// Losing focus changes nothing. The state is set again on each return, since another screen
    /// may have changed it in the meantime.
    /// </summary>
    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.TrophyRoadState);
    }
}

/// <summary>The countdown to the next championship.</summary>
public sealed partial class ChampionshipScheduleModel(ITimerManager timerManager, ILogger log) : ModelBase<ChampionshipScheduleModel>(log)
{
    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();

    [Observable] public partial int SecondsToRefresh { get; private set; }

    [Observable] public partial bool TimerExpired { get; private set; }

    public void SetTime(TimeSpan timeLeft)
    {
        // Drops the previous timer and its two subscriptions, so that after a second call only the
        // newest timer writes to SecondsToRefresh and TimerExpired.
        _countdown.Clear();
        var timer = timerManager.GetCountdownClientTimer(timeLeft).AddTo(_countdown);
        _countdown.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => SecondsToRefresh = seconds);
        _countdown.Follow(timer, timer => timer.IsExpired, isExpired => TimerExpired = isExpired);
    }

    protected override void OnDispose() => _countdown.Clear();
}

public sealed partial class ChampionshipScheduleViewModel(ILocalizer localizer, ChampionshipScheduleModel model, ILogger log)
    : ViewModelBase<ChampionshipScheduleModel, ChampionshipScheduleViewModel>(model, log)
{
    public string ChampionshipLeftTimeValue => Model.SecondsToRefresh.SecondsToUIFormat(localizer);

    /// <summary>Whether the next championship has begun. The screen stays open then.</summary>
    public bool HasBegun => Model.SecondsToRefresh < 1;

    public void CloseClickHandler() => CloseScreen();
}
