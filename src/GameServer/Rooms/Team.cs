using Game.Common.Definitions.Models.GameModes;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Rooms;

/// <summary>Players who have invited each other to start matches together. The team is dissolved when its leader, who created it, leaves.</summary>
internal sealed class Team(GameWorld world, string token, Player leader)
{
    // The number of places in the client's team screen.
    public const int MaxMembers = 4;

    private readonly List<Member> _members = [];

    /// <summary>The invitation code.</summary>
    public string Token { get; set; } = token;

    public Player Leader { get; } = leader;

    /// <summary>The mode that the leader has chosen.</summary>
    public GameModeCode Mode => world.GetMode(Leader).Mode;

    public IReadOnlyList<Member> Members => _members;

    /// <summary>The members who are connected. The others can't delay a match.</summary>
    public IEnumerable<Member> Present => _members.Where(static member => member.Status != TeamInviteMemberStatus.Inactive);

    public bool IsReady => Present.All(static member => member.Status == TeamInviteMemberStatus.OnTeamScreenReady);

    public void Add(Player player)
    {
        _members.Add(new Member(player));
        player.Team = this;
    }

    public void Remove(Player player)
    {
        var wasPresent = Present.Any(member => member.Player == player);
        _members.RemoveAll(member => member.Player == player);
        player.Team = null;
        if (wasPresent)
            ResetReadiness();
    }

    /// <summary>Makes all members confirm again after a connected one has left, because the match only starts when somebody confirms.</summary>
    public void ResetReadiness()
    {
        foreach (var member in Present.Where(static member => member.Status == TeamInviteMemberStatus.OnTeamScreenReady))
            member.Status = TeamInviteMemberStatus.OnTeamScreenNotReady;
    }

    /// <summary>Sends the complete state of the team to all members in the lobby.</summary>
    public void SendUpdate(TeamInviteState state = TeamInviteState.Ready)
    {
        List<TeamMemberDto?>? descriptions = null;
        foreach (var member in _members)
        {
            if (member.Player.Room is not LobbyRoom)
                continue;
            descriptions ??= [.. _members.Select(member => new TeamMemberDto { Status = member.Status, Profile = Opponents.Describe(member.Player, Mode) })];
            member.Player.SendInRoom(new PlayerMessage.TeamInviteChangeS2C
            {
                TeamDescriptor = new()
                {
                    Token = Token,
                    State = state,
                    LeaderId = Leader.Id,
                    GameMode = Mode,
                    // Each player's rewards depend on their own league.
                    League = member.Player.League,
                    Members = descriptions,
                },
            });
        }
    }

    internal sealed class Member(Player player)
    {
        public Player Player { get; } = player;

        public TeamInviteMemberStatus Status { get; set; } = TeamInviteMemberStatus.OnTeamScreenNotReady;

        /// <summary>Identifies the last disconnect, so that timers of earlier ones have no effect.</summary>
        public object? Absence { get; set; }
    }
}
