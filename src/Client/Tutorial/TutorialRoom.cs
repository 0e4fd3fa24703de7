/*
 * Runs a complete match inside the client, with a ServerMatch and a ClientCore that exchange
 * events through two in-process sessions. OnInitialize builds both sides, and StartSession must
 * follow it, because it connects the player, copies the server state to the client side and starts
 * the loop. In each due tick Step hands the client's events to the server side, ticks it, and then
 * lets the client side apply the results. When the mode reports its end, both sessions stop, the
 * request to the real server goes out, and TutorialComplete is raised once that is confirmed.
 */
using Client.App;
using Client.Battle;
using Client.Events.Analytics;
using Client.Profile;
using Client.Server;
using Core.Client.UI;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Game.Client.Fight;
using Game.Client.Fight.Tutorial.Server;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Fight;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.PvpCore;
using Game.Server.Fight;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.Tutorial;

/// <summary>
/// A scripted match for new players. Its server and client sides both run here, one after the other in each tick. The real server is only told
/// when the match has been played.
/// </summary>
[Room(RoomTypeCode.Tutorial)]
public sealed class TutorialRoom(
    RoomExtendDescriptor descriptor,
    IGameServerApi gameServerApi,
    IContextsManager contextsManager,
    ICoroutineManager coroutineManager,
    IPrivateUserProfileData privateUserProfileData,
    ILocalizer localizer,
    ILogger log,
    TimeProvider? clock = null)
    : BaseBattleRoom(descriptor, gameServerApi, contextsManager, privateUserProfileData, log)
{
    internal const byte UserNetId = 1;

    private static readonly HashSet<Type> SupportedContextsInternal = [typeof(TutorialContext)];

    // Only the script ends the match, so that players can leave it running and continue a day later.
    private static readonly TimeSpan Duration = TimeSpan.FromDays(7);

    private readonly TimeProvider _clock = clock ?? TimeProvider.System;
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly int _tickMs = GlobalConfiguration.Shared.TickDurationMs;
    private readonly List<IPhysicBody> _clientWalls = [];
    private ServerMatch? _match;
    private ClientCore? _client;
    private TutorialServerGameSession _serverSession = null!;
    private TutorialClientGameSession _clientSession = null!;
    private IDisposable? _disposableSetTutorialShown;
    /// <summary>
    /// The clock's tick number at initialization. Match frames are counted from it, so they start
    /// near zero.
    /// </summary>
    private long _startFrameId;
    private bool _isSessionRunning;
    private bool _isMatchFinished;

    /// <summary>Raised when the server has confirmed that the tutorial was played.</summary>
    public event Action? TutorialComplete;

    public UserProfileProtectedEntry Player { get; } = ((RoomExtendDescriptor.Tutorial)descriptor).Player!;

    /// <summary>The character with its default items, even if the player already has others.</summary>
    public UserCharacterDto Character => field ??= CreateCharacter();

    public override IReadOnlySet<Type> SupportedContexts => SupportedContextsInternal;

    public override ZariDoro? Core => _client?.Core;

    public void GoNextRoom() => RequestContext<ITutorialContext>()?.MoveToMatchMaking();

    /// <summary>
    /// The player is connected before the state is prepared, so that the state copied to the client
    /// side is taken with the player in the match. The loop is registered before the match starts,
    /// but its first step comes only after two frames.
    /// </summary>
    public override void StartSession()
    {
        _match!.Connect(UserNetId);
        _clientSession.ApplyState(_serverSession.PrepareState());
        _client!.ConnectPlayers();
        new GameEventTutorialStarted((int)Type, (int)GameMode, LocationId).Publish();
        RoomEnter();
        _isSessionRunning = true;
        coroutineManager.RunCoroutine(Loop(), _coroutineTag);
        _match.Start();
    }

    protected override void OnInitialize()
    {
        // A game mode other than Tutorial is played as TutorialBattle.
        var mode = GameMode == GameModeCode.Tutorial ? GameModeCode.Tutorial : GameModeCode.TutorialBattle;
        var setup = new MatchSetup
        {
            GameMode = mode,
            LocationId = LocationId,
            RoomType = Type,
            Config = null,
            DurationInSeconds = (int)Duration.TotalSeconds,
            Seed = _clock.GetUtcNow().ToUnixTimeMilliseconds(),
            Clock = _clock,
        };
        _match = new ServerMatch(setup, [CreateParticipant()], new EntityDtoConverter().ServerEntityTypesByCode.Values, core =>
            _serverSession = new TutorialServerGameSession(core, new NetEventDtoConverter(), new EntityDtoConverter()));
        _match.Mode.OnFinished += _ => OnTutorialFinished();

        var clientSetup = new ClientMatchSetup
        {
            UserId = PrivateUserProfileData.UserId,
            NetPlayerId = UserNetId,
            LocationId = LocationId,
            IsScripted = true,
        };
        _client = new ClientCore(clientSetup, coroutineManager);
        _clientSession = new TutorialClientGameSession(_client.Core, new NetEventDtoConverter(), new EntityDtoConverter());
        ((TutorialGameModeBase)_match.Mode).TutorialScenarioManager!.WallsChanged += BuildClientWalls;
        _startFrameId = Now();
    }

    protected override void OnDispose()
    {
        _isSessionRunning = false;
        coroutineManager.KillCoroutines(_coroutineTag);
        _disposableSetTutorialShown?.Dispose();
        // The walls' bodies live in the client's physics world, so they are removed while the
        // client still exists. With an empty list, BuildClientWalls doesn't touch _client.
        BuildClientWalls([]);
        _clientSession.Dispose();
        _client?.Dispose();
        _match?.Dispose();
        (_client, _match) = (null, null);
    }

    /// <summary>
    /// Whole ticks since the Unix epoch. If a tick lasted 50 ms, 1,049 ms would give 20 and 1,050
    /// ms would give 21.
    /// </summary>
    private long Now() => NowMs() / _tickMs;

    private long NowMs() => _clock.GetUtcNow().ToUnixTimeMilliseconds();

    private UserCharacterDto CreateCharacter()
    {
        var characters = BaseDataFacade.Instance.CharacterDefs;
        // Without a slot, or without a character id above zero, the first defined character is
        // used.
        var items = characters[Player.InventorySlot?.Character is > 0 and var id ? id : characters.Keys.First()].DefaultItems;
        return new UserCharacterDto
        {
            Skin = items.Skin,
            MainWeapon = items.MainWeapon,
            RageWeapon = items.RageWeapon,
            Perk = items.Perk,
            Grave = items.Grave,
            Pedestal = items.Pedestal,
        };
    }

    private MatchParticipant CreateParticipant() => new()
    {
        PlayerId = PrivateUserProfileData.UserId,
        TeamId = 0,
        Name = localizer.Localize("TUTORIAL_PLAYER_NAME"),
        SkinId = Character.Skin,
        MainWeaponDefId = Character.MainWeapon,
        RageWeaponDefId = Character.RageWeapon,
        PerkDefId = Character.Perk,
        Grave = Character.Grave,
    };

    /// <summary>Checks in each frame whether a tick is due. Missed ticks are skipped.</summary>
    private IEnumerator<YieldData> Loop()
    {
        // The camera has to find the player before the script detaches it.
        yield return 0f;
        yield return 0f;
        while (_isSessionRunning && !_isMatchFinished)
        {
            // An exception costs only the current tick: it is logged and the loop goes on. The
            // yield stands outside because C# doesn't allow yield return in a try block with a
            // catch clause.
            try
            {
                Step();
            }
            catch (Exception exception)
            {
                Log.Error("loop error", exception);
            }
            yield return 0f;
        }
    }

    private void Step()
    {
        var frame = (int)(Now() - _startFrameId);
        if (_match is not { } match)
            return;
        // Several rendered frames can fall into one tick, and then nothing is due. After a stall
        // the number jumps, say from 40 to 45, and a single step with frame 45 stands for all
        // five.
        if (frame == match.Core.Container.CurrentFrameId)
            return;
        match.Core.Container.CurrentFrameId = frame;
        // These events come from the client side's last update, so they reach the server side one
        // step after they were produced.
        _serverSession.ApplyEventsFromClient(_clientSession.EventsToServer);
        match.Tick();
        // The mode can finish during the tick. The client side then no longer gets that tick's
        // events.
        if (_isMatchFinished)
            return;
        _client!.Core.Container.CurrentFrameId = frame;
        _clientSession.ApplyEventsFromServer(_serverSession.EventsToClient, _serverSession.LastSyncedFrameIdx);
        _client.Core.LoopProvider.Update();
        _client.ConnectPlayers();
    }

    private void OnTutorialFinished()
    {
        _serverSession.StopProcessing();
        _clientSession.StopProcessing();
        _isMatchFinished = true;
        // The error is ignored here because the context has already passed it to the error
        // handler. TutorialComplete isn't raised then, nor if the room has no tutorial context.
        _disposableSetTutorialShown = RequestContext<ITutorialContext>()?.SetTutorialShown().Subscribe(_ => TutorialComplete?.Invoke(), static _ => { });
        new GameEventTutorialFinished((int)Type, (int)GameMode, LocationId).Publish();
    }

    /// <summary>
    /// Replaces the client's copies of the script's walls. The list holds the full new set, one
    /// polygon outline for each wall, so walls from earlier calls are disposed first.
    /// </summary>
    private void BuildClientWalls(IReadOnlyList<Vector2[]> walls)
    {
        foreach (var wall in _clientWalls)
            wall.Dispose();
        _clientWalls.Clear();
        foreach (var outline in walls)
        {
            _clientWalls.Add(_client!.Core.Container.GetSingleton<IPhysicWorldAdapter>()
                .CreatePolygonPhysicBody(this, outline, Vector2.zero, LogicalBodyTypes.WallPart));
        }
    }
}
