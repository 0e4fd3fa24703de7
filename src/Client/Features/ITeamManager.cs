namespace Client.Features;

/// <summary>The friends whom a player plays with.</summary>
public interface ITeamManager
{
    /// <summary>The queue is to ask first whom the player wants to play with.</summary>
    bool ForceTeamInviteRequired { get; }

    void RiseForceTeamInvite();
}
