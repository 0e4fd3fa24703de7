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

/// <summary>
/// The players, rooms and matches of the server, and the requests of clients. Runs on the server thread, except for <see cref="WarmUp"/>.
/// </summary>
internal sealed class GameWorld
{
    private const int MaxAccountsPerAddress = 1000;

    // Per hour. With 1000 teams, it takes three months on average to guess the code of one.
    private const int MaxWrongCodesPerAddress = 60;

    private static readonly TimeSpan NewAccountsPeriod = TimeSpan.FromDays(1);
    private static readonly TimeSpan WrongCodesPeriod = TimeSpan.FromHours(1);

    private readonly Dictionary<long, Player> _players = [];
    private readonly RequestTable _requests;
    private readonly LobbyRoom _lobby;
    private readonly List<QueueRoom> _queues = [];
    private readonly HashSet<BattleRoom> _battles = [];

    // The players with a timer for the end of a licence, by id. Each has only one, which refreshes the latest object of the player.
    private readonly Dictionary<long, Player> _licenceTimers = [];
    private readonly HostMode? _trial;
    private readonly CharacterDef? _trialCharacter;
    private readonly bool _hasLessons;
    private readonly IReadOnlyList<string> _abTests;
    private long _lastBotId;

    public GameWorld(PlayerStore store, ServedFiles files, HostTable rules, ServerThread thread, ServeOptions options)
    {
        Store = store;
        Files = files;
        Rules = rules;
        Thread = thread;
        Role = options.Role;
        Speed = options.Speed;
        Time = options.Time;
        _lobby = new LobbyRoom(this);
        Matches = new MatchFactory(rules);
        Bots = [.. rules.Bots];
        // Developers choose their test mode explicitly, and the server starts the modes of new players itself.
        Modes =
        [
            .. rules.Modes.Where(static mode =>
                mode.Slot == GameModeConfigSlot.Default && mode.Mode != GameModeCode.DevMode && !mode.Mode.IsTutorialOrNewbieMode()),
        ];
        Schedule = new ModeSchedule(Modes, rules.ModeSlots);
        _trial = options.ModeNumber is { } number ? Matches.GetMode(number) : null;
        _trialCharacter = options.Character is { } name ? MatchFactory.GetCharacter(BaseDataFacade.Instance.CharacterDefs.Values, name) : null;
        _hasLessons = options.HasLessons && _trial is null;
        _abTests = options.AbTests;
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
            thread.PostLater(NewAccountsPeriod, ResetNewAccounts);
            thread.PostLater(WrongCodesPeriod, ResetWrongCodes);
        });
    }

    public PlayerStore Store { get; }

    public ServedFiles Files { get; }

    public ServerThread Thread { get; }

    /// <summary>The modes that <see cref="Schedule"/> may offer to players.</summary>
    public IReadOnlyList<HostMode> Modes { get; }

    public ModeSchedule Schedule { get; }

    public MatchFactory Matches { get; }

    public BotParameters[] Bots { get; }

    public HostTable Rules { get; }

    public HostGifts Gifts => Rules.Gifts;

    public IReadOnlyList<HostLeague> Leagues => Rules.Leagues;

    /// <summary>The teams by their invitation code.</summary>
    public Dictionary<string, Team> Teams { get; } = [];

    /// <summary>
    /// Limits how many accounts each address may create per day, for new players and for further devices. Otherwise one machine could fill the disk
    /// within hours.
    /// </summary>
    public AddressQuota NewAccounts { get; } = new(MaxAccountsPerAddress);

    /// <summary>Limits wrong team codes per address and hour: enough for the typing errors of a school, but too few to guess a code.</summary>
    public AddressQuota WrongCodes { get; } = new(MaxWrongCodesPerAddress);

    public Random Random { get; init; } = new();

    /// <summary>The speed of matches, as a multiple of real time.</summary>
    public int Speed { get; }

    /// <summary>The role of everyone who signs in. Whoever starts the server sets it, never a client.</summary>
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
                // The client hasn't signed in, or its player has signed in on another connection.
                session.Connection.Close(ServerErrorCode.ConnectionStateBroken);
            else if (!_requests.TryHandle(player, message))
            {
                Log.Warn($"Disconnected a client: no handler for {message.GetType().Name}");
                session.Connection.Close(ServerErrorCode.BadBehavior);
            }
        }
        catch (Exception exception)
        {
            // The client would wait for a reply. When it signs in again, it gets the current state.
            Log.Error($"{message.GetType().Name} has caused an error", exception);
            session.Connection.Close(ServerErrorCode.ConnectionStateBroken);
        }
    }

    public void Disconnect(Session session)
    {
        session.IsClosed = true;
        if (session.Player is not { } player)
            return;
        player.Room?.OnLeft(player);
        player.Battle?.LeaveToBot(player);
        TeamRequests.KeepMembership(this, player);
        player.Room = null;
        player.HasEntered = false;
        session.Player = null;
        player.Session = null;
        Forget(player);
    }

    /// <summary>Removes a player from memory, unless they still have a connection, match or team. The store keeps them.</summary>
    public void Forget(Player player)
    {
        if (player is { Session: null, Battle: null, Team: null })
            _players.Remove(player.Id);
    }

    public Player? Find(long id) => _players.GetValueOrDefault(id);

    /// <summary>Returns a player from memory or from the store, or null.</summary>
    public Player? FindAnywhere(long id) => Find(id) ?? (Store.Find(id) is { } save ? new Player(save) : null);

    public void Delete(Player player)
    {
        player.Battle?.GiveUp(player);
        TeamRequests.Leave(this, player);
        Disconnect(player.Session!);
        Store.Delete(player.Id);
    }

    /// <summary>Returns a new bot id. Bots have negative ids.</summary>
    public long CreateBotId() => --_lastBotId;

    /// <summary>Runs an action after a delay, which the speed of matches shortens.</summary>
    public void PostLater(TimeSpan delay, Action action) => Thread.PostLater(delay / Speed, action);

    public HostMode? FindMode(GameModeCode mode) => Rules.FindMode(GameModeIdent.DefaultFor(mode));

    /// <summary>
    /// Returns the mode that the player plays next: that of the onboarding, or the chosen one. If that isn't offered today, another replaces it.
    /// </summary>
    public HostMode GetMode(Player player)
    {
        // Developers can choose a mode before they have finished the onboarding.
        if (player.WantedMode is { } wanted)
            return FindMode(wanted)!;
        if (FirstMatches.GetWithBots(player.Profile) is { } first)
            return FindMode(first)!;
        var profile = player.Profile;
        return (player.Session?.IsDeveloper == true ? FindMode(profile.CurrentGameMode) : null) ?? FindMode(Schedule.GetOffered(profile, Now))!;
    }

    /// <summary>Returns the easier bots for players with few wins, or null for others. The player with the fewest wins counts.</summary>
    public BotParameters? FindFirstBot(IEnumerable<Player> players) =>
        Rules.FirstBots.ElementAtOrDefault(players.Min(static player => player.Profile.Resources[ResourceType.BattleFirstPlaceCount]));

    public void StartBattle(HostMode mode, BattleMember[] members, string? teamToken = null) =>
        _battles.Add(new BattleRoom(this, mode, members, teamToken));

    /// <summary>Starts a match with bots in the remaining places. If the mode has teams, the players fill one before the next.</summary>
    public void StartBattle(HostMode mode, IReadOnlyList<Player> players, string? teamToken = null)
    {
        var slots = Enumerable.Range(0, mode.PlayerCount).OrderBy(slot => mode.TeamCount == 0 ? 0 : mode.GetTeamId(slot)).ToArray();
        var members = new BattleMember[mode.PlayerCount];
        var previousMembers = new List<BattleMember>();
        for (var i = 0; i < slots.Length; i++)
        {
            var member = i < players.Count
                ? new BattleMember(Opponents.Describe(players[i], mode.Mode), players[i], null)
                : Opponents.Create(this, mode, previousMembers);
            member.Entry.NetPlayerId = (byte)(slots[i] + 1);
            member.Entry.TeamId = mode.GetTeamId(slots[i]);
            members[slots[i]] = member;
            previousMembers.Add(member);
        }
        StartBattle(mode, members, teamToken);
    }

    public void EndBattle(BattleRoom battle) => _battles.Remove(battle);

    /// <summary>Runs the first ticks of a match between bots, so that no player has to wait until the code is compiled.</summary>
    public void WarmUp()
    {
        var mode = FindMode(ModeSchedule.Always)!;
        using var match = Matches.Create(mode, mode.PlayerCount, seed: 1);
        for (var i = 0; i < 20; i++)
            match.Tick();
    }

    /// <summary>Ends all matches when the server shuts down.</summary>
    public void Stop()
    {
        // In parallel, because each match finishes its current tick first.
        Parallel.ForEach(_battles, static battle => battle.Stop());
    }

    /// <summary>Applies everything that has become due since the last call, such as a new day, a new season or treasury refills.</summary>
    public void Refresh(Player player)
    {
        var change = new ProfileChange(player);
        if (ProfileUpkeep.Apply(change.Save, Now, Rules))
            Apply(change);
        // Players in the lobby are refreshed at midnight, so only licences that end within a day need a timer.
        var (id, left) = (player.Id, player.Profile.Licences.Values.DefaultIfEmpty(DateTime.MaxValue).Min() - Now);
        if (player.Room is not LobbyRoom || left >= TimeSpan.FromDays(1))
            return;
        // One timer per player, however often they enter the lobby, because each refresh makes all other players wait.
        if (_licenceTimers.TryAdd(id, player))
        {
            Thread.PostLater(left, () =>
            {
                if (_licenceTimers.Remove(id, out var current) && current.Room is LobbyRoom)
                    Refresh(current);
            });
        }
        else
        {
            _licenceTimers[id] = player;
        }
    }

    /// <summary>Counts changes of players for their quests, stores them in one transaction, and sends them to the clients.</summary>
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
            QuestRequests.SendUpdates(change.Player, quests);
            // Team members see each other's characters, and play the mode that their leader has chosen.
            if (change.Player.Team is { } team)
                Thread.Post(() => team.SendUpdate());
        }
    }

    public void Join(Player player, RoomTypeCode wanted)
    {
        // Players who ask for another room give up their match.
        if (wanted is not RoomTypeCode.Null and not RoomTypeCode.Battle)
            player.Battle?.GiveUp(player);
        if (wanted == RoomTypeCode.Null && player.Battle is null && _trial?.Mode.IsTutorial() == false)
            StartBattle(_trial, [player]);
        if (player.Battle is { } battle)
        {
            var sessionAndRoom = (player.Session, player.Room);
            battle.RunWhenCreated(() =>
            {
                // The player may have changed rooms or disconnected meanwhile, or the match couldn't be created.
                if (sessionAndRoom == (player.Session, player.Room))
                    Move(player, player.Battle == battle ? battle : _lobby);
            });
        }
        else if ((wanted == RoomTypeCode.Null || (wanted == RoomTypeCode.MatchMaking && player.WantedMode is null)) && FindScripted(player) is { } scripted)
            Move(player, new TutorialRoom(scripted));
        else if (wanted == RoomTypeCode.MatchMaking && !player.HasJustFinishedOnboarding)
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
        player.HasJustFinishedOnboarding &= room != _lobby;
        // Before the message is sent, because the client may reply before this thread continues.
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
        if (player.Session is { } previous)
        {
            Disconnect(previous);
            previous.Connection.Close(ServerErrorCode.ConcurrentConnected);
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

    /// <summary>
    /// Returns the player's groups in the A/B tests. They follow from the id, so that players stay in their groups. Each test uses another bit of it:
    /// with the same players in group b of two tests, nobody could tell which of the two has had an effect.
    /// </summary>
    private string GetTestGroups(long playerId)
    {
        var groups = new AbTestGroupCollection();
        foreach (var test in _abTests)
        {
            var bit = Array.IndexOf(ServeOptions.KnownAbTests, test);
            groups.Set(test, (playerId >> bit) % 2 == 0 ? AbTestConst.GroupNameB : AbTestConst.GroupNameA);
        }
        return groups.Serialize() ?? "";
    }

    private void ResetNewAccounts()
    {
        NewAccounts.Reset();
        Thread.PostLater(NewAccountsPeriod, ResetNewAccounts);
    }

    private void ResetWrongCodes()
    {
        WrongCodes.Reset();
        Thread.PostLater(WrongCodesPeriod, ResetWrongCodes);
    }

    private Player? FindOrCreate(AccountTypeCode account, string token, IPAddress address)
    {
        if (Store.Find(account, token) is { } stored)
            return _players.GetValueOrDefault(stored.Id) ?? new Player(stored.Save);
        if (!NewAccounts.TryTake(address))
            return null;
        var save = NewPlayers.Create(Now, Random, isTaught: !_hasLessons);
        ProfileUpkeep.Apply(save, Now, Rules);
        Store.Add(account, token, save);
        return new Player(save);
    }
}
