using Game.Common.Definitions.Models;
using Game.Common.Entities.MatchResult;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.Input;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Bot;
using Game.Server.Fight.GameModes;

namespace Game.Server.Fight;

/// <summary>A match on the server, with all its participants. The owner calls <see cref="Tick"/> and so decides on the speed.</summary>
public sealed class ServerMatch : IDisposable
{
    // Matches end after this overtime at the latest, even if the timer of their mode stands still or is restarted again and again.
    private static readonly TimeSpan MaxOvertime = TimeSpan.FromMinutes(10);

    private readonly MatchSetup _setup;
    private readonly Dictionary<byte, BotInputController> _bots = [];
    private readonly StepGuard _steps = new();
    private readonly Action<BotInputController> _updateBot;
    private readonly GameModeBase _mode;
    private readonly byte[] _users;
    private readonly Predicate<byte> _isConnected;
    private int _ticksLeft;

    /// <param name="participants">The participants. They get the net ids 1, 2 and so on.</param>
    /// <param name="syncedTypes">The entity types that are replicated to clients.</param>
    /// <param name="createSession">Creates the session for the clients.</param>
    public ServerMatch(
        MatchSetup setup,
        IReadOnlyList<MatchParticipant> participants,
        IEnumerable<Type> syncedTypes,
        Func<ZariDoro, ServerGameSessionBase> createSession)
    {
        ArgumentNullException.ThrowIfNull(setup);
        ArgumentNullException.ThrowIfNull(participants);
        ArgumentNullException.ThrowIfNull(createSession);
        _setup = setup;
        var netPlayers = new NetPlayerManager();
        netPlayers.CreateNetPlayer(NetPlayerManager.ServerNetPlayerId, 0, true);
        for (var i = 0; i < participants.Count; i++)
            netPlayers.CreateNetPlayer((byte)(i + 1), participants[i].PlayerId, false);

        Core = new ZariDoro(netPlayers, syncedTypes, setup.Seed);
        Core.LoopProvider.Init(TimeSpan.FromMilliseconds(GlobalConfiguration.Shared.TickDurationMs));
        var container = Core.Container;
        if (setup.PathWorldPool is { } pathWorldPool)
            container.AddResolver(_ => pathWorldPool);
        var clock = setup.Clock ?? new MatchClock(Core.LoopProvider);
        container.AddResolver(_ => clock);
        container.Create<TimersService>();
        container.Create<MatchStaticParameters>(parameters =>
        {
            parameters.RoomType = setup.RoomType;
            parameters.GameMode = setup.GameMode;
            parameters.LocationId = setup.LocationId;
            parameters.Config = setup.Config;
        });
        var modeType = GameModeAttribute.FindGameMode(setup.GameMode)
            ?? throw new ArgumentException($"There is no game mode {setup.GameMode}", nameof(setup));
        _mode = (GameModeBase)container.Create(modeType);
        _mode.OnFinished += rows => Results = rows;
        var teams = participants.Select(static participant => participant.TeamId).Distinct().Order()
            .ToDictionary(static id => id, id => container.Create<PlayerTeam>(team => team.Id = id));
        for (var i = 0; i < participants.Count; i++)
            AddParticipant((byte)(i + 1), participants[i].ReplaceUnknownItems(), teams[participants[i].TeamId]);
        _isConnected = id => !_bots.ContainsKey(id) && FindProfile(id).State == ProfileState.Connected;
        _users = [.. netPlayers.Players.Where(static player => player.IsPlayer).Select(static player => player.NetPlayerId)];
        _ticksLeft = (int)((TimeSpan.FromSeconds(setup.DurationInSeconds) + MaxOvertime).TotalMilliseconds / GlobalConfiguration.Shared.TickDurationMs);
        Session = createSession(Core);
        _updateBot = bot =>
        {
            bot.CalculateInputDTO();
            Session.MakeStep(netPlayers.GetNetPlayerByNetPlayerId(bot.Player!.PlayerNetId));
        };
    }

    public ZariDoro Core { get; }

    public ServerGameSessionBase Session { get; }

    /// <summary>The results, or null until the match has ended.</summary>
    public IReadOnlyList<PlayerBattleRawStatsDto>? Results { get; private set; }

    public GameModeBase Mode => _mode;

    /// <summary>Whether all users have left or none has joined yet. Always false for matches without users.</summary>
    public bool IsDeserted => _users.Length > 0 && !Array.Exists(_users, _isConnected);

    public void Start() => _mode.Start(new GameModeEntry(_setup.GameMode, _setup.DurationInSeconds), _setup.EnemyTags);

    /// <summary>Starts the next frame. Must be called before the input of users is applied, because that belongs to this frame.</summary>
    public void BeginTick() => Core.Container.CurrentFrameId = Core.LoopProvider.FrameNumber + 1;

    /// <summary>Ends the match with the current results.</summary>
    public void End() => _mode.End();

    public void Tick()
    {
        if (--_ticksLeft < 0)
            End();
        foreach (var bot in _bots.Values)
            _steps.Run(bot, _updateBot);
        Core.LoopProvider.Update();
    }

    /// <summary>Marks a user as connected, and removes the bot that has played for them, if any.</summary>
    public void Connect(byte netId)
    {
        FindProfile(netId).State = ProfileState.Connected;
        if (!_bots.Remove(netId))
            return;
        Core.Domain.All<BotEntity>().Find(bot => bot.Player.PlayerNetId == netId)?.DestroySelf();
        _mode.UserReturned(netId);
    }

    /// <summary>Adds a bot that plays for a user who has left.</summary>
    public void ReplaceByBot(byte netId, BotParameters parameters)
    {
        if (_bots.ContainsKey(netId))
            return;
        _mode.UserReplacedByBot(netId);
        // The user may never have joined, but only connected participants are spawned.
        Connect(netId);
        AddBot(_mode.FindPlayer(netId)!, parameters);
    }

    public void Dispose()
    {
        foreach (var bot in Core.Domain.Living<BotEntity>())
            _steps.Run(bot, static bot => bot.DestroySelf());
        _steps.Run(_mode, static mode => mode.Dispose());
        // In reverse order, because entities may still use those that were created before them.
        foreach (var entity in Core.Domain.All<IEntity>().ToArray().Reverse())
            _steps.Run(entity, static entity => entity.DestroySelf());
        Session.Dispose();
    }

    private BattleProfile FindProfile(byte netId)
    {
        foreach (var profile in Core.Domain.All<BattleProfile>())
        {
            if (profile.NetId == netId)
                return profile;
        }
        throw new ArgumentException($"There is no profile with the net id {netId}", nameof(netId));
    }

    private void AddParticipant(byte netId, MatchParticipant participant, PlayerTeam team)
    {
        var container = Core.Container;
        var info = container.Create<ProfileData>(info =>
        {
            info.Id = participant.PlayerId;
            info.Name = participant.Name;
            info.Pedestal = participant.Pedestal;
            info.Grave = participant.Grave;
            info.SkinId = participant.SkinId;
            info.MainWeaponDefId = participant.MainWeaponDefId;
            info.RageWeaponDefId = participant.RageWeaponDefId;
            info.PerkDefId = participant.PerkDefId;
            info.Level = participant.Level;
        });
        var input = container.Create<InputDTO>(input => input.OwnerId = netId);
        var profile = container.Create<BattleProfile>(profile =>
        {
            profile.Info = info;
            profile.NetId = netId;
            profile.Input = input;
            profile.State = participant.Bot is null ? ProfileState.NotInGame : ProfileState.Connected;
        });
        profile.Results = container.Create<PlayerScores>(scores => scores.Profile = profile);
        var player = container.Create<Player>(player =>
        {
            player.Profile = profile;
            player.GameState = PlayerGameState.WaitingForSpawn;
            player.IsDead = true;
            team.AddPlayer(player);
        });
        if (participant.Bot is { } parameters)
            AddBot(player, parameters);
    }

    private void AddBot(Player player, BotParameters parameters)
    {
        var controller = Core.Container.Create<BotInputController>(controller => controller.Player = player);
        _bots.Add(player.PlayerNetId, controller);
        Core.Container.Create<BotEntity>(bot => bot.Initialize(player, controller, parameters));
    }
}
