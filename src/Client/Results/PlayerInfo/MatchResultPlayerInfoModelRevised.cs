/*
 * Assembles the player's part of the match result screen from sub-models and decides which ways to
 * continue are open. OnInitialize creates some sub-models through the factory, initializes the
 * injected ones by hand, and then reads the match context to set the flags for playing again and
 * refilling the treasury. The context is kept, because GetReasonForRateUs looks at it later, when
 * IsRateUsPopupAllowed is called. The spending report comes last, as it needs the match reward and
 * the treasury capacities.
 */
using Client.App;
using Client.Battle;
using Client.Events.Analytics;
using Client.Features;
using Client.Platform;
using Client.RateUs;
using Core.Client.UI;
using Core.Rx;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Results;

/// <summary>The player's rewards for the match, and the ways to continue.</summary>
public sealed partial class MatchResultPlayerInfoModelRevised(
    IRoomController roomController,
    ResourcesResult resourcesResult,
    TreasuryResult treasuryResult,
    ActiveBonusInfoProvider bonusInfo,
    ISubModelFactory subModelFactory,
    ILocalPlayerPrefs preferences,
    IStoreReviewManager storeReview,
    IMetaTutorialStateModel metaTutorial,
    IAdRewardsInfo adRewardsInfo,
    ITeamManager teamManager,
    TimeProvider time,
    ILogger log) : ModelWithSubModelBase<MatchResultPlayerInfoModelRevised>(subModelFactory, log)
{
    // After every third match the player returns to the lobby.
    private const int MatchesInRow = 3;

    // A match with one of these results is good enough to ask the player for a rating.
    private const int MinKillAssistsToAllowRateUs = 4;
    private const int MinKroblesToAllowRateUs = 200;

    /// <summary>
    /// Null before OnInitialize and when there is no room, so its readers have to allow for that.
    /// </summary>
    private IMatchContext? _matchContext;
    private bool _wasRateUsOffered;

    public ResourcesResult ResourcesResult => resourcesResult;

    public TreasuryResult TreasuryResult => treasuryResult;

    public ActiveBonusInfoProvider BonusInfo => bonusInfo;

    [Observable] public partial RankSubModel? RankSubModel { get; private set; }

    [Observable] public partial CharacterSubModel? CharacterSubModel { get; private set; }

    [Observable] public partial MatchResultQuestsSubModel? QuestsSubModel { get; private set; }

    [Observable] public partial AdButtonSubModel? AdButtonSubModel { get; private set; }

    [Observable] public partial bool IsPlayAgainAvailable { get; private set; }

    [Observable] public partial bool IsTreasuryRefillAvailable { get; private set; }

    public void ExitFromMatchResult() => roomController.RoomJoin(RoomTypeCode.Meta);

    public void PlayAgain() => roomController.RoomJoin(RoomTypeCode.MatchMaking);

    /// <summary>Whether to ask the player for a rating now. Depends on earlier answers, and returns true at most once per screen.</summary>
    public bool IsRateUsPopupAllowed(out RatingScenarios reason)
    {
        // reason can hold a value although the method returns false, for example while the
        // tutorial isn't finished, so callers have to check the result.
        reason = GetReasonForRateUs();
        if (reason == RatingScenarios.None || _wasRateUsOffered || storeReview.IsBlocked || !metaTutorial.IsTutorialFinished
            || !preferences.IsRateUsAllowed(time.GetLocalNow().DateTime))
            return false;
        _wasRateUsOffered = true;
        return true;
    }

    protected override void OnInitialize()
    {
        RankSubModel = CreateSubModel<RankSubModel>().AddTo(CompositeDisposable);
        CharacterSubModel = CreateSubModel<CharacterSubModel>().AddTo(CompositeDisposable);
        QuestsSubModel = CreateSubModel<MatchResultQuestsSubModel>().AddTo(CompositeDisposable);
        // These models are injected, not made by CreateSubModel, so they are initialized here and
        // tied to the lifetime of this model. treasuryResult has to be ready before its Capacities
        // are read for the report.
        foreach (var subModel in new IModel[] { resourcesResult, treasuryResult, bonusInfo })
        {
            subModel.Initialize();
            CompositeDisposable.Add(subModel);
        }
        _matchContext = roomController.Room?.RequestContext<IMatchContext>();
        if (_matchContext is not { } context)
            return;
        if (context.IsMatchByInvitation)
            teamManager.RiseForceTeamInvite();
        var ownResult = context.Results?.FirstOrDefault(static result => result.IsCurrent);
        // A missing own result doesn't rule out another match. With one, battle counts of 4 and 5
        // allow it, and 6 doesn't.
        IsPlayAgainAvailable = !context.IsMatchByInvitation
            && !context.GameModeIdent.IsTutorialOrOnboardMode()
            && (ownResult is null || ownResult.BattleCount % MatchesInRow != 0);
        IsTreasuryRefillAvailable = IsTreasuryRefillAllowed(context);
        // Created before the reward is checked, so the button exists even without a reward, and
        // only the report is skipped.
        AdButtonSubModel = CreateSubModel<AdButtonSubModel>().AddTo(CompositeDisposable);
        if (context.MatchReward is not { } reward)
            return;
        ResultsReport.PublishSpending(
            context,
            ownResult?.BattleCount ?? 0,
            reward.DetailedActual,
            treasuryResult.Capacities[Resource.Kroble],
            treasuryResult.Capacities[Resource.Bp],
            reward.DetailedReceived.Get(Resource.Kroble).FromMultipliers,
            reward.DetailedReceived.Get(Resource.Bp).FromMultipliers);
    }

    /// <summary>
    /// Krobles are checked first, so a match that reaches both limits gives GetEnoughKrobles alone.
    /// The parentheses end the null-conditional chain: Get is called even without a reward and has
    /// to accept null. If there is no own result, the comparison of kill assists is false.
    /// </summary>
    private RatingScenarios GetReasonForRateUs() =>
        (_matchContext?.MatchReward?.DetailedActual).Get(Resource.Kroble).BaseValue >= MinKroblesToAllowRateUs ? RatingScenarios.GetEnoughKrobles
        : _matchContext?.Results?.FirstOrDefault(static result => result.IsCurrent)?.KillAssists >= MinKillAssistsToAllowRateUs
            ? RatingScenarios.GetEnoughKillAssists
            : RatingScenarios.None;

    private bool IsTreasuryRefillAllowed(IMatchContext context)
    {
        var limits = roomController.Room?.RequestContext<IMatchBonusGiftContext>()?.AdsDef?.Points;
        // Without a configured limit, a treasury or at least one level there is nothing to decide
        // on, so the refill is refused. The level check also keeps the clamp below valid.
        if (limits?.GetValueOrDefault(AdRewardPointCode.TreasuryRefill) is not { } limit
            || context is not { Treasury: { } treasury, TreasuryDef: { Levels.Count: > 0 } def })
            return false;
        var used = adRewardsInfo.AdRewards?.Points.GetValueOrDefault(AdRewardPointCode.TreasuryRefill)?.UsedCount ?? 0;
        // A daily count of 0 means no limit. With a count of 3, 2 used videos leave one and pass,
        // while 3 leave none.
        if (limit.CountPerDay != 0 && limit.CountPerDay - used < 1)
            return false;
        var level = def.Levels[Math.Clamp(treasury.Level, 0, def.Levels.Count - 1)];
        // One resource below its capacity is enough. Only a treasury with both of them full
        // refuses the refill here.
        return treasury.Bp < level.BpCapacity || treasury.Krobles < level.KroblesCapacity;
    }
}
