/*
 * Drives the screen of the current season: its levels, the final reward, the purchase buttons, the
 * countdown and the taking of rewards. OnInitialize gets the battle pass context, then runs Update
 * at once and after each profile update. Update calls Begin to rebuild the levels when the season
 * differs from the one last shown, and then refreshes the levels and counts from the context and
 * the profile. All ways to take rewards end in Take, which sends one request per reward and emits
 * a single result. Take leaves the levels alone; their new states arrive through Update.
 */
using Client.Events.Analytics;
using Client.Rewards;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;
using Lobby.Purchases;
using Screens.Formatting;

namespace Lobby.BattlePass;

/// <summary>The result of a click that takes one or more rewards.</summary>
/// <param name="Rewards">The rewards that the server has granted.</param>
/// <param name="HasFailed">Whether at least one reward couldn't be taken.</param>
public sealed record TakenRewards(IReadOnlyList<StuffRewardDescription> Rewards, bool HasFailed);

/// <summary>All levels of the season with their rewards, and the pass that unlocks the paid ones.</summary>
public sealed partial class BattlePassScreenModel(
    IRoomController roomController,
    IUserProfileController profile,
    ITimerManager timerManager,
    IStuffExtractorService stuffs,
    ModelCollection<BattlePassTierModel> tiers,
    ModelCollection<GreatPresentModel> greatPresents,
    ISubModelFactory subModelFactory,
    IRxFacade rxFacade,
    ILogger log) : ModelWithSubModelBase<BattlePassScreenModel>(subModelFactory, log)
{
    /// <summary>
    /// Stands for one final reward, which belongs to no level: Take sends tier id 0 for it.
    /// </summary>
    private static readonly (BattlePassTierModel? Tier, BattlePassRewardType Type) Final = (null, BattlePassRewardType.FinalReward);

    /// <summary>
    /// Kept apart from CompositeDisposable so that Begin can drop the timer of the old season while
    /// the model lives on.
    /// </summary>
    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    private IBattlePassContext? _context;
    private ISubject<TakenRewards> _rewardsTaken = null!;

    [Observable] public partial BattlePassSeasonDef? Season { get; private set; }

    [Observable] public partial int SecondsLeft { get; private set; }

    [Observable] public partial bool IsPassBought { get; private set; }

    /// <summary>The number of rewards that can be taken.</summary>
    [Observable] public partial int WaitingCount { get; private set; }

    /// <summary>Whether replies to requests for rewards are pending.</summary>
    [Observable] public partial bool IsTaking { get; private set; }

    /// <summary>The number of final rewards that can be taken. Players earn them again and again after the last level.</summary>
    [Observable] public partial int FinalRewardsCount { get; private set; }

    /// <summary>
    /// Zeros until all levels are reached, because the points count towards the next level before
    /// that.
    /// </summary>
    [Observable] public partial (int Points, int Required) FinalProgress { get; private set; }

    [Observable] public partial int GoldKrobles { get; private set; }

    [Observable] public partial PurchaseButtonSubModel? PassButton { get; private set; }

    [Observable] public partial PurchaseButtonSubModel? PassWithTiersButton { get; private set; }

    /// <summary>The next level to reach, counted from 1. 0 if all are reached, or until the lobby has introduced the season.</summary>
    [Observable] public partial int NextLevel { get; private set; }

    /// <summary>The number of levels that the player has bought in this season.</summary>
    public int BoughtLevelsCount => profile.BattlePassTiersBoughtCount;

    /// <summary>The good with which the player buys the next level.</summary>
    [Observable] public partial GoodDef? NextLevelGood { get; private set; }

    public ModelCollection<BattlePassTierModel> Tiers => tiers;

    /// <summary>Shortcuts to the season's main rewards.</summary>
    public ModelCollection<GreatPresentModel> GreatPresents => greatPresents;

    public StuffData? FinalReward => stuffs.GetData(Season?.FinalTier?.Reward);

    /// <summary>Emits once for each click that takes rewards, when all replies have arrived.</summary>
    public IObservable<TakenRewards> RewardsTaken => _rewardsTaken;

    /// <summary>
    /// Each final reward needs a request of its own: with three rewards waiting on the levels and
    /// two final ones, five requests are sent.
    /// </summary>
    public void TakeAll() =>
        Take([.. tiers.SelectMany(static tier => tier.Waiting, static (tier, type) => (tier, type)), .. Enumerable.Repeat(Final, FinalRewardsCount)]);

    public void TakeFinal() => Take([Final]);

    public void SellLevel(IShopPurchasingModel purchase)
    {
        if (NextLevelGood is { } good)
            purchase.SetGood(new GoodData(good, stuffs.GetData(good.StuffId, good.Amount), IsAvailable: true, ClientStoreGroupType.Undefined));
    }

    protected override void OnInitialize()
    {
        // Created before the early return, so RewardsTaken can be subscribed to even if there is
        // no season.
        _rewardsTaken = rxFacade.CreateSubject<TakenRewards>().AddTo(CompositeDisposable);
        if (roomController.Room?.RequestContext<IBattlePassContext>() is not { CurrentSeasonDef: { } season } context)
            return;
        _context = context;
        profile.GetResourceValueStream(ResourceType.GoldKrobles).Subscribe(amount => GoldKrobles = amount).AddTo(CompositeDisposable);
        // StartWith makes the first Update run right here, so _context must be set by now.
        profile.DataUpdated.StartWith(true).Subscribe(_ => Update()).AddTo(CompositeDisposable);
        new GameViewEventBattlePassViewEnabled(context.IsCurrentSeasonBought).Publish();
        if (context.LastShownSeasonId != context.CurrentSeasonId)
            new GameViewEventBattlePassSeasonStarted(season.Id, season.StartedAt.ToStringInvariant()).Publish();
    }

    protected override void OnDispose()
    {
        _countdown.Clear();
        greatPresents.Clear();
        tiers.Clear();
    }

    private void Begin(BattlePassSeasonDef season)
    {
        greatPresents.Clear();
        tiers.Clear();
        // The callback wraps a single reward in a list, so a click on one level obeys the same
        // IsTaking guard as TakeAll.
        tiers.AddRange(season.Tiers.Index(), (tier, model) => model.InitializeFromData(tier.Item, tier.Index + 1, (model, type) => Take([(model, type)])));
        greatPresents.AddRange(tiers.Where(static tier => tier.IsMain), static (tier, model) => model.InitializeFromData(tier));
        PassButton = CreateButton(season.PremiumGoodId);
        PassWithTiersButton = CreateButton(season.PremiumPlusTiersGoodId);
        _countdown.Clear();
        _countdown.Follow(
            timerManager.GetClientServerTimer(_context!.SeasonExpiration).AddTo(_countdown),
            timer => timer.TimeLeftInSeconds,
            seconds => SecondsLeft = seconds);
    }

    private PurchaseButtonSubModel CreateButton(int goodId)
    {
        var button = CreateSubModel<PurchaseButtonSubModel>();
        CompositeDisposable.Add(button);
        button.InitializeFromData(goodId);
        return button;
    }

    private void Update()
    {
        // The season may change while this screen is open.
        if (_context!.CurrentSeasonDef is not { } season)
            return;
        if (season != Season)
            Begin(season);
        var points = profile.Resources.GetValueOrDefault(ResourceType.BattlePointsBP);
        var next = season.Tiers.Find(tier => !_context.TiersStates.ContainsKey(tier.Id));
        foreach (var (index, tier) in tiers.Index())
        {
            // The index fits both lists because Begin filled tiers in the order of season.Tiers.
            // Only the next level gets points, and the others get zeros; with no next level, the
            // comparison with null is false for all.
            tier.Update(
                _context.TiersStates.GetValueOrDefault(tier.Id),
                _context.IsCurrentSeasonBought,
                tier.Id == next?.Id ? (points, season.Tiers[index].BattlePoints) : default);
        }
        NextLevel = next is null || _context.LastShownSeasonId != season.Id ? 0 : season.Tiers.IndexOf(next) + 1;
        var definitions = BaseDataFacade.Instance;
        // The good depends on how many levels have been bought: after two purchases, the one for
        // the third is looked up.
        NextLevelGood = definitions.Shop.GetGoodById(definitions.BattlePassDef.GetGoodIdToBuyTier(profile.BattlePassTiersBoughtCount + 1));
        IsPassBought = _context.IsCurrentSeasonBought;
        FinalRewardsCount = profile.BattlePassFinalRewards.GetValueOrDefault(season.Id);
        FinalProgress = next is null ? (points, season.FinalTier?.BattlePoints ?? 0) : default;
        // Computed after the loop, as Waiting depends on the states that the loop has just set.
        // Two levels with both rewards waiting and one final reward give 5.
        WaitingCount = tiers.Sum(static tier => tier.Waiting.Count()) + FinalRewardsCount;
        // Set last, so the check above can still compare with the old season, and observers of
        // Season find the other values up to date.
        Season = season;
    }

    /// <summary>Requests each reward separately, and reports all results together.</summary>
    private void Take(IReadOnlyList<(BattlePassTierModel? Tier, BattlePassRewardType Type)> wanted)
    {
        // An empty list must stop here: no reply would ever call End, and IsTaking would stay
        // true.
        if (IsTaking || wanted.Count == 0)
            return;
        IsTaking = true;
        var rewards = new List<StuffRewardDescription>();
        // Holds the full count before the first request goes out, so a reply that arrives during
        // the loop can't end the click early.
        var pending = wanted.Count;
        var hasFailed = false;
        foreach (var (tier, type) in wanted)
        {
            _context!.TakeReward(tier?.Id ?? 0, type).Subscribe(
                receivedRewards =>
                {
                    // The context returns an empty list for a reward that can't be taken, so this
                    // counts as a failure without an error.
                    hasFailed |= receivedRewards.Count == 0;
                    rewards.AddRange(receivedRewards);
                    if (receivedRewards.Count > 0)
                    {
                        new GameViewEventBattlePassTierRewardReceived(
                            Season!.Id, Season.GetDaysFromStart(), IsPassBought ? 1 : 0, tier?.Level ?? tiers.Count).Publish();
                    }
                    End();
                },
                error =>
                {
                    // One failed request doesn't cancel the others, and their rewards are still
                    // reported.
                    Log.Error("Unable to take a reward of the season", error);
                    hasFailed = true;
                    End();
                }).AddTo(CompositeDisposable);
        }

        void End()
        {
            if (--pending > 0)
                return;
            // Released before the result is emitted, so a subscriber can start the next request
            // from its handler.
            IsTaking = false;
            _rewardsTaken.OnNext(new TakenRewards(rewards, hasFailed));
        }
    }
}
