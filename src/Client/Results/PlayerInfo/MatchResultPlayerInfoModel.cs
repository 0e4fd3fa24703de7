/*
 * Spreads the player's match result over observable values: rank, place, treasury, reward,
 * multipliers and the ways to continue. OnInitialize reads the room's match context and, if its
 * data is complete, runs ShowRank, ShowResult, ShowTreasury and ShowReward. That order matters,
 * because ShowReward packs values set by the two methods before it into ResourcesInfo and
 * MultiplayersInfo. A spending report follows, then the sub-models are created. Afterwards the
 * refill countdown and the condition for the refill video still change, driven by a timer and by
 * the ad rewards.
 */
using Client.App;
using Client.Battle;
using Client.Events.Analytics;
using Client.Features;
using Client.Platform;
using Client.Profile;
using Client.RateUs;
using Client.Server;
using Core.Client.UI;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Entities.Ads;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Room;
using Game.Common.Entities.Treasury;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Storage;

namespace Client.Results;

/// <summary>The sources of reward multipliers.</summary>
public enum MultiplayerSource
{
    /// <summary>The player's stock of multipliers.</summary>
    Good = 0,

    /// <summary>The first victory of the day in a mode.</summary>
    FirstWinReward = 1,
}

/// <summary>The contents of the treasury after a match, and the rewards of the match.</summary>
public sealed record ResourcesInfo(
    int KrobleInTreasury,
    int KrobleInTreasuryCapacity,
    PlayerMatchRewardDetailedDto KrobleReceived,
    PlayerMatchRewardDetailedDto KrobleCollected,
    int BpInTreasury,
    int BpInTreasuryCapacity,
    PlayerMatchRewardDetailedDto BpReceived,
    PlayerMatchRewardDetailedDto BpCollected,
    bool FirstEmptied);

/// <summary>What multipliers have added to the reward, and how many of them are left.</summary>
public sealed record MultiplayersInfo(
    int KroblesFromMultipliersCollected,
    int KroblesFromMultipliersReceived,
    int KrobleMultiplayersLeft,
    int BpFromMultipliersCollected,
    int BpFromMultipliersReceived,
    int BpMultiplayersLeft,
    MultiplayerSource MultiplayerSource);

/// <summary>
/// StartReputation is the value before the match and CurrentReputation the one after it, so their
/// difference is the gain or loss. RequireReputation comes from the definition of the current rank,
/// and is 0 without definitions.
/// </summary>
public sealed record ReputationInfo(bool IsRankMaximum, int StartReputation, int CurrentReputation, int RequireReputation);

/// <summary>The player's result as individual values. Not used: the result screen has <see cref="MatchResultPlayerInfoModelRevised"/>.</summary>
public sealed partial class MatchResultPlayerInfoModel(
    IRoomController roomController,
    ITimerManager timerManager,
    IUserProfileController profile,
    ILocalPlayerPrefs preferences,
    IMetaTutorialStateModel metaTutorial,
    IAdRewardsInfo adRewardsInfo,
    ITeamManager teamManager,
    ISubModelFactory subModelFactory,
    IStoreReviewManager storeReview,
    TimeProvider time,
    ILogger log) : ModelWithSubModelBase<MatchResultPlayerInfoModel>(subModelFactory, log)
{
    // After every third match the player returns to the lobby, and beginners do so after every match.
    private const int MatchesInRow = 3;
    /// <summary>
    /// Inclusive, but 6 is also a multiple of MatchesInRow, so the button first becomes available
    /// at a battle count of 7.
    /// </summary>
    private const int FirstMatchWithPlayAgain = 6;

    /// <summary>
    /// Either limit is enough, and both are inclusive: 4 kill assists give a reason even with 0
    /// krobles.
    /// </summary>
    private const int MinKillAssistsToAllowRateUs = 4;
    private const int MinKroblesToAllowRateUs = 200;

    /// <summary>
    /// Owns the refill timer and its subscription. ShowTreasury empties it before filling it again,
    /// and OnDispose empties it at the end.
    /// </summary>
    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    /// <summary>
    /// Source of the daily ad limit for UpdateRefillConditions, which treats null as a limit of 0.
    /// </summary>
    private IMatchBonusGiftContext? _giftContext;
    /// <summary>
    /// Set when IsRateUsPopupAllowed returns true and reset by OnInitialize, so a new
    /// initialization permits the question again.
    /// </summary>
    private bool _wasRateUsOffered;

    [Observable] public partial string Name { get; private set; } = "";

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    [Observable] public partial int PedestalId { get; private set; }

    [Observable] public partial int KillAssistsCount { get; private set; }

    [Observable] public partial int Place { get; private set; }

    [Observable] public partial bool IsCurrent { get; private set; }

    [Observable] public partial int Level { get; private set; }

    [Observable] public partial bool IsPlayAgainButtonAvailable { get; private set; }

    [Observable] public partial IncreasedRewardLevel CurrentModeRewardLevel { get; private set; }

    [Observable] public partial int Rank { get; private set; }

    [Observable] public partial bool IsRankMaximum { get; private set; }

    [Observable] public partial int CurrentReputation { get; private set; }

    [Observable] public partial int RequireReputation { get; private set; }

    /// <summary>The reputation gained or lost in this match.</summary>
    [Observable] public partial int ReputationCount { get; private set; }

    [Observable] public partial int StartReputation { get; private set; }

    [Observable] public partial ReputationInfo? ReputationInfo { get; private set; }

    /// <summary>
    /// Base value only. KrobleReceived, in contrast, includes the enemy bonus.
    /// </summary>
    [Observable] public partial int KrobleCollected { get; private set; }

    [Observable] public partial int KrobleReceived { get; private set; }

    [Observable] public partial int TotalKrobleReceived { get; private set; }

    [Observable] public partial int BattlePointCollected { get; private set; }

    [Observable] public partial int BattlePointReceived { get; private set; }

    [Observable] public partial int TotalBattlePointReceived { get; private set; }

    /// <summary>
    /// Total of the DetailedActual breakdown, while the values above come from the received and
    /// collected ones.
    /// </summary>
    [Observable] public partial int BattlePointsTotal { get; private set; }

    [Observable] public partial float EnemyBonusPercent { get; private set; }

    [Observable] public partial int KroblesFromMultipliersReceived { get; private set; }

    [Observable] public partial int BattlePointsFromMultipliersReceived { get; private set; }

    /// <summary>
    /// True for an increased reward even if it added no krobles, while MultiplyBp needs an amount
    /// above 0.
    /// </summary>
    [Observable] public partial bool MultiplyKrobles { get; private set; }

    [Observable] public partial bool MultiplyKroblesIfFirstEmpty { get; private set; }

    [Observable] public partial bool MultiplyBp { get; private set; }

    [Observable] public partial bool MultiplyBpIfFirstEmpty { get; private set; }

    [Observable] public partial MultiplayerSource MultiplayerSource { get; private set; }

    [Observable] public partial int KrobleMultiplayersLeft { get; private set; }

    [Observable] public partial int BpMultiplayersLeft { get; private set; }

    [Observable] public partial MultiplayersInfo? MultiplayersInfo { get; private set; }

    [Observable] public partial bool IsAdBonusApplied { get; private set; }

    [Observable] public partial bool HasKroblesInsurance { get; private set; }

    [Observable] public partial int KroblesWithoutInsurance { get; private set; }

    [Observable] public partial bool HasPlusPercentsMultiplayer { get; private set; }

    [Observable] public partial int PlusPercentsMultiplayerValue { get; private set; }

    [Observable] public partial int KrobleInTreasury { get; private set; }

    [Observable] public partial int KrobleInTreasuryCapacity { get; private set; }

    [Observable] public partial int BattlePointInTreasury { get; private set; }

    [Observable] public partial int BattlePointInTreasuryCapacity { get; private set; }

    [Observable] public partial bool IsTreasuryFirstEmptied { get; private set; }

    /// <summary>
    /// True if either resource stood at 0 on initialization, whereas IsTreasuryFirstEmptied is a
    /// flag carried by the reward.
    /// </summary>
    [Observable] public partial bool WasTreasuryEmptied { get; private set; }

    [Observable] public partial ResourcesInfo? ResourcesInfo { get; private set; }

    /// <summary>
    /// Stays 0 if refilling hasn't started, since no timer is created then.
    /// </summary>
    [Observable] public partial int SecondsToRefill { get; private set; }

    [Observable] public partial bool TreasuryRefillAdConditionsMet { get; private set; }

    [Observable] public partial MatchResultQuestsSubModel? QuestsSubModel { get; private set; }

    [Observable] public partial AdButtonSubModel? AdButton { get; private set; }

    public void ExitFromMatchResult() => roomController.RoomJoin(RoomTypeCode.Meta);

    public void PlayAgain() => roomController.RoomJoin(RoomTypeCode.MatchMaking);

    /// <summary>Whether to ask the player for a rating now. Returns true at most once per screen.</summary>
    public bool IsRateUsPopupAllowed(out RatingScenarios reason)
    {
        reason = RatingScenarios.None;
        if (_wasRateUsOffered || storeReview.IsBlocked || !metaTutorial.IsTutorialFinished)
            return false;
        // The reasons are combined bit by bit, so 250 krobles and 5 kill assists set both.
        if (KrobleCollected >= MinKroblesToAllowRateUs)
            reason |= RatingScenarios.GetEnoughKrobles;
        if (KillAssistsCount >= MinKillAssistsToAllowRateUs)
            reason |= RatingScenarios.GetEnoughKillAssists;
        // reason keeps its value when the preferences refuse, so callers have to go by the
        // returned value.
        if (reason == RatingScenarios.None || !preferences.IsRateUsAllowed(time.GetLocalNow().DateTime))
            return false;
        // Stored text that can't be read as a date is deleted. The parsed date itself isn't needed
        // here.
        if (!Invariant.TryParse(preferences.GetString(RateUsPreferences.AllowedNextTime), out DateTime _))
            preferences.DeleteKey(RateUsPreferences.AllowedNextTime);
        // Assigns and returns true in one step, so the next call stops at the first check.
        return _wasRateUsOffered = true;
    }

    protected override void OnInitialize()
    {
        _wasRateUsOffered = false;
        // Has to be set before adRewardsInfo is followed, because UpdateRefillConditions takes the
        // limit from this field.
        _giftContext = roomController.Room?.RequestContext<IMatchBonusGiftContext>();
        // If the context, reward, treasury, own result or treasury levels are missing, nothing is
        // shown: no values are filled in and no sub-models are created. The check of Levels.Count
        // also keeps the clamp below valid, since an empty list would give it an upper bound of
        // -1.
        if (roomController.Room?.RequestContext<IMatchContext>() is not
            { MatchReward: { } reward, Treasury: { } treasury, TreasuryDef: { Levels.Count: > 0 } definition } context
            || context.Results?.FirstOrDefault(static result => result.IsCurrent) is not { } ownResult)
            return;
        // A level outside the list is moved to the nearest end: with 5 levels, level 7 uses index
        // 4.
        var level = definition.Levels[Math.Clamp(treasury.Level, 0, definition.Levels.Count - 1)];
        CompositeDisposable.Follow(adRewardsInfo, info => info.AdRewards, UpdateRefillConditions);
        WasTreasuryEmptied = treasury.Bp == 0 || treasury.Krobles == 0;
        ShowRank(ownResult, context);
        ShowResult(ownResult, context);
        ShowTreasury(treasury, definition, level);
        ShowReward(reward, context);
        if (context.IsMatchByInvitation)
            teamManager.RiseForceTeamInvite();
        // Comes after ShowReward, which sets the two multiplier amounts passed here. The
        // capacities are those of the clamped level.
        ResultsReport.PublishSpending(
            context,
            ownResult.BattleCount,
            reward.DetailedCollected,
            level.KroblesCapacity,
            level.BpCapacity,
            KroblesFromMultipliersReceived,
            BattlePointsFromMultipliersReceived);
        QuestsSubModel = CreateSubModel<MatchResultQuestsSubModel>().AddTo(CompositeDisposable);
        AdButton = CreateSubModel<AdButtonSubModel>().AddTo(CompositeDisposable);
    }

    protected override void OnDispose() => _countdown.Clear();

    /// <summary>Returns what the increase of the reward has added, or what multipliers have added if it wasn't increased.</summary>
    private static int GetMultiplied(PlayerMatchRewardDto reward, PlayerMatchRewardDetailedDto details) =>
        reward.IsIncreasedReward ? details.FromIncreased : details.FromMultipliers;

    private void ShowRank(PlayerMatchResult ownResult, IMatchContext context)
    {
        // Missing definitions become an empty list, so the lines below need no null checks.
        var ranks = context.CharacterRankDefs ?? [];
        Rank = ownResult.Rank;
        // Ranks count from 0: with 10 definitions, 9 is the highest. Without definitions the bound
        // is -1, so rank 0 already counts as the maximum.
        IsRankMaximum = ownResult.Rank >= ranks.Count - 1;
        CurrentReputation = ownResult.Reputation;
        ReputationCount = ownResult.ReputationDiff;
        // The result holds the reputation after the match, so the change is taken off again: 120
        // after a change of -15 means a start at 135.
        StartReputation = ownResult.Reputation - ownResult.ReputationDiff;
        // The count is checked first, because Math.Clamp throws if its upper bound is below the
        // lower one, as -1 would be for an empty list.
        RequireReputation = ranks.Count > 0 ? ranks[Math.Clamp(ownResult.Rank, 0, ranks.Count - 1)].Reputation : 0;
        ReputationInfo = new(IsRankMaximum, StartReputation, CurrentReputation, RequireReputation);
    }

    private void ShowResult(PlayerMatchResult ownResult, IMatchContext context)
    {
        Name = ownResult.Name ?? "";
        PlayerDescriptor = ownResult.PlayerDescriptor;
        PedestalId = ownResult.PedestalId;
        KillAssistsCount = ownResult.KillAssists;
        Place = ownResult.Place;
        IsCurrent = ownResult.IsCurrent;
        Level = ownResult.Level;
        // The stocks come from the profile, not from the match reward, and a resource that the
        // profile lacks counts as 0. ShowReward later copies both into MultiplayersInfo.
        KrobleMultiplayersLeft = profile.Resources.GetValueOrDefault(ResourceType.KrobleMultipliers);
        BpMultiplayersLeft = profile.Resources.GetValueOrDefault(ResourceType.BpMultipliers);
        // Battle counts 7 and 8 allow another match, but 9 doesn't, because 9 % 3 is 0. A match by
        // invitation rules it out at any count.
        IsPlayAgainButtonAvailable = !context.IsMatchByInvitation
            && ownResult.BattleCount >= FirstMatchWithPlayAgain && ownResult.BattleCount % MatchesInRow != 0;
        CurrentModeRewardLevel = IncreasedRewardLevelTools.CalculateLevelByRewardCoeff(context.GetRewardFactor());
    }

    private void ShowTreasury(TreasuryEntry treasury, TreasuryDef definition, TreasuryLevel level)
    {
        KrobleInTreasury = treasury.Krobles;
        KrobleInTreasuryCapacity = level.KroblesCapacity;
        BattlePointInTreasury = treasury.Bp;
        BattlePointInTreasuryCapacity = level.BpCapacity;
        // Drops an earlier timer, so that two of them can't write SecondsToRefill in turn.
        _countdown.Clear();
        if (!treasury.IsRefillingStarted)
            return;
        // The countdown runs to one full timeout after the start: a refill begun at 10:00 with a
        // timeout of 4 hours ends at 14:00.
        var timer = timerManager.GetClientServerTimer(treasury.StartRefillingTime + definition.RefillTimeout).AddTo(_countdown);
        _countdown.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => SecondsToRefill = seconds);
    }

    private void ShowReward(PlayerMatchRewardDto reward, IMatchContext context)
    {
        // DetailedReceived feeds the received values and DetailedCollected the collected ones.
        // Both give the same type, so the compiler wouldn't notice a mix-up.
        var krobles = reward.DetailedReceived.Get(Resource.Kroble);
        var kroblesCollected = reward.DetailedCollected.Get(Resource.Kroble);
        var points = reward.DetailedReceived.Get(Resource.Bp);
        var pointsCollected = reward.DetailedCollected.Get(Resource.Bp);
        var moreKrobles = GetMultiplied(reward, kroblesCollected);
        var morePoints = GetMultiplied(reward, pointsCollected);
        EnemyBonusPercent = context.LeagueBonusPercent;
        KrobleCollected = kroblesCollected.BaseValue;
        // The multipliers' share is left out and published separately. For a reward that wasn't
        // increased, a base of 100, an enemy bonus of 10 and 50 from multipliers give 110 here and
        // 50 in KroblesFromMultipliersReceived.
        KrobleReceived = krobles.BaseValue + krobles.EnemyBonus;
        TotalKrobleReceived = krobles.Total;
        KroblesFromMultipliersReceived = GetMultiplied(reward, krobles);
        MultiplyKrobles = KroblesFromMultipliersReceived > 0 || reward.IsIncreasedReward;
        // Looks at the collected share, unlike MultiplyKrobles, which looks at the received one.
        MultiplyKroblesIfFirstEmpty = moreKrobles > 0 && reward.IsFirstEmptied;
        BattlePointCollected = pointsCollected.BaseValue;
        BattlePointReceived = points.BaseValue + points.EnemyBonus;
        TotalBattlePointReceived = points.Total;
        BattlePointsTotal = reward.DetailedActual.Get(Resource.Bp).Total;
        BattlePointsFromMultipliersReceived = GetMultiplied(reward, points);
        MultiplyBp = BattlePointsFromMultipliersReceived > 0;
        MultiplyBpIfFirstEmpty = morePoints > 0 && reward.IsFirstEmptied;
        IsTreasuryFirstEmptied = reward.IsFirstEmptied;
        MultiplayerSource = reward.IsIncreasedReward ? MultiplayerSource.FirstWinReward : MultiplayerSource.Good;
        // The treasury amounts and capacities are read from the properties, so ShowTreasury must
        // have run before.
        ResourcesInfo = new(
            KrobleInTreasury, KrobleInTreasuryCapacity, krobles, kroblesCollected,
            BattlePointInTreasury, BattlePointInTreasuryCapacity, points, pointsCollected, IsTreasuryFirstEmptied);
        IsAdBonusApplied = reward.IsAdBonusApplied;
        // The arguments go collected, received, left, first for krobles and then for battle
        // points. These six are plain integers, so a swap would still compile. The amounts left
        // were set by ShowResult.
        MultiplayersInfo = new(
            moreKrobles, KroblesFromMultipliersReceived, KrobleMultiplayersLeft,
            morePoints, BattlePointsFromMultipliersReceived, BpMultiplayersLeft, MultiplayerSource);
        HasKroblesInsurance = reward.HasInsurance;
        KroblesWithoutInsurance = reward.KroblesWithoutInsurance;
        // Needs a start value because TryGetValue isn't called if there are no booster values. For
        // an unknown booster it sets 0 as well.
        var percent = 0;
        HasPlusPercentsMultiplayer = context.BattleBoosterValues?.TryGetValue(reward.KroblePercentBooster, out percent) ?? false;
        PlusPercentsMultiplayerValue = percent;
    }

    /// <summary>
    /// Compares the videos used with the daily limit: with a limit of 3, 2 used videos pass and 3
    /// don't. A missing limit counts as 0 and so refuses. This runs again when the ad rewards
    /// change.
    /// </summary>
    private void UpdateRefillConditions(AdRewardsEntry? rewards) =>
        TreasuryRefillAdConditionsMet = (rewards?.Points.GetValueOrDefault(AdRewardPointCode.TreasuryRefill)?.UsedCount ?? 0)
            < (_giftContext?.AdsDef?.Points.GetValueOrDefault(AdRewardPointCode.TreasuryRefill)?.CountPerDay ?? 0);
}
