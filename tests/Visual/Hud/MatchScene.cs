/*
 * Plays a match of bots in memory and registers the services with which a screen can show it.
 * Register creates the host, connects a client room to it as player 1, and runs both for a while
 * so that the match is under way. Only then does it fill Facade, from which the screens read the
 * match. Facade, the room and the host don't exist before Register, so PassOnServer and
 * PassOnClient must not be called earlier. Both depend on one clock, which only PassOnServer
 * moves. The scene itself also serves as room controller, user profile and cursor.
 */
using System.Numerics;
using Autofac;
using Client.App;
using Client.Battle;
using Client.Features;
using Client.Hud.Sticks;
using Client.Platform;
using Client.Profile;
using Client.Server;
using Core.Coroutines;
using Engine.Coroutines;
using Engine.Graphics;
using Engine.Storage;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Account;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Room;
using GameServer.Matches;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;
using Screens.Resources;
using Screens.Skeletons;
using Screens.Storage;
using Screens.Widgets.Tweens;
using Visual.Lobby;
using Visual.Matches;
using Visual.Pictures;

namespace Visual.Hud;

/// <summary>A screen over a match of bots. The detail is the number of the game mode.</summary>
public abstract class MatchScene : VisualScene, IRoomController, IPrivateUserProfileData, IMatchCursor
{
    /// <summary>
    /// In time of the match, not in real time: the ticks run without waiting.
    /// </summary>
    private const int SecondsBefore = 40;

    /// <summary>
    /// Shared by all these scenes and created at first use, since loading the content takes a
    /// while.
    /// </summary>
    private static readonly Lazy<MatchFactory> Factory = new(static () => new MatchFactory(GameData.Load().Host));

    private readonly Clock _clock = new();
    private BattleRoom _room = null!;
    private MatchHost _host = null!;

    public override Color Background => new(0.52f, 0.78f, 0.34f);

    protected static UserBadgesEntry Badges { get; } = new() { Flags = UserBadgesFlags.Champion | UserBadgesFlags.VipPass };

    protected RxZaridoroFacade Facade { get; private set; } = null!;

    BaseRoom IRoomController.Room => _room;

    /// <summary>
    /// The same number as the participant in Register and the one who joins the host.
    /// </summary>
    long IPrivateUserProfileData.UserId => 1;

    UserRoleCode IPrivateUserProfileData.UserRole => UserRoleCode.User;

    Vector2 IMatchCursor.Offset => Vector2.UnitX;

    bool IMatchCursor.IsAnybodyIn(Rect part) => false;

    bool IMatchCursor.IsOwnNameIn(Rect part) => false;

    /// <summary>
    /// Every place is mapped to (0.5, 0.5), whatever the camera shows.
    /// </summary>
    Vector2 IMatchCursor.ToWindow(Vector2 place) => new(0.5f);

    public override void Register(ContainerBuilder builder)
    {
        // Necessary although Factory loads the content too, because Factory does so only once. For
        // a later scene, other content may have been loaded in between, and the definitions are
        // read below.
        GameData.Load();
        // Without a detail, or if it isn't a number, the mode is BattleForKrobles.
        var mode = Factory.Value.GetMode(long.TryParse(Detail, out var code) ? code : (long)GameModeCode.BattleForKrobles);
        // Use the character whose perk has the longest description, since there has to be room for it.
        var texts = new WrittenTexts();
        var character = BaseDataFacade.Instance.CharacterDefs.Values.MaxBy(
            character => texts.Localize(BaseDataFacade.Instance.PerkDefs[character.DefaultItems.Perk].GetName() + "_DESCRIPTION_SHORT").Length)!;
        // Use a weapon whose aiming has to be explained, because this takes more text.
        var thrown = BaseDataFacade.Instance.WeaponDefs.Values
            .First(static weapon => weapon is { WeaponType: WeaponType.Main, AimingType: not AimingType.InSectorHold });
        // The own player takes the first team of the mode, and only the main weapon of the
        // character is replaced.
        var player = MatchFactory.CreateParticipant(1, mode.GetTeamId(0), "Sleepyhead", character) with { MainWeaponDefId = thrown.Id };
        // The seed is constant, so it doesn't vary from one picture to the next.
        var host = _host = Factory.Value.Create(mode, 4, seed: 1, player);
        var coroutines = new VellumCoroutineManager(null, 16, 600, NullLogger.Instance);
        GameEventSystemExtensions.Initialize(() => new GameEventBus(coroutines));
        var api = new MatchServerApi(InMemoryLink.Join(host, 1));
        _room = new BattleRoom(
            host.Descriptor,
            api,
            new ContextsManager(_ => new MatchContext(api, this, NullLogger.Instance)),
            coroutines,
            this,
            NullLogger.Instance,
            _clock);
        // The room has to be started before the loop, because PassOnClient needs its match.
        _room.Initialize();
        _room.StartSession();
        // Ten ticks make a second, so this runs 400 times. The server goes first, so that the
        // client's update sees the new time and messages.
        for (var tick = 0; tick < SecondsBefore * 10; tick++)
        {
            PassOnServer();
            PassOnClient();
        }
        // A new instance is necessary, because it caches parts of the match.
        Facade = new();
        // The core is taken from the room after the loop, so the facade shows the match as it's
        // under way.
        Facade.SetCore(_room.Core!);
        var identity = new RoomIdentity();
        identity.Set(mode.LocationId, RoomTypeCode.Battle, mode.Mode, GameModeIdent.DefaultFor(mode.Mode));

        // ExternallyOwned keeps the container from disposing the object together with itself. This
        // matters most for the scene, which is registered below as the room controller.
        builder.RegisterInstance<IRxZaridoroFacade>(Facade).ExternallyOwned();
        builder.RegisterInstance<IRoomIdentity>(identity);
        builder.RegisterInstance<IRoomController>(this).ExternallyOwned();
        // The same instance that the room uses, so both share their coroutines.
        builder.RegisterInstance<ICoroutineManager>(coroutines);
        builder.RegisterInstance<IPingHandler>(new PingHandler(coroutines, api, null!, NullLogger.Instance)).ExternallyOwned();
        builder.RegisterInstance<IAnalyticSystem>(new AnalyticSystem()).ExternallyOwned();
        // Starts from new preferences, which the profile controller and the seen entities share.
        var preferences = new VellumLocalPlayerPrefs(new Preferences());
        var seenEntities = new SeenEntitiesManager(new SeenEntitiesPrefsIO(preferences, new JsonAdapter(), NullLogger.Instance));
        builder.RegisterInstance<ILocalPlayerPrefs>(preferences);
        builder.RegisterInstance<IUserProfileController>(new UserProfileController(api, new AnalyticSystem(), seenEntities, preferences, NullLogger.Instance))
            .ExternallyOwned();
        builder.RegisterInstance<IAtlasProvider>(new AtlasProvider());
        builder.RegisterInstance<IResourcesLocator>(new DrawnPictures());
        builder.RegisterInstance<ISkeltaSkeletonManager>(new DrawnFigures());
        // Unlike the instances above, this one is created by the container when it's first needed,
        // and then shared.
        builder.RegisterType<TweenManager>().As<ITweenManager>().SingleInstance();
    }

    /// <summary>Advances the match on the server by 0.1 s, including the messages to the client.</summary>
    public void PassOnServer()
    {
        _host.Tick();
        // Moves together with the tick. Calling PassOnClient twice without this would update the
        // client with the same time again.
        _clock.Now += TimeSpan.FromSeconds(0.1);
    }

    /// <summary>Updates the client's side of the match.</summary>
    public void PassOnClient() => _room.Match!.Update(_clock.Now.ToUnixTimeMilliseconds());

    void IPrivateUserProfileData.Initialize(long userId, UserRoleCode userRoleCode)
    {
    }

    void IRoomController.RoomJoin(RoomTypeCode code)
    {
    }

    /// <summary>
    /// Entering is passed back to the room, while joining and leaving do nothing here.
    /// </summary>
    void IRoomController.RoomEnter() => _room.RoomEnter();

    void IRoomController.RoomExit()
    {
    }


    private sealed class Clock : TimeProvider
    {
        /// <summary>
        /// Starts at a fixed time instead of the real one, so the time in the match doesn't depend
        /// on when the scene is opened.
        /// </summary>
        public DateTimeOffset Now { get; set; } = DateTimeOffset.UnixEpoch.AddYears(50);

        public override DateTimeOffset GetUtcNow() => Now;
    }
}
