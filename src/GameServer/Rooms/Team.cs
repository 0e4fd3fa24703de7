using Game.Common.Definitions.Models.GameModes;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Rooms;

/// <summary>Players who have invited each other and fight on one side. It ends with its leader, who has founded it.</summary>
internal sealed class Team(GameWorld world, string token, Player leader)
{
    // Clients have a place for so many.
    public const int MostMembers = 4;

    private readonly List<Member> _members = [];

    /// <summary>Whoever knows it gets in.</summary>
    public string Token { get; set; } = token;

    public Player Leader { get; } = leader;

    /// <summary>Whatever the leader has chosen for himself.</summary>
    public GameModeCode Mode => world.GetMode(Leader).Mode;

    public IReadOnlyList<Member> Members => _members;

    /// <summary>Nobody waits for those who have lost the line.</summary>
    public IEnumerable<Member> Present => _members.Where(static member => member.Status != TeamInviteMemberStatus.Inactive);

    public bool IsReady => Present.All(static member => member.Status == TeamInviteMemberStatus.OnTeamScreenReady);

    public void Add(Player player)
    {
        _members.Add(new Member(player));
        player.Team = this;
    }

    public void Remove(Player player)
    {
        _members.RemoveAll(member => member.Player == player);
        player.Team = null;
        Reconsider();
    }

    /// <summary>With fewer than they had counted on the others may want to think again.</summary>
    public void Reconsider()
    {
        foreach (var member in Present.Where(static member => member.Status == TeamInviteMemberStatus.OnTeamScreenReady))
            member.Status = TeamInviteMemberStatus.OnTeamScreenNotReady;
    }

    /// <summary>All members in the lobby hear of every change, with everything there is to know.</summary>
    public void Tell(TeamInviteState state = TeamInviteState.Ready)
    {
        foreach (var member in _members)
        {
            if (member.Player.Room is not LobbyRoom)
                continue;
            member.Player.SendInRoom(new PlayerMessage.TeamInviteChangeS2C
            {
                TeamDescriptor = new()
                {
                    Token = Token,
                    State = state,
                    LeaderId = Leader.Id,
                    GameMode = Mode,
                    // Each is paid by his own.
                    League = member.Player.League,
                    Members =
                    [
                        .. _members.Select(member => new TeamMemberDto
                        {
                            Status = member.Status,
                            Profile = Opponents.Describe(member.Player, Mode),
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

        /// <summary>Another one with every line that is lost.</summary>
        public object? Absence { get; set; }
    }
}
