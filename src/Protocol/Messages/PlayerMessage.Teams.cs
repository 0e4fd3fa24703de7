/*
 * Carries the conversation about invitation teams: creating or joining by token, leaving, setting
 * a member's status and kicking. Those four requests each name their reply class through
 * RpcRequestPlayerMessage, so request and reply are paired by RequestId, and each reply holds a
 * result code from its own enum. The membership check and the team change are plain messages
 * without that number. TeamInviteChangeS2C brings the team itself as a TeamDto with its list of
 * members.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;

namespace Game.Common.Protocol;

// Messages for teams that players join by invitation.
public abstract partial class PlayerMessage
{
    [ProtoSubtype(Type.TeamInviteCreateOrJoinC2S)]
    public sealed partial class TeamInviteCreateOrJoinC2S : RpcRequestPlayerMessage<TeamInviteCreateOrJoinS2C>
    {
        /// <summary>Empty to create a team.</summary>
        public string? TeamInviteToken;
    }

    [ProtoSubtype(Type.TeamInviteCreateOrJoinS2C)]
    public sealed partial class TeamInviteCreateOrJoinS2C : RpcPlayerMessage
    {
        /// <summary>
        /// One request serves both creating and joining, so there are two successes, 1 and 2; a
        /// test for success must accept both.
        /// </summary>
        public TeamInviteJoinCode Code;
        public string? TeamInviteToken;
    }

    [ProtoSubtype(Type.TeamInviteLeaveC2S)]
    public sealed partial class TeamInviteLeaveC2S : RpcRequestPlayerMessage<TeamInviteLeaveS2C>;

    [ProtoSubtype(Type.TeamInviteLeaveS2C)]
    public sealed partial class TeamInviteLeaveS2C : RpcPlayerMessage
    {
        public TeamInviteLeaveCode Code;
    }

    [ProtoSubtype(Type.TeamInviteSetStatusC2S)]
    public sealed partial class TeamInviteSetStatusC2S : RpcRequestPlayerMessage<TeamInviteSetStatusS2C>
    {
        public TeamInviteMemberStatus Status;
    }

    [ProtoSubtype(Type.TeamInviteSetStatusS2C)]
    public sealed partial class TeamInviteSetStatusS2C : RpcPlayerMessage
    {
        public TeamInviteSetStatusCode Code;
    }

    /// <summary>Asks the server to check whether the sender is still in a team.</summary>
    [ProtoSubtype(Type.TeamInviteCheckIsTeamMemberStatusC2S)]
    public sealed partial class TeamInviteCheckIsTeamMemberStatusC2S : PlayerMessage;

    [ProtoSubtype(Type.TeamInviteChangeS2C)]
    public sealed partial class TeamInviteChangeS2C : PlayerMessage
    {
        public TeamDto? TeamDescriptor;
    }

    [ProtoSubtype(Type.TeamInviteKickC2S)]
    public sealed partial class TeamInviteKickC2S : RpcRequestPlayerMessage<TeamInviteKickS2C>
    {
        /// <summary>
        /// The member to remove. The reply has separate codes for a sender who doesn't lead the
        /// team, a target outside it and a target who is the sender.
        /// </summary>
        public long UserId;
    }

    [ProtoSubtype(Type.TeamInviteKickS2C)]
    public sealed partial class TeamInviteKickS2C : RpcPlayerMessage
    {
        public TeamInviteKickCode Code;
    }
}

[ProtoRecord]
public sealed partial class TeamDto
{
    public string? Token;
    public TeamInviteState State;
    public long LeaderId;
    public GameModeCode GameMode;
    /// <summary>
    /// Starts as an empty list, but the type allows both a null list and null elements, so readers
    /// must handle both.
    /// </summary>
    public List<TeamMemberDto?>? Members = [];
    public int League;
    /// <summary>
    /// Marked NotSent, so a receiver can't expect the sender's value here.
    /// </summary>
    [NotSent] public int LocationId;
}

[ProtoRecord]
public sealed partial class TeamMemberDto
{
    public TeamInviteMemberStatus Status;
    public UserProfileBattleEntry? Profile;
}

public enum TeamInviteJoinCode
{
    UnknownError = 0,
    TeamCreateSuccess = 1,
    TeamJoinSuccess = 2,
    TeamNotExists = 3,
    TeamIsFull = 4,
    InvalidToken = 5,
}

public enum TeamInviteLeaveCode
{
    TeamLeft = 1,
    TeamNotExists = 2,
}

public enum TeamInviteMemberStatus
{
    Inactive = 0,
    OffTeamScreen = 1,
    OnTeamScreenNotReady = 2,
    OnTeamScreenReady = 3,
}

public enum TeamInviteSetStatusCode
{
    Success = 1,
    TeamNotExists = 2,
}

public enum TeamInviteState
{
    NullTeam = 0,
    Ready = 1,
    StartBattle = 2,
}

/// <summary>
/// Success is 0 here but not in the other result enums above, so codes can't be tested alike; a
/// code left unset reads as success.
/// </summary>
public enum TeamInviteKickCode
{
    Success = 0,
    NotALeader = 1,
    TeamNotExists = 2,
    UserIsNotInTeam = 3,
    CannotKickYourself = 4,
}
