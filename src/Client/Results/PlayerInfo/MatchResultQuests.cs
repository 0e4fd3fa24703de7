/*
 * Holds the quests of the result screen, from the data of one quest to the paged list with its
 * animations. MatchResultQuestsSubModel collects the quests that progressed, and
 * MatchResultQuestsSubViewModel sorts them with QuestsComparer and copies one page at a time into
 * filteredQuests, to which the visible rows are bound. SelectPage is the single place that fills a
 * page, both for the paging buttons and for changes of the collection. Each row builds its own
 * tween in BuildAnimation; the list chains them for the intro or plays them directly after a page
 * turn.
 */
using System.Collections.Specialized;
using Client.App;
using Client.Features;
using Client.Profile;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Logging;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Entities.Quest;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>A quest that has progressed in the match.</summary>
public sealed class MatchResultQuestItemModel(IUserProfileController profile, ILogger log) : ModelBase<MatchResultQuestItemModel>(log)
{
    /// <summary>
    /// Null until InitializeFromData has run. IsCompleted and IsLocked read it, so the quest must
    /// be set before a row is sorted or shown.
    /// </summary>
    public IQuestRx Quest { get; private set; } = null!;

    public bool IsCompleted => Quest.State is UserQuestState.Completed or UserQuestState.Finished;

    /// <summary>Whether the quest needs a pass that the player doesn't have.</summary>
    public bool IsLocked => Quest.Info.IsLocked(profile);

    public void InitializeFromData(IQuestRx quest) => Quest = quest;
}

/// <summary>Sorts completed quests first, and then daily quests before longer ones.</summary>
public sealed class QuestsComparer : IComparer<MatchResultQuestItemModel>
{
    /// <summary>
    /// The rows must not be null, as both keys are read without a check.
    /// </summary>
    public int Compare(MatchResultQuestItemModel? x, MatchResultQuestItemModel? y) => GetKey(x!).CompareTo(GetKey(y!));

    /// <summary>
    /// Tuples compare from left to right, so a later part only decides when the earlier ones are
    /// equal. Order is negated to put higher values first: of two completed quests of one type,
    /// Order 5 gives (0, type, -5) and precedes Order 2 with (0, type, -2).
    /// </summary>
    private static (int, int, int) GetKey(MatchResultQuestItemModel quest) =>
        (quest.IsCompleted ? 0 : 1, (int)quest.Quest.Info.Type, -quest.Quest.Info.Order);
}

public sealed partial class MatchResultQuestItemViewModel(
    MatchResultQuestItemModel model, ILocalizer localizer, ITweenManager tweenManager, ILogger log)
    : ViewModelBase<MatchResultQuestItemModel, MatchResultQuestItemViewModel>(model, log)
{
    private const float AppearDuration = 0.2f;
    private const float ProgressDuration = 0.4f;

    public string Text => Model.Quest.Info.GetText(localizer);

    public string Icon => Model.Quest.Info.ClientIconId.GetSprite();

    /// <summary>The period is shown because daily and seasonal quests may have the same description.</summary>
    public string Period => localizer.Localize(Model.Quest.Type switch
    {
        QuestType.Daily => "QUESTS_TODAY",
        QuestType.Season => "QUESTS_THIS_WEEK",
        _ => "QUESTS_ANY_TIME",
    });

    [Observable] public partial float Alpha { get; private set; }

    [Observable] public partial float Progress { get; private set; }

    [Observable] public partial string ProgressLabel { get; private set; } = "";

    [Observable] public partial bool IsCheckMarkShown { get; private set; }

    /// <summary>
    /// Splits IsLocked by the kind of pass that is needed, so at most one of this and
    /// IsLockedByPass is true.
    /// </summary>
    public bool IsLockedByVip => Model.IsLocked && Model.Quest.Info.IsVip;

    public bool IsLockedByPass => Model.IsLocked && !Model.Quest.Info.IsVip;

    /// <summary>
    /// The check mark replaces the count. A locked quest shows neither, because BuildAnimation adds
    /// the check mark only to unlocked quests.
    /// </summary>
    public bool IsCountShown => !IsCheckMarkShown && !Model.IsLocked;

    /// <summary>Builds the animation, and sets the row to its start at once.</summary>
    public ITween BuildAnimation()
    {
        var quest = Model.Quest;
        // At least 1, so that the division below can't be by zero.
        var amount = Math.Max(1, quest.Info.Amount);
        var isPaid = Model.IsCompleted && !Model.IsLocked;
        // With Counter 7, Delta 3 and Amount 5 the count runs from 4 to 7, but ShowCount caps it,
        // so the label goes from 4/5 to 5/5. The bar starts at 0 instead of the earlier progress
        // and ends at Math.Min(1, 7/5) = 1.
        var previousCount = Math.Max(0, quest.Counter - quest.Delta);
        Alpha = 0f;
        Progress = 0f;
        IsCheckMarkShown = false;
        ShowCount(previousCount);
        var row = tweenManager.BuildTweenChain()
            .Float(0f, 1f, AppearDuration, alpha => Alpha = alpha)
            .PlaySound(isPaid ? new GameViewEventCompletedQuestProgress() : new GameViewEventQuestProgress())
            .Other(tweenManager.BuildTweenChain()
                .Float(0f, Math.Min(1f, (float)quest.Counter / amount), ProgressDuration, progress => Progress = progress, Ease.EaseOutQuad)
                .Int(previousCount, quest.Counter, ProgressDuration, ShowCount)
                .Parallel());
        // Added after the parallel part, so the check mark waits until the bar and the count are
        // done.
        if (isPaid)
            row.TweenAction(() => IsCheckMarkShown = true).PlaySound(new GameviewEventCheckmark());
        return row.Sequence();

        void ShowCount(int count) => ProgressLabel = $"{Math.Min(count, amount).ToStringInvariant()}/{amount.ToStringInvariant()}";
    }
}

/// <summary>The quests that have progressed in the match.</summary>
public sealed class MatchResultQuestsSubModel(ModelCollection<MatchResultQuestItemModel> quests, IRoomController roomController, ILogger log)
    : SubModelBase<MatchResultQuestsSubModel>(log)
{
    public ModelCollection<MatchResultQuestItemModel> Quests => quests;

    /// <summary>
    /// Without a room or a quest context the list stays empty, which later gives 0 pages. Quests
    /// that didn't progress in the match are left out.
    /// </summary>
    protected override void OnInitialize() =>
        quests.AddRange((roomController.Room?.RequestContext<IQuestsContext>()?.Quests ?? []).Where(static quest => quest.Delta > 0), (quest, row) =>
        {
            row.Initialize();
            row.InitializeFromData(quest);
        });

    protected override void OnDispose() => quests.Clear();
}

/// <summary>Shows the quests in pages.</summary>
public sealed partial class MatchResultQuestsSubViewModel(
    ViewModelCollection<MatchResultQuestItemViewModel, MatchResultQuestItemModel> quests,
    ModelCollection<MatchResultQuestItemModel> filteredQuests,
    MatchResultQuestsSubModel model,
    ITweenManager tweenManager,
    ILogger log) : SubViewModelBase<MatchResultQuestsSubModel, MatchResultQuestsSubViewModel>(model, log)
{
    private const int PAGE_LENGTH = 3;

    private readonly QuestsComparer _questsComparer = new();
    private int _currentPageIndex;

    public ViewModelCollection<MatchResultQuestItemViewModel, MatchResultQuestItemModel> Quests => quests;

    [Observable] public partial int PagesTotal { get; private set; }

    [Observable] public partial bool PagesEnabled { get; private set; }

    [Observable] public partial bool NextPageButtonEnabled { get; private set; }

    [Observable] public partial bool PreviousPageButtonEnabled { get; private set; }

    [Observable] public partial string PagesLabel { get; private set; } = "";

    public bool HasQuests => PagesTotal > 0;

    [Observable] public partial bool PagesAnimatedEnabled { get; private set; }

    public void SelectNextPage() => Turn(1);

    public void SelectPreviousPage() => Turn(-1);

    public void SelectPage(int page)
    {
        // Refreshes PagesTotal first, since the collection may have changed since the last call
        // and the range check depends on it.
        UpdatePages();
        if (PagesTotal == 0)
            return;
        if (page < 0 || page > PagesTotal - 1)
        {
            Log.Error($"Trying to select  out of range quest page. Page: {page}, pages total: {PagesTotal}.");
            page = Math.Clamp(page, 0, PagesTotal - 1);
        }
        while (filteredQuests.Count > 0)
            filteredQuests.RemoveAt(filteredQuests.Count - 1);
        // Page 1 skips 3 quests and takes the 4th to the 6th. The sort is stable, so quests with
        // equal keys keep their order and don't move between pages.
        foreach (var quest in Model.Quests.Order(_questsComparer).Skip(page * PAGE_LENGTH).Take(PAGE_LENGTH))
            filteredQuests.Add(quest);
        _currentPageIndex = page;
        // Runs again because the buttons and the label depend on _currentPageIndex, which has only
        // now changed.
        UpdatePages();
    }

    /// <summary>Builds the animation of all rows, and hides them until it is played.</summary>
    public ITween BuildTweenChain()
    {
        var chain = tweenManager.BuildTweenChain().EmptyTween();
        foreach (var quest in quests)
            chain.Other(quest.BuildAnimation());
        // PagesEnabled is read when the tween gets here, not when it is built, so the paging
        // appears after the last row and only if there is more than one page.
        return chain.TweenAction(() => PagesAnimatedEnabled = PagesEnabled).Sequence();
    }

    protected override void OnInitialize()
    {
        quests.Bind(filteredQuests);
        Model.Quests.CollectionChanged += OnQuestsChanged;
        SelectPage(0);
        // Built only for its side effect: BuildAnimation puts each row at its start, with Alpha 0.
        // The tween itself isn't needed, as the intro builds its own.
        BuildTweenChain().Dispose();
    }

    protected override void OnDispose()
    {
        quests.Unbind();
        Model.Quests.CollectionChanged -= OnQuestsChanged;
    }

    private void Turn(int pages)
    {
        // With 0 pages the remainder below would divide by zero.
        if (PagesTotal == 0)
            return;
        // Wraps around at both ends. Adding PagesTotal keeps the value from being negative: from
        // page 0 of 3, one step back gives (0 - 1 + 3) % 3 = 2.
        SelectPage((_currentPageIndex + pages + PagesTotal) % PagesTotal);
        // The rows of the new page haven't been animated yet.
        foreach (var quest in quests)
            quest.BuildAnimation().Play();
    }

    /// <summary>
    /// Stays on the current page. If the list has shrunk below it, SelectPage moves to the last
    /// page that is left.
    /// </summary>
    private void OnQuestsChanged(object? sender, NotifyCollectionChangedEventArgs change) => SelectPage(_currentPageIndex);

    private void UpdatePages()
    {
        // Rounds up: 7 quests give (7 + 2) / 3 = 3 pages, 3 give 1, and none give 0.
        PagesTotal = (Model.Quests.Count + PAGE_LENGTH - 1) / PAGE_LENGTH;
        PagesEnabled = PagesTotal > 1;
        NextPageButtonEnabled = _currentPageIndex < PagesTotal - 1;
        PreviousPageButtonEnabled = _currentPageIndex > 0;
        PagesLabel = $"{(_currentPageIndex + 1).ToStringInvariant()}/{PagesTotal.ToStringInvariant()}";
    }
}
