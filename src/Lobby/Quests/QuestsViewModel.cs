using Client.Events.Analytics;
using Client.Platform;
using Screens.Formatting;

namespace Lobby.Quests;

/// <summary>What is to be done today, in this season and whenever one likes, and what it brings.</summary>
public sealed partial class QuestsViewModel(
    IUIManager uiManager,
    ITopControlsController topControls,
    ILocalizer localizer,
    ViewModelCollection<QuestItemViewModel, QuestItemModel> daily,
    ViewModelCollection<QuestItemViewModel, QuestItemModel> season,
    ViewModelCollection<QuestItemViewModel, QuestItemModel> tasks,
    QuestsModel model,
    ILogger log) : ViewModelBase<QuestsModel, QuestsViewModel>(model, log)
{
    public ViewModelCollection<QuestItemViewModel, QuestItemModel> Daily => daily;

    public ViewModelCollection<QuestItemViewModel, QuestItemModel> Season => season;

    public ViewModelCollection<QuestItemViewModel, QuestItemModel> Tasks => tasks;

    public string DailyTimeLabel => Model.SecondsToDaily.SecondsToUIFormat(localizer);

    public string SeasonTimeLabel => Model.SecondsToSeason.SecondsToUIFormat(localizer);

    public bool HasVideoForQuest => Model.HasVideoForQuest;

    public bool IsDailyDone => Model.IsDailyDone;

    /// <summary>Of those that the lower half shows.</summary>
    public bool AreLongOnesDone => AreTasksShown ? Model.AreTasksDone : Model.IsSeasonDone;

    /// <summary>The lower half shows them instead of those of the season.</summary>
    [Observable] public partial bool AreTasksShown { get; private set; }

    /// <summary>Something can be taken where the player doesn't look.</summary>
    public bool IsSeasonMarked => Model.CanTakeOfSeason && AreTasksShown;

    /// <inheritdoc cref="IsSeasonMarked"/>
    public bool AreTasksMarked => Model.CanTakeTask && !AreTasksShown;

    public void SeasonClickHandler() => Show(false, QuestsTab.Season);

    public void TasksClickHandler() => Show(true, QuestsTab.Heroic);

    public void VideoClickHandler() => Model.ShowVideo();

    protected override void OnInitialize()
    {
        daily.Bind(Model.Daily);
        season.Bind(Model.Season);
        tasks.Bind(Model.Tasks);
        Model.VideoFailed.Subscribe(uiManager.ShowAdvertisingError).AddTo(Model.CompositeDisposable);
        new GameViewEventQuestsScreenAppear($"{QuestsTab.Season}", true).Publish();
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        // Krobles that are taken here fly to their purse in the lobby. One that stood still until then would seem to have missed them.
        if (isFocused)
            topControls.SetState(TopControlsState.Visible | TopControlsState.BackButton | TopControlsState.HardCurrencyPanel);
    }

    protected override void OnDispose()
    {
        daily.Unbind();
        season.Unbind();
        tasks.Unbind();
    }

    private void Show(bool areTasksShown, QuestsTab tab)
    {
        if (AreTasksShown == areTasksShown)
            return;
        AreTasksShown = areTasksShown;
        new GameViewEventQuestsScreenAppear($"{tab}", false).Publish();
    }
}
