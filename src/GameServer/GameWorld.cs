using Core.Logging;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Game.Server.Definitions;
using GameServer.Connections;
using GameServer.Players;
using GameServer.Requests;
using GameServer.Rooms;
using GameServer.Serving;
using Microsoft.Extensions.Logging;

namespace GameServer;

/// <summary>Everybody who plays here, and what they ask for. All of it runs on the thread of the server.</summary>
internal sealed class GameWorld
{
    // The longest that a device makes is far below.
    private const int MostTokenLength = 1024;

    private readonly Dictionary<long, Player> _players = [];
    private readonly Random _random = new();
    private readonly RequestTable _requests;
    private readonly LobbyRoom _lobby = new();

    public GameWorld(PlayerStore store, ServedFiles files, HostTable table, ServerThread thread, UserRoleCode role)
    {
        (Store, Files, Thread, Role) = (store, files, thread, role);
        // Developers ask for the workshop by name.
        Modes = [.. table.Modes.Where(static mode => mode.Slot == GameModeConfigSlot.Default && mode.Mode != GameModeCode.DevMode)];
        _requests = new RequestTable(this);
        ConnectionRequests.Register(_requests);
    }

    public PlayerStore Store { get; }

    public ServedFiles Files { get; }

    public ServerThread Thread { get; }

    /// <summary>What players may choose from.</summary>
    public IReadOnlyList<HostMode> Modes { get; }

    /// <summary>Of all who sign in: a matter of who starts the server, never of what a client says.</summary>
    public UserRoleCode Role { get; }

    public TimeProvider Time { get; init; } = TimeProvider.System;

    public DateTime Now => Time.GetUtcNow().UtcDateTime;

    private static ILogger Log => field ??= LogManager.GetLogger<GameWorld>();

    public void Receive(Session session, PlayerMessage message)
    {
        try
        {
            if (message is PlayerMessage.ClientIdentityC2F identity)
                Identify(session, identity);
            else if (message is PlayerMessage.AuthC2S auth && session is { IsIdentified: true, Player: null })
                SignIn(session, auth);
            else if (session.Player is not { } player)
                // It has lost its player to another connection, or never had one.
                session.Connection.Close(ServerErrorCode.ConnectionStateBroken);
            else if (!_requests.TryHandle(player, message))
                session.Connection.Close(ServerErrorCode.BadBehavior);
        }
        catch (Exception exception)
        {
            // Without an answer the client would wait; signing in anew shows it what holds.
            Log.Error($"{message.GetType().Name} could not be answered", exception);
            session.Connection.Close(ServerErrorCode.ConnectionStateBroken);
        }
    }

    public void Disconnect(Session session)
    {
        session.IsOver = true;
        if (session.Player is not { } player)
            return;
        session.Player = null;
        player.Session = null;
        player.HasEntered = false;
        if (player.Room?.OnDisconnected(player) != true)
            Forget(player);
    }

    /// <summary>Stores what players have won or lost, all of it or nothing, and tells them.</summary>
    public void Apply(params IReadOnlyList<ProfileChange> changes)
    {
        Store.Save(changes.Select(static change => change.Save));
        foreach (var change in changes)
        {
            change.Player.Save = change.Save;
            change.Player.Send(change.ToMessage());
        }
    }

    public void Join(Player player, RoomTypeCode wanted)
    {
        var room = wanted switch
        {
            RoomTypeCode.Null or RoomTypeCode.Meta => _lobby,
            _ => (Room)_lobby,
        };
        Move(player, room);
    }

    public void Enter(Player player)
    {
        if (player.Room is not { } room || player.HasEntered)
            return;
        player.HasEntered = true;
        player.Send(new PlayerMessage.EnterRoomS2C());
        room.OnEntered(player);
    }

    private void Move(Player player, Room room)
    {
        if (player.Room != room)
            player.Room?.OnLeft(player);
        player.Room = room;
        player.HasEntered = false;
        player.Send(new PlayerMessage.JoinRoomS2C { Descriptor = room.Describe(player) });
    }

    private void Identify(Session session, PlayerMessage.ClientIdentityC2F identity)
    {
        var status = IdentityStatusCode.NoError;
        if (identity.BattleProtocolHash != BattleProtocol.Hash)
            status |= IdentityStatusCode.BattleProtocolNotValid;
        if (identity.DefinitionHash != BaseDataFacade.Instance.Hash || identity.DefinitionVersion != Files.DefinitionsVersion)
            status |= IdentityStatusCode.DefinitionNotValid;
        if (identity.LocaleVersion != Files.LocaleVersion)
            status |= IdentityStatusCode.LocaleNotValid;
        if (identity.ResourceVersion != Files.ResourcesVersion)
            status |= IdentityStatusCode.ResourceNotValid;
        session.IsIdentified = status == IdentityStatusCode.NoError;
        session.Connection.Send(new PlayerMessage.ClientIdentityF2C { RequestId = identity.RequestId, Status = status });
    }

    private void SignIn(Session session, PlayerMessage.AuthC2S auth)
    {
        if (auth.AuthType != AccountTypeCode.Device || auth.Token is not { Length: > 0 and <= MostTokenLength } token)
        {
            session.Connection.Send(new PlayerMessage.AuthS2C { RequestId = auth.RequestId, Status = LoginResultTypeCode.Incorrect });
            return;
        }
        var player = FindOrCreate(auth.AuthType, token);
        if (player.Session is { } former)
        {
            Disconnect(former);
            former.Connection.Close(ServerErrorCode.ConcurrentConnected);
        }
        _players[player.Id] = player;
        player.Session = session;
        session.Player = player;
        session.IsDeveloper = Role >= UserRoleCode.Moderator;
        session.Connection.Send(new PlayerMessage.AuthS2C
        {
            RequestId = auth.RequestId,
            Code = StatusCode.Ok,
            Status = LoginResultTypeCode.Success,
            UserId = player.Id,
            SessionId = _random.Next(1, int.MaxValue),
            UserRole = Role,
        });
    }

    private Player FindOrCreate(AccountTypeCode account, string token)
    {
        if (Store.Find(account, token) is { } known)
            return _players.GetValueOrDefault(known.Id) ?? new Player(known.Save);
        var save = NewPlayers.Create(Now, _random);
        ProfileUpkeep.Apply(save, Now);
        Store.Add(account, token, save);
        return new Player(save);
    }

    private void Forget(Player player)
    {
        player.Room = null;
        _players.Remove(player.Id);
    }
}
