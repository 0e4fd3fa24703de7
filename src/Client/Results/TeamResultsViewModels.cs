/*
 * Feeds the result screens of team matches. OnInitialize binds both team collections and starts
 * with the quick outcome message; the ShowResult override later switches to the full result and
 * publishes the music event that fits IsWon. The sealed classes derive IsWon, IsGood and their
 * labels from the outcome in their model, one from a boolean and the other from the LamaMatchState
 * enum. The collections stay bound from OnInitialize until OnDispose.
 */
using Client.App;
using Core.Client.UI;
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Snapshots;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Formatting;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>The base class of result screens for matches with one or two teams.</summary>
public abstract partial class TeamResultsViewModel<TModel, TSelf, TPlayer, TPlayerViewModel>(
    ViewModelCollection<TPlayerViewModel, TPlayer> myTeam,
    ViewModelCollection<TPlayerViewModel, TPlayer> enemyTeam,
    ICoroutineManager coroutineManager,
    IUIManager uiManager,
    ITweenManager tweenManager,
    IRoomController roomController,
    TModel model,
    ILogger log) : MatchEndViewModel<TModel, TSelf>(model, coroutineManager, tweenManager, log)
    where TModel : TeamResultsModel<TModel, TPlayer>
    where TSelf : class, IViewModel<TSelf, TModel>
    where TPlayer : BaseMatchResultsPlayerModel<TPlayer>
    where TPlayerViewModel : class, IViewModel<TPlayerViewModel, TPlayer>
{
    private const string QuickResultState = "MatchQuickResult";
    private const string ResultState = "MatchResult";

    public ViewModelCollection<TPlayerViewModel, TPlayer> MyTeam => myTeam;

    public ViewModelCollection<TPlayerViewModel, TPlayer> EnemyTeam => enemyTeam;

    /// <summary>False if all players are in one team, as in matches with the train.</summary>
    [Observable] public partial bool HasOpponents { get; private set; }

    /// <summary>
    /// The "D" format writes plain decimal digits, so 1200 becomes "1200" without group separators.
    /// </summary>
    public string MyTeamScoreValue => Model.MyTeamScore.ToStringInvariant("D");

    public string EnemyTeamScoreValue => Model.EnemyTeamScore.ToStringInvariant("D");

    /// <summary>Selects the message about the outcome or the full result.</summary>
    [Observable] public partial string MatchResultType { get; private set; } = QuickResultState;

    /// <summary>
    /// Derived from MatchResultType, so it turns true through ShowResult and false again when
    /// OnInitialize resets the state.
    /// </summary>
    public bool IsFinalMatchResult => MatchResultType == ResultState;

    /// <summary>
    /// Selects the music in ShowResult. False stands for any outcome that isn't a win, not just for
    /// a defeat.
    /// </summary>
    protected abstract bool IsWon { get; }

    public bool IsShareAvailable => Model.IsShareAvailable;

    /// <summary>
    /// The room controller is passed along because ShowPlayerInfo joins the Meta room if the next
    /// view can't be shown.
    /// </summary>
    public void ProceedClickHandler() => uiManager.ShowPlayerInfo(roomController);

    public void ShareClickHandler() => uiManager.ShareResult();

    protected override void OnInitialize()
    {
        new GameViewEventCurrentPlayerDeadSnapshot(false).Publish();
        // The state is reset and the teams are bound before the base class initializes. Should
        // that lead to ShowResult at once, the full result isn't overwritten by the quick one.
        MatchResultType = QuickResultState;
        myTeam.Bind(Model.MyTeam);
        enemyTeam.Bind(Model.EnemyTeam);
        HasOpponents = Model.EnemyTeam.Count > 0;
        base.OnInitialize();
    }

    protected override void OnDispose()
    {
        // The base class is disposed while the teams are still bound, the reverse of the order in
        // OnInitialize.
        base.OnDispose();
        myTeam.Unbind();
        enemyTeam.Unbind();
    }

    protected override void ShowResult()
    {
        MatchResultType = ResultState;
        new GameViewEventMatchResultMusic(IsWon ? "Win" : "Lose").Publish();
    }
}

public sealed partial class CoopMatchResultsViewModel(
    ViewModelCollection<CoopMatchResultsPlayerViewModel, CoopMatchResultsPlayerModel> myTeam,
    ViewModelCollection<CoopMatchResultsPlayerViewModel, CoopMatchResultsPlayerModel> enemyTeam,
    ILocalizer localizer,
    ICoroutineManager coroutineManager,
    IUIManager uiManager,
    ITweenManager tweenManager,
    IRoomController roomController,
    CoopMatchResultsModel model,
    ILogger log)
    : TeamResultsViewModel<CoopMatchResultsModel, CoopMatchResultsViewModel, CoopMatchResultsPlayerModel, CoopMatchResultsPlayerViewModel>(
        myTeam, enemyTeam, coroutineManager, uiManager, tweenManager, roomController, model, log)
{
    public bool IsTeamWinner => Model.IsMyTeamWinner;

    public string MatchEndSubLabel => localizer.Localize(Model.IsMyTeamWinner ? "COOP_VICTORY_LONG_LABEL" : "COOP_DEFEAT_LONG_LABEL");

    /// <summary>
    /// On defeat the localized text gets a colour tag in front, so whatever displays the label has
    /// to interpret markup. The victory label is plain localized text.
    /// </summary>
    public string TeamStatusLabel =>
        Model.IsMyTeamWinner ? localizer.Localize("COOP_VICTORY_LABEL") : "<color=#FF6782>" + localizer.Localize("COOP_DEFEAT_LABEL");

    protected override bool IsGood => Model.IsMyTeamWinner;

    protected override bool IsWon => Model.IsMyTeamWinner;
}

public sealed partial class LamaMatchResultsViewModel(
    ViewModelCollection<LamaMatchResultsPlayerViewModel, LamaMatchResultsPlayerModel> myTeam,
    ViewModelCollection<LamaMatchResultsPlayerViewModel, LamaMatchResultsPlayerModel> enemyTeam,
    ILocalizer localizer,
    ICoroutineManager coroutineManager,
    IUIManager uiManager,
    ITweenManager tweenManager,
    IRoomController roomController,
    LamaMatchResultsModel model,
    ILogger log)
    : TeamResultsViewModel<LamaMatchResultsModel, LamaMatchResultsViewModel, LamaMatchResultsPlayerModel, LamaMatchResultsPlayerViewModel>(
        myTeam, enemyTeam, coroutineManager, uiManager, tweenManager, roomController, model, log)
{
    /// <summary>
    /// The enum member's name is part of the state name: Victory gives "Victory-State". Renaming a
    /// member therefore also changes the name that the view has to know.
    /// </summary>
    public string HeaderStates => $"{Model.LamaMatchState}-State";

    public string MessageStates => $"{Model.LamaMatchState}-State";

    public bool IsTeamWinner => Model.LamaMatchState == LamaMatchStates.Victory;

    /// <summary>
    /// Builds the localization key from the enum name: Victory gives "COOP_VICTORY_LONG_LABEL", the
    /// same key as in co-op matches. Upper case has to be invariant, because Turkish rules would
    /// turn the "i" into a dotted capital and the key wouldn't be found.
    /// </summary>
    public string MatchEndSubLabel => localizer.Localize($"COOP_{Model.LamaMatchState.ToString().ToUpperInvariant()}_LONG_LABEL");

    public string TeamStatusLabel => localizer.Localize($"COOP_{Model.LamaMatchState.ToString().ToUpperInvariant()}_LABEL");

    /// <summary>
    /// Broader than IsWon: a state that is neither Victory nor Defeat is good but not won, so
    /// ShowResult publishes "Lose" for it.
    /// </summary>
    protected override bool IsGood => Model.LamaMatchState != LamaMatchStates.Defeat;

    protected override bool IsWon => Model.LamaMatchState == LamaMatchStates.Victory;
}
