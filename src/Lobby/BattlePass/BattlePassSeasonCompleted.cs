/*
 * Shows what is left of an ended season and collects it. The model gets two lists of rewards from
 * the extractor and merges each into a collection of tiles, which the view model binds. Take
 * doesn't request rewards one by one: it marks the current season as shown through the battle pass
 * context, and the answer comes back on the context's LastSeasonRewards. The view model then
 * reveals the granted rewards or, if there are none, closes the screen.
 */
using Client.Platform;
using Client.Rewards;
using Client.Skeletons;
using Game.Client.Vellum.GameViewEvents.BattlePass;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Stuff;
using Screens.Skeletons;

namespace Lobby.BattlePass;

/// <summary>The summary of a season that has ended: rewards that the player hasn't taken, and those that the pass would have unlocked.</summary>
public sealed partial class BattlePassSeasonCompletedModel(
    ICompletedSeasonsDataExtractor seasons,
    IStuffExtractorService stuffs,
    IUserProfileController profile,
    IRoomController roomController,
    ModelCollection<SeasonRewardModel> rewards,
    ModelCollection<SeasonRewardModel> missedRewards,
    IPartiallyVisibleCollectionFactory rests,
    ILogger log) : ModelBase<BattlePassSeasonCompletedModel>(log)
{
    private IBattlePassContext? _context;

    /// <summary>Whether the rewards have been requested. Further requests are ignored.</summary>
    [Observable] public partial bool IsTaking { get; private set; }

    public ModelCollection<SeasonRewardModel> Rewards => rewards;

    public ModelCollection<SeasonRewardModel> MissedRewards => missedRewards;

    /// <summary>Counts the rewards that the player hasn't scrolled to yet.</summary>
    public PartiallyVisibleCollection Rest { get; } = rests.Create("+{0}");

    /// <inheritdoc cref="Rest"/>
    public PartiallyVisibleCollection MissedRest { get; } = rests.Create("+{0}");

    /// <summary>
    /// Goes from the selected character to its skin and then to the skin's definition. A gap on the
    /// way gives 0 as the id, and the result is null if no skin has that id.
    /// </summary>
    public PlayerDescriptor? Player => BaseDataFacade.Instance.InventoryModel.CharacterSkinDefs
        .GetValueOrDefault(profile.Characters.GetValueOrDefault(profile.SelectedItems?.Character ?? 0)?.Skin ?? 0) is { } skin
        ? PlayerDescriptor.FromSkin(skin)
        : null;

    /// <summary>Makes the server grant all rewards that are left.</summary>
    /// <param name="whenPaid">Called with the granted rewards.</param>
    public void Take(Action<IReadOnlyList<StuffRewardDescription>> whenPaid)
    {
        if (IsTaking)
            return;
        // Without a context there is nothing to ask for, but the callback still runs so that the
        // screen can close.
        if (_context is null)
        {
            whenPaid([]);
            return;
        }
        // Never set back, so this model marks the season at most once.
        IsTaking = true;
        // Subscribed before the request, so the answer can't be missed. A failed request also
        // emits, as an empty list, so the callback runs in that case too. The context emits after
        // each marking, and Take(1) limits this to the first.
        _context.LastSeasonRewards.Take(1).Subscribe(whenPaid).AddTo(CompositeDisposable);
        _context.MarkCurrentSeasonAsShown();
    }

    protected override void OnInitialize()
    {
        _context = roomController.Room?.RequestContext<IBattlePassContext>();
        // Both collections stay empty without a last season, but _context is set if there is one,
        // so Take still marks the current season as shown.
        if (_context is null || seasons.GetLastSeason(_context) is not { Id: var season })
            return;
        // Paid and free rewards go in together, so equal ones merge across both lists: 100 and 50
        // of the same stuff become one tile of 150.
        Fill(rewards, Rest, [.. seasons.GetNotReceivedPaidRewards(_context, season), .. seasons.GetNotReceivedFreeRewards(_context, season)]);
        Fill(missedRewards, MissedRest, seasons.GetPossiblePaidRewards(_context, season));
    }

    protected override void OnDispose()
    {
        rewards.Clear();
        missedRewards.Clear();
    }

    /// <summary>Merges equal rewards and sorts them by value, the best first.</summary>
    private void Fill(ModelCollection<SeasonRewardModel> tiles, PartiallyVisibleCollection rest, IReadOnlyList<StuffRewardDescription> rewards)
    {
        // Groups for which there is no data to show are dropped, so there may be fewer tiles than
        // groups.
        tiles.AddRange(
            rewards.GroupBy(static reward => reward.StuffId)
                .Select(group => stuffs.GetData(group.Key, group.Sum(static reward => reward.Amount))).OfType<StuffData>()
                .OrderByDescending(static reward => reward.Type.GetClientStuffTypeWeight()).ThenByDescending(static reward => reward.Rareness),
            (reward, tile) => tile.InitializeFromData(reward, rest.See));
        // Takes the number of tiles and not of rewards, since merging and dropping can make it
        // smaller.
        rest.Begin(tiles.Count);
    }
}

public sealed partial class BattlePassSeasonCompletedViewModel(
    ISkeltaSkeletonManager skeletons,
    ITopControlsController topControls,
    INativeButtonsHandler nativeButtons,
    IUIManager uiManager,
    ILocalizer localizer,
    ViewModelCollection<SeasonRewardViewModel, SeasonRewardModel> rewards,
    ViewModelCollection<SeasonRewardViewModel, SeasonRewardModel> missedRewards,
    BattlePassSeasonCompletedModel model,
    ILogger log) : ViewModelBase<BattlePassSeasonCompletedModel, BattlePassSeasonCompletedViewModel>(model, log)
{
    private PlayerFigure? _figure;

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public ViewModelCollection<SeasonRewardViewModel, SeasonRewardModel> Rewards => rewards;

    public ViewModelCollection<SeasonRewardViewModel, SeasonRewardModel> MissedRewards => missedRewards;

    [Observable] public partial bool HasRewards { get; private set; }

    [Observable] public partial bool HasMissedRewards { get; private set; }

    [Observable] public partial string? RestLabel { get; private set; }

    [Observable] public partial string? MissedRestLabel { get; private set; }

    /// <summary>
    /// The click does the same in both cases: with nothing to take, it still marks the season as
    /// shown if there is a context.
    /// </summary>
    public string TakeLabel => localizer.Localize(HasRewards ? "SEASON_OVER_TAKE" : "SEASON_OVER_CONTINUE");

    public bool IsTaking => Model.IsTaking;

    /// <summary>Takes the rewards and reveals them one by one.</summary>
    public void TakeClickHandler() => Model.Take(receivedRewards =>
    {
        // Empty both if nothing was left and if the request failed.
        if (receivedRewards.Count == 0)
            CloseScreen();
        else
            uiManager.RevealPresents(receivedRewards, CloseScreen);
    });

    protected override void OnInitialize()
    {
        // Bound before the counts are read, because HasRewards and HasMissedRewards come from the
        // bound collections.
        rewards.Bind(Model.Rewards);
        missedRewards.Bind(Model.MissedRewards);
        (HasRewards, HasMissedRewards) = (rewards.Count > 0, missedRewards.Count > 0);
        Model.CompositeDisposable.Follow(Model.Rest, rest => rest.Label, label => RestLabel = label);
        Model.CompositeDisposable.Follow(Model.MissedRest, rest => rest.Label, label => MissedRestLabel = label);
        _figure = new PlayerFigure(skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        _figure.Show(Model.Player);
        // The back button takes the rewards too, but doesn't reveal them.
        nativeButtons.OnNativeButtonClicked.Where(_ => IsFocused).Subscribe(_ => Model.Take(_ => CloseScreen())).AddTo(Model.CompositeDisposable);
        new GameViewEventBattlePassSeasonCompletedAppear().Publish();
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }

    protected override void OnDispose()
    {
        PlayerSkeltaSkeletonBuilderResult = null;
        // Still null if OnInitialize hasn't run.
        _figure?.Show(null);
        rewards.Unbind();
        missedRewards.Unbind();
    }
}
