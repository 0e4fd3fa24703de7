/*
 * Asks the server for the rewards of watched videos and reports the outcome through two
 * observables, since the request methods return nothing. A reply is passed on with the server's
 * code, be it an approval or a refusal, and a failed request is logged and passed on as null.
 * OnInitialize also copies the ad and VIP pass definitions, so that a screen can read them here.
 * The subjects end with the context, in OnDispose.
 */
using Client.App;
using Client.Server;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Ads;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Battle;

/// <summary>The reward for a video that was watched after a match.</summary>
public readonly record struct BattleBonusRewards(int Bp, int Krobles, int BonusCount)
{
    public override string ToString() => $"BP: {Bp}; Krobles: {Krobles}; BonusCount: {BonusCount}.";
}

/// <summary>Rewards for videos that are watched after a match. Subscribe before sending a request.</summary>
public interface IMatchBonusGiftContext : IReactiveObject<IMatchBonusGiftContext>
{
    /// <summary>
    /// Null until OnInitialize has read it from the definitions. The same holds for VipPass.
    /// </summary>
    AdsDef? AdsDef { get; }

    VipPassDef? VipPass { get; }

    /// <summary>Emits the result of each request. The code is null if the request has failed.</summary>
    IObservable<(AdRewardResultCode? Code, BattleBonusRewards Rewards)> OnBattleBonusClaimed { get; }

    /// <inheritdoc cref="OnBattleBonusClaimed"/>
    IObservable<AdRewardResultCode?> OnTreasuryRefilled { get; }

    /// <summary>
    /// The outcome comes through OnBattleBonusClaimed. It doesn't carry the video id, so a
    /// subscriber can't tell from it which request it belongs to.
    /// </summary>
    void RequestClaimBattleReward(string videoId);

    void RequestTreasuryRefill(string videoId);
}

public sealed partial class MatchBonusGiftContext(IGameServerApi gameServerApi, IRoomController roomController, ILogger log)
    : ContextBase<IMatchBonusGiftContext>(gameServerApi, roomController, log), IMatchBonusGiftContext
{
    // Kept for the life of the room, since the player can try again after a rejected request.
    private readonly ISubject<(AdRewardResultCode?, BattleBonusRewards)> _battleBonusClaimed =
        RxExtensions.CreateSubject<(AdRewardResultCode?, BattleBonusRewards)>();

    /// <summary>
    /// Carries the code alone: the reply's amounts, if a caller needs them, aren't forwarded as
    /// they are for the battle bonus.
    /// </summary>
    private readonly ISubject<AdRewardResultCode?> _treasuryRefilled = RxExtensions.CreateSubject<AdRewardResultCode?>();

    [Observable] public partial AdsDef? AdsDef { get; private set; }

    [Observable] public partial VipPassDef? VipPass { get; private set; }

    public IObservable<(AdRewardResultCode? Code, BattleBonusRewards Rewards)> OnBattleBonusClaimed => _battleBonusClaimed;

    public IObservable<AdRewardResultCode?> OnTreasuryRefilled => _treasuryRefilled;

    public void RequestClaimBattleReward(string videoId) =>
        GameServerApi.Request(new PlayerMessage.ClaimBattleBonusC2S { VideoId = videoId }).SetBlocking(true).Send(
            reply => _battleBonusClaimed.OnNext((reply.Result, new BattleBonusRewards(reply.Bp, reply.Krobles, reply.BonusCount))),
            error =>
            {
                Log.Error("The bonus wasn't claimed", error);
                // The default rewards are all zeros, so check the code before showing amounts. The
                // failure is sent with OnNext because OnError would end the sequence, and
                // subscribers would hear nothing of a later attempt.
                _battleBonusClaimed.OnNext((null, default));
            });

    /// <summary>
    /// Takes the same path as the battle bonus, but reports to OnTreasuryRefilled.
    /// </summary>
    public void RequestTreasuryRefill(string videoId) =>
        GameServerApi.Request(new PlayerMessage.RefillTreasuryC2S { VideoId = videoId }).SetBlocking(true).Send(
            reply => _treasuryRefilled.OnNext(reply.Result),
            error =>
            {
                Log.Error("The treasury wasn't refilled", error);
                // Here too a null value and not OnError, so that the subject stays usable for
                // another try.
                _treasuryRefilled.OnNext(null);
            });

    protected override void OnInitialize()
    {
        AdsDef = BaseDataFacade.Instance.Ads;
        VipPass = BaseDataFacade.Instance.VipPass;
    }

    protected override void OnDispose()
    {
        _battleBonusClaimed.Dispose();
        _treasuryRefilled.Dispose();
    }
}
