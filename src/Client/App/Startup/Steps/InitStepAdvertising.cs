/*
 * Initializes advertising with the profile id and the server's box id, then the ad rewards, and
 * reports an exception from either as a failed step.
 */
using Client.Platform;
using Client.Profile;
using Client.Server;

namespace Client.App;

[InitStepOrder(2, typeof(InitStepGetUserProfile))]
public sealed class InitStepAdvertising(
    IAdvertisingManager advertisingManager, IServerDiscoveryService serverDiscovery, IAdRewardsInfo adRewardsInfo, IUserProfileController userProfile)
    : InitStepBase
{
    /// <summary>
    /// Only checks that the server step has left a bool result, whose value is ignored. That step
    /// isn't declared as a dependency here, so it has to come earlier by other means.
    /// </summary>
    protected override bool Prerequisites() => ProvideStepResult<InitStepGetServers, bool>(out _);

    protected override void OnStart()
    {
        try
        {
            advertisingManager.Initialize(userProfile.ProfileId, serverDiscovery.BoxId);
            adRewardsInfo.Initialize(userProfile);
            Done();
        }
        catch (Exception exception)
        {
            Fail(AppExceptionCode.Advertising_Initialize, exception);
        }
    }
}
