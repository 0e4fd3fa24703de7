/*
 * Runs the client's connection stack against a TestServer over a real socket: ConnectionAdapter
 * moves the bytes, GameStateMachine follows the connection, GameServerApi matches replies to
 * requests and AsyncOperationBlocker counts the waits that block the player. Data arrives in the
 * background but is handled on the test's own thread while WaitFor runs, so a test can act between
 * arrival and delivery. Timeouts follow _clock and the coroutines, not real time. Each test gets a
 * new set of objects, and _states and _errors record what the state machine reported.
 */
using Client.Server;
using Core.Coroutines;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.Server;

/// <summary>Tests the client's side of the connection with a real socket.</summary>
public sealed class ServerLinkTests : IDisposable
{
    private readonly TestServer _server = new();
    private readonly TestClock _clock = new();
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly ConnectionAdapter _adapter;
    private readonly GameStateMachine _machine;
    private readonly AsyncOperationBlocker _blocker;
    private readonly GameServerApi _api;
    private readonly List<GameState> _states = [];
    private readonly List<DisconnectCodes> _errors = [];

    public ServerLinkTests()
    {
        _adapter = new ConnectionAdapter(_server);
        // The host has to be known before the machine enters WaitForConnect, which starts
        // connecting.
        _adapter.SetServerHost(_server.Host);
        _machine = new GameStateMachine(_adapter);
        // Subscribed before any connection, so that the lists hold the whole story from the first
        // state on.
        _machine.OnStateChanged += _states.Add;
        _machine.FatalConnectionError += _errors.Add;
        _blocker = new AsyncOperationBlocker(_machine, _coroutines, NullLogger.Instance, _clock);
        _api = new GameServerApi(_adapter, _coroutines, _blocker, _server, NullLogger.Instance, _clock);
    }

    [Fact]
    public void RepliesAndPushedMessagesReachTheirHandlers()
    {
        _server.Connect(_machine);
        var calledHandlers = new List<string>();
        var replies = new List<int>();
        // Comes first in line on purpose: its exception must not keep the message from the
        // handlers after it.
        _api.Subscribe<PlayerMessage.QuitRoomS2C>(_ => throw new InvalidOperationException("The other handlers must still be called"));
        var ended = _api.Subscribe<PlayerMessage.QuitRoomS2C>(_ => calledHandlers.Add("ended"));
        _api.Subscribe<PlayerMessage.QuitRoomS2C>(_ => calledHandlers.Add("quit"));
        _api.Request(new PlayerMessage.InitialStateC2S()).Send(reply => replies.Add(reply.BattlePassSeasonId));
        _api.Request(new PlayerMessage.InitialStateC2S()).Send(reply => replies.Add(reply.BattlePassSeasonId));

        var (first, second) = (_server.Receive<PlayerMessage.InitialStateC2S>(), _server.Receive<PlayerMessage.InitialStateC2S>());
        // Both counters start at 1 and go up with each request.
        Assert.Equal((1, 1, 2, 2), (first.PacketId, first.RequestId, second.PacketId, second.RequestId));
        // The replies come out of order and one comes twice. They are matched by RequestId, and
        // the first reply uses the request up, so the value 3 is dropped and the result is 2, 1.
        _server.Send(
            new PlayerMessage.InitialStateS2C { RequestId = 2, BattlePassSeasonId = 2 },
            new PlayerMessage.InitialStateS2C { RequestId = 2, BattlePassSeasonId = 3 },
            new PlayerMessage.InitialStateS2C { RequestId = 1, BattlePassSeasonId = 1 },
            new PlayerMessage.QuitRoomS2C());
        // The message has arrived, and waits for the main thread.
        Thread.Sleep(50);
        // Disposed after arrival but before delivery, and still it must not be called.
        ended.Dispose();
        _server.WaitFor(() => calledHandlers.Count > 0);

        Assert.Equal([2, 1], replies);
        Assert.Equal(["quit"], calledHandlers);
    }

    /// <summary>A player who returns at the very end of a match receives its results right after the room.</summary>
    [Fact]
    public void MessagesThatArriveBeforeTheirRoomIsOpenAreDeliveredThere()
    {
        _server.Connect(_machine);
        var isHeard = false;
        // The handler for the results does not exist until the room message is handled. Had the
        // receivers of both messages been picked on arrival, the results would be lost.
        _api.Subscribe<PlayerMessage.JoinRoomS2C>(_ => _api.Subscribe<PlayerMessage.MatchResultsS2C>(_ => isHeard = true));
        _server.Send(new PlayerMessage.JoinRoomS2C(), new PlayerMessage.MatchResultsS2C());
        // Lets both messages arrive before either is delivered, which is the case that matters.
        Thread.Sleep(50);
        _server.WaitFor(() => isHeard);
    }

    [Theory]
    [InlineData("reply")]
    [InlineData("a callback that fails")]
    [InlineData("a reply of the wrong class")]
    [InlineData("the screen has closed")]
    [InlineData("the link starts anew")]
    public void ACompletedRequestNeverBlocksThePlayer(string end)
    {
        _server.Connect(_machine);
        var outcomes = new List<string>();
        // The block is counted from Send on, and each way to end the request has to take it back
        // exactly once.
        var handle = _api.Request(new PlayerMessage.InitialStateC2S()).SetBlocking(true).Send(
            _ =>
            {
                outcomes.Add("reply");
                // The exception comes after the outcome is noted. It must neither keep the block
                // nor reach the error callback, so "reply" stays the single outcome.
                if (end != "reply")
                    throw new InvalidOperationException();
            },
            error => outcomes.Add(error.GetType().Name));
        Assert.Equal(1, _blocker.BlockCount);
        var id = _server.Receive<PlayerMessage.InitialStateC2S>().RequestId;

        // Both of these end the request before its reply is sent, so the reply finds nobody
        // waiting. A restart tells the caller with a TimeoutException, a closed screen says
        // nothing.
        if (end == "the link starts anew")
            _api.Dispose();
        else if (end == "the screen has closed")
            handle!.Dispose();
        _server.Send(end == "a reply of the wrong class"
            ? new PlayerMessage.ClientIdentityF2C { RequestId = id }
            : new PlayerMessage.InitialStateS2C { RequestId = id });
        // Messages are delivered in order, so once this last one is heard, the reply before it has
        // been dealt with. It also shows that the link still works after a failed callback or a
        // restart.
        var isLast = false;
        _api.Subscribe<PlayerMessage.EnterRoomS2C>(_ => isLast = true);
        _server.Send(new PlayerMessage.EnterRoomS2C());
        _server.WaitFor(() => isLast);

        Assert.Equal(0, _blocker.BlockCount);
        Assert.Equal(
            end switch
            {
                "a reply of the wrong class" => [nameof(InvalidCastException)],
                "the link starts anew" => [nameof(TimeoutException)],
                "the screen has closed" => [],
                _ => ["reply"],
            },
            outcomes);
    }

    /// <summary>The callback of a request that has failed because of the reset may send another one.</summary>
    [Fact]
    public void AResetOnlyUnblocksRequestsThatWereSentBefore()
    {
        _server.Connect(_machine);
        // The error callback sends a second blocking request while the reset is still going
        // through the first.
        _api.Request(new PlayerMessage.InitialStateC2S()).SetBlocking(true).Send(
            static _ => { }, _ => _api.Request(new PlayerMessage.InitialStateC2S()).SetBlocking(true).Send(static _ => { }));
        // Traced: the block count goes from 1 to 0 here, and the reset of the API fails the first
        // request, whose callback raises it to 1 again. If the first request then gave back its
        // own block, the count would be 0 and the new request would no longer block.
        _blocker.Reset();
        _api.Reset();
        Assert.Equal(1, _blocker.BlockCount);
    }

    [Theory]
    // The request times out by itself, and the connection is kept.
    [InlineData(false, "TimeoutException")]
    // Only the end of the connection stops this wait.
    [InlineData(true, "TimeoutException, REQUEST_TIMEOUT_ERROR")]
    public void EveryWaitEndsWithATimeout(bool isVideoLoading, string expected)
    {
        _server.Connect(_machine);
        _api.Init();
        var story = new List<string>();
        _api.Request(new PlayerMessage.InitialStateC2S()).SetBlocking(true).Send(_ => { }, error => story.Add(error.GetType().Name));
        // This block belongs to no request, so the timeout of the request does not lift it.
        if (isVideoLoading)
            _blocker.IncrementBlockCount(AsyncOperationBlockerCode.AdvertisingManagerLoadingRewardedVideo);
        // The clock and the coroutines have to advance together: one gives the age of a wait, the
        // other runs the checks. The last check in this loop is at 19 seconds, when nothing may
        // have ended yet.
        for (; _clock.Passed < TimeSpan.FromSeconds(19.5); _clock.Passed += TimeSpan.FromSeconds(0.5))
            _coroutines.Update(0.5f);
        Assert.Empty(story);
        // Checks go on from 19.5 to 22.5 seconds, and the timeouts have to fall in that span.
        for (; _clock.Passed < TimeSpan.FromSeconds(23); _clock.Passed += TimeSpan.FromSeconds(0.5))
            _coroutines.Update(0.5f);
        // Request errors are listed before connection errors whatever their order in time, so this
        // does not test which came first.
        Assert.Equal(expected, string.Join(", ", story.Concat(_errors.Select(static code => $"{code}"))));
    }

    [Fact]
    public void ABrokenPacketEndsTheConnectionAndItsWholeChunkIsIgnored()
    {
        _server.Connect(_machine);
        var isHeard = false;
        _api.SubscribeUnsafe<PlayerMessage.EnterRoomS2C>(_ => isHeard = true);
        var packet = new PlayerMessageProtoFormatter().Format(new PlayerMessage.EnterRoomS2C());
        var broken = packet.ToArray();
        // One flipped bit is enough to make the packet invalid.
        broken[^1] ^= 1;

        // Sent as one chunk with the good packet in front. The good one must not be delivered
        // either.
        _server.SendBytes([.. packet, .. broken]);
        _server.WaitFor(() => _errors.Count > 0);

        Assert.False(isHeard);
        Assert.Equal(DisconnectCodes.SERVER_COMMUNICATION_ERROR, _errors[0]);
        // The state event fires twice for Disconnected here, and the comparison is exact.
        Assert.Equal([GameState.WaitForConnect, GameState.Connected, GameState.Disconnected, GameState.Disconnected], _states);
    }

    [Fact]
    public void ALostConnectionIsReportedOnceAndTheNextOneStartsClean()
    {
        _server.Connect(_machine);
        var packet = new PlayerMessageProtoFormatter().Format(new PlayerMessage.EnterRoomS2C());
        // Leaves an unfinished packet on the client's side when the connection goes.
        _server.SendBytes(packet[..5]);
        _server.Client!.Dispose();
        _server.WaitFor(() => _errors.Count > 0);
        Assert.Equal([DisconnectCodes.DISCONNECTED_FROM_SERVER], _errors);

        var isHeard = false;
        _api.Subscribe<PlayerMessage.EnterRoomS2C>(_ => isHeard = true);
        _server.Connect(_machine);
        // If the five old bytes were still in the buffer, these would be appended to them and the
        // packet could not be read.
        _server.SendBytes(packet[..5]);
        // Gives the first part time to arrive alone, so that the client has to join two chunks.
        Thread.Sleep(20);
        _server.SendBytes(packet[5..]);
        _server.WaitFor(() => isHeard);
    }

    [Fact]
    public void TheEndOfAnOldConnectionDoesNotAffectTheNewOne()
    {
        _server.Connect(_machine);
        var old = _server.Client!;
        // The player leaves on purpose, so the disconnection that follows must not count as an
        // error.
        _machine.State = GameState.RoomExited;
        _adapter.DisconnectFromServer();

        _server.Connect(_machine);
        // The server closes its end of the old socket when the new connection is already up. This
        // must not be taken for the loss of the new one.
        old.Dispose();
        Thread.Sleep(50);
        _api.Message(new PlayerMessage.EnterRoomC2S());

        // The message has to come out of the new connection.
        _server.Receive<PlayerMessage.EnterRoomC2S>();
        _server.WaitFor(() => true);
        Assert.Equal(GameState.Connected, _machine.State);
        Assert.Empty(_errors);
    }

    [Fact]
    public void AnUnreachableServerIsReportedAsAnError()
    {
        // Read before the server is gone. Its address then has no listener.
        var host = _server.Host;
        _server.Dispose();
        _adapter.SetServerHost(host);
        // Set directly, because TestServer.Connect would need a server that accepts.
        _machine.State = GameState.WaitForConnect;
        _server.WaitFor(() => _errors.Count > 0);
        Assert.Equal(DisconnectCodes.SERVER_COMMUNICATION_ERROR, _errors[0]);
    }

    /// <summary>
    /// Called by xUnit after each test. The test above has already disposed the server, so
    /// TestServer has to bear a second call.
    /// </summary>
    public void Dispose()
    {
        _adapter.Dispose();
        _coroutines.Dispose();
        _server.Dispose();
    }
}
