/*
 * Presents the outcome of a match in two variants built on MatchEndViewModel, which plays the
 * message, waits, and then calls ShowResult. MatchResultsViewModel writes its labels when the
 * screen becomes visible and then reveals the winner and runners-up, from where the player can
 * share or go on. QuickMatchResultViewModel prepares its labels during initialization and has no
 * result page: it disposes its model once the message is over.
 */
using System.Globalization;
using Client.App;
using Client.Events.Analytics;
using Core.Client.UI;
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Snapshots;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Formatting;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>Shows the winner of a match and the players who came next.</summary>
public sealed partial class MatchResultsViewModel(
    ViewModelCollection<MatchResultsPlayerViewModel, MatchResultsPlayerModel> playerResultWinner,
    ViewModelCollection<MatchResultsPlayerViewModel, MatchResultsPlayerModel> playerResultOthers,
    ILocalizer localizer,
    ICoroutineManager coroutineManager,
    IUIManager uiManager,
    ITweenManager tweenManager,
    IRoomController roomController,
    MatchResultsModel model,
    ILogger log) : MatchEndViewModel<MatchResultsModel, MatchResultsViewModel>(model, coroutineManager, tweenManager, log)
{
    // The first two places count as a good result.
    private const int LastGoodPlace = 2;

    [Observable] public partial string MatchEndLabel { get; private set; } = "";

    [Observable] public partial string MatchEndSubLabel { get; private set; } = "";

    /// <summary>
    /// False while the opening message plays; ShowResult sets it once the wait is over, three
    /// seconds with the default durations.
    /// </summary>
    [Observable] public partial bool IsFinalMatchResult { get; private set; }

    public bool IsCurrentWinner => Model.CurrentPlayerPlace == 1;

    /// <summary>
    /// The gain is left out when it is zero or negative. A gain of 25 adds " +25" and the
    /// reputation icon.
    /// </summary>
    public string WinnerReputationLabel => localizer.Localize("WINNER_IS_LABEL") + (Model.WinnerReputation < 1
        ? ""
        : $" +{Model.WinnerReputation.ToStringInvariant()}<size=60><sprite=\"CommonFontIcons\" name=\"Icons-Reputation\"></size>");

    public ViewModelCollection<MatchResultsPlayerViewModel, MatchResultsPlayerModel> PlayerResultWinner => playerResultWinner;

    public ViewModelCollection<MatchResultsPlayerViewModel, MatchResultsPlayerModel> PlayerResultOthers => playerResultOthers;

    /// <summary>An unknown place doesn't count as a good result.</summary>
    protected override bool IsGood => Model.CurrentPlayerPlace is > 0 and <= LastGoodPlace;

    public bool IsShareAvailable => Model.IsShareAvailable;

    /// <summary>
    /// If the player info screen can't be shown, ShowPlayerInfo joins the lobby room instead, so
    /// the player isn't stuck here.
    /// </summary>
    public void ProceedClickHandler() => uiManager.ShowPlayerInfo(roomController);

    public void ShareClickHandler()
    {
        uiManager.ShareResult();
        new GameViewEventMatchResultShare().Publish();
    }

    protected override void OnInitialize()
    {
        new GameViewEventCurrentPlayerDeadSnapshot(false).Publish();
        IsFinalMatchResult = false;
        playerResultWinner.Bind(Model.PlayerResultsWinner);
        playerResultOthers.Bind(Model.PlayerResultsOthers);
        // Builds the message tween, which OnVisibilityChanged later replays.
        base.OnInitialize();
    }

    protected override void OnDispose()
    {
        // Runs first because it kills the pending coroutine, so ShowResult can't be called once
        // the collections are unbound.
        base.OnDispose();
        playerResultWinner.Unbind();
        playerResultOthers.Unbind();
    }

    protected override void PublishResult()
    {
        // The text depends on winning, but the sounds depend on IsGood. A player in second place
        // therefore reads the lost label and still hears the good result.
        MatchEndLabel = localizer.Localize(IsCurrentWinner ? "COOP_VICTORY_LABEL" : "QUICK_MATCH_END_LOST_LABEL");
        MatchEndSubLabel = IsCurrentWinner
            ? localizer.Localize("MAIN_HUD_MATCH_END_WIN_SUB_LABEL")
            : string.Format(CultureInfo.InvariantCulture, localizer.Localize("MAIN_HUD_MATCH_END_LOST_SUB_LABEL"), Model.WinnerName);
        base.PublishResult();
    }

    protected override void ShowResult()
    {
        IsFinalMatchResult = true;
        new GameViewEventMatchResultMusic(IsGood ? "Win" : "Lose").Publish();
    }
}

/// <summary>Shows a short message before the next match starts.</summary>
public sealed partial class QuickMatchResultViewModel(
    QuickMatchResultModel model, ILocalizer localizer, ICoroutineManager coroutineManager, ITweenManager tweenManager, ILogger log)
    : MatchEndViewModel<QuickMatchResultModel, QuickMatchResultViewModel>(model, coroutineManager, tweenManager, log)
{
    /// <summary>
    /// Raises no change notification, unlike the observable labels of the other screen, so it has
    /// to be filled during initialization.
    /// </summary>
    public string MatchEndLabel { get; private set; } = "";

    public string MatchEndSubLabel { get; private set; } = "";

    /// <summary>
    /// Together with the base class's RestDuration of 1.5, the model is disposed four seconds after
    /// the message starts.
    /// </summary>
    protected override float WaitDuration => 2.5f;

    protected override void OnInitialize()
    {
        var results = Model.RequestMatchContext()?.Results ?? [];
        // Without an entry for the current player both labels stay empty, but the message still
        // plays and the screen still ends.
        if (results.FirstOrDefault(static result => result.IsCurrent) is { } ownResult)
        {
            var isWon = ownResult.Place == 1;
            MatchEndLabel = localizer.Localize(isWon ? "COOP_VICTORY_LABEL" : "QUICK_MATCH_END_LOST_LABEL");
            var winner = results.FirstOrDefault(static result => result.Place == 1);
            // A winner below the goal means that the match ended before anyone reached it: with a
            // goal of 20, a score of 15 is a time-up and 20 isn't. With no winner, the comparison
            // with null yields false.
            var isTimeUp = winner?.Score < Model.Goal;
            // The count includes the player's own entry, so more than one means there is a
            // teammate. Teams get a general text that ignores isTimeUp; a lone player gets one of
            // four texts, formatted with the winner's name.
            MatchEndSubLabel = results.Count(result => result.TeamId == ownResult.TeamId) > 1
                ? localizer.Localize(isWon ? "COOP_VICTORY_LONG_LABEL" : "COOP_DEFEAT_LONG_LABEL")
                : string.Format(
                    CultureInfo.InvariantCulture,
                    localizer.Localize((isWon, isTimeUp) switch
                    {
                        (true, true) => "QUICK_MATCH_END_WIN_TIME_SUB_LABEL",
                        (true, false) => "QUICK_MATCH_END_WIN_SUB_LABEL",
                        (false, true) => "QUICK_MATCH_END_LOST_TIME_SUB_LABEL",
                        (false, false) => "QUICK_MATCH_END_LOST_SUB_LABEL",
                    }),
                    winner?.Name);
        }
        base.OnInitialize();
    }

    protected override void ShowResult() => Model.Dispose();
}
