using Client.Profile;

namespace Client.Features;

/// <summary>
/// A part of the game that begins with the player's profile. All of them are started when it has come, and ended before the game starts
/// anew.
/// </summary>
public interface IProfileFeature : IDisposable
{
    void Initialize(IUserProfileController userProfile);
}
