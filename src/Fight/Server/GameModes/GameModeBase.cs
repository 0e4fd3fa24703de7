/*
 * Drives a match from setup to results. OnStart registers the shared services in the container and
 * creates the arena, so it has to run before Start, which needs the fight matrix made there. Start
 * stores its arguments and goes through Begin to the OnBegin hook, where a mode can start its
 * timer. End collects the results from OnEnd and hands them to the subscribers of OnFinished. The
 * flags IsActive and IsFinished keep both transitions from running again.
 */
using Game.Common.Entities.MatchResult;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SpawnSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Counters;
using Game.Server.Fight.MatchLogic;
using Game.Server.Fight.MatchLogic.PlayerSpawners;

namespace Game.Server.Fight.GameModes;

/// <summary>The base class of all game modes. It creates the services and the arena, starts and ends the match, and reports the results.</summary>
public abstract partial class GameModeBase : Entity, IMatch, IGameMode, ISingleton, IManagedLifetime, IListener
{
    private ServerZaridoroInstaller? _zaridoroInstaller;
    /// <summary>
    /// Created in OnStart but only initialized in Start, with the players that exist by then.
    /// </summary>
    private FightMatrix _fightMatrix = null!;

    public event Action<IReadOnlyList<PlayerBattleRawStatsDto>>? OnFinished;

    [Sync] public partial Timer MatchTimer { get; set; }

    [Sync] public partial bool IsActive { get; set; }

    [Sync] public partial bool IsFinished { get; set; }

    /// <summary>The index of the final timer that was started last, or -1 before the first one.</summary>
    [Sync] public partial int FinalTimerIndex { get; set; } = -1;

    [Sync] public partial MatchState State { get; set; }

    public IReadOnlyDictionary<string, int>? EnemyTags { get; private set; }

    public GameActivityCounter GameActivityCounter { get; protected set; } = null!;

    public GameModeEntry Config { get; private set; } = null!;

    public Arena Arena { get; private set; } = null!;

    public EnemySettingsDataProviderEntity EnemySettingsDataProviderEntity { get; private set; } = null!;

    public bool IsTimeUp => MatchTimer?.IsFinished ?? false;

    private static new ILogger Log => field ??= LogManager.GetLogger<GameModeBase>();

    public void Start(GameModeEntry config, IReadOnlyDictionary<string, int>? enemyTags)
    {
        // Both values must be set before Begin: a mode's OnBegin may read the duration from
        // Config, as SteppedGameMode does. EnemyTags is needed again when the results are
        // converted.
        EnemyTags = enemyTags;
        Config = config;
        _fightMatrix.Initialize(this.GetAll<Player>());
        State = MatchState.InProgress;
        Begin();
        foreach (var profile in this.GetAll<BattleProfile>())
            profile.CooldownPerks();
    }

    public void UserReplacedByBot(byte netPlayerId) => GameActivityCounter.SetReplacedByBot(netPlayerId, Node.Container.CurrentFrameId);

    public void UserReturned(byte netPlayerId) => GameActivityCounter.SetReturned(netPlayerId);

    public void Dispose()
    {
        this.DestroySelf();
        _zaridoroInstaller?.Dispose();
        GC.SuppressFinalize(this);
    }

    public virtual void OnStart()
    {
        var container = Node.Container;
        _fightMatrix = new FightMatrix();
        container.AddResolver<IFightMatrix>(_ => _fightMatrix);
        _zaridoroInstaller = new ServerZaridoroInstaller();
        _zaridoroInstaller.InjectIntoZariDoro(container, Log);
        var collectorSpawner = CreateCollectorSpawner();
        container.AddResolver(_ => collectorSpawner);
        var playerSpawner = CreatePlayerSpawner();
        container.AddResolver(_ => playerSpawner);
        EnemySettingsDataProviderEntity = this.Create<EnemySettingsDataProviderEntity>();
        Arena = this.Create<Arena>();
    }

    public virtual void OnFinish() => Arena?.DestroySelf();

    public virtual void Rules(ListenerContext context)
    {
    }

    /// <summary>
    /// OnStart calls this once and registers the returned instance. An override can also keep it
    /// for itself, as CoopLamaGameMode does.
    /// </summary>
    protected virtual ICollectorSpawner CreateCollectorSpawner() => this.Create<DefaultCollectorSpawner>();

    protected virtual IPlayerSpawner CreatePlayerSpawner() => this.Create<DefaultPlayerSpawner>();

    protected virtual void OnBegin()
    {
    }

    /// <summary>Returns the results.</summary>
    protected abstract IReadOnlyList<PlayerBattleRawStatsDto> OnEnd();

    protected void StartMatchTimer(int seconds) => MatchTimer.Start(TimeSpan.FromSeconds(seconds));

    protected void Begin()
    {
        if (IsActive)
            return;
        IsActive = true;
        OnBegin();
    }

    /// <summary>
    /// May be called repeatedly: a stepped mode calls it on each step once it should finish, and
    /// ServerMatch on each tick after its time limit. The flag is set before OnEnd runs, so a
    /// nested call returns at once too.
    /// </summary>
    protected internal void End()
    {
        if (IsFinished)
            return;
        IsFinished = true;
        State = MatchState.Finishing;
        // Without a subscriber, OnEnd isn't evaluated at all, so the final calculation is skipped
        // too.
        OnFinished?.Invoke(OnEnd());
    }
}
