using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Ads;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Ads;

namespace Lobby.Gifts;

/// <param name="Rewards">All rewards that were granted.</param>
/// <param name="InitialReward">The reward from which they come, which may be a bundle.</param>
public sealed record ComebackRewardData(IReadOnlyList<StuffRewardDescription> Rewards, StuffRewardDescription? InitialReward);

/// <summary>
/// Requests free rewards. Each request yields one result, even if the server refuses it, or an error if it was lost. Granted rewards arrive
/// with the profile.
/// </summary>
public interface IBonusGiftContext : IReactiveObject<IBonusGiftContext>, ICommunicationContext
{
    AdsDef? Ads { get; }

    VipPassDef? VipPass { get; }

    /// <summary>The videos that the player has watched today.</summary>
    AdRewardsEntry? AdRewardsEntry { get; }

    IObservable<(ActivateBonusCodeStatus Status, IReadOnlyList<StuffRewardDescription> Rewards)> ActivatePromocode(string promocode);

    IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimTutorialReward();

    IObservable<(StatusCode Status, ComebackRewardData Reward)> ClaimComebackRewards();

    /// <param name="userId">The player who has used this player's referral code.</param>
    IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimReferralReward(long userId);

    /// <summary>Refills the treasury after a video.</summary>
    IObservable<AdRewardResultCode> GetAdvertisingVideoRewards(string videoId);

    IObservable<AdRewardResultCode> GetAdvertisingVideoRewardsForQuestReroll(string videoId);

    IObservable<(AdRewardResultCode Result, IReadOnlyList<StuffRewardDescription> Rewards)> GetAdvertisingVideoRewardsForStore(string videoId);

    /// <summary>Asks the server to reset the number of watched videos if a new day has begun.</summary>
    IObservable<(bool WasUpdated, TimeSpan TimeUntilUpdate)> UpdateAdvInfo();

    bool IsAdvertisingPointUnlimited(AdRewardPointCode code);

    int GetAdvertisingPointDailyViewsCount(AdRewardPointCode code);

    /// <summary>Returns how many videos the player has watched today for this kind of reward.</summary>
    int GetUsedCount(AdRewardPointCode code);

    /// <summary>Whether the player can watch another video today for this kind of reward.</summary>
    bool HasVideoLeft(AdRewardPointCode code);

    /// <summary>Whether to offer the VIP pass, which happens after a certain number of videos.</summary>
    bool IsReadyToShowVipPassOffer();
}

public sealed partial class BonusGiftContext(
    IGameServerApi gameServerApi, IUserProfileController profile, IRoomController roomController, ILogger log)
    : ContextBase<IBonusGiftContext>(gameServerApi, roomController, log), IBonusGiftContext
{
    [Observable] public partial AdsDef? Ads { get; private set; }

    [Observable] public partial VipPassDef? VipPass { get; private set; }

    [Observable] public partial AdRewardsEntry? AdRewardsEntry { get; private set; }

    public IObservable<(ActivateBonusCodeStatus Status, IReadOnlyList<StuffRewardDescription> Rewards)> ActivatePromocode(string promocode) =>
        Ask(new PlayerMessage.ActivateBonusCodeC2S { Code = promocode }, static reply => (reply.Status, List(reply.Rewards)));

    public IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimTutorialReward() =>
        Ask(new PlayerMessage.ClaimTutorialRewardC2S(), static reply => (reply.Status, List(reply.Rewards)));

    public IObservable<(StatusCode Status, ComebackRewardData Reward)> ClaimComebackRewards() =>
        Ask(
            new PlayerMessage.ClaimComebackRewardC2S(),
            static reply => (reply.Status, new ComebackRewardData(List(reply.Rewards), reply.InitialReward)),
            isBlocking: false);

    public IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimReferralReward(long userId) =>
        Ask(new PlayerMessage.ClaimReferralRewardC2S { UserId = userId }, static reply => (reply.Status, List(reply.Rewards)));

    public IObservable<AdRewardResultCode> GetAdvertisingVideoRewards(string videoId) =>
        Ask(new PlayerMessage.RefillTreasuryC2S { VideoId = videoId }, static reply => reply.Result);

    public IObservable<AdRewardResultCode> GetAdvertisingVideoRewardsForQuestReroll(string videoId) =>
        Ask(new PlayerMessage.ClaimExtraQuestC2S { VideoId = videoId }, static reply => reply.Result, isBlocking: false);

    public IObservable<(AdRewardResultCode Result, IReadOnlyList<StuffRewardDescription> Rewards)> GetAdvertisingVideoRewardsForStore(string videoId) =>
        Ask(new PlayerMessage.ClaimStoreGiftC2S { VideoId = videoId }, static reply => (reply.Result, List(reply.Rewards)));

    public IObservable<(bool WasUpdated, TimeSpan TimeUntilUpdate)> UpdateAdvInfo() =>
        Ask(new PlayerMessage.CheckAdTimerC2S(), static reply => (reply.WasUpdated, reply.TimeUntilUpdate), isBlocking: false);

    public bool IsAdvertisingPointUnlimited(AdRewardPointCode code) => Ads?.Points.GetValueOrDefault(code) is { CountPerDay: 0 };

    public int GetAdvertisingPointDailyViewsCount(AdRewardPointCode code)
    {
        if (Ads?.Points.GetValueOrDefault(code) is { } point)
            return point.CountPerDay;
        Log.Error($"Config for {code} not found.");
        return 0;
    }

    public int GetUsedCount(AdRewardPointCode code) => AdRewardsEntry?.Points.GetValueOrDefault(code)?.UsedCount ?? 0;

    public bool HasVideoLeft(AdRewardPointCode code) =>
        IsAdvertisingPointUnlimited(code) || GetAdvertisingPointDailyViewsCount(code) > GetUsedCount(code);

    public bool IsReadyToShowVipPassOffer() => !profile.Licences.HasLicence(LicenceFlags.RoleVipPass) && !profile.IsOnboardInProgress
        && VipPass.IsOfferDue(profile.AdRewards);

    protected override void OnInitialize()
    {
        (Ads, VipPass) = (BaseDataFacade.Instance.Ads, BaseDataFacade.Instance.VipPass);
        CompositeDisposable!.Follow(profile, profile => profile.AdRewards, entry => AdRewardsEntry = entry);
    }

    private static IReadOnlyList<StuffRewardDescription> List(IEnumerable<StuffRewardDescription?>? rewards) =>
        [.. (rewards ?? []).OfType<StuffRewardDescription>()];
}
