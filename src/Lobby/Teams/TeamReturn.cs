namespace Lobby.Teams;

/// <summary>Whoever has lost the line, or closed the game in a match, finds himself among his friends again.</summary>
public sealed class TeamReturn(ITeamManager teamManager) : IProfileFeature
{
    public void Initialize(IUserProfileController userProfile)
    {
        ArgumentNullException.ThrowIfNull(userProfile);
        if (userProfile.IsTeamMember)
            teamManager.RiseForceTeamInvite();
    }

    public void Dispose()
    {
    }
}
