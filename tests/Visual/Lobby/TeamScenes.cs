/*
 * Stages a team's room and the queue for a match of two teams. Both scenes first show their view
 * and then push messages as a server would, so the views change through their usual handlers. The
 * profile is prepared to agree with those messages: it tells whether there is a team, or which
 * game mode is chosen.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Lobby.Matchmaking;
using Lobby.Teams;

namespace Visual.Lobby;

/// <summary>The room of a team whose members are in different states. The detail is their number; with 0 there is no team yet.</summary>
public class GroupByInvitationScene : LobbyScene
{
    public override float PictureTime => 1.5f;

    /// <summary>
    /// A missing detail or one that is no number means three members. Tell can take 0 to 4, because
    /// it cuts its list of four at this number.
    /// </summary>
    private int Count => int.TryParse(Detail, out var count) ? count : 3;

    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<GroupByInvitationViewModel>();
        if (Count == 0)
            return;
        Tell(Count);
        // Follows the list of members, because user 2 is known only from there. That member exists
        // from a count of 2 on.
        Push(new PlayerMessage.ShowStickerS2C { UserId = 2, StickerId = MatchmakingStickerCode.hand });
    }

    /// <summary>Sends the members of the team. The first one is the leader and the own player.</summary>
    public void Tell(int count)
    {
        // The order matters, since a count takes the members from the front: 2 shows one who is
        // not ready and one who is, 3 adds one who has left the screen, and 4 an inactive one.
        TeamMemberDto[] all =
        [
            Create(1, "Sleepyhead", "nappo", TeamInviteMemberStatus.OnTeamScreenNotReady),
            Create(2, "Pebbles", "dotsy", TeamInviteMemberStatus.OnTeamScreenReady),
            Create(3, "Toolbox", "knotty", TeamInviteMemberStatus.OffTeamScreen),
            Create(4, "Splash", "slurp", TeamInviteMemberStatus.Inactive),
        ];
        Push(new PlayerMessage.TeamInviteChangeS2C
        {
            TeamDescriptor = new()
            {
                Token = "MUD42A",
                State = TeamInviteState.Ready,
                LeaderId = 1,
                GameMode = GameModeCode.FlagCapture,
                Members = [.. all[..count]],
            },
        });
    }

    /// <summary>
    /// Confirms each change of the own status. Other requests are left to the base class.
    /// </summary>
    protected override RpcPlayerMessage? Answer(RpcPlayerMessage request) => request switch
    {
        PlayerMessage.TeamInviteSetStatusC2S => new PlayerMessage.TeamInviteSetStatusS2C { Code = TeamInviteSetStatusCode.Success },
        _ => base.Answer(request),
    };

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        // Has to match what Open pushes: with 0 no team is sent, so the profile must not claim
        // one.
        profile.IsTeamMember = Count > 0;
        return profile;
    }

    /// <summary>
    /// The second argument of CreateCharacter falls as the id rises, from 3 for the leader to 0 for
    /// the fourth member. Ids above 4 would wrap around in the byte.
    /// </summary>
    private static TeamMemberDto Create(long id, string name, string character, TeamInviteMemberStatus status) => new()
    {
        Status = status,
        Profile = new()
        {
            Id = id,
            Name = name,
            InventorySlot = new() { Character = FindCharacter(character).Id },
            Character = CreateCharacter(FindCharacter(character), (byte)(4 - id)),
        },
    };
}

/// <summary>The matchmaking queue for matches of two teams. With any detail, the match starts.</summary>
public sealed class CoopMatchmakingScene : MatchmakingScene
{
    protected override RoomExtendDescriptor Descriptor { get; } = new RoomExtendDescriptor.MatchMaking
    {
        Descriptor = new RoomDescriptor(Guid.Empty, RoomTypeCode.MatchMaking, GameModeIdent.DefaultFor(GameModeCode.CoopHotSpot), 0),
        MatchmakingDelay = 5,
    };

    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<CoopMatchmakingViewModel>();
        Come(3);
        Push(new PlayerMessage.ShowStickerS2C { UserId = -1, StickerId = MatchmakingStickerCode.haha });
        // Without a detail the scene stays in the queue after Come(3). Otherwise Come(4) precedes
        // the start of the match.
        if (Detail is null)
            return;
        Come(4);
        Push(new PlayerMessage.StartMatchS2C());
    }

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        // The same mode as in the room's descriptor. Change both together.
        profile.CurrentGameMode = GameModeCode.CoopHotSpot;
        return profile;
    }
}
