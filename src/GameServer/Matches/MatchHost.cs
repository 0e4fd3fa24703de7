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
/// Plays one match with its users and bots. Whoever owns it calls <see cref="Tick"/> ten times a second, or as fast as it can.
/// Nothing moves before all users are there. They may come and go from any thread; the next tick takes note of it.
/// </summary>
public sealed class MatchHost : IDisposable
{
    // Ten seconds after the first: who comes later finds the others playing.
    private const int MostTicksToWait = 100;

    // Two minutes: time enough to start the program again and play on.
    private const int MostDesertedTicks = 1200;

    // The whole match is the dearest thing that a client can ask for.
    private const int TicksBetweenStates = 10;

    // It has a buffer for each thread, not for each match.
    private static readonly ListNetEventDtoProtoFormatter EventFormatter = new();

    private readonly INetEventDtoConverter _eventConverter = new NetEventDtoConverter();
    private readonly EntityDtoConverter _entityConverter = new();
    private readonly List<MatchConnection> _connections = [];
    private readonly ConcurrentQueue<Action> _comingAndGoing = [];
    private readonly HashSet<long> _users = [];
    private readonly Action<MatchConnection> _takeInput;
    private readonly Action<MatchConnection> _sendNews;
    private readonly PlayerMessage.EventsMsg _news = new();
    private (int Frame, int Since, int Until) _newsSpan = (-1, 0, 0);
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
        _sendNews = SendNews;
    }

    public ServerMatch Match { get; }

    public IReadOnlyList<MatchParticipant> Participants { get; }

    /// <summary>What clients need to build their side of the match.</summary>
    public RoomExtendDescriptor.PVP Descriptor { get; }

    public bool IsOver => Match.Results is not null;

    /// <summary>Some of them before it begins, or all of them once they have left it.</summary>
    public bool IsWaitingForUsers => Match.Mode.State == MatchState.Waiting || Match.IsDeserted;

    /// <summary>Who has ever been ready to play. Others have only joined.</summary>
    public IReadOnlySet<long> Users => _users;

    private static ILogger Log => field ??= LogManager.GetLogger<MatchHost>();

    /// <summary>
    /// Joins a user to its player, also after it has left and come back. Messages are sent on the thread of the match, which uses them again
    /// after the call.
    /// </summary>
    public MatchConnection Join(long playerId, Action<PlayerMessage> send)
    {
        var netPlayer = Match.Core.Domain.NetPlayerManager.GetNetPlayerById(playerId)
            ?? throw new ArgumentException($"Nobody with the id {playerId} plays in this match", nameof(playerId));
        return Add(netPlayer, send);
    }

    /// <summary>Joins somebody who sees everything and plays no part.</summary>
    public MatchConnection Watch(Action<PlayerMessage> send) => Add(new NetPlayer(0, NetPlayerManager.ObserverNetPlayerId), send);

    /// <summary>A user has gone: a bot plays on.</summary>
    public void Leave(MatchConnection connection, BotParameters parameters)
    {
        ArgumentNullException.ThrowIfNull(connection);
        connection.Close();
        _comingAndGoing.Enqueue(() =>
        {
            if (_connections.Remove(connection) && connection.NetPlayer.IsPlayer)
                Match.ReplaceByBot(connection.NetPlayer.NetPlayerId, parameters);
        });
    }

    public void Tick()
    {
        Match.BeginTick();
        while (_comingAndGoing.TryDequeue(out var change))
            change();
        foreach (var connection in _connections)
            Guard(connection, _takeInput);
        _desertedTicks = Match.IsDeserted ? _desertedTicks + 1 : 0;
        if (Match.Mode.State == MatchState.Waiting)
        {
            if (IsWaiting())
                return;
            // The others needn't play against statues until he comes.
            foreach (var profile in Match.Core.Domain.All<BattleProfile>().FindAll(static profile => profile.State != ProfileState.Connected))
                Match.ReplaceByBot(profile.NetId, new BotParameters());
            Match.Start();
        }
        if (_desertedTicks > MostDesertedTicks)
            Match.End();
        Match.Tick();
        foreach (var connection in _connections)
        {
            // Who has missed something gets everything anew.
            if (!Guard(connection, _sendNews))
                connection.NetPlayer.IsReadyForState = true;
        }
        if (Match.Results is { } results)
            SendResults(results);
    }

    public void Dispose() => Match.Dispose();

    public static PlayerMatchRewardDto CreateEmptyReward() =>
        new() { DetailedReceived = new() { Krobles = new(), Bp = new() }, DetailedCollected = new() { Krobles = new(), Bp = new() } };

    /// <summary>What somebody has done, as players are told.</summary>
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
        _comingAndGoing.Enqueue(() =>
        {
            if (netPlayer.IsPlayer && _connections.Find(known => known.NetPlayer == netPlayer) is { } former)
            {
                former.Close();
                _connections.Remove(former);
            }
            netPlayer.HasState = netPlayer.IsReadyForState = false;
            _connections.Add(connection);
        });
        return connection;
    }

    /// <summary>What goes wrong for one must not reach the others.</summary>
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
                Log.Error($"{connection.NetPlayer} is not served", exception);
            connection.HasFailed = true;
            return false;
        }
    }

    private bool IsWaiting()
    {
        var profiles = Match.Core.Domain.All<BattleProfile>();
        if (profiles.TrueForAll(static profile => profile.State == ProfileState.Connected))
            return false;
        return Match.IsDeserted ? _desertedTicks <= MostDesertedTicks : _waitedTicks++ < MostTicksToWait;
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

    /// <summary>Only matches of developers have a console, and only developers may use it.</summary>
    private void RunDeveloperCommand(long playerId, DevModeGameToolCommandCode command)
    {
        if (Participants.Any(participant => participant.IsDeveloper && participant.PlayerId == playerId)
            && Match.Mode is DevModeGameMode { State: not MatchState.Waiting } mode)
            mode.GetSingleton<IDevModeGameToolConsole>().RunCommand(playerId, command);
    }

    private void SendNews(MatchConnection connection)
    {
        var netPlayer = connection.NetPlayer;
        var frame = Match.Core.LoopProvider.FrameNumber;
        if (netPlayer.IsReadyForState && (connection.LastStateFrame is not { } last || frame - last >= TicksBetweenStates))
        {
            connection.LastStateFrame = frame;
            netPlayer.IsReadyForState = false;
            connection.Send(Match.Session.PrepareStateForNetPlayer(netPlayer));
        }
        else if (netPlayer.HasState)
        {
            // Also without events: clients keep time by these messages.
            FormatNews(netPlayer);
            _news.LastSyncedFrameIdx = netPlayer.LastSyncedFrameIdx;
            connection.Send(_news);
        }
    }

    /// <summary>Once a tick, as nearly always all clients hear the same. Whoever has missed a tick gets his own.</summary>
    private void FormatNews(NetPlayer netPlayer)
    {
        var (frame, since) = (Match.Core.LoopProvider.FrameNumber, netPlayer.LastSentEventIdx);
        if (_newsSpan.Frame == frame && _newsSpan.Since == since)
        {
            netPlayer.LastSentEventIdx = _newsSpan.Until;
            return;
        }
        var events = Match.Session.GetDtoEventsForPlayer(netPlayer);
        (_news.EventsCount, _news.Events) = (events.Count, EventFormatter.FormatEvents(events));
        _newsSpan = (frame, since, netPlayer.LastSentEventIdx);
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
