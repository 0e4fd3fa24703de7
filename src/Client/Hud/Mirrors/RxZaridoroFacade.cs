/*
 * Finds the entities of the running match in the core's domain and wraps them in mirrors for the
 * HUD. SetCore supplies the core, and from then on the getters search the domain on demand. Get
 * serves the mirrors that are kept one per id: it returns the cached one, or finds the entity,
 * creates its mirror, activates it in the core's container and stores it. Shortcuts such as
 * GetCurrentProfile resolve the current player's id first and then call the getter for that id.
 * Dispose releases the mirrors, empties the caches and drops the core, so SetCore must come again
 * before the next lookup.
 */
using System.Diagnostics.CodeAnalysis;
using Game.Client.Fight;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Input;
using Game.Common.Fight.PvpCore;
using KrobleView._Zaridoro.Facade.DI;

namespace Game.Client.Vellum.Fight._Zaridoro.Facade.DI;

/// <summary>
/// The HUD's access to a running match. Mirrors are created on first use and stay the same until the match ends. Players are identified by
/// their net ids. Methods return null for entities that don't exist yet, and can be called again later. Those that need the current player,
/// the game mode or the activity tracker throw before it exists.
/// </summary>
public interface IRxZaridoroFacade : IDisposable
{
    byte GetCurrentPlayerId();

    IRxPlayer? GetCurrentPlayer();

    IRxProfile? GetCurrentProfile();

    IRxWeapon? GetCurrentPlayerMainWeapon();

    IRxWeapon? GetCurrentPlayerRageWeapon();

    IReadOnlyCollection<IRxPerk>? GetCurrentPerks();

    IRxRage? GetCurrentRage();

    IRxUserInput GetCurrentInput();

    /// <summary>Returns the ids that exist at the first call that finds any. Later ones are never added.</summary>
    IReadOnlyCollection<byte> GetAllPlayersIds();

    /// <inheritdoc cref="GetAllPlayersIds"/>
    IReadOnlyCollection<byte> GetAllPlayerTeamIds();

    byte GetCurrentPlayerTeamId();

    /// <summary>Returns 0 for an unknown player.</summary>
    byte GetPlayerTeamId(byte playerId);

    IRxPlayer? GetPlayer(byte playerId);

    IRxProfile? GetProfile(byte playerId);

    IRxWeapon? GetPlayerMainWeapon(byte playerId);

    IRxWeapon? GetPlayerRageWeapon(byte playerId);

    IReadOnlyCollection<IRxPerk>? GetPerks(byte playerId);

    IRxRage? GetRage(byte playerId);

    IRxPlayerTeam? GetPlayerTeam(byte teamId);

    IRxPlayerInsuranceScore? GetPlayerInsuranceScore(byte playerId);

    /// <summary>Returns the current llama. A dead one is replaced by the next.</summary>
    IRxPulledCollector? GetPulledCollector();

    IRxPulledCollectorGoalZone? GetPlayerTeamCollectorGoalZone(byte teamId);

    IRxMatch GetMatch();

    IRxActivityTracker GetActivityTracker();

    bool TryGetGameMode<TGameMode>([NotNullWhen(true)] out TGameMode? mode)
        where TGameMode : class;

    void SetCore(ZariDoro core);
}

/// <summary>There is one instance for all matches. It gets the core of each new match, and <see cref="Dispose"/> resets it at the end.</summary>
public sealed class RxZaridoroFacade : IRxZaridoroFacade
{
    /// <summary>
    /// Keyed by net id. An entry exists only for a player that was found, so a missing key means
    /// that the search has to run again.
    /// </summary>
    private readonly Dictionary<byte, IRxPlayer> _rxPlayers = [];
    private readonly Dictionary<byte, IRxProfile> _rxProfiles = [];
    private readonly Dictionary<byte, IRxPlayerTeam> _rxPlayerTeams = [];
    private readonly Dictionary<byte, IRxPlayerInsuranceScore> _rxPlayerInsuranceScore = [];
    private readonly Dictionary<byte, IRxWeapon> _rxMainWeapons = [];
    private readonly Dictionary<byte, IRxWeapon> _rxRageWeapons = [];
    private readonly Dictionary<byte, IReadOnlyCollection<IRxPerk>> _rxPerks = [];
    private readonly Dictionary<byte, IRxRage> _rxRages = [];
    private readonly Dictionary<byte, IRxPulledCollectorGoalZone> _rxPulledCollectorGoalZones = [];
    /// <summary>
    /// Holds plain ids rather than mirrors, so it is only cleared and not disposed. A player whose
    /// team isn't known yet has no entry.
    /// </summary>
    private readonly Dictionary<byte, byte> _playersTeamIds = [];
    private readonly List<byte> _allPlayersIds = [];
    private readonly List<byte> _allPlayerTeamsIds = [];
    private IRxUserInput? _rxUserInput;
    private IRxMatch? _rxMatch;
    private IRxActivityTracker? _rxActivityTracker;
    private IRxGameMode? _rxGameMode;
    private IRxPulledCollector? _rxPulledCollector;
    private byte _currentPlayerId = NetPlayerManager.UndefinedNetPlayerId;

    public ZariDoro? ZariDoro { get; private set; }

    /// <summary>
    /// Throws a NullReferenceException without a core, so getters that have to search the domain
    /// work only between SetCore and Dispose.
    /// </summary>
    private Domain Domain => ZariDoro!.Domain;

    /// <summary>
    /// Replaces only the reference. Mirrors, ids and teams cached from an earlier core would still
    /// be returned, so Dispose has to come before the core of another match.
    /// </summary>
    public void SetCore(ZariDoro core) => ZariDoro = core;

    public byte GetCurrentPlayerId()
    {
        // Require throws if no player has a current profile. The field then stays undefined and
        // the next call searches again. After a success the id is fixed until Dispose.
        if (_currentPlayerId == NetPlayerManager.UndefinedNetPlayerId)
            _currentPlayerId = Require<Player>(static player => player.Profile is { IsCurrent: true }).NetPlayerOwnerNetId;
        return _currentPlayerId;
    }

    public IRxPlayer? GetCurrentPlayer() => GetPlayer(GetCurrentPlayerId());

    public IRxProfile? GetCurrentProfile() => GetProfile(GetCurrentPlayerId());

    public IRxWeapon? GetCurrentPlayerMainWeapon() => GetPlayerMainWeapon(GetCurrentPlayerId());

    public IRxWeapon? GetCurrentPlayerRageWeapon() => GetPlayerRageWeapon(GetCurrentPlayerId());

    public IReadOnlyCollection<IRxPerk>? GetCurrentPerks() => GetPerks(GetCurrentPlayerId());

    public IRxRage? GetCurrentRage() => GetRage(GetCurrentPlayerId());

    public IRxUserInput GetCurrentInput()
    {
        if (_rxUserInput is not null)
            return _rxUserInput;
        // An input without an entity isn't kept, since the real one is created later.
        return Domain.All<InputManagerEntity>() is [var input, ..]
            ? _rxUserInput = Activate(new RxUserInput(input))
            : new RxUserInput(null);
    }

    public IReadOnlyCollection<byte> GetAllPlayersIds()
    {
        // Fills the list once and hands out the same instance on later calls. Dispose clears that
        // instance, so a caller that kept the reference sees it become empty.
        if (_allPlayersIds.Count == 0)
            _allPlayersIds.AddRange(Domain.All<Player>().Select(static player => player.NetPlayerOwnerNetId));
        return _allPlayersIds;
    }

    public IReadOnlyCollection<byte> GetAllPlayerTeamIds()
    {
        if (_allPlayerTeamsIds.Count == 0)
            _allPlayerTeamsIds.AddRange(Domain.All<PlayerTeam>().Select(static team => team.Id));
        return _allPlayerTeamsIds;
    }

    public byte GetCurrentPlayerTeamId() => GetPlayerTeamId(GetCurrentPlayerId());

    public byte GetPlayerTeamId(byte playerId)
    {
        if (_playersTeamIds.TryGetValue(playerId, out var teamId))
            return teamId;
        // Only a team that was found is stored. The fallback 0 isn't, so a call made too early
        // gets 0 and a later one can still get the real id, for example 2.
        return FindProfile(playerId)?.Team is { } team ? _playersTeamIds[playerId] = team.Id : (byte)0;
    }

    public IRxPlayer? GetPlayer(byte playerId) =>
        Get(_rxPlayers, playerId, static (facade, id) => facade.FindPlayer(id), static player => new RxPlayer(player));

    public IRxProfile? GetProfile(byte playerId) =>
        Get(_rxProfiles, playerId, static (facade, id) => facade.FindProfile(id), static profile => new RxProfile(profile));

    /// <summary>
    /// The cache key is the player, not the weapon: once a main weapon was found, its mirror is
    /// returned until Dispose without looking at the adapter again. Before that, a missing player,
    /// adapter or weapon gives null.
    /// </summary>
    public IRxWeapon? GetPlayerMainWeapon(byte playerId) => Get(
        _rxMainWeapons, playerId, static (facade, id) => facade.FindPlayer(id)?.ClientWeaponsAdapter?.MainWeapon, static weapon => new RxWeapon(weapon));

    public IRxWeapon? GetPlayerRageWeapon(byte playerId) => Get(
        _rxRageWeapons, playerId, static (facade, id) => facade.FindPlayer(id)?.ClientWeaponsAdapter?.RageWeapon, static weapon => new RxWeapon(weapon));

    public IReadOnlyCollection<IRxPerk>? GetPerks(byte playerId)
    {
        if (_rxPerks.TryGetValue(playerId, out var cached))
            return cached;
        // The spread builds the mirrors at once, so enumerating the result later creates no new
        // ones. A profile without perks yields an empty collection, which is cached too; only a
        // missing profile gives null.
        return FindProfile(playerId) is { } profile
            ? _rxPerks[playerId] = [.. profile.Perks.Select(perk => Activate(new RxPerk(perk)))]
            : null;
    }

    public IRxRage? GetRage(byte playerId) =>
        Get(_rxRages, playerId, static (facade, id) => facade.FindProfile(id)?.RageModel, static rage => new RxRage(rage));

    public IRxPlayerTeam? GetPlayerTeam(byte teamId) =>
        Get(_rxPlayerTeams, teamId, static (facade, id) => facade.Domain.All<PlayerTeam>().Find(team => team.Id == id), static team => new RxPlayerTeam(team));

    public IRxPlayerInsuranceScore? GetPlayerInsuranceScore(byte playerId) => Get(
        _rxPlayerInsuranceScore, playerId, static (facade, id) => facade.FindPlayer(id)?.Profile?.Results, static scores => new RxPlayerInsuranceScore(scores));

    public IRxPulledCollector? GetPulledCollector()
    {
        if (_rxPulledCollector is { IsDead: false })
            return _rxPulledCollector;
        // Reached only without a living collector. The old mirror is disposed first, and the field
        // then takes the next mirror or null, so that the disposed one doesn't stay in it.
        _rxPulledCollector?.Dispose();
        _rxPulledCollector = Domain.All<PulledCollector>() is [var collector, ..] ? Activate(new RxPulledCollector(collector)) : null;
        return _rxPulledCollector;
    }

    /// <summary>
    /// A zone whose Info is still null compares unequal to any id, so it is skipped and can be
    /// found by a later call.
    /// </summary>
    public IRxPulledCollectorGoalZone? GetPlayerTeamCollectorGoalZone(byte teamId) => Get(
        _rxPulledCollectorGoalZones,
        teamId,
        static (facade, id) => facade.Domain.All<PulledCollectorGoalZone>().Find(zone => zone.Info?.TeamId == id),
        static zone => new RxPulledCollectorGoalZone(zone));

    public IRxMatch GetMatch() => _rxMatch ??= Activate(new RxMatch(Require<GameModeBase>()));

    public IRxActivityTracker GetActivityTracker() => _rxActivityTracker ??= Activate(new RxActivityTracker(Require<ActivityTracker>()));

    public bool TryGetGameMode<TGameMode>([NotNullWhen(true)] out TGameMode? mode)
        where TGameMode : class
    {
        // Without a mode entity, null reaches CreateGameMode and ends in its exception. False
        // therefore means that a mode exists but its mirror isn't a TGameMode.
        _rxGameMode ??= Activate(CreateGameMode(Domain.All<GameModeBase>().FirstOrDefault()));
        mode = _rxGameMode as TGameMode;
        return mode is not null;
    }

    /// <summary>
    /// Works through clears and null checks, so a second call finds nothing left to dispose.
    /// </summary>
    public void Dispose()
    {
        _allPlayersIds.Clear();
        _allPlayerTeamsIds.Clear();
        Clear(_rxPlayers);
        Clear(_rxPlayerTeams);
        Clear(_rxPlayerInsuranceScore);
        Clear(_rxProfiles);
        Clear(_rxMainWeapons);
        Clear(_rxRageWeapons);
        // The values here are collections and not disposable, so the generic Clear can't take
        // them.
        foreach (var perk in _rxPerks.Values.SelectMany(static perks => perks))
            perk.Dispose();
        _rxPerks.Clear();
        Clear(_rxRages);
        Clear(_rxPulledCollectorGoalZones);
        _playersTeamIds.Clear();
        DisposeAndClear(ref _rxPulledCollector);
        DisposeAndClear(ref _rxUserInput);
        DisposeAndClear(ref _rxMatch);
        DisposeAndClear(ref _rxActivityTracker);
        DisposeAndClear(ref _rxGameMode);
        // Without this, the next match would look up the current player by the id from the last
        // one.
        _currentPlayerId = NetPlayerManager.UndefinedNetPlayerId;
        ZariDoro = null;
    }

    /// <summary>
    /// The first matching interface wins, so for a mode that implements several of them the order
    /// of the arms decides the mirror. Null matches no type pattern and falls to the throwing arm.
    /// </summary>
    private static IRxGameMode CreateGameMode(GameModeBase? gameMode) => gameMode switch
    {
        INewbieTransferKroblesGameMode mode => new RxNewbiePickupKroblesGameMode(mode),
        INewbieKillZombiesGameMode mode => new RxNewbieKillZombiesGameMode(mode),
        ICoopHotSpotGameMode mode => new RxCoopHotSpotGameMode(mode),
        ICoopTrainGameMode mode => new RxCoopTrainGameMode(mode),
        IDevModeGameMode mode => new RxDevModeGameMode(mode),
        IBattleForKroblesGameMode mode => new RxBattleForKroblesGameMode(mode),
        IFlagCaptureGameMode mode => new RxFlagCaptureGameMode(mode),
        ITutorialGameMode mode => new RxTutorialGameMode(mode),
        ICoopLamaGameMode mode => new RxCoopLamaGameMode(mode),
        _ => throw new ArgumentOutOfRangeException(nameof(gameMode), gameMode, "No mirror exists for this mode"),
    };

    private static void Clear<TMirror>(Dictionary<byte, TMirror> mirrors)
        where TMirror : IDisposable
    {
        foreach (var mirror in mirrors.Values)
            mirror.Dispose();
        mirrors.Clear();
    }

    private static void DisposeAndClear<TMirror>(ref TMirror? mirror)
        where TMirror : class, IDisposable
    {
        mirror?.Dispose();
        mirror = null;
    }

    // These avoid closures, since they run in every update for ids without a player: only found entities are cached.
    private Player? FindPlayer(byte playerId)
    {
        foreach (var player in Domain.All<Player>())
        {
            if (player.NetPlayerOwnerNetId == playerId)
                return player;
        }
        return null;
    }

    private BattleProfile? FindProfile(byte playerId)
    {
        foreach (var profile in Domain.All<BattleProfile>())
        {
            if (profile.NetId == playerId)
                return profile;
        }
        return null;
    }

    /// <summary>
    /// Turns a missing entity into an exception instead of null. Without a condition, the first
    /// entity of the type is taken.
    /// </summary>
    private TEntity Require<TEntity>(Predicate<TEntity>? condition = null)
        where TEntity : class, IEntity =>
        Domain.All<TEntity>().Find(condition ?? (static _ => true)) ?? throw new InvalidOperationException(
            $"Not found any entities with type : {typeof(TEntity).FullName}! It happened because zaridoro domain not initialize this type "
            + "at current time, try invoke this method later (for example after match will begin)!");

    private TMirror Activate<TMirror>(TMirror mirror)
        where TMirror : notnull => ZariDoro!.Container.Activate(mirror);

    /// <summary>
    /// The delegates receive the facade and the id as arguments, so callers can pass static lambdas
    /// that capture nothing.
    /// </summary>
    private TMirror? Get<TEntity, TMirror>(
        Dictionary<byte, TMirror> mirrors, byte id, Func<RxZaridoroFacade, byte, TEntity?> find, Func<TEntity, TMirror> create)
        where TEntity : class
        where TMirror : class
    {
        if (mirrors.TryGetValue(id, out var cached))
            return cached;
        // The mirror is stored only after Activate has returned. For example, GetPlayer(7) before
        // that player exists returns null and leaves no entry; a later call finds the player,
        // stores the mirror under 7, and from then on no search is made.
        return find(this, id) is { } entity ? mirrors[id] = Activate(create(entity)) : null;
    }
}
