/*
 * Plays through the life of teams: founding, joining, becoming ready, removal, dissolution and the
 * limits on requests. ComeAsync signs a client in and brings it to the lobby. The client then gets
 * direct answers to its requests, while changes of the team arrive as separate pushes, for which
 * HearAsync waits. Tests therefore often wait for the push that proves one step before they take
 * the next. Two tests ask a LobbyPlayer directly, without a TestClient. xUnit creates the class
 * anew for each test, so server and folder aren't shared between tests.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Common.Protocol;

namespace GameServer.Tests;

/// <summary>Tests teams, which players join with a code.</summary>
public sealed class TeamTests : IAsyncLifetime
{
    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;
    /// <summary>
    /// Clients from ComeAsync, disposed after the test. Some tests dispose one earlier to cut its
    /// connection, so Dispose can run twice on a client.
    /// </summary>
    private readonly List<TestClient> _clients = [];
    private InnerServer _server = null!;

    /// <summary>
    /// xUnit awaits this before the test, which is why _server can be declared as non-null. The
    /// test that needs a match to last starts a server without the higher speed.
    /// </summary>
    public async ValueTask InitializeAsync() => _server = await InnerServer.StartAsync(_store, "--role", "Moderator", "--speed", "50");

    public async ValueTask DisposeAsync()
    {
        _clients.ForEach(static client => client.Dispose());
        await _server.DisposeAsync();
        Directory.Delete(_store, recursive: true);
    }

    [Fact]
    public async Task TeamsPlayWithoutDisconnectedMembersAndMeetAgain()
    {
        var leader = await ComeAsync("leader");
        var friend = await ComeAsync("friend");
        var lost = await ComeAsync("lost");
        var token = await FoundAsync(leader);
        // The code is sent in lower case and between spaces, and must still be recognized.
        foreach (var client in new[] { friend, lost })
            Assert.Equal(TeamInviteJoinCode.TeamJoinSuccess, (await JoinAsync(client, $" {token.ToLowerInvariant()} ")).Code);
        await SetStatusAsync(leader, TeamInviteMemberStatus.OnTeamScreenReady);
        // A lost connection keeps the member in the team as Inactive, but takes back the leader's
        // readiness, so the leader has to confirm again below.
        lost.Dispose();
        await HearAsync(leader, team =>
            GetStatus(team, lost) == TeamInviteMemberStatus.Inactive && GetStatus(team, leader) == TeamInviteMemberStatus.OnTeamScreenNotReady);

        await SetStatusAsync(leader, TeamInviteMemberStatus.OnTeamScreenReady);
        await HearAsync(friend, team => GetStatus(team, leader) == TeamInviteMemberStatus.OnTeamScreenReady);
        // Matches start without disconnected members.
        await SetStatusAsync(friend, TeamInviteMemberStatus.OnTeamScreenReady);
        // The friend was the last connected member to become ready, so both are told to start.
        // Among the battle's players, the ids above zero must be those of the two, leader first.
        foreach (var client in new[] { leader, friend })
        {
            await client.ReceiveAsync<PlayerMessage.StartMatchS2C>();
            var battle = await client.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
            Assert.Equal(token, battle.TeamToken);
            Assert.Equal([leader.UserId, friend.UserId], battle.Players!.Select(static player => player!.Id).Where(static id => id > 0));
        }

        // Signing in under the same name leads back to the same account and its team: the player
        // hears the old code and leader, and is OffTeamScreen instead of Inactive.
        var back = await ComeAsync("lost");
        await HearAsync(back, team => team.Token == token && team.LeaderId == leader.UserId && GetStatus(team, back) == TeamInviteMemberStatus.OffTeamScreen);
        Assert.True(await IsMemberAsync(back));
        await friend.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
        await friend.EnterAsync();
        await HearAsync(friend, team => team.Members!.Count == 3);
    }

    [Fact]
    public async Task TheLeaderChoosesTheModeAndDissolvesTheTeamByLeaving()
    {
        var (leader, friend) = (await ComeAsync("leader"), await ComeAsync("friend"));
        var token = await FoundAsync(leader);
        await JoinAsync(friend, token);
        await friend.RequestAsync(new PlayerMessage.ChangeGameModeC2S { GameMode = GameModeCode.CoopLama });
        // Each player's rewards depend on their own league.
        leader.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.ChangeBattleLeague, Value = 3 });
        await leader.RequestAsync(new PlayerMessage.ChangeGameModeC2S { GameMode = GameModeCode.FlagCapture });
        await HearAsync(leader, static team => (team.GameMode, team.League) == (GameModeCode.FlagCapture, 3));
        // The mode is shared, but each push is made for its receiver: League is 3 for the leader
        // and still 0 for the friend.
        await HearAsync(friend, static team => (team.GameMode, team.League) == (GameModeCode.FlagCapture, 0));

        // Nobody takes over when the leader leaves: both hear of NullTeam and lose their
        // membership, and the code stops working.
        Assert.Equal(TeamInviteLeaveCode.TeamLeft, (await leader.RequestAsync(new PlayerMessage.TeamInviteLeaveC2S())).Code);
        foreach (var client in new[] { leader, friend })
        {
            await HearAsync(client, static team => team.State == TeamInviteState.NullTeam);
            Assert.False(await IsMemberAsync(client));
        }
        Assert.Equal(TeamInviteJoinCode.TeamNotExists, (await JoinAsync(friend, token)).Code);
    }

    /// <summary>All remaining members could be ready already, and no match would start.</summary>
    [Fact]
    public async Task MembersMustConfirmAgainWhenSomebodyLeaves()
    {
        var (leader, friend) = (await ComeAsync("leader"), await ComeAsync("friend"));
        var token = await FoundAsync(leader);
        // Removes this message, so that the next one with a single member is that after the friend has left.
        await HearAsync(leader, static team => team.Members!.Count == 1);
        await JoinAsync(friend, token);
        await SetStatusAsync(leader, TeamInviteMemberStatus.OnTeamScreenReady);
        // Waits until the leader is seen as ready, so that OnTeamScreenNotReady below shows the
        // effect of the friend's leaving.
        await HearAsync(leader, team => GetStatus(team, leader) == TeamInviteMemberStatus.OnTeamScreenReady);
        await friend.RequestAsync(new PlayerMessage.TeamInviteLeaveC2S());
        var left = await HearAsync(leader, static team => team.Members!.Count == 1);
        Assert.Equal(TeamInviteMemberStatus.OnTeamScreenNotReady, GetStatus(left, leader));
    }

    /// <summary>
    /// Removing an Inactive member, unlike the leaving of a connected one, must not reset the
    /// others. The leader doesn't become ready here, so no match starts in between.
    /// </summary>
    [Fact]
    public async Task MembersStayReadyWhenSomebodyAwayIsSentAway()
    {
        var (leader, friend, lost) = (await ComeAsync("leader"), await ComeAsync("friend"), await ComeAsync("lost"));
        var token = await FoundAsync(leader);
        await JoinAsync(friend, token);
        await JoinAsync(lost, token);
        lost.Dispose();
        await HearAsync(leader, team => GetStatus(team, lost) == TeamInviteMemberStatus.Inactive);
        await SetStatusAsync(friend, TeamInviteMemberStatus.OnTeamScreenReady);
        Assert.Equal(TeamInviteKickCode.Success, await KickAsync(leader, lost));
        // GetStatus gives null for somebody who isn't in the team, so this waits for a push
        // without the removed member in which the friend is still ready.
        await HearAsync(leader, team => GetStatus(team, lost) is null && GetStatus(team, friend) == TeamInviteMemberStatus.OnTeamScreenReady);
    }

    [Fact]
    public async Task MembersWhoReturnToTheMatchAreNotAway()
    {
        // At normal speed, so that the match is still running when the player returns, even on a busy machine.
        await using var server = await InnerServer.StartAsync(Path.Combine(_store, "slow"));
        var (leader, friend) = (await ComeAsync("leader", server), await ComeAsync("friend", server));
        await JoinAsync(friend, await FoundAsync(leader));
        foreach (var client in new[] { leader, friend })
            await SetStatusAsync(client, TeamInviteMemberStatus.OnTeamScreenReady);
        foreach (var client in new[] { leader, friend })
        {
            await client.ReceiveAsync<PlayerMessage.StartMatchS2C>();
            await client.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
        }
        await leader.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
        await leader.EnterAsync();
        friend.Dispose();
        await HearAsync(leader, team => GetStatus(team, friend) == TeamInviteMemberStatus.Inactive);
        // ComeAsync would join the lobby, so the friend signs in directly. The request with
        // RoomTypeCode.Null names no battle, yet its answer must describe one, as the player's
        // match is still running.
        using var back = await TestClient.SignInAsync(server, "friend");
        await back.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Null);
        await HearAsync(leader, team => GetStatus(team, friend) == TeamInviteMemberStatus.OffTeamScreen);
    }

    [Fact]
    public async Task OnlyInvitedPlayersCanJoinATeam()
    {
        var leader = await ComeAsync("leader");
        var friend = await ComeAsync("friend");
        var other = await ComeAsync("other");
        var token = await FoundAsync(leader);
        await JoinAsync(friend, token);
        var otherToken = await FoundAsync(other);
        // A code that is too short gives InvalidToken, while one of full length that belongs to no
        // team gives TeamNotExists.
        Assert.Equal(TeamInviteJoinCode.InvalidToken, (await JoinAsync(other, token[..^1])).Code);
        Assert.Equal(TeamInviteJoinCode.TeamNotExists, (await JoinAsync(other, "222222")).Code);
        // A wrong code doesn't remove the player from their own team.
        Assert.True(await IsMemberAsync(other));
        Assert.NotEqual(token, otherToken);
        Assert.Equal(TeamInviteKickCode.NotALeader, await KickAsync(friend, leader));
        Assert.Equal(TeamInviteKickCode.UserIsNotInTeam, await KickAsync(leader, other));

        Assert.Equal(TeamInviteKickCode.Success, await KickAsync(leader, friend));
        await HearAsync(friend, static team => team.State == TeamInviteState.NullTeam);
        Assert.Equal(TeamInviteJoinCode.TeamNotExists, (await JoinAsync(friend, token)).Code);
        Assert.Equal(TeamInviteSetStatusCode.TeamNotExists, await SetStatusAsync(friend, TeamInviteMemberStatus.OnTeamScreenReady));
        // Removing the friend has changed the code, so the old one fails above, but the new one
        // lets the friend in again. The count alone wouldn't do as a condition, since the push
        // after the founding has a single member, too.
        var changed = await HearAsync(leader, team => team.Members!.Count == 1 && team.Token != token);
        Assert.Equal(TeamInviteJoinCode.TeamJoinSuccess, (await JoinAsync(friend, changed.Token!)).Code);
    }

    [Fact]
    public async Task FullTeamsCannotBeJoined()
    {
        var token = await FoundAsync(await ComeAsync("leader"));
        var answers = new List<TeamInviteJoinCode>();
        // The players join one after another, so the answers are in order: with the leader,
        // "fourth" is the fourth member and fills the team, and "late" is refused.
        foreach (var name in new[] { "second", "third", "fourth", "late" })
            answers.Add((await JoinAsync(await ComeAsync(name), token)).Code);
        Assert.Equal(
            [TeamInviteJoinCode.TeamJoinSuccess, TeamInviteJoinCode.TeamJoinSuccess, TeamInviteJoinCode.TeamJoinSuccess, TeamInviteJoinCode.TeamIsFull],
            answers);
    }

    /// <summary>A single client must not keep the server busy.</summary>
    [Fact]
    public async Task MatchesCannotBeStartedInQuickSuccession()
    {
        var client = await ComeAsync("leader");
        await FoundAsync(client);
        // A team of one starts its match as soon as the single member is ready.
        await SetStatusAsync(client, TeamInviteMemberStatus.OnTeamScreenReady);
        await client.ReceiveAsync<PlayerMessage.StartMatchS2C>();
        await SetStatusAsync(client, TeamInviteMemberStatus.OnTeamScreenReady);
        // A refused start shows in a push with the member not ready again. It has to be awaited
        // first, because Take doesn't wait for messages.
        await HearAsync(client, team => GetStatus(team, client) == TeamInviteMemberStatus.OnTeamScreenNotReady && team.State == TeamInviteState.Ready);
        Assert.Null(client.Take<PlayerMessage.StartMatchS2C>(static _ => true));
        // Moves the server's clock instead of waiting. Five seconds are enough for the next start.
        _server.Now += TimeSpan.FromSeconds(5);
        await SetStatusAsync(client, TeamInviteMemberStatus.OnTeamScreenReady);
        await client.ReceiveAsync<PlayerMessage.StartMatchS2C>();
    }

    /// <summary>Repeated stickers would hide everything else from the other members.</summary>
    [Fact]
    public async Task StickersCannotBeShownInQuickSuccession()
    {
        var (leader, friend) = (await ComeAsync("leader"), await ComeAsync("friend"));
        await JoinAsync(friend, await FoundAsync(leader));
        // Each number is the time that passes after the sticker: heart is sent at second 0, cry at
        // 1 and heart at 3. The cry comes too soon and is dropped, so the friend gets two
        // stickers, the second of them a heart.
        foreach (var (sticker, seconds) in new[] { (MatchmakingStickerCode.heart, 1), (MatchmakingStickerCode.cry, 2), (MatchmakingStickerCode.heart, 0) })
        {
            leader.Send(new PlayerMessage.ShowStickerC2S { StickerId = sticker });
            // The answer to this request shows that the sticker before it has been handled, so the
            // clock doesn't move too early.
            await leader.RequestAsync(new PlayerMessage.UserInfoC2S());
            _server.Now += TimeSpan.FromSeconds(seconds);
        }
        // This answer comes after the stickers already sent to the friend, so the calls of Take
        // below find them.
        await friend.RequestAsync(new PlayerMessage.UserInfoC2S());
        Assert.NotNull(friend.Take<PlayerMessage.ShowStickerS2C>(static _ => true));
        Assert.Equal(MatchmakingStickerCode.heart, friend.Take<PlayerMessage.ShowStickerS2C>(static _ => true)?.StickerId);
        Assert.Null(friend.Take<PlayerMessage.ShowStickerS2C>(static _ => true));
    }

    /// <summary>After too many wrong codes, correct ones are rejected, too.</summary>
    [Fact]
    public void TeamCodesCannotBeGuessed()
    {
        using var player = new LobbyPlayer(InnerServer.UsualTime);
        var token = Join("").TeamInviteToken!;
        // Correct codes don't count.
        foreach (var (code, answer) in new[] { (token, TeamInviteJoinCode.TeamJoinSuccess), ("222222", TeamInviteJoinCode.TeamNotExists) })
        {
            for (var i = 0; i < 100; i++)
                Assert.Equal(answer, Join(code).Code);
        }
        Assert.Equal(TeamInviteJoinCode.TeamNotExists, Join(token).Code);

        PlayerMessage.TeamInviteCreateOrJoinS2C Join(string code) => player.Ask(new PlayerMessage.TeamInviteCreateOrJoinC2S { TeamInviteToken = code });
    }

    /// <summary>Teams aren't stored, so they don't depend on free disk space.</summary>
    [Fact]
    public void TeamsWorkEvenIfNothingCanBeStored()
    {
        using var player = new LobbyPlayer(DateTime.UtcNow);
        // The store is closed before the first request, so founding and leaving must manage
        // without it and still update the profile.
        player.World.Store.Dispose();
        Assert.Equal(TeamInviteJoinCode.TeamCreateSuccess, player.Ask(new PlayerMessage.TeamInviteCreateOrJoinC2S()).Code);
        Assert.True(player.Profile.IsTeamMember);
        Assert.Equal(TeamInviteLeaveCode.TeamLeft, player.Ask(new PlayerMessage.TeamInviteLeaveC2S()).Code);
        Assert.False(player.Profile.IsTeamMember);
        Assert.Empty(player.World.Teams);
    }

    /// <summary>
    /// An empty code asks for a new team, and the answer carries the code of that team.
    /// </summary>
    private static async Task<string> FoundAsync(TestClient client) => (await JoinAsync(client, "")).TeamInviteToken!;

    private static Task<PlayerMessage.TeamInviteCreateOrJoinS2C> JoinAsync(TestClient client, string token) =>
        client.RequestAsync(new PlayerMessage.TeamInviteCreateOrJoinC2S { TeamInviteToken = token });

    private static async Task<TeamInviteSetStatusCode> SetStatusAsync(TestClient client, TeamInviteMemberStatus status) =>
        (await client.RequestAsync(new PlayerMessage.TeamInviteSetStatusC2S { Status = status })).Code;

    private static async Task<TeamInviteKickCode> KickAsync(TestClient client, TestClient other) =>
        (await client.RequestAsync(new PlayerMessage.TeamInviteKickC2S { UserId = other.UserId })).Code;

    private static async Task<bool> IsMemberAsync(TestClient client) => (await client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!.IsTeamMember;

    /// <summary>
    /// Waits for a team push that meets the condition and takes it, so the next call with the same
    /// condition needs another push.
    /// </summary>
    private static async Task<TeamDto> HearAsync(TestClient client, Predicate<TeamDto> isWanted) =>
        (await client.ReceiveAsync<PlayerMessage.TeamInviteChangeS2C>(push => isWanted(push.TeamDescriptor!))).TeamDescriptor!;

    /// <summary>
    /// Gives null if the client isn't in the team, so a comparison with a status is then false
    /// instead of failing. Members are found by account id, so this also works with a client that
    /// is already disposed.
    /// </summary>
    private static TeamInviteMemberStatus? GetStatus(TeamDto team, TestClient client) =>
        team.Members!.FirstOrDefault(member => member!.Profile!.Id == client.UserId)?.Status;

    /// <summary>
    /// The client is added to _clients before it joins the lobby, so that it is disposed even if
    /// joining fails. Signing in under a name used before returns to that account.
    /// </summary>
    private async Task<TestClient> ComeAsync(string name, InnerServer? server = null)
    {
        var client = await TestClient.SignInAsync(server ?? _server, name);
        _clients.Add(client);
        await client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
        await client.EnterAsync();
        return client;
    }
}
