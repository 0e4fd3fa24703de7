namespace Lobby.Teams;

/// <summary>Brings players back to their team if they have lost the connection or restarted the game.</summary>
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
