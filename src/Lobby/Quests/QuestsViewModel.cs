using Client.Events.Analytics;
using Client.Platform;
using Screens.Formatting;

namespace Lobby.Quests;

/// <summary>The quests of the day, and below them those of the week (season quests), or the tasks.</summary>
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

    /// <summary>Whether there are no quests in the lower half.</summary>
    public bool AreLongOnesDone => AreTasksShown ? Model.AreTasksDone : Model.IsSeasonDone;

    /// <summary>Whether the lower half shows the tasks instead of the quests of the week.</summary>
    [Observable] public partial bool AreTasksShown { get; private set; }

    /// <summary>Whether there is a reward to take in the part that isn't shown.</summary>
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
        // Without the counter of krobles: those taken here only reach it in the lobby, and until then they would seem to be lost.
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
