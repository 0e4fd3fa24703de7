using System.Net;
using Core.Logging;
using Game.Common.ABTest;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Game.Common.Fight;
using Game.Common.Protocol;
using Game.Server.Definitions;
using Game.Server.Fight.Bot;
using GameServer.Connections;
using GameServer.Matches;
using GameServer.Players;
using GameServer.Requests;
using GameServer.Rooms;
using GameServer.Serving;
using Microsoft.Extensions.Logging;

namespace GameServer;

/// <summary>Everybody who plays here, and what they ask for. All of it runs on the thread of the server.</summary>
internal sealed class GameWorld
{
    private const int MostNewAccounts = 1000;

    // With a thousand teams it takes three months to meet one by chance.
    private const int MostWrongCodes = 60;

    private static readonly TimeSpan NewAccountsPeriod = TimeSpan.FromDays(1);
    private static readonly TimeSpan WrongCodesPeriod = TimeSpan.FromHours(1);

    private readonly Dictionary<long, Player> _players = [];
    private readonly RequestTable _requests;
    private readonly LobbyRoom _lobby;
    private readonly List<QueueRoom> _queues = [];
    private readonly HashSet<BattleRoom> _battles = [];

    // Those in the lobby with a licence that ends today. Whoever has left and come back is another object: the last one counts.
    private readonly Dictionary<long, Player> _losingLicences = [];
    private readonly HostTable _table;
    private readonly HostMode? _trial;
    private readonly CharacterDef? _trialCharacter;
    private readonly bool _hasLessons;
    private readonly IReadOnlyList<string> _tests;
    private long _lastBotId;

    public GameWorld(PlayerStore store, ServedFiles files, HostTable table, ServerThread thread, ServeOptions options)
    {
        (Store, Files, _table, Thread, Role, Speed) = (store, files, table, thread, options.Role, options.Speed);
        Time = options.Time;
        _lobby = new LobbyRoom(this);
        Matches = new MatchFactory(table);
        Bots = [.. table.Bots];
        // Developers ask for the workshop by name, and newcomers are led to theirs.
        Modes =
        [
            .. table.Modes.Where(static mode =>
                mode.Slot == GameModeConfigSlot.Default && mode.Mode != GameModeCode.DevMode && !mode.Mode.IsTutorialOrNewbieMode()),
        ];
        Schedule = new ModeSchedule(Modes, table.ModeSlots);
        _trial = options.Match is { } match ? Matches.GetMode(match) : null;
        _trialCharacter = options.Character is { } name ? MatchFactory.GetCharacter(BaseDataFacade.Instance.CharacterDefs.Values, name) : null;
        _hasLessons = options.HasLessons && _trial is null;
        _tests = options.Tests;
        _requests = new RequestTable(this);
        AccountRequests.Register(_requests);
        ArsenalRequests.Register(_requests);
        ChampionshipRequests.Register(_requests);
        ConnectionRequests.Register(_requests);
        DeveloperRequests.Register(_requests);
        GiftRequests.Register(_requests);
        ModeRequests.Register(_requests);
        ProfileRequests.Register(_requests);
        ProgressRequests.Register(_requests);
        QuestRequests.Register(_requests);
        SeasonPassRequests.Register(_requests);
        ShopRequests.Register(_requests);
        TeamRequests.Register(_requests);
        TreasuryRequests.Register(_requests);
        thread.Post(() =>
        {
            thread.PostLater(NewAccountsPeriod, AllowNewAccounts);
            thread.PostLater(WrongCodesPeriod, AllowWrongCodes);
        });
    }

    public PlayerStore Store { get; }

    public ServedFiles Files { get; }

    public ServerThread Thread { get; }

    /// <summary>What players may choose from.</summary>
    public IReadOnlyList<HostMode> Modes { get; }

    public ModeSchedule Schedule { get; }

    public MatchFactory Matches { get; }

    public BotParameters[] Bots { get; }

    public HostTable Rules => _table;

    public HostGifts Gifts => _table.Gifts;

    public IReadOnlyList<HostLeague> Leagues => _table.Leagues;

    /// <summary>By the code that members tell each other.</summary>
    public Dictionary<string, Team> Teams { get; } = [];

    /// <summary>New players, and further devices of old ones. Each takes room on the disk: one machine could fill it within hours.</summary>
    public AddressShare NewAccounts { get; } = new(MostNewAccounts);

    /// <summary>Of teams that there aren't. A whole school may mistype them, but nobody guesses one in an evening.</summary>
    public AddressShare WrongCodes { get; } = new(MostWrongCodes);

    public Random Random { get; init; } = new();

    /// <summary>How much faster than usual matches run.</summary>
    public int Speed { get; }

    /// <summary>Of all who sign in: a matter of who starts the server, never of what a client says.</summary>
    public UserRoleCode Role { get; }

    public TimeProvider Time { get; init; }

    public PrivacyPolicyConfig Policy { get; init; } = new();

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
            {
                Log.Warn($"A client is sent away: nobody answers {message.GetType().Name}");
                session.Connection.Close(ServerErrorCode.BadBehavior);
            }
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
        player.Room?.OnLeft(player);
        player.Battle?.LeaveToBot(player);
        TeamRequests.KeepPlace(this, player);
        (player.Room, player.HasEntered) = (null, false);
        (session.Player, player.Session) = (null, null);
        Forget(player);
    }

    /// <summary>Who has neither a line nor a match nor a team is only kept on disk.</summary>
    public void Forget(Player player)
    {
        if (player is { Session: null, Battle: null, Team: null })
            _players.Remove(player.Id);
    }

    public Player? Find(long id) => _players.GetValueOrDefault(id);

    /// <summary>Also who isn't here.</summary>
    public Player? FindAnywhere(long id) => Find(id) ?? (Store.Find(id) is { } save ? new Player(save) : null);

    public void Delete(Player player)
    {
        player.Battle?.GiveUp(player);
        TeamRequests.Leave(this, player);
        Disconnect(player.Session!);
        Store.Delete(player.Id);
    }

    /// <summary>Bots go by numbers below 0.</summary>
    public long CreateBotId() => --_lastBotId;

    /// <summary>What concerns matches goes as fast as they do.</summary>
    public void PostLater(TimeSpan delay, Action action) => Thread.PostLater(delay / Speed, action);

    public HostMode? FindMode(GameModeCode mode) => _table.FindMode(GameModeIdent.DefaultFor(mode));

    /// <summary>What the player has chosen, if it is still on.</summary>
    public HostMode GetMode(Player player)
    {
        // Developers need not be through with their first matches.
        if (player.WantedMode is { } wanted)
            return FindMode(wanted)!;
        if (FirstMatches.GetWithBots(player.Profile) is { } first)
            return FindMode(first)!;
        var profile = player.Profile;
        return (player.Session?.IsDeveloper == true ? FindMode(profile.CurrentGameMode) : null) ?? FindMode(Schedule.GetOffered(profile, Now))!;
    }

    /// <summary>The kind of bots for players who have hardly won yet. Who has won least counts.</summary>
    public BotParameters? FindFirstBot(IEnumerable<Player> players) =>
        _table.FirstBots.ElementAtOrDefault(players.Min(static player => player.Profile.Resources[ResourceType.BattleFirstPlaceCount]));

    public void StartBattle(HostMode mode, BattleMember[] members, string? teamToken = null) =>
        _battles.Add(new BattleRoom(this, mode, members, teamToken));

    /// <summary>All of them on one side as far as the mode has sides, and bots in the other places.</summary>
    public void StartBattle(HostMode mode, IReadOnlyList<Player> players, string? teamToken = null)
    {
        var places = Enumerable.Range(0, mode.PlayerCount).OrderBy(place => mode.TeamCount == 0 ? 0 : mode.GetTeamId(place)).ToArray();
        var members = new BattleMember[mode.PlayerCount];
        var known = new List<BattleMember>();
        for (var i = 0; i < places.Length; i++)
        {
            var member = i < players.Count
                ? new BattleMember(Opponents.Describe(players[i], mode.Mode), players[i], null)
                : Opponents.Create(this, mode, known);
            member.Entry.NetPlayerId = (byte)(places[i] + 1);
            member.Entry.TeamId = mode.GetTeamId(places[i]);
            members[places[i]] = member;
            known.Add(member);
        }
        StartBattle(mode, members, teamToken);
    }

    public void EndBattle(BattleRoom battle) => _battles.Remove(battle);

    /// <summary>Plays the first moments of a match for nobody: what the runtime needs once, no player has to wait for.</summary>
    public void WarmUp()
    {
        var mode = FindMode(ModeSchedule.Always)!;
        using var match = Matches.Create(mode, mode.PlayerCount, seed: 1);
        for (var i = 0; i < 20; i++)
            match.Tick();
    }

    /// <summary>The server ends, and with it all matches.</summary>
    public void Stop()
    {
        // Each waits for the end of a tick.
        Parallel.ForEach(_battles, static battle => battle.Stop());
    }

    /// <summary>Does what time has brought since the player was last looked at: a day, a season, krobles in the treasury.</summary>
    public void Refresh(Player player)
    {
        var change = new ProfileChange(player);
        if (ProfileUpkeep.Apply(change.Save, Now, Rules))
            Apply(change);
        // At midnight everybody in the lobby is looked at again: what ends later can wait until then.
        var (id, left) = (player.Id, player.Profile.Licences.Values.DefaultIfEmpty(DateTime.MaxValue).Min() - Now);
        if (player.Room is not LobbyRoom || left >= TimeSpan.FromDays(1))
            return;
        // Once, however often somebody asks or comes back: all others wait while he is looked at.
        if (_losingLicences.TryAdd(id, player))
        {
            Thread.PostLater(left, () =>
            {
                if (_losingLicences.Remove(id, out var there) && there.Room is LobbyRoom)
                    Refresh(there);
            });
        }
        else
        {
            _losingLicences[id] = player;
        }
    }

    /// <summary>Stores what players have won or lost, all of it or nothing, and tells them.</summary>
    public void Apply(params IReadOnlyList<ProfileChange> changes)
    {
        foreach (var change in changes)
        {
            QuestCounting.CountChange(change.Save, change.Player.Profile);
            SpecialOffers.EndOwned(change.Save, Now, Rules.Shop);
        }
        Store.Save(changes.Select(static change => change.Save));
        foreach (var change in changes)
        {
            var quests = change.Player.Save.Quests;
            change.Player.Save = change.Save;
            change.Player.Send(change.ToMessage());
            QuestRequests.Tell(change.Player, quests);
            // Its members see each other's animals, and play what their leader has chosen.
            if (change.Player.Team is { } team)
                Thread.Post(() => team.Tell());
        }
    }

    public void Join(Player player, RoomTypeCode wanted)
    {
        // Who asks for anything else gives his match up.
        if (wanted is not RoomTypeCode.Null and not RoomTypeCode.Battle)
            player.Battle?.GiveUp(player);
        if (wanted == RoomTypeCode.Null && player.Battle is null && _trial?.Mode.IsTutorial() == false)
            StartBattle(_trial, [player]);
        if (player.Battle is { } battle)
        {
            var asked = (player.Session, player.Room);
            battle.WhenBuilt(() =>
            {
                // He may have changed his mind or lost the line, and perhaps the match could not be set up.
                if (asked == (player.Session, player.Room))
                    Move(player, player.Battle == battle ? battle : _lobby);
            });
        }
        else if ((wanted == RoomTypeCode.Null || (wanted == RoomTypeCode.MatchMaking && player.WantedMode is null)) && FindScripted(player) is { } scripted)
            Move(player, new TutorialRoom(scripted));
        else if (wanted == RoomTypeCode.MatchMaking && !player.HasJustLearned)
            Move(player, FindQueue(player));
        else
            Move(player, _lobby);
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
        player.Room?.OnLeft(player);
        player.Room = room;
        player.HasEntered = false;
        player.HasJustLearned &= room != _lobby;
        // The client may answer faster than this thread goes on.
        room.OnJoined(player);
        player.Send(new PlayerMessage.JoinRoomS2C { Descriptor = room.Describe(player) });
    }

    private HostMode? FindScripted(Player player) => _trial is { } trial
        ? trial.Mode.IsTutorial() ? trial : null
        : FirstMatches.GetScripted(player.Profile) is { } mode ? FindMode(mode) : null;

    private QueueRoom FindQueue(Player player)
    {
        var mode = GetMode(player);
        _queues.RemoveAll(static queue => !queue.IsOpen);
        var queue = _queues.Find(queue => queue.Mode == mode);
        if (queue is null)
            _queues.Add(queue = new QueueRoom(this, mode));
        return queue;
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
        if (auth.AuthType != AccountTypeCode.Device || !AccountRequests.IsToken(auth.Token))
        {
            session.Connection.Send(new PlayerMessage.AuthS2C { RequestId = auth.RequestId, Status = LoginResultTypeCode.Incorrect });
            return;
        }
        if (FindOrCreate(auth.AuthType, auth.Token!, session.Connection.Address) is not { } player)
        {
            session.Connection.Send(new PlayerMessage.AuthS2C { RequestId = auth.RequestId, Status = LoginResultTypeCode.ServerCountAccess });
            return;
        }
        if (player.Session is { } former)
        {
            Disconnect(former);
            former.Connection.Close(ServerErrorCode.ConcurrentConnected);
        }
        if (_trialCharacter is not null)
            NewPlayers.Choose(player.Save, _trialCharacter, Now);
        player.Profile.TestGroup = GetTestGroups(player.Id);
        _players[player.Id] = player;
        TeamRequests.CheckMembership(player);
        player.Session = session;
        session.Player = player;
        session.IsDeveloper = Role >= UserRoleCode.Moderator;
        session.Connection.Send(new PlayerMessage.AuthS2C
        {
            RequestId = auth.RequestId,
            Code = StatusCode.Ok,
            Status = LoginResultTypeCode.Success,
            UserId = player.Id,
            SessionId = Random.Next(1, int.MaxValue),
            UserRole = Role,
        });
        player.Send(AccountRequests.Describe(this, player));
    }

    /// <summary>By the number of the player, so that he stays in his group.</summary>
    private string GetTestGroups(long playerId)
    {
        var groups = new AbTestGroupCollection();
        foreach (var test in _tests)
            groups.Set(test, playerId % 2 == 0 ? AbTestConst.GroupNameB : AbTestConst.GroupNameA);
        return groups.Serialize() ?? "";
    }

    private void AllowNewAccounts()
    {
        NewAccounts.Reset();
        Thread.PostLater(NewAccountsPeriod, AllowNewAccounts);
    }

    private void AllowWrongCodes()
    {
        WrongCodes.Reset();
        Thread.PostLater(WrongCodesPeriod, AllowWrongCodes);
    }

    private Player? FindOrCreate(AccountTypeCode account, string token, IPAddress address)
    {
        if (Store.Find(account, token) is { } known)
            return _players.GetValueOrDefault(known.Id) ?? new Player(known.Save);
        if (!NewAccounts.TryTake(address))
            return null;
        var save = NewPlayers.Create(Now, Random, isTaught: !_hasLessons);
        ProfileUpkeep.Apply(save, Now, Rules);
        Store.Add(account, token, save);
        return new Player(save);
    }
}
