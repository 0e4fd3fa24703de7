/*
 * Requests the current game mode slots and hands them to the game mode controller. It relies on
 * the profile from InitStepGetUserProfile for the selected mode, and the request asks the server
 * not to send the profile again. Both kinds of error share one code.
 */
using Client.Features;
using Client.Profile;
using Client.Server;
using Core.Rx;
using Game.Common.Entities.Modes;
using Game.Common.Protocol;

namespace Client.App;

[InitStepOrder(2, typeof(InitStepGetUserProfile))]
public sealed class InitStepRefreshGameModeSlots(IUserProfileController userProfile, IGameServerApi gameServerApi, IGameModeController gameModes)
    : InitStepBase
{
    protected override void OnStart() => gameServerApi.Request(new PlayerMessage.RefreshGmSlotsC2S { SendProfile = false })
        .Send(HandleReply, error => Fail(AppExceptionCode.GameLogic_GameModeSlots, error))!
        .AddTo(CompositeDisposable);

    private void HandleReply(PlayerMessage.RefreshGmSlotsS2C reply)
    {
        try
        {
            // A missing list becomes empty, and OfType leaves out null entries, so the controller
            // gets only real slots.
            gameModes.SetInitialGameModeSlots(
                [.. (reply.GameModeSlots ?? []).OfType<GameModeSlotDto>()], reply.ClickReward, userProfile.CurrentGameMode);
        }
        catch (Exception exception)
        {
            Fail(AppExceptionCode.GameLogic_GameModeSlots, exception);
            return;
        }
        Done();
    }
}
