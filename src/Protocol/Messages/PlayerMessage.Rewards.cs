/*
 * Carries purchases, bonus codes, timers and claims of rewards. A claim derives from
 * RpcRequestPlayerMessage with its answer's type as the argument, and the answer usually joins a
 * result code with the rewards. Claims for watched videos share two abstract bases, which put the
 * video id into the request and an AdRewardResultCode into the answer. The two messages about
 * special offers derive straight from PlayerMessage and have no typed answer. In StatusCode,
 * ActivateBonusCodeStatus and AdRewardResultCode, 0 is a failure and 1 is success, so a code that
 * was never set reads as a failure.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;

namespace Game.Common.Protocol;

// Messages for the shop, the passes and all rewards that players claim.
public abstract partial class PlayerMessage
{
    /// <summary>Buys a good with in-game currency.</summary>
    [ProtoSubtype(Type.InAppPurchaseInternalC2S)]
    public sealed partial class InAppPurchaseInternalC2S : RpcRequestPlayerMessage<InAppPurchaseInternalS2C>
    {
        /// <summary>
        /// The request holds just the id, so the price and the contents have to be looked up by it.
        /// </summary>
        public int GoodId;
    }

    [ProtoSubtype(Type.InAppPurchaseInternalS2C)]
    public sealed partial class InAppPurchaseInternalS2C : RpcPlayerMessage
    {
        public StatusCode Status;
        public StuffRewardDescription?[]? Rewards;
    }

    /// <summary>Reports special offers that the player has skipped, by the ids of their goods.</summary>
    [ProtoSubtype(Type.SkipSpecialOfferStateC2S)]
    public sealed partial class SkipSpecialOfferStateC2S : PlayerMessage
    {
        public int[]? SpecialOfferIds;
    }

    [ProtoSubtype(Type.GetUpdateSpecialOfferC2S)]
    public sealed partial class GetUpdateSpecialOfferC2S : PlayerMessage;

    [ProtoSubtype(Type.ActivateBonusCodeC2S)]
    public sealed partial class ActivateBonusCodeC2S : RpcRequestPlayerMessage<ActivateBonusCodeS2C>
    {
        public string? Code;
    }

    [ProtoSubtype(Type.ActivateBonusCodeS2C)]
    public sealed partial class ActivateBonusCodeS2C : RpcPlayerMessage
    {
        /// <summary>
        /// Tells why a code was refused, which StatusCode with just Error and Ok couldn't. For
        /// example, 3 means that the code isn't active yet and 4 that it has expired, so of these
        /// two only the first is worth another try later.
        /// </summary>
        public ActivateBonusCodeStatus Status;
        public StuffRewardDescription?[]? Rewards;
    }

    [ProtoSubtype(Type.GetTrophyRoadRewardC2S)]
    public sealed partial class GetTrophyRoadRewardC2S : RpcRequestPlayerMessage<GetTrophyRoadRewardS2C>
    {
        public int GoalId;
    }

    [ProtoSubtype(Type.GetTrophyRoadRewardS2C)]
    public sealed partial class GetTrophyRoadRewardS2C : RpcPlayerMessage
    {
        public StatusCode Status;
        public List<StuffRewardDescription?>? Rewards;
    }

    [ProtoSubtype(Type.GetBattlePassRewardC2S)]
    public sealed partial class GetBattlePassRewardC2S : RpcRequestPlayerMessage<GetBattlePassRewardS2C>
    {
        public int TierId;
        /// <summary>
        /// Needed besides the tier, because a tier id alone doesn't name a reward: a claim covers
        /// one type of one tier, and another type takes another request.
        /// </summary>
        public BattlePassRewardType RewardType;
    }

    [ProtoSubtype(Type.GetBattlePassRewardS2C)]
    public sealed partial class GetBattlePassRewardS2C : RpcPlayerMessage
    {
        /// <summary>
        /// Named Result here, but of type StatusCode like the Status fields of other answers, so Ok
        /// is success.
        /// </summary>
        public StatusCode Result;
        public List<StuffRewardDescription?>? Rewards;
    }

    /// <summary>Reports that the player has seen the current season.</summary>
    [ProtoSubtype(Type.UpdateShownBattlePassSeasonC2S)]
    public sealed partial class UpdateShownBattlePassSeasonC2S : RpcRequestPlayerMessage<UpdateShownBattlePassSeasonS2C>;

    [ProtoSubtype(Type.UpdateShownBattlePassSeasonS2C)]
    public sealed partial class UpdateShownBattlePassSeasonS2C : RpcPlayerMessage
    {
        /// <summary>The unclaimed rewards of earlier seasons.</summary>
        public List<StuffRewardDescription?>? Rewards;
    }

    [ProtoSubtype(Type.CheckTreasuryTimerC2S)]
    public sealed partial class CheckTreasuryTimerC2S : RpcRequestPlayerMessage<CheckTreasuryTimerS2C>;

    [ProtoSubtype(Type.CheckTreasuryTimerS2C)]
    public sealed partial class CheckTreasuryTimerS2C : RpcPlayerMessage
    {
        public bool WasUpdated;

        /// <summary>The maximum value if no countdown is running.</summary>
        public TimeSpan TimeUntilUpdate;
    }

    [ProtoSubtype(Type.CheckRewardTimerC2S)]
    public sealed partial class CheckRewardTimerC2S : RpcRequestPlayerMessage<CheckRewardTimerS2C>
    {
        /// <summary>
        /// DailyRewardRegular is 0, so a request that leaves this unset checks the regular daily
        /// reward. The answer doesn't name the timer, so the client has to know from its request
        /// which one the remaining time belongs to.
        /// </summary>
        public RewardTimerType RewardTimerType;
    }

    [ProtoSubtype(Type.CheckRewardTimerS2C)]
    public sealed partial class CheckRewardTimerS2C : RpcPlayerMessage
    {
        public bool WasUpdated;
        /// <summary>
        /// This is a span, not a point in time, so the client has to count it down from the arrival
        /// of the answer, and its clock needn't agree with the server's.
        /// </summary>
        public TimeSpan TimeUntilUpdate;
    }

    [ProtoSubtype(Type.CheckAdTimerC2S)]
    public sealed partial class CheckAdTimerC2S : RpcRequestPlayerMessage<CheckAdTimerS2C>;

    [ProtoSubtype(Type.CheckAdTimerS2C)]
    public sealed partial class CheckAdTimerS2C : RpcPlayerMessage
    {
        public bool WasUpdated;
        public TimeSpan TimeUntilUpdate;
    }

    /// <summary>The base of requests for the reward of a watched video.</summary>
    public abstract class AdRewardRequestBase<TResponse> : RpcRequestPlayerMessage<TResponse>
        where TResponse : AdRewardResponseBase
    {
        /// <summary>
        /// Sits in the base, so the requests derived from it need no fields of their own and differ
        /// just by their type.
        /// </summary>
        public string? VideoId;
    }

    /// <summary>
    /// The constraint on AdRewardRequestBase admits just answers derived from this class, so code
    /// that handles these requests generically can read Result without knowing the concrete type. A
    /// new video reward needs an answer that derives from it, or its request doesn't compile.
    /// </summary>
    public abstract class AdRewardResponseBase : RpcPlayerMessage
    {
        public AdRewardResultCode Result;
    }

    [ProtoSubtype(Type.RefillTreasuryC2S)]
    public sealed partial class RefillTreasuryC2S : AdRewardRequestBase<RefillTreasuryS2C>;

    [ProtoSubtype(Type.RefillTreasuryS2C)]
    public sealed partial class RefillTreasuryS2C : AdRewardResponseBase;

    [ProtoSubtype(Type.ClaimExtraQuestC2S)]
    public sealed partial class ClaimExtraQuestC2S : AdRewardRequestBase<ClaimExtraQuestS2C>;

    [ProtoSubtype(Type.ClaimExtraQuestS2C)]
    public sealed partial class ClaimExtraQuestS2C : AdRewardResponseBase;

    [ProtoSubtype(Type.ClaimStoreGiftC2S)]
    public sealed partial class ClaimStoreGiftC2S : AdRewardRequestBase<ClaimStoreGiftS2C>;

    [ProtoSubtype(Type.ClaimStoreGiftS2C)]
    public sealed partial class ClaimStoreGiftS2C : AdRewardResponseBase
    {
        public StuffRewardDescription?[]? Rewards;
    }

    [ProtoSubtype(Type.ClaimBattleBonusC2S)]
    public sealed partial class ClaimBattleBonusC2S : AdRewardRequestBase<ClaimBattleBonusS2C>;

    [ProtoSubtype(Type.ClaimBattleBonusS2C)]
    public sealed partial class ClaimBattleBonusS2C : AdRewardResponseBase
    {
        public int Krobles;
        public int Bp;

        /// <summary>The number of further matches that get a bonus for this video.</summary>
        public int BonusCount;
    }

    [ProtoSubtype(Type.ClaimTutorialRewardC2S)]
    public sealed partial class ClaimTutorialRewardC2S : RpcRequestPlayerMessage<ClaimTutorialRewardS2C>;

    [ProtoSubtype(Type.ClaimTutorialRewardS2C)]
    public sealed partial class ClaimTutorialRewardS2C : RpcPlayerMessage
    {
        public StatusCode Status;
        public List<StuffRewardDescription?>? Rewards;
    }

    [ProtoSubtype(Type.ClaimComebackRewardC2S)]
    public sealed partial class ClaimComebackRewardC2S : RpcRequestPlayerMessage<ClaimComebackRewardS2C>;

    [ProtoSubtype(Type.ClaimComebackRewardS2C)]
    public sealed partial class ClaimComebackRewardS2C : RpcPlayerMessage
    {
        public StatusCode Status;
        public List<StuffRewardDescription?>? Rewards;

        /// <summary>The reward as it was offered, which may be a set.</summary>
        public StuffRewardDescription? InitialReward;
    }

    [ProtoSubtype(Type.ClaimReferralRewardC2S)]
    public sealed partial class ClaimReferralRewardC2S : RpcRequestPlayerMessage<ClaimReferralRewardS2C>
    {
        /// <summary>The user who has activated the player's code.</summary>
        public long UserId;
    }

    [ProtoSubtype(Type.ClaimReferralRewardS2C)]
    public sealed partial class ClaimReferralRewardS2C : RpcPlayerMessage
    {
        public StatusCode Status;
        public StuffRewardDescription?[]? Rewards;
    }

    [ProtoSubtype(Type.ClaimDailyLoginRewardC2S)]
    public sealed partial class ClaimDailyLoginRewardC2S : RpcRequestPlayerMessage<ClaimDailyLoginRewardS2C>;

    [ProtoSubtype(Type.ClaimDailyLoginRewardS2C)]
    public sealed partial class ClaimDailyLoginRewardS2C : RpcPlayerMessage
    {
        public StatusCode Status;
        public StuffRewardDescription?[]? Rewards;
    }
}

public enum ActivateBonusCodeStatus
{
    UnknownError = 0,
    Success = 1,
    NotExists = 2,
    NotYetActive = 3,
    Expired = 4,
    AlreadyActivated = 5,
    CountExceeded = 6,
    FeatureUnavailable = 7,
}

/// <summary>
/// Selects the timer in CheckRewardTimerC2S. The treasury and the ads have timer requests of their
/// own, so they have no value here.
/// </summary>
public enum RewardTimerType
{
    DailyRewardRegular = 0,
    DailyRewardVip = 1,
    DailyLoginReward = 2,
}

/// <summary>
/// Shared by the answers that derive from AdRewardResponseBase. Separate values for a reached limit
/// and a failing video service let the client tell the two apart.
/// </summary>
public enum AdRewardResultCode
{
    UnknownError = 0,
    Success = 1,
    LimitExceeded = 2,
    VideoServiceError = 3,
}
