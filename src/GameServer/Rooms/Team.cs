using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Rooms;

/// <summary>Players who have invited each other and fight on one side.</summary>
internal sealed class Team(string token, GameModeCode mode)
{
    private readonly List<Member> _members = [];

    public string Token { get; } = token;

    public GameModeCode Mode { get; } = mode;

    public IReadOnlyList<Member> Members => _members;

    /// <summary>Who has been there longest.</summary>
    public Player? Leader => _members.FirstOrDefault()?.Player;

    public bool IsReady => _members.TrueForAll(static member => member.Status == TeamInviteMemberStatus.OnTeamScreenReady);

    public void Add(Player player)
    {
        _members.Add(new Member(player));
        player.Team = this;
    }

    public void Remove(Player player)
    {
        _members.RemoveAll(member => member.Player == player);
        player.Team = null;
        player.Send(new PlayerMessage.TeamInviteChangeS2C { TeamDescriptor = new() { State = TeamInviteState.NullTeam } });
    }

    /// <summary>All members hear of every change, with everything there is to know.</summary>
    public void Tell(TeamInviteState state = TeamInviteState.Ready)
    {
        foreach (var member in _members)
        {
            member.Player.SendInRoom(new PlayerMessage.TeamInviteChangeS2C
            {
                TeamDescriptor = new()
                {
                    Token = Token,
                    State = state,
                    LeaderId = Leader!.Id,
                    GameMode = Mode,
                    League = Leader.League,
                    Members =
                    [
                        .. _members.Select(static member => new TeamMemberDto
                        {
                            Status = member.Status,
                            Profile = Opponents.Describe(member.Player),
                        }),
                    ],
                },
            });
        }
    }

    internal sealed class Member(Player player)
    {
        public Player Player { get; } = player;

        public TeamInviteMemberStatus Status { get; set; } = TeamInviteMemberStatus.OnTeamScreenNotReady;
    }
}
