using Core.Coroutines;
using Lobby.App;

namespace Lobby.BattlePass;

/// <summary>Follows the current season and the last one shown. Opens nothing before the mandatory part of the lobby tutorial is finished.</summary>
public abstract class SeasonViewTrigger<T>(IMetaTutorialStateModel metaTutorialState, IRoomController roomController, IUIManager uiManager, ILogger log)
    : ViewTriggerBase<T>(uiManager, log)
    where T : class, IReactiveObject<T>
{
    protected IBattlePassContext BattlePassContext { get; private set; } = null!;

    protected override void OnInitialize()
    {
        BattlePassContext = roomController.Room?.RequestContext<IBattlePassContext>()
            ?? throw new InvalidOperationException("The battle pass is not available in this room");
        BattlePassContext.WhenAny(context => context.CurrentSeasonId, context => context.LastShownSeasonId)
            .StartWith((BattlePassContext.CurrentSeasonId, BattlePassContext.LastShownSeasonId))
            .CombineLatest(
                metaTutorialState.When(lessons => lessons.IsHardTutorialFinished).StartWith(metaTutorialState.IsHardTutorialFinished),
                static (seasons, isTaught) => (Current: seasons.Item1, LastShown: seasons.Item2, isTaught))
            .Subscribe(now => IsReadyToShow = now.isTaught && IsDue(now.Current, now.LastShown)).AddTo(CompositeDisposable!);
    }

    protected abstract bool IsDue(int current, int lastShown);
}

/// <summary>Introduces a new season.</summary>
public sealed class BattlePassNewSeasonViewTrigger(
    IMetaTutorialStateModel metaTutorialState, IRoomController roomController, IUIManager uiManager, ILogger log)
    : SeasonViewTrigger<BattlePassNewSeasonViewTrigger>(metaTutorialState, roomController, uiManager, log)
{
    public override IEnumerator<YieldData> ShowViewAsync()
    {
        var model = UIManager.ShowView<BattlePassNewSeasonViewModel, BattlePassNewSeasonModel>();
        BattlePassContext.MarkCurrentSeasonAsShown();
        yield return YieldData.Join(WaitUntilClosed(model));
        // The title screen must not open above the season's screen.
        if (model?.OpenedSeason is { } season)
            yield return YieldData.Join(WaitUntilClosed(season));
    }

    protected override bool IsDue(int current, int lastShown) => lastShown > 0 && lastShown < current;
}

/// <summary>Shows the rewards that the player hasn't taken in an earlier season, and those that they missed without the pass.</summary>
public sealed class BattlePassCompletedSeasonViewTrigger(
    ICompletedSeasonsDataExtractor seasonsDataExtractor,
    IMetaTutorialStateModel metaTutorialState,
    IRoomController roomController,
    IUIManager uiManager,
    ILogger log) : SeasonViewTrigger<BattlePassCompletedSeasonViewTrigger>(metaTutorialState, roomController, uiManager, log), IQuietViewTrigger
{
    private bool _hasRewardsToShow;

    /// <summary>Whether the player has neither left nor missed any rewards, so that there is nothing to show.</summary>
    public bool IsQuiet => !_hasRewardsToShow;

    public override IEnumerator<YieldData> ShowViewAsync()
    {
        if (IsQuiet)
        {
            BattlePassContext.MarkCurrentSeasonAsShown();
            yield break;
        }
        yield return YieldData.Join(WaitUntilClosed(UIManager.ShowView<BattlePassSeasonCompletedViewModel, BattlePassSeasonCompletedModel>()));
    }

    protected override bool IsDue(int current, int lastShown)
    {
        _hasRewardsToShow = seasonsDataExtractor.GetLastSeason(BattlePassContext) is { Id: >= 1 and var season } && season < current
            && (seasonsDataExtractor.GetNotReceivedFreeRewards(BattlePassContext, season).Count > 0
                || seasonsDataExtractor.GetNotReceivedPaidRewards(BattlePassContext, season).Count > 0
                || seasonsDataExtractor.GetPossiblePaidRewards(BattlePassContext, season).Count > 0);
        return _hasRewardsToShow || lastShown < current;
    }
}
