using System.Collections.Concurrent;
using Core.Logging;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PvpCore;
using Game.Common.Protocol;
using Game.Server.Fight;
using Game.Server.Fight.Bot;
using Game.Server.Fight.GameModes;
using Microsoft.Extensions.Logging;

namespace GameServer.Matches;

/// <summary>
/// Runs one match with its users and bots. The owner calls <see cref="Tick"/> ten times a second, or as fast as it can. The match starts when
/// all users are ready, or 10 s after the first one. They may join and leave on any thread, which takes effect with the next tick.
/// </summary>
public sealed class MatchHost : IDisposable
{
    // The match starts 10 s after the first user is ready, with or without the rest.
    private const int MaxTicksToWait = 100;

    // 2 minutes: enough to restart the game and rejoin.
    private const int MaxDesertedTicks = 1200;

    // Full snapshots are the most expensive request, so each connection gets at most one per second.
    private const int TicksBetweenSnapshots = 10;

    // Shared by all matches, because it has a buffer for each thread.
    private static readonly ListNetEventDtoProtoFormatter EventFormatter = new();

    private readonly INetEventDtoConverter _eventConverter = new NetEventDtoConverter();
    private readonly EntityDtoConverter _entityConverter = new();
    private readonly List<MatchConnection> _connections = [];
    private readonly ConcurrentQueue<Action> _pendingChanges = [];
    private readonly HashSet<long> _users = [];
    private readonly Action<MatchConnection> _takeInput;
    private readonly Action<MatchConnection> _sendUpdate;
    private readonly PlayerMessage.EventsMsg _eventsMessage = new();
    private (int Frame, int Since, int Until) _formattedSpan = (-1, 0, 0);
    private int _waitedTicks;
    private int _desertedTicks;

    public MatchHost(MatchSetup setup, IReadOnlyList<MatchParticipant> participants)
    {
        Participants = participants;
        Descriptor = CreateDescriptor(setup, participants);
        Match = new ServerMatch(
            setup, participants, _entityConverter.ServerEntityTypesByCode.Values,
            core => new Session(core, _eventConverter, _entityConverter));
        EntityDtoConverter.RegisterEntityFactories(Match.Core.Container);
        Action<MatchConnection, MatchInput> take = Take;
        _takeInput = connection => connection.TakeReceived(take);
        _sendUpdate = SendUpdate;
    }

    public ServerMatch Match { get; }

    public IReadOnlyList<MatchParticipant> Participants { get; }

    /// <summary>The information that clients need to set up the match.</summary>
    public RoomExtendDescriptor.PVP Descriptor { get; }

    public bool IsOver => Match.Results is not null;

    /// <summary>Whether the match hasn't started yet, or every user has left. In the latter case, it continues with bots for a while.</summary>
    public bool IsWaitingForUsers => Match.Mode.State == MatchState.Waiting || Match.IsDeserted;

    /// <summary>The users who were ready to play at any time, not only joined.</summary>
    public IReadOnlySet<long> Users => _users;

    private static ILogger Log => field ??= LogManager.GetLogger<MatchHost>();

    /// <summary>
    /// Connects a user to its player, also after a disconnect. Messages are sent on the thread of the match, which reuses them after the call.
    /// </summary>
    public MatchConnection Join(long playerId, Action<PlayerMessage> send)
    {
        var netPlayer = Match.Core.Domain.NetPlayerManager.GetNetPlayerById(playerId)
            ?? throw new ArgumentException($"No player with the id {playerId} in this match", nameof(playerId));
        return Add(netPlayer, send);
    }

    /// <summary>Adds a spectator.</summary>
    public MatchConnection Watch(Action<PlayerMessage> send) => Add(new NetPlayer(0, NetPlayerManager.ObserverNetPlayerId), send);

    /// <summary>Sets whether a user has the booster that insures krobles, which the user's client shows.</summary>
    public void SetInsurance(long playerId, bool hasInsurance) => _pendingChanges.Enqueue(() =>
        Match.Core.Domain.All<BattleProfile>().Find(profile => profile.Info!.Id == playerId)!.Info!.HasInsurance = hasInsurance);

    /// <summary>Disconnects a user. A bot takes over the player.</summary>
    public void Leave(MatchConnection connection, BotParameters parameters)
    {
        ArgumentNullException.ThrowIfNull(connection);
        connection.Close();
        _pendingChanges.Enqueue(() =>
        {
            if (_connections.Remove(connection) && connection.NetPlayer.IsPlayer)
                Match.ReplaceByBot(connection.NetPlayer.NetPlayerId, parameters);
        });
    }

    public void Tick()
    {
        Match.BeginTick();
        while (_pendingChanges.TryDequeue(out var change))
            change();
        foreach (var connection in _connections)
            Guard(connection, _takeInput);
        _desertedTicks = Match.IsDeserted ? _desertedTicks + 1 : 0;
        if (Match.Mode.State == MatchState.Waiting)
        {
            if (IsWaiting())
                return;
            // Bots play for users who haven't connected yet.
            foreach (var profile in Match.Core.Domain.All<BattleProfile>().FindAll(static profile => profile.State != ProfileState.Connected))
                Match.ReplaceByBot(profile.NetId, new BotParameters());
            Match.Start();
        }
        if (_desertedTicks > MaxDesertedTicks)
            Match.End();
        Match.Tick();
        foreach (var connection in _connections)
        {
            // The client may have missed events, so it gets a full snapshot.
            if (!Guard(connection, _sendUpdate))
                connection.NetPlayer.IsReadyForState = true;
        }
        if (Match.Results is { } results)
            SendResults(results);
    }

    public void Dispose() => Match.Dispose();

    public static PlayerMatchRewardDto CreateEmptyReward() =>
        new() { DetailedReceived = new() { Krobles = new(), Bp = new() }, DetailedCollected = new() { Krobles = new(), Bp = new() } };

    /// <summary>Converts the statistics of a player for the results of the match.</summary>
    public static PlayerMatchResultDto Describe(PlayerBattleRawStatsDto row, bool isBot) => new()
    {
        ProfileId = row.ProfileId,
        IsEmbeddedBot = isBot,
        Place = row.Place,
        Score = row.Score,
        TransferredKrobles = row.KroblesTakenAway,
        ZombiesKilled = row.ZombiesKilled,
        KillAssists = row.KillAssists,
        MaxKrobles = row.MaxKrobles,
        Badges = new(),
    };

    private static RoomExtendDescriptor.PVP CreateDescriptor(MatchSetup setup, IReadOnlyList<MatchParticipant> participants) => new()
    {
        Descriptor = new RoomDescriptor(Guid.NewGuid(), setup.RoomType, GameModeIdent.DefaultFor(setup.GameMode), setup.LocationId),
        Config = setup.Config,
        Players =
        [
            .. participants.Select(static (participant, i) => new UserProfileBattleEntry
            {
                Id = participant.PlayerId,
                Name = participant.Name,
                NetPlayerId = (byte)(i + 1),
                TeamId = participant.TeamId,
                Character = new()
                {
                    Level = (byte)participant.Level,
                    Skin = participant.SkinId,
                    MainWeapon = participant.MainWeaponDefId,
                    RageWeapon = participant.RageWeaponDefId,
                    Perk = participant.PerkDefId,
                    Pedestal = participant.Pedestal,
                    Grave = participant.Grave,
                },
            }),
        ],
    };

    private MatchConnection Add(NetPlayer netPlayer, Action<PlayerMessage> send)
    {
        var connection = new MatchConnection(netPlayer, send);
        _pendingChanges.Enqueue(() =>
        {
            if (netPlayer.IsPlayer && _connections.Find(other => other.NetPlayer == netPlayer) is { } previous)
            {
                previous.Close();
                _connections.Remove(previous);
            }
            netPlayer.HasState = netPlayer.IsReadyForState = false;
            _connections.Add(connection);
        });
        return connection;
    }

    /// <summary>Runs a step for one connection. Errors are only logged, so that they don't affect the others.</summary>
    private static bool Guard(MatchConnection connection, Action<MatchConnection> step)
    {
        try
        {
            step(connection);
            return true;
        }
        catch (Exception exception)
        {
            if (!connection.HasFailed)
                Log.Error($"{connection.NetPlayer} has caused an error. Further ones are not logged.", exception);
            connection.HasFailed = true;
            return false;
        }
    }

    private bool IsWaiting()
    {
        var profiles = Match.Core.Domain.All<BattleProfile>();
        if (profiles.TrueForAll(static profile => profile.State == ProfileState.Connected))
            return false;
        return Match.IsDeserted ? _desertedTicks <= MaxDesertedTicks : _waitedTicks++ < MaxTicksToWait;
    }

    private void Take(MatchConnection connection, MatchInput input)
    {
        if (input.Command is { } command)
        {
            RunDeveloperCommand(connection.NetPlayer.PlayerId, command);
            return;
        }
        if (input.IsReadyForState)
        {
            connection.NetPlayer.IsReadyForState = true;
            if (connection.NetPlayer.IsPlayer)
            {
                Match.Connect(connection.NetPlayer.NetPlayerId);
                _users.Add(connection.NetPlayer.PlayerId);
            }
        }
        if (input.Events is { Length: > 0 } events && connection.NetPlayer.IsPlayer)
            Match.Session.ApplyEventsFromClient(events, connection.NetPlayer);
    }

    /// <summary>Runs a console command, which only developers can use, and only in matches of the developer mode.</summary>
    private void RunDeveloperCommand(long playerId, DevModeGameToolCommandCode command)
    {
        if (Participants.Any(participant => participant.IsDeveloper && participant.PlayerId == playerId)
            && Match.Mode is DevModeGameMode { State: not MatchState.Waiting } mode)
            mode.GetSingleton<IDevModeGameToolConsole>().RunCommand(playerId, command);
    }

    private void SendUpdate(MatchConnection connection)
    {
        var netPlayer = connection.NetPlayer;
        var frame = Match.Core.LoopProvider.FrameNumber;
        if (netPlayer.IsReadyForState && (connection.LastStateFrame is not { } last || frame - last >= TicksBetweenSnapshots))
        {
            connection.LastStateFrame = frame;
            netPlayer.IsReadyForState = false;
            connection.Send(Match.Session.PrepareStateForNetPlayer(netPlayer));
        }
        else if (netPlayer.HasState)
        {
            // Sent even without events, because clients synchronize their clock with these messages.
            FormatNewEvents(netPlayer);
            _eventsMessage.LastSyncedFrameIdx = netPlayer.LastSyncedFrameIdx;
            connection.Send(_eventsMessage);
        }
    }

    /// <summary>
    /// Formats the events since the client's last message. Nearly always, all clients need the same ones, so they are formatted only once per tick.
    /// </summary>
    private void FormatNewEvents(NetPlayer netPlayer)
    {
        var frame = Match.Core.LoopProvider.FrameNumber;
        var since = netPlayer.LastSentEventIdx;
        if (_formattedSpan.Frame == frame && _formattedSpan.Since == since)
        {
            netPlayer.LastSentEventIdx = _formattedSpan.Until;
            return;
        }
        var events = Match.Session.GetDtoEventsForPlayer(netPlayer);
        _eventsMessage.EventsCount = events.Count;
        _eventsMessage.Events = EventFormatter.FormatEvents(events);
        _formattedSpan = (frame, since, netPlayer.LastSentEventIdx);
    }

    private void SendResults(IReadOnlyList<PlayerBattleRawStatsDto> results)
    {
        foreach (var connection in _connections)
        {
            Guard(connection, connection => connection.Send(CreateResults(results)));
            connection.Close();
        }
        _connections.Clear();
    }

    private PlayerMessage.MatchResultsS2C CreateResults(IReadOnlyList<PlayerBattleRawStatsDto> rows) => new()
    {
        Results = [.. rows.Select(row => Describe(row, isBot: Participants.First(participant => participant.PlayerId == row.ProfileId).Bot is not null))],
        Reward = CreateEmptyReward(),
        UpdatedTreasury = new(),
        QuestRewards = [],
    };

    private sealed class Session(ZariDoro core, INetEventDtoConverter eventConverter, IEntityDtoConverter entityConverter)
        : ServerGameSessionBase(core, eventConverter, entityConverter)
    {
        public override void OnUpdate(int frameId) => ProcessCoreLogic();
    }
}
