/*
 * Presents the rewards of the week and of the consecutive days, and handles the claim. The two
 * wagon collections are bound to the model's collections between initialization and disposal, so
 * the model alone decides which days there are. A click goes to the model, whose reply comes back
 * here to reveal the rewards or report an error.
 */
using System.Globalization;
using Client.Rewards;
using Core.Client.Vellum.UI.Extensions;
using Screens.Formatting;

namespace Lobby.DailyReward;

/// <summary>The daily rewards as a train, with a wagon for each day of the week.</summary>
public sealed partial class DailyRewardViewModel(
    ITopControlsController topControls,
    IUIManager uiManager,
    ILocalizer localizer,
    ViewModelCollection<DailyRewardDayViewModel, DailyRewardDayModel> days,
    ViewModelCollection<DailyRewardDayViewModel, DailyRewardDayModel> daysInRow,
    DailyRewardModel model,
    ILogger log) : ViewModelBase<DailyRewardModel, DailyRewardViewModel>(model, log)
{
    public ViewModelCollection<DailyRewardDayViewModel, DailyRewardDayModel> Days => days;

    public ViewModelCollection<DailyRewardDayViewModel, DailyRewardDayModel> DaysInRow => daysInRow;

    public string RowLabel => string.Format(CultureInfo.InvariantCulture, localizer.Localize("DAILYREWARD_IN_A_ROW"), Model.RowLength);

    public bool CanTake => Model.CanTake;

    public bool IsTaking => Model.IsTaking;

    public string NextLabel =>
        string.Format(CultureInfo.InvariantCulture, localizer.Localize("DAILYREWARD_NEXT"), Model.SecondsToNext.SecondsToUIFormat(localizer));

    /// <summary>
    /// The subscription is held by the model, so a reply that comes after the model's disposal
    /// reveals nothing.
    /// </summary>
    public void TakeClickHandler() => Model.Take()?.Subscribe(
        answer =>
        {
            // A reply can arrive and still be a refusal, so only Ok reveals rewards. The error
            // callback covers a request that got no answer at all.
            if (answer.Status == StatusCode.Ok)
                uiManager.RevealRewards(answer.Rewards);
            else
                uiManager.NonCriticalErrorNotification();
        },
        error =>
        {
            Log.Error("Unable to take the present of the day", error);
            uiManager.NonCriticalErrorNotification();
        }).AddTo(Model.CompositeDisposable);

    protected override void OnInitialize()
    {
        days.Bind(Model.Days);
        daysInRow.Bind(Model.DaysInRow);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.DefaultState);
    }

    protected override void OnDispose()
    {
        days.Unbind();
        daysInRow.Unbind();
    }
}
