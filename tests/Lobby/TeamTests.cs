/*
 * Drives the lobby's team screen without a window and checks what it shows, which requests it
 * sends and which rooms are joined. A test first sets up the nested Team, whose fake server is
 * registered when the stage is built, and then shows a view through Open or by hand. From there
 * SendTeam pushes a complete team state, clicks and key presses act as the player, and Run
 * advances the host so that the screen can react. Answers that a test needs must be in place
 * before the step that asks for them, and whatever takes part in startup before the stage is
 * built.
 */
using Autofac;
using Client.Events.Analytics;
using Client.Features;
using Client.Server;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Lobby.Purchases;
using Lobby.Teams;
using Lobby.TitleScreen;
using Lobby.TrophyRoad;
using Screens.Events;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>The player leads a team, or joins another one.</summary>
public sealed class TeamTests : IDisposable
{
    /// <summary>
    /// The ids double as indexes into Team.Names, so 3 becomes "Bob". A further player needs an id
    /// here, a name there and a place in the filter of MemberNames.
    /// </summary>
    private const int Own = 1;
    private const int Ann = 2;
    private const int Bob = 3;
    private const int Cid = 4;

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Team _team = new();
    /// <summary>
    /// Stays null until a test builds its stage. The model below is set only by tests that show the
    /// team screen, so a test that starts on the title screen alone must not use it.
    /// </summary>
    private VisualStage? _stage;
    private GroupByInvitationModel _model = null!;

    /// <summary>
    /// Searches the scene anew at each access, so it reflects the last Run. The filter on the four
    /// known names drops other labels whose object is also called "Name". Assertions about the
    /// order rely on the order in which FindComponents yields the labels.
    /// </summary>
    private string[] MemberNames =>
        [.. SceneManager.FindComponents<Label>()
            .Where(static label => label.SceneObject.Name == "Name")
            .Select(static label => label.Text!)
            .Where(static text => text is "Own" or "Ann" or "Bob" or "Cid")];

    public void Dispose()
    {
        // The stage goes before the host it was shown on, and may be null if a test failed before
        // building it.
        _stage?.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void LeaderComesFirstAndPlacesOfFormerMembersAreFree()
    {
        Open();
        SendTeam(Own, Own);
        SendTeam(Own, Own, Ann);
        SendTeam(Own, Own, Ann, Bob);
        Assert.Equal("Own Ann Bob", string.Join(' ', MemberNames));
        // Three members leave one of the four places free; the next push fills it.
        Assert.False(_model.IsTeamFull);
        // Ann moves from second to last here, so only the number of names and the leader's place
        // are checked, not the order of the rest.
        SendTeam(Own, Own, Bob, Cid, Ann);
        Assert.Equal((4, true), (MemberNames.Length, _model.IsTeamFull));
        Assert.Equal("Own", MemberNames[0]);
        SendTeam(Own, Own, Cid);
        Assert.Equal("Own Cid", string.Join(' ', MemberNames));
        // All positions are different.
        Assert.Equal(4, _model.Players.Select(static slot => slot.SortIndex).Distinct().Count());

        // The next team contains nothing of this one.
        _team.Server.Answer = static _ => new PlayerMessage.TeamInviteLeaveS2C { Code = TeamInviteLeaveCode.TeamLeft };
        // The answer above is needed because the default one gives null for a leave request.
        _model.LeaveGroup();
        SendTeam(Ann, Ann, Own);
        Assert.Equal("Ann Own", string.Join(' ', MemberNames));
    }

    [Fact]
    public void MembersWithUnknownSkinsDoNotHideTheOthers()
    {
        Open();
        // Index 1 is Ann in the push below. Only her name may be missing afterwards, while Bob,
        // who comes after her, must still appear.
        _team.Change = static members => members[1].Profile!.Character!.Skin = 1;
        SendTeam(Own, Own, Ann, Bob);
        Assert.Equal("Own Bob", string.Join(' ', MemberNames));
    }

    [Fact]
    public void OnlyTheLeaderCanRemoveMembers()
    {
        Open();
        SendTeam(Ann, Ann, Own);
        ClickFriend();
        // Ann leads this team, so the player gets no button for sending her away.
        Assert.False(ScreenInput.IsShown("Send away"));

        SendTeam(Own, Own, Ann);
        ClickFriend();
        ScreenInput.Click(_host, "Send away");
        // The second click of a double click doesn't answer the question.
        ScreenInput.Click(_host, "OK");
        Run(0.5f);
        Assert.True(ScreenInput.IsShown("Send away?"));
        // Ann leaves while the question about her is still open. It has to vanish by itself,
        // without a request being sent.
        SendTeam(Own, Own);
        Assert.False(ScreenInput.IsShown("Send away?"));
        Assert.Empty(_team.Server.Sent.OfType<PlayerMessage.TeamInviteKickC2S>());

        SendTeam(Own, Own, Bob);
        ClickFriend();
        ScreenInput.Click(_host, "Send away");
        Run(0.5f);
        // Escape closes only the question; the model still being initialized shows that the team
        // screen stayed open.
        Press(Key.Escape);
        Assert.True(_model.IsInitialized && !ScreenInput.IsShown("Send away?"));
        ClickFriend();
        ScreenInput.Click(_host, "Send away");
        // Waiting half a second before OK is what makes this answer count, unlike the immediate
        // click further up. Bob's id is then the only one sent in the whole test.
        Run(0.5f);
        ScreenInput.Click(_host, "OK");
        Assert.Equal([Bob], _team.Server.Sent.OfType<PlayerMessage.TeamInviteKickC2S>().Select(static request => request.UserId));
    }

    /// <summary>
    /// Both cases push the same empty team state, so the message depends on who led the team
    /// before: the player in the first case, Ann in the second.
    /// </summary>
    [Theory]
    [InlineData(Own, "The team has broken up.")]
    [InlineData(Ann, "You are no longer in the team.")]
    public void PlayersWhoLoseTheirTeamAreToldTheReason(int leader, string expected)
    {
        Open();
        SendTeam(leader, Own, Ann);
        // Opens the question about leaving, so that the team ends while it is shown. After Enter
        // has closed the message, the question must not be left behind.
        ScreenInput.Click(_host, "Leave");
        Run(0.5f);
        _team.Server.Push(new PlayerMessage.TeamInviteChangeS2C { TeamDescriptor = new() { State = TeamInviteState.NullTeam } });
        Run(0.5f);
        Assert.True(ScreenInput.IsShown(expected));
        Press(Key.Enter);
        Assert.False(ScreenInput.IsShown("Leave the team?"));
    }

    [Fact]
    public void ChangesOfTheOwnStatusAreSentToTheTeam()
    {
        Open();
        SendTeam(Own, Own, Ann);
        Press(Key.Enter);
        // Index 0 is the player's own entry. The push plays the server confirming the ready
        // status, upon which the button reads "Wait".
        _team.Change = static members => members[0].Status = TeamInviteMemberStatus.OnTeamScreenReady;
        SendTeam(Own, Own, Ann);
        Assert.True(ScreenInput.IsShown("Wait"));
        // The second press of a double press doesn't take it back.
        Press(Key.Enter);
        Run(0.5f);
        // The Run calls since the first Enter added up to only 0.3 seconds at the second one,
        // which was ignored. After another 0.6 this press counts and takes the ready status back;
        // Escape then reports the player as off the screen.
        Press(Key.Enter);
        Press(Key.Escape);
        Assert.False(_model.IsInitialized);
        Assert.Equal(
            [
                TeamInviteMemberStatus.OnTeamScreenNotReady, TeamInviteMemberStatus.OnTeamScreenReady,
                TeamInviteMemberStatus.OnTeamScreenNotReady, TeamInviteMemberStatus.OffTeamScreen,
            ],
            _team.Server.Sent.OfType<PlayerMessage.TeamInviteSetStatusC2S>().Select(static request => request.Status));
    }

    [Fact]
    public void TeamMembersSkipTheQueueAndCannotJoinAnotherTeam()
    {
        Open();
        SendTeam(Own, Own, Ann);
        // The code differs from "ABC234", the token that SendTeam gives the current team. The
        // refusal comes without asking the server, as no join request is sent.
        _model.JoinGroup("DEF567");
        Run(0.5f);
        Assert.True(ScreenInput.IsShown("You are in a team already."));
        Assert.Empty(_team.Server.Sent.OfType<PlayerMessage.TeamInviteCreateOrJoinC2S>());
        // The start of a match leads straight to the battle room, with no matchmaking room before
        // it.
        _team.Server.Push(new PlayerMessage.StartMatchS2C());
        Assert.Equal([RoomTypeCode.Battle], _team.Joined);
    }

    [Fact]
    public void FailedTeamInvitationsAreReportedEachTime()
    {
        // Code is read while the container is built and the join request goes out during Open, so
        // these settings and the answer have to come first.
        _team.IsMember = false;
        _team.Code = "ABC234";
        _team.Server.Answer = static _ => new PlayerMessage.TeamInviteCreateOrJoinS2C { Code = TeamInviteJoinCode.TeamIsFull };
        Open();
        Assert.Equal(["ABC234"], _team.Server.Sent.OfType<PlayerMessage.TeamInviteCreateOrJoinC2S>().Select(static request => request.TeamInviteToken));
        // Round one sees the failure of the followed link, round two that of the JoinGroup call at
        // the end of round one. A message shown only once would fail the second round.
        for (var i = 0; i < 2; i++)
        {
            Run(0.5f);
            Assert.True(ScreenInput.IsShown("This team is full."));
            ScreenInput.Click(_host, "OK");
            Run(0.5f);
            Assert.False(ScreenInput.IsShown("This team is full."));
            _model.JoinGroup("ABC234");
        }
    }

    /// <summary>Only the reply may have got lost.</summary>
    [Fact]
    public void RequestsWithoutReplyAreNotReportedAsFailed()
    {
        Open();
        SendTeam(Own, Own, Ann);
        // A null answer stands for a lost reply. Sending a member away and leaving the team must
        // each lead to the cautious message, hence the two calls of CloseMessage.
        _team.Server.Answer = static _ => null;
        ClickFriend();
        ScreenInput.Click(_host, "Send away");
        Run(0.5f);
        ScreenInput.Click(_host, "OK");
        CloseMessage();
        _model.LeaveGroup();
        CloseMessage();

        void CloseMessage()
        {
            Run(0.5f);
            Assert.True(ScreenInput.IsShown("That may not have worked. Have a look before you try again."));
            ScreenInput.Click(_host, "OK");
            Run(0.5f);
        }
    }

    [Fact]
    public void EnterJoinsTheTeamWhoseCodeWasTyped()
    {
        _team.IsMember = false;
        _team.Server.Answer = static _ => new PlayerMessage.TeamInviteCreateOrJoinS2C { Code = TeamInviteJoinCode.TeamJoinSuccess };
        Open();
        // The click puts the focus on the field so that the typed text lands there. Single also
        // demands that the screen has just one input field.
        ScreenInput.Click(_host, SceneManager.FindComponents<InputField>().Single().RectTransform);
        InputDevices.Type("ABC234");
        Run(0.1f);
        Press(Key.Enter);
        Assert.Equal(["ABC234"], _team.Server.Sent.OfType<PlayerMessage.TeamInviteCreateOrJoinC2S>().Select(static request => request.TeamInviteToken));
    }

    /// <summary>An accidental click doesn't end the team.</summary>
    [Fact]
    public void TeamMembersAreAskedBeforeTheyPlayAlone()
    {
        _stage = new VisualStage(_team.Register);
        _stage.Manager.ShowView<TitleScreenViewModel>();
        SendTeam(Own, Own, Ann);
        Run(0.5f);
        ScreenInput.Click(_host, "PLAY");
        Run(0.5f);
        // Cancelling must leave everything as it was: no room joined and no leave request sent.
        ScreenInput.Click(_host, "Cancel");
        Run(0.5f);
        Assert.Empty(_team.Joined);
        Assert.Empty(_team.Server.Sent.OfType<PlayerMessage.TeamInviteLeaveC2S>());
        var ended = new List<string>();
        // With the Immediately queue the handler runs as the event is raised, so the list is
        // already filled when Reply returns. The subscription lasts until the end of the test.
        using var listening = GameEventSystemExtensions.EventBus
            .Subscribe<GameEventGroupByInviteDestroy>(team => ended.Add(team.TeamId), GameEventQueue.Immediately);
        // Holds replies back until Reply is called, so the assertions after "Leave" show that the
        // queue is joined without waiting for the server.
        _team.Server.Waiting = [];
        ScreenInput.Click(_host, "PLAY");
        Run(0.5f);
        ScreenInput.Click(_host, "Leave");
        Assert.Single(_team.Server.Sent.OfType<PlayerMessage.TeamInviteLeaveC2S>());
        Assert.Equal([RoomTypeCode.MatchMaking], _team.Joined);

        // The reply arrives when the player is already in the queue.
        _team.Room!.Dispose();
        _team.Server.Answer = static _ => new PlayerMessage.TeamInviteLeaveS2C { Code = TeamInviteLeaveCode.TeamLeft };
        _team.Server.Reply();
        // The late reply still ends the team exactly once, under the token that SendTeam gave it.
        Assert.Equal(["ABC234"], ended);
    }

    [Fact]
    public void ChangingTheCharacterLeadsBackToTheTeam()
    {
        _stage = new VisualStage(_team.Register);
        _stage.Manager.ShowView<TitleScreenViewModel>();
        // The team screen is shown on top of the title screen. Going back one view too many would
        // therefore reveal "PLAY", which the last assertions rule out.
        _model = _stage.Manager.ShowView<GroupByInvitationViewModel, GroupByInvitationModel>()!;
        SendTeam(Own, Own, Ann);
        Run(0.5f);
        ScreenInput.Click(_host, "Change");
        Run(0.5f);
        ScreenInput.Click(_host, "Dotsy");
        Run(0.5f);
        _team.Server.Answer = static request => request is PlayerMessage.SelectInventoryC2S
            ? new PlayerMessage.SelectInventoryS2C { StatusCode = StatusCode.Ok }
            : new PlayerMessage.TeamInviteSetStatusS2C { Code = TeamInviteSetStatusCode.Success };
        // The selection is answered only by the Reply after the click, so the way back to the team
        // is tested with a reply that comes later than the request.
        _team.Server.Waiting = [];
        ScreenInput.Click(_host, "Play as Dotsy");
        _team.Server.Reply();
        Run(0.5f);
        Assert.Single(_team.Server.Sent.OfType<PlayerMessage.SelectInventoryC2S>());
        Assert.Equal((true, false), (_model.IsInitialized, ScreenInput.IsShown("PLAY")));
        Assert.Equal(TeamInviteMemberStatus.OnTeamScreenNotReady, _team.Server.Sent.OfType<PlayerMessage.TeamInviteSetStatusC2S>().Last().Status);
    }

    /// <summary>The shop leads from the list of characters to places where players can earn krobles.</summary>
    [Fact]
    public void MembersAreAwayUntilTheyStayOnTheTeamScreen()
    {
        Open();
        SendTeam(Own, Own, Ann);
        Run(0.5f);
        ScreenInput.Click(_host, "Change");
        Run(0.5f);
        _stage!.Manager.ToMainView();
        // No Run separates this from the return to the main view, so passing through the team
        // screen must not leave the player reported as back. Only closing this view and staying
        // does that.
        _stage.Manager.ShowView<TrophyRoadViewModel>();
        Run(0.5f);
        Assert.Equal(TeamInviteMemberStatus.OffTeamScreen, _team.Server.Sent.OfType<PlayerMessage.TeamInviteSetStatusC2S>().Last().Status);
        _stage.Manager.CloseLastView();
        Run(0.5f);
        Assert.Equal(TeamInviteMemberStatus.OnTeamScreenNotReady, _team.Server.Sent.OfType<PlayerMessage.TeamInviteSetStatusC2S>().Last().Status);
    }

    /// <summary>The other members would have to wait for the player.</summary>
    [Fact]
    public void PlayButtonForMissingKroblesDoesNotLeaveTheTeam()
    {
        _stage = new VisualStage(_team.Register);
        _stage.Manager.ShowView<TitleScreenViewModel>();
        SendTeam(Own, Own, Ann);
        _stage.Manager.ShowView<NotEnoughCurrencyViewModel, NotEnoughCurrencyModel>()!.InitializeFromData(5000, ResourceType.Krobles);
        Run(0.5f);
        // Enter triggers the play button of the view for missing krobles. It must end on the title
        // screen with no room joined, because the player is still in a team.
        Press(Key.Enter);
        Run(0.5f);
        Assert.Equal((0, true), (_team.Joined.Count, ScreenInput.IsShown("PLAY")));
    }

    private void Open()
    {
        _stage = new VisualStage(_team.Register);
        _model = _stage.Manager.ShowView<GroupByInvitationViewModel, GroupByInvitationModel>()!;
        Run(0.3f);
    }

    /// <summary>
    /// Works only while exactly one "Figure" button is shown, since Single throws otherwise. Tests
    /// therefore push a team with one other member before calling it.
    /// </summary>
    private void ClickFriend()
    {
        ScreenInput.Click(_host, SceneManager.FindComponents<Button>().Single(static button => button.SceneObject.Name == "Figure").RectTransform);
        Run(0.5f);
    }

    /// <summary>
    /// Replaces the whole team rather than adding to it: SendTeam(Own, Own, Cid) means that the
    /// player leads and Cid is the only other member.
    /// </summary>
    private void SendTeam(int leader, params int[] members)
    {
        _team.SendTeam(leader, members);
        Run(0.2f);
    }

    private void Run(float seconds) => ScreenInput.Run(_host, seconds);

    private void Press(Key key)
    {
        ScreenInput.Press(_host, key);
        Run(0.1f);
    }

    /// <summary>
    /// Supplies the services and the profile for the stage, and holds the settings through which a
    /// test steers the server and the team.
    /// </summary>
    private sealed class Team : LobbyScene
    {
        /// <summary>
        /// The ids start at 1, so index 0 is only a filler.
        /// </summary>
        private static readonly string[] Names = ["", "Own", "Ann", "Bob", "Cid"];

        /// <summary>
        /// Requests for a status change or for removing a member succeed by default; all others get
        /// null, meaning no reply. A test that replaces Answer replaces these defaults too.
        /// </summary>
        public FakeServer Server { get; } = new()
        {
            Answer = static request => request switch
            {
                PlayerMessage.TeamInviteSetStatusC2S => new PlayerMessage.TeamInviteSetStatusS2C { Code = TeamInviteSetStatusCode.Success },
                PlayerMessage.TeamInviteKickC2S => new PlayerMessage.TeamInviteKickS2C(),
                _ => null,
            },
        };

        public bool IsMember { get; set; } = true;

        /// <summary>The code in the link that the player has followed.</summary>
        public string? Code { get; set; }

        /// <summary>
        /// Runs on the members just before each push, in the order given to SendTeam, and stays in
        /// force for later pushes until it is replaced.
        /// </summary>
        public Action<TeamMemberDto[]>? Change { get; set; }

        /// <summary>
        /// Left empty because the tests show their views themselves.
        /// </summary>
        public override void Open(VisualStage stage)
        {
        }

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            // Autofac resolves the latest registration of a service, so this has to follow the
            // base call to take precedence over one made there.
            builder.RegisterInstance<IGameServerApi>(Server);
            // The callback waits until the container is built, because only then can services be
            // resolved. The team manager is initialized before the link is forced.
            builder.RegisterBuildCallback(container =>
            {
                container.Resolve<ITeamManager>().Initialize();
                if (Code is not null)
                    container.Resolve<IDeepLinkProvider>().ForceDeeplink(Code);
            });
        }

        /// <summary>
        /// Ids must lie within Names, or the lookup fails. The leader is not added to the members,
        /// so callers name that player twice.
        /// </summary>
        public void SendTeam(int leader, int[] members)
        {
            TeamMemberDto[] all =
            [
                .. members.Select(static id => new TeamMemberDto
                {
                    Status = TeamInviteMemberStatus.OnTeamScreenNotReady,
                    Profile = new()
                    {
                        Id = id,
                        Name = Names[id],
                        InventorySlot = new() { Character = FindCharacter("nappo").Id },
                        Character = CreateCharacter(FindCharacter("nappo")),
                    },
                }),
            ];
            Change?.Invoke(all);
            Server.Push(new PlayerMessage.TeamInviteChangeS2C
            {
                TeamDescriptor = new()
                {
                    Token = "ABC234",
                    State = TeamInviteState.Ready,
                    LeaderId = leader,
                    GameMode = GameModeCode.BattleForKrobles,
                    Members = [.. all],
                },
            });
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            profile.IsTeamMember = IsMember;
            // Gives the player a further character, which the test of changing characters selects.
            profile.Characters.Add(FindCharacter("dotsy").Id, CreateCharacter(FindCharacter("dotsy")));
            return profile;
        }
    }
}
