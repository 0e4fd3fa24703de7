/*
 * Initializes the tutorial state from the user profile, which InitStepGetUserProfile must have
 * filled before.
 */
using Client.Features;
using Client.Profile;

namespace Client.App;

[InitStepOrder(2, typeof(InitStepGetUserProfile))]
public sealed class InitStepMetaTutorialState(IUserProfileController userProfile, IMetaTutorialStateModel metaTutorial) : InitStepBase
{
    protected override void OnStart()
    {
        metaTutorial.Initialize(userProfile);
        Done();
    }
}
