/*
 * Requests the state that the server shares after login and distributes it to the models.
 * HandleReply fills them in order and then passes the whole reply to Done as the step's result.
 * Request errors and errors while applying the reply have separate codes.
 */
using Client.Features;
using Client.Server;
using Core.Rx;
using Game.Common.Helpers;
using Game.Common.Protocol;

namespace Client.App;

[InitStepOrder(2, typeof(InitStepAuth))]
public sealed class InitStepInitialState(
    IGameServerApi gameServerApi, IGameServerState serverState, IBattlePassSeasonModel battlePassSeason, IReferralBonusStateModel referralBonus) : InitStepBase
{
    protected override void OnStart() => gameServerApi.Request(new PlayerMessage.InitialStateC2S())
        .Send(HandleReply, error => Fail(AppExceptionCode.GameLogic_InitStep_GetInitialState, error))!
        .AddTo(CompositeDisposable);

    private void HandleReply(PlayerMessage.InitialStateS2C reply)
    {
        try
        {
            // Comes before battlePassSeason.Initialize, which takes no arguments, so the season ID
            // is already in the server state by then.
            serverState.Init(
                reply.ServerDatetime,
                reply.TrophyRoadSeasonEnding,
                reply.BattlePassSeasonId,
                [.. (reply.LocationsByGameModes ?? []).OfType<ZoviGameModeDto>()],
                reply.PrivacyPolicyVersion);
            BoxDateTime.Initialize(reply.BoxTimeOffset);
            battlePassSeason.Initialize();
            referralBonus.Initialize(reply.ReferralCode, reply.ReferralCodeMaxActivationsPerWeek);
        }
        catch (Exception exception)
        {
            Fail(AppExceptionCode.GameLogic_InitStep_InitialState, exception);
            return;
        }
        Done(reply);
    }
}
