using Client.Features;
using Client.Profile;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.App;

/// <summary>Initializes the VIP pass. Errors are only logged, since the game can be played without it.</summary>
[InitStepOrder(2, typeof(InitStepGetUserProfile))]
public sealed class InitStepVipPass(IVipPassInfo vipPass, IUserProfileController userProfile, ILogger log) : InitStepBase
{
    protected override void OnStart()
    {
        try
        {
            vipPass.Initialize(userProfile);
        }
        catch (Exception exception)
        {
            log.Error("Failed to initialize VIP pass info", exception);
        }
        Done();
    }
}
