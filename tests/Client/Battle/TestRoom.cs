/*
 * Runs a real BattleRoom in memory, with time that only moves when a test says so. The object is
 * several of the room's partners at once: its clock, its controller, its user data and the link to
 * the match. After construction, Enter initializes the room and starts the session. PassTime or
 * Run then advance it, and Dispose ends it, while the match stays with the caller.
 */
using Client.App;
using Client.Battle;
using Client.Features;
using Client.Profile;
using Client.Server;
using Core.Coroutines;
using Game.Client;
using Game.Common.Definitions.Models;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using GameServer.Matches;
using Microsoft.Extensions.Logging.Abstractions;
using Visual.Matches;

namespace Client.Tests.Battle;

/// <summary>The room of a match's first player, with a clock that the test controls.</summary>
internal sealed class TestRoom : TimeProvider, IRoomController, IPrivateUserProfileData, IMatchLink, IDisposable
{
    public const int TickMs = 100;

    private readonly TestMatch? _match;
    /// <summary>
    /// Null if no match was given. Subscribe and Send need this link, and Run needs the match.
    /// </summary>
    private readonly InMemoryLink? _link;
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    /// <summary>
    /// Unix time in milliseconds. The final 50 puts the start halfway between two ticks of 100 ms.
    /// </summary>
    private long _now = 1_000_000_000_050;

    public TestRoom(TestMatch? match, RoomExtendDescriptor descriptor, long userId = 1)
    {
        _match = match;
        UserId = userId;
        // Joined before the room is created, because the room's subscriptions and messages go
        // through this link.
        _link = match is null ? null : InMemoryLink.Join(match.Host, userId);
        var api = new MatchServerApi(this);
        Room = new BattleRoom(
            descriptor, api, new ContextsManager(Create), _coroutines, this, NullLogger.Instance, this);

        // Any type other than the first two gives a MatchBonusGiftContext, so a room with a
        // further context needs its own case here.
        ICommunicationContext Create(Type type) =>
            type == typeof(MatchContext) ? new MatchContext(api, this, NullLogger.Instance)
            : type == typeof(QuestsContext) ? new QuestsContext(
                api, this, new QuestsManager(api, new GameServerState(), NullLogger.Instance), NullLogger.Instance)
            : new MatchBonusGiftContext(api, this, NullLogger.Instance);
    }

    public TestRoom(TestMatch match)
        : this(match, match.Host.Descriptor)
    {
    }

    public BattleRoom Room { get; }

    BaseRoom IRoomController.Room => Room;

    public long UserId { get; }

    public UserRoleCode UserRole => UserRoleCode.User;

    public void Initialize(long userId, UserRoleCode userRoleCode)
    {
    }

    /// <summary>
    /// Joining and exiting do nothing, so a context that asks for another room can't end this one
    /// during a test.
    /// </summary>
    public void RoomJoin(RoomTypeCode code)
    {
    }

    public void RoomEnter() => Room.RoomEnter();

    public void RoomExit()
    {
    }

    public List<PlayerMessage> Sent { get; } = [];

    /// <summary>Ends the match with any results.</summary>
    public Action<PlayerMessage.MatchResultsS2C>? EndMatch { get; private set; }

    public TestRoom Enter()
    {
        Room.Initialize();
        Room.StartSession();
        return this;
    }

    /// <summary>Runs one frame without a tick of the server.</summary>
    public void PassTime(int milliseconds)
    {
        // The clock moves before the update, so the coroutines already see the new time. Update
        // takes seconds, hence the division.
        _now += milliseconds;
        _coroutines.Update(milliseconds / 1000f);
    }

    public void Run(int ticks)
    {
        for (var i = 0; i < ticks; i++)
        {
            // The server goes first, so the client's frame can handle what this tick has sent.
            _match!.Run(1);
            PassTime(GlobalConfiguration.Shared.TickDurationMs);
        }
    }

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.FromUnixTimeMilliseconds(_now);

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage
    {
        // The cast gives null for handlers that can't take match results, so the first suitable
        // handler is kept and later ones don't replace it.
        EndMatch ??= handler as Action<PlayerMessage.MatchResultsS2C>;
        return _link!.Subscribe(handler);
    }

    public void Send(PlayerMessage message)
    {
        Sent.Add(message);
        _link!.Send(message);
    }

    public void Dispose()
    {
        // Tests may have disposed the room themselves. The coroutines go last, as the room runs on
        // them.
        if (Room.State != RoomState.Disposed)
            Room.Dispose();
        _coroutines.Dispose();
    }
}
