using Core.Coroutines;
using Lobby.App;

namespace Lobby.DailyReward;

/// <summary>The present of the day.</summary>
public sealed class DailyLoginRewardViewTrigger(IRoomController roomController, IUIManager uiManager, ILogger log)
    : ViewTriggerBase<DailyLoginRewardViewTrigger>(uiManager, log), IPatientViewTrigger
{
    public override IEnumerator<YieldData> ShowViewAsync() => WaitUntilClosed(UIManager.ShowView<DailyRewardViewModel, DailyRewardModel>());

    protected override void OnInitialize()
    {
        var days = roomController.Room?.RequestContext<IDailyLoginRewardContext>() ?? throw new InvalidOperationException("This room has no login days");
        days.When(context => context.DailyLoginRewardEntry).StartWith(days.DailyLoginRewardEntry)
            .Subscribe(entry => IsReadyToShow = entry?.LastRewardTotal < entry?.TotalLoginDays).AddTo(CompositeDisposable!);
    }
}
