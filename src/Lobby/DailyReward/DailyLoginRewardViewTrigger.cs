/*
 * Lets the daily reward window open by itself while rewards are left to claim, following the login
 * entry of the current room; without that room context, initialization throws.
 */
using Core.Coroutines;
using Lobby.App;

namespace Lobby.DailyReward;

/// <summary>Shows the daily reward if one can be claimed.</summary>
public sealed class DailyLoginRewardViewTrigger(IRoomController roomController, IUIManager uiManager, ILogger log)
    : ViewTriggerBase<DailyLoginRewardViewTrigger>(uiManager, log), IPatientViewTrigger
{
    public override IEnumerator<YieldData> ShowViewAsync() => WaitUntilClosed(UIManager.ShowView<DailyRewardViewModel, DailyRewardModel>());

    protected override void OnInitialize()
    {
        var days = roomController.Room?.RequestContext<IDailyLoginRewardContext>()
            ?? throw new InvalidOperationException("Daily rewards are not available in this room");
        // StartWith applies the present entry at once. With 4 of 5 rewards taken the comparison is
        // true; with no entry it compares nulls, which gives false.
        days.When(context => context.DailyLoginRewardEntry).StartWith(days.DailyLoginRewardEntry)
            .Subscribe(entry => IsReadyToShow = entry?.LastRewardTotal < entry?.TotalLoginDays).AddTo(CompositeDisposable!);
    }
}
