using Core.Reactive;

namespace Client.Features;

/// <summary>Remembers that the player is wanted in a team, until its room has opened.</summary>
public interface ITeamManager : IReactiveObject<ITeamManager>
{
    /// <summary>The lobby is to open with the team's room.</summary>
    bool ForceTeamInviteRequired { get; }

    /// <summary>Of the team that he has been invited to; none to come back to his own.</summary>
    string? UserAcceptedTeamCode { get; }

    void RiseForceTeamInvite();

    void HandleForceTeamInvite();

    void Reset();
}

public sealed partial class TeamManager : ReactiveObject<ITeamManager>, ITeamManager
{
    [Observable] public partial bool ForceTeamInviteRequired { get; private set; }

    [Observable] public partial string? UserAcceptedTeamCode { get; private set; }

    public void RiseForceTeamInvite() => ForceTeamInviteRequired = true;

    public void HandleForceTeamInvite() => ForceTeamInviteRequired = false;

    public void Reset()
    {
        ForceTeamInviteRequired = false;
        UserAcceptedTeamCode = null;
    }
}
