/*
 * Drives a GameWorld with random requests and checks its teams after each one. SignIn, Cut and Ask
 * act for the players through Do, which runs the work on the server thread and waits for it, so
 * requests never overlap. Ask also collects the team codes from which CreateRequest picks when it
 * makes the next message. After the random steps, each player must still be able to start a match
 * alone, and leaving must empty the world.
 */
using System.IO.Pipelines;
using System.Net;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using GameServer.Connections;
using GameServer.Players;
using GameServer.Rooms;
using GameServer.Serving;
using Microsoft.AspNetCore.Connections;

namespace GameServer.Tests;

/// <summary>
/// Six players create, join and leave teams, remove each other, disconnect and sign in twice, in random order and while matches start. Nobody may
/// join uninvited or get stuck, and no team may be left.
/// </summary>
public sealed class TeamRushTests : IDisposable
{
    private const int Players = 6;
    private const int Steps = 1000;

    private readonly string _folder = Directory.CreateTempSubdirectory("kroble-teams").FullName;
    private readonly ServerThread _thread = new();
    private readonly TestClock _clock = new() { Now = InnerServer.UsualTime };
    private readonly PlayerStore _store;
    private readonly GameWorld _world;
    /// <summary>
    /// Sessions of each player that Cut hasn't removed, newest last. Signing in again adds one and
    /// keeps the older ones.
    /// </summary>
    private readonly List<Session>[] _sessions = [.. Enumerable.Range(0, Players).Select(static _ => new List<Session>())];

    public TeamRushTests()
    {
        TestContent.Load();
        _store = PlayerStore.Open(_folder);
        _world = new GameWorld(_store, TestContent.Files, TestContent.Rules, _thread, ServeOptions.Parse(["--lessons", "off"])) { Time = _clock };
    }

    [Fact]
    public void TeamsStayConsistentDuringRandomRequests()
    {
        // The constant seed repeats the same choices, which helps to reproduce a failure.
        var random = new Random(1);
        // Holds a code from the start, because CreateRequest counts back from the end and needs at
        // least one.
        var codes = new List<string> { "222222" };
        var ids = new long[Players];
        for (var step = 0; step < Steps; step++)
        {
            var who = random.Next(Players);
            // Some players sign in again while they are still connected.
            if (_sessions[who].Count == 0 || random.Next(50) == 0)
                ids[who] = SignIn(who);
            // The list can't be empty here, as a player without a session has just signed in;
            // GetItems throws on an empty choice. An older session may be drawn, too.
            var session = random.GetItems([.. _sessions[who]], 1)[0];
            if (random.Next(40) == 0)
                Cut(who, session);
            else
                Ask(session, CreateRequest(random, codes, ids), codes);
        }
        // Whatever state the random steps left, each player signs in anew, enters the lobby, asks
        // for a new team and becomes ready, which must lead to a battle. Then they return, leave
        // the team and disconnect.
        for (var who = 0; who < Players; who++)
        {
            SignIn(who);
            var session = _sessions[who][^1];
            Ask(session, new PlayerMessage.JoinRoomC2S { RequestedRoomType = RoomTypeCode.Meta }, codes);
            Ask(session, new PlayerMessage.EnterRoomC2S(), codes);
            Ask(session, new PlayerMessage.TeamInviteCreateOrJoinC2S(), codes);
            Ask(session, new PlayerMessage.TeamInviteSetStatusC2S { Status = TeamInviteMemberStatus.OnTeamScreenReady }, codes);
            Do(() => Assert.NotNull(session.Player!.Battle));
            Ask(session, new PlayerMessage.JoinRoomC2S { RequestedRoomType = RoomTypeCode.Meta }, codes);
            Ask(session, new PlayerMessage.TeamInviteLeaveC2S(), codes);
            Cut(who, session);
        }
        // Older sessions may still be listed in _sessions, yet no team and none of the players may
        // remain in the world.
        Do(() => Assert.Empty(_world.Teams));
        Do(() => Assert.All(ids, id => Assert.Null(_world.Find(id))));
    }

    public void Dispose()
    {
        // Stopping runs on the server thread, so the thread is disposed after it, then the store,
        // and the folder goes last.
        Do(_world.Stop);
        _thread.Dispose();
        _store.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// The arms are tried from the top: "&lt; 5" stands for 1 to 4, a fifth of the requests, and
    /// "&lt; 12" for 7 to 11, a quarter. With 30 codes, Next(1, 11) counts back 1 to 10 from the
    /// end; with one code, it gives 1.
    /// </summary>
    private static PlayerMessage CreateRequest(Random random, List<string> codes, long[] ids) => random.Next(20) switch
    {
        0 => new PlayerMessage.TeamInviteCreateOrJoinC2S(),
        // One of the latest codes, because older ones are rarely valid.
        < 5 => new PlayerMessage.TeamInviteCreateOrJoinC2S { TeamInviteToken = codes[^random.Next(1, Math.Min(codes.Count, 10) + 1)] },
        5 => new PlayerMessage.TeamInviteLeaveC2S(),
        6 => new PlayerMessage.TeamInviteKickC2S { UserId = random.Next(5) == 0 ? random.NextInt64() : random.GetItems(ids, 1)[0] },
        < 12 => new PlayerMessage.TeamInviteSetStatusC2S { Status = TeamInviteMemberStatus.OnTeamScreenReady },
        12 => new PlayerMessage.TeamInviteSetStatusC2S { Status = (TeamInviteMemberStatus)random.Next(-1, 5) },
        13 => new PlayerMessage.ChangeGameModeC2S { GameMode = random.GetItems(Enum.GetValues<GameModeCode>(), 1)[0] },
        14 => new PlayerMessage.JoinRoomC2S { RequestedRoomType = random.GetItems(Enum.GetValues<RoomTypeCode>(), 1)[0] },
        < 17 => new PlayerMessage.JoinRoomC2S { RequestedRoomType = RoomTypeCode.Meta },
        _ => new PlayerMessage.EnterRoomC2S(),
    };

    /// <summary>
    /// Nothing arrives on the input of this connection, and its output is discarded. Requests go
    /// straight to the world, so the session is marked as identified by hand. The player's index is
    /// the device token, so signing in again presents the same one.
    /// </summary>
    private long SignIn(int who)
    {
        var connection = new PlayerConnection(new DefaultConnectionContext
        {
            Transport = new DuplexPipe(new Pipe().Reader, PipeWriter.Create(Stream.Null)),
            RemoteEndPoint = new IPEndPoint(IPAddress.Loopback, 1),
        });
        _ = connection.RunAsync(static _ => ValueTask.CompletedTask);
        var session = new Session(connection) { IsIdentified = true };
        _sessions[who].Add(session);
        Do(() => _world.Receive(session, new PlayerMessage.AuthC2S { AuthType = AccountTypeCode.Device, Token = $"{who}" }));
        return session.Player!.Id;
    }

    private void Cut(int who, Session session)
    {
        _sessions[who].Remove(session);
        session.Connection.Close();
        Do(() => _world.Disconnect(session));
    }

    private void Ask(Session session, PlayerMessage message, List<string> codes) => Do(() =>
    {
        // Matches can't be started in quick succession.
        _clock.Now += TimeSpan.FromSeconds(5);
        // Both are read before the request, which can change the player's team and remove the
        // invited one from the world.
        var (player, before) = (session.Player, session.Player?.Team);
        var invited = message is PlayerMessage.TeamInviteCreateOrJoinC2S { TeamInviteToken: { } code } ? _world.Teams.GetValueOrDefault(code) : null;
        _world.Receive(session, message);
        // A player's new team must be the one that the code named or, if it named none, a team
        // with the player as leader and single member.
        if (player?.Team is { } team && team != before)
            Assert.True(team == invited || (invited is null && team.Leader == player && team.Members.Count == 1));
        // New codes go to the end, where CreateRequest looks. Codes of vanished teams stay in the
        // list and serve as wrong ones.
        codes.AddRange(_world.Teams.Keys.Except(codes));
        foreach (var (known, found) in _world.Teams)
        {
            Assert.Equal(known, found.Token);
            Assert.InRange(found.Members.Count, 1, Team.MaxMembers);
            Assert.Contains(found.Members, member => member.Player == found.Leader);
            Assert.All(found.Members, member => Assert.Equal((found, true), (member.Player.Team, member.Player.Profile.IsTeamMember)));
            Assert.All(found.Members, member => Assert.True(member.Status != TeamInviteMemberStatus.OnTeamScreenReady || member.Player.Room is LobbyRoom));
        }
        Assert.True(player is null || player.Profile.IsTeamMember == player.Team is not null);
    });

    /// <summary>Runs an action on the server thread, and passes its exception on.</summary>
    private void Do(Action action)
    {
        var done = new TaskCompletionSource();
        _thread.Post(() =>
        {
            try
            {
                action();
                done.SetResult();
            }
            catch (Exception exception)
            {
                done.SetException(exception);
            }
        });
        done.Task.GetAwaiter().GetResult();
    }

    private sealed record DuplexPipe(PipeReader Input, PipeWriter Output) : IDuplexPipe;
}
