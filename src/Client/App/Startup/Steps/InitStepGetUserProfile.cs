/*
 * Requests the player's profile and sets up everything that is built on it. A failed request and a
 * failed initialization report different codes.
 */
using Client.Features;
using Client.Profile;
using Client.Server;
using Core.Rx;
using Game.Common.Protocol;

namespace Client.App;

[InitStepOrder(2, typeof(InitStepInitialState))]
public sealed class InitStepGetUserProfile(
    IGameServerApi gameServerApi, IUserProfileController userProfile, IUserRuntimeProfile runtimeProfile, IEnumerable<IProfileFeature> features)
    : InitStepBase
{
    protected override void OnStart() => gameServerApi.Request(new PlayerMessage.GetProfileC2S())
        .Send(HandleReply, error => Fail(AppExceptionCode.GameLogic_Profile_GetInitial, error))!
        .AddTo(CompositeDisposable);

    private void HandleReply(PlayerMessage.GetProfileS2C reply)
    {
        try
        {
            // The profile must come first because each feature reads from it; the runtime profile
            // follows once the features are ready. An exception, also for a missing profile, skips
            // the rest.
            userProfile.Initialize(reply.Profile ?? throw new InvalidDataException("The profile is missing"));
            foreach (var feature in features)
                feature.Initialize(userProfile);
            runtimeProfile.Initialize();
        }
        catch (Exception exception)
        {
            Fail(AppExceptionCode.GameLogic_Profile_Initialize, exception);
            return;
        }
        // Outside the try block, so an exception from Done isn't reported as a profile error.
        Done();
    }
}
