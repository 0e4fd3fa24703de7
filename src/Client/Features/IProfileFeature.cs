using Client.Profile;

namespace Client.Features;

/// <summary>
/// A feature that needs the player's profile. It is initialized when the profile has been loaded, and disposed before the game restarts.
/// </summary>
public interface IProfileFeature : IDisposable
{
    void Initialize(IUserProfileController userProfile);
}
