/*
 * Builds the container for a lobby screen without a server and enters the room behind it. Register
 * creates the player's state by hand, registers it with the client's services and leaves Join as a
 * build callback. Join then fills the managers and creates the room, once the container exists.
 * Requests go to MatchServerApi, which gets its replies from Answer, while Push plays the part of
 * the server and calls the handlers that Subscribe has collected in _handlers. Derived scenes
 * override CreateProfile, CreateQuests, Descriptor, CreateRoom or Answer, and show their view in
 * Open.
 */
using Autofac;
using Client.App;
using Client.Features;
using Client.Platform;
using Client.Profile;
using Client.Rewards;
using Client.Server;
using Client.Widgets;
using Client.Widgets.Scoring;
using Core.Client.UI;
using Core.Client.Vellum.SoundSystem;
using Core.Coroutines;
using Engine.Coroutines;
using Engine.Storage;
using Game.Client;
using Game.Client.DevTools;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Account;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Modes;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Lobby.App;
using Lobby.DevTools;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;
using Screens.Resources;
using Screens.Skeletons;
using Screens.Storage;
using Screens.Widgets.Tweens;
using Visual.Matches;
using Visual.Pictures;

namespace Visual.Lobby;

/// <summary>A screen of the lobby, for a player who has made some progress. There is no server.</summary>
public abstract class LobbyScene : VisualScene, IRoomController, IMatchLink, IGamePreloader
{
    /// <summary>
    /// Handlers for different message types share this list in the order of subscription. Push
    /// picks the ones to call by the type of the delegate.
    /// </summary>
    private readonly List<Delegate> _handlers = [];

    /// <summary>
    /// Null until Join has run as part of the container's build.
    /// </summary>
    public BaseRoom? Room { get; protected set; }

    /// <summary>Whether the player is still in the tutorial of the lobby. Only then, its lessons find the controls that they point at.</summary>
    public bool HasLessons { get; set; }

    /// <summary>The rooms that the player has joined from this screen.</summary>
    public List<RoomTypeCode> Joined { get; } = [];

    /// <summary>The player's preferences, which are empty at the start of each scene.</summary>
    protected ILocalPlayerPrefs Preferences { get; private set; } = null!;

    /// <summary>The addresses for support and further information.</summary>
    protected virtual FeedbackConfig Feedback { get; } = new("help@example.org", "https://example.org");

    bool IGamePreloader.IsVisible => false;

    /// <summary>
    /// Another subject is created at each read and no reference is kept, so this class never
    /// publishes a value through it.
    /// </summary>
    IObservable<bool> IGamePreloader.PreloaderState => Core.Rx.RxExtensions.CreateSubject<bool>();

    /// <summary>
    /// CreateRoom reads this during the container's build. A scene for another kind of room has to
    /// override both, because the descriptor must suit the room.
    /// </summary>
    protected virtual RoomExtendDescriptor Descriptor { get; } = new RoomExtendDescriptor.Meta
    {
        Descriptor = new RoomDescriptor(Guid.Empty, RoomTypeCode.Meta, GameModeIdent.DefaultFor(GameModeCode.Undefined), 0),
    };

    /// <summary>
    /// Runs before the container exists, so everything made by hand here has to be created in the
    /// order of its dependencies. A derived scene calls this first and then adds its own
    /// registrations, which are in place by the time Join runs.
    /// </summary>
    public override void Register(ContainerBuilder builder)
    {
        // If the same scene is registered again, handlers of its previous room would otherwise
        // still get the messages of Push.
        _handlers.Clear();
        // The definitions are needed further down: CreateProfile looks up a character and the
        // goals of the trophy road, and the server state lists the game modes.
        GameData.Load();
        var coroutines = new VellumCoroutineManager(null, 16, 600, NullLogger.Instance);
        GameEventSystemExtensions.Initialize(() => new GameEventBus(coroutines));
        // Answer is virtual, so the api asks the override of the derived scene. What the api hands
        // to the last argument runs after a delay of 0.05 through the coroutine manager and not
        // inside the call.
        var api = new MatchServerApi(this, Answer, action => coroutines.ExecuteWithDelay(action, 0.05f));
        // The same object goes to the seen entities, the profile controller, the stores for
        // championship and daily login, and the container. A value that a scene sets through
        // Preferences therefore reaches them all.
        var preferences = Preferences = new VellumLocalPlayerPrefs(new Preferences());
        var seenEntities = new SeenEntitiesManager(new SeenEntitiesPrefsIO(preferences, new JsonAdapter(), NullLogger.Instance));
        var profile = new UserProfileController(api, new AnalyticSystem(), seenEntities, preferences, NullLogger.Instance);
        // CreateProfile is called here, while no service can be resolved yet. HasLessons and
        // whatever else an override reads must have been set before Register.
        profile.Initialize(CreateProfile());
        var server = new GameServerState();
        // The host's list has an entry for each pair of mode and location, but the state wants one
        // per mode. Two entries of the same mode with the locations 3 and 7 become one with [3,
        // 7].
        server.Init(DateTime.UtcNow, DateTime.MaxValue, 1, [.. GameData.Load().Host.Modes.GroupBy(static mode => mode.Mode).Select(static mode =>
            new ZoviGameModeDto { Mode = mode.Key, Locations = [.. mode.Select(static host => host.LocationId)] })], 0);
        // The id 1 is also the id in CreateProfile and has to stay equal to it, so that both
        // describe the same player.
        var user = new PrivateUserProfileData();
        user.Initialize(1, UserRoleCode.User);
        var lessons = new MetaTutorialStateModel(new MetaTutorialManagerConfig());
        // Follows profile.Initialize, so that the controller passed here already holds the profile
        // with its flag for skipping the tutorial.
        lessons.Initialize(profile);
        var buttons = new NativeButtonsHandler(coroutines);
        buttons.Initialize();

        builder.RegisterInstance<ICoroutineManager>(coroutines);
        builder.RegisterInstance<IGameServerApi>(api);
        builder.RegisterInstance<IUserProfileController>(profile);
        builder.RegisterInstance<IPrivateUserProfileData>(user);
        builder.RegisterInstance<IGameServerState>(server);
        builder.RegisterInstance<IMetaTutorialStateModel>(lessons);
        builder.RegisterType<MetaTutorialManagerConfig>().As<IMetaTutorialManagerConfig>().SingleInstance();
        builder.RegisterInstance<INativeButtonsHandler>(buttons);
        // The scene itself is the service. ExternallyOwned keeps the container from disposing of
        // an object that it has not created.
        builder.RegisterInstance<IRoomController>(this).ExternallyOwned();
        builder.RegisterInstance<IGamePreloader>(this).ExternallyOwned();
        builder.RegisterInstance<ILocalPlayerPrefs>(preferences);
        builder.RegisterInstance<ISeenEntitiesManager>(seenEntities);
        builder.RegisterInstance<IChampionshipLeaguesSpriteSettings>(new LeaguePictures());
        builder.RegisterInstance<IChampionshipInfoIO>(new PlayerPrefsChampionshipInfoIO(preferences, new JsonAdapter(), NullLogger.Instance));
        builder.RegisterInstance<IDailyLoginRewardInfoIO>(new PlayerPrefsDailyLoginRewardInfoIO(preferences, new JsonAdapter(), NullLogger.Instance));
        builder.RegisterInstance<ILocalizer>(new WrittenTexts());
        builder.RegisterInstance<ISkeltaSkeletonManager>(new DrawnFigures());
        builder.RegisterType<TweenManager>().As<ITweenManager>().SingleInstance();
        builder.RegisterType<TimerManager>().As<ITimerManager>().SingleInstance();
        builder.RegisterType<QuestsManager>().As<IQuestManager>().SingleInstance();
        // Without SingleInstance, each resolution creates a new context, and the container doesn't
        // track it. Whoever resolves one has to dispose of it.
        builder.RegisterType<QuestsContext>().ExternallyOwned();
        builder.RegisterInstance<IVipPassInfo>(new VipPassInfo());
        builder.RegisterType<DeepLinkProvider>().As<IDeepLinkProvider>().SingleInstance();
        builder.RegisterType<TeamManager>().As<ITeamManager>().SingleInstance();
        builder.RegisterInstance<IDeepLinkSettings>(new Links());
        builder.RegisterType<DesktopSocialSharing>().As<ISocialSharing>().SingleInstance();
        builder.RegisterInstance<IOfferOrderingSettings>(new OffersByPriority());
        builder.RegisterInstance<IZoviModeItemViewConfig>(GameData.GetSettings<ZoviModeItemViewConfig>());
        builder.RegisterType<VellumUIDispatcherAdapter>().As<IUIDispatcher>().SingleInstance();
        builder.RegisterType<ConnectionAdapter>().SingleInstance();
        builder.RegisterType<GameStateMachine>().As<IGameStateMachine>().SingleInstance();
        builder.RegisterType<AsyncOperationBlocker>().As<IAsyncOperationBlocker>().SingleInstance();
        builder.RegisterType<ToyTheatre>().As<IRewardedVideoService>().SingleInstance();
        builder.RegisterInstance(new RewardedVideoAdsConfig());
        builder.RegisterType<RewardedVideoAdsProvider>().As<IAdvertisingProvider>().SingleInstance();
        builder.RegisterType<AdvertisingManager>().As<IAdvertisingManager>().SingleInstance();
        builder.RegisterInstance<ISoundManager>(new SilentSounds());
        builder.RegisterInstance(Feedback);
        builder.RegisterType<ShareFeedbackManager>().As<IShareFeedbackManager>().SingleInstance();
        builder.RegisterInstance<IAnalyticSystem>(new AnalyticSystem());
        builder.RegisterType<DevToolSettings>().As<IDevToolSettings>().SingleInstance();
        builder.RegisterModule<DevToolsModule>();
        builder.RegisterType<VellumAppAdapter>().As<IVellumAppAdapter>().SingleInstance();
        builder.RegisterType<ClientIdentity>().As<IClientIdentity>().SingleInstance();
        builder.RegisterInstance(new GameConfig("http://127.0.0.1", "http://127.0.0.1"));
        builder.RegisterInstance<IJsonFacade>(new JsonAdapter());
        builder.RegisterType<ServerDiscoveryEndpoint>().As<IServerDiscoveryEndpoint>().SingleInstance();
        builder.RegisterType<ServerDiscoveryService>().As<IServerDiscoveryService>().SingleInstance();
        builder.RegisterType<AuthenticationProviderManager>().As<IAuthenticationProviderManager>().SingleInstance();
        builder.RegisterType<UnknownPlatformProviderContext>().As<ISocialProviderContext>().SingleInstance();
        builder.RegisterType<SocialProviderManager>().As<ISocialProviderManager>().SingleInstance();
        builder.RegisterType<AccountLinkProvider>().As<IAccountLinkProvider>().SingleInstance();
        builder.RegisterType<UserAccountContext>().As<IUserAccountContext>().SingleInstance();
        builder.RegisterInstance<IAtlasProvider>(new AtlasProvider());
        builder.RegisterInstance<IResourcesLocator>(new DrawnPictures());
        builder.RegisterModule<RewardsModule>();
        builder.RegisterInstance<IStuffTemplateConfigs>(new StuffTemplateConfigs(new RewardDelayConfig()));
        builder.RegisterInstance<IOfferOrderingSettings>(new OffersAsTheyCome());
        builder.RegisterType<PurchasingContext>().As<IPurchasingContext>().SingleInstance();
        builder.RegisterModule<LobbyModule>();
        builder.RegisterModule(GameData.Themes);
        builder.RegisterModule<WidgetsModule>();
        // Registers the contexts of both assemblies under their own types, because Join looks them
        // up by type. Each lookup gives a new instance, whose disposal is left to its user.
        builder.RegisterAssemblyTypes(typeof(MetaRoom).Assembly, typeof(BaseRoom).Assembly).AssignableTo<ICommunicationContext>().ExternallyOwned();
        // Callbacks run in the order of their registration. One that a derived scene adds after
        // base.Register therefore finds the room already created.
        builder.RegisterBuildCallback(Join);
    }

    /// <summary>
    /// Only takes a note of the request. The current room stays, and so does the screen.
    /// </summary>
    void IRoomController.RoomJoin(RoomTypeCode code) => Joined.Add(code);

    void IRoomController.RoomEnter()
    {
    }

    void IRoomController.RoomExit()
    {
    }

    void IGamePreloader.Enable()
    {
    }

    void IGamePreloader.Disable()
    {
    }

    void IGamePreloader.PushPreloader(IPreloaderController preloader, Action onReady, bool updateViewOnError)
    {
    }

    void IGamePreloader.SetProgressView(bool isShown, string textKey)
    {
    }

    void IGamePreloader.SetProgress(float value, bool force)
    {
    }

    void IDisposable.Dispose()
    {
    }

    /// <summary>
    /// The handler is kept as an Action of its message type, which is what Push looks for.
    /// Disposing of the result ends the subscription.
    /// </summary>
    IDisposable IMatchLink.Subscribe<TMessage>(Action<TMessage> handler)
    {
        _handlers.Add(handler);
        return new Subscription(_handlers, handler);
    }

    /// <summary>
    /// Drops what the client sends, so no handler runs in response.
    /// </summary>
    void IMatchLink.Send(PlayerMessage message)
    {
    }

    /// <summary>Handles a message as if the server had sent it.</summary>
    protected void Push<TMessage>(TMessage message)
    {
        // The type of the argument at compile time decides who is called: handlers for that type
        // and, since Action is contravariant, for its base types. A message held in a variable of
        // a base type would miss the handlers for its exact type. The copy is needed because a
        // handler may subscribe or unsubscribe while it runs, which would break the enumeration of
        // the list. A handler removed in the meantime still gets this message.
        foreach (var handler in _handlers.OfType<Action<TMessage>>().ToArray())
            handler(message);
    }

    /// <summary>Returns the server's reply, for scenes that need one. If it is null, the request throws an exception.</summary>
    protected virtual RpcPlayerMessage? Answer(RpcPlayerMessage request) => request switch
    {
        PlayerMessage.GetChampInfoC2S => new PlayerMessage.GetChampInfoS2C { ChampUid = 1, IsRunning = true, TimeLeft = TimeSpan.FromHours(60) },
        PlayerMessage.CheckRewardTimerC2S => new PlayerMessage.CheckRewardTimerS2C { TimeUntilUpdate = TimeSpan.FromHours(6) },
        _ => null,
    };

    /// <summary>
    /// The skin and the other items are the defaults of the same definition, so they fit the
    /// character.
    /// </summary>
    protected static UserCharacterDto CreateCharacter(CharacterDef character, byte level = 3) => new()
    {
        Level = level,
        Rank = 3,
        Skin = character.DefaultItems.Skin,
        Perk = character.DefaultItems.Perk,
        Pedestal = character.DefaultItems.Pedestal,
        Grave = character.DefaultItems.Grave,
    };

    /// <summary>
    /// The name must match exactly, including case. An unknown one throws an exception.
    /// </summary>
    protected static CharacterDef FindCharacter(string name) => BaseDataFacade.Instance.CharacterDefs.Values.First(character => character.Name == name);

    /// <summary>
    /// Called once by Join, after the managers are filled. Join starts the game mode controller
    /// only if the result is a MetaRoom.
    /// </summary>
    protected virtual BaseRoom CreateRoom(IGameServerApi api, IContextsManager contexts) => new MetaRoom(Descriptor, api, contexts, NullLogger.Instance);

    /// <summary>
    /// Returns a new object at each call, so an override can change the result of the base method
    /// freely.
    /// </summary>
    protected virtual UserProfileEntry CreateProfile()
    {
        var character = FindCharacter("nappo");
        // The reputation of 58 occurs three times, in both resources and in the filter of the
        // goals, and has to be changed in all of them. A goal at 50 counts as reached, one at 60
        // does not. The chosen character must also have an entry in Characters, so both use the
        // same id.
        return new()
        {
            Id = 1,
            Name = "Sleepyhead",
            CurrentGameMode = GameModeCode.BattleForKrobles,
            AvailableFeatures = [FeatureCode.Champs, FeatureCode.Quests],
            InventorySlot = new() { Character = character.Id },
            Characters = new() { [character.Id] = CreateCharacter(character) },
            Resources = new()
            {
                [ResourceType.Krobles] = 1240,
                [ResourceType.GoldKrobles] = 35,
                [ResourceType.TotalReputation] = 58,
                [ResourceType.TotalReputationMax] = 58,
            },
            ReachedTrGoals = new(
                BaseDataFacade.Instance.TrophyRoadDef.Goals.Where(static goal => goal.Reputation <= 58)
                    .ToDictionary(static goal => goal.Id, static _ => true)),
            LastBpSeasonId = 2,
            LastShownBpSeasonId = 2,
            IsMetaTutorialSkipped = !HasLessons,
            BpTiers = new() { [201] = new() { IsFreeRewardReceived = true }, [202] = new() },
            Treasury = new() { Krobles = 70, Bp = 25, IsRefillingStarted = true, StartRefillingTime = DateTime.UtcNow },
        };
    }

    /// <summary>Returns a completed quest and one in progress.</summary>
    protected virtual UserQuestDto[] CreateQuests() =>
        [new() { Id = 2, State = UserQuestState.Completed, Counter = 3 }, new() { Id = 1, State = UserQuestState.Running, Counter = 15 }];

    /// <summary>
    /// Gives the managers their data before the room is created, so that the room and its contexts
    /// find them ready.
    /// </summary>
    private void Join(ILifetimeScope container)
    {
        // Taken once, so that the times of all slots are relative to the same moment.
        var now = DateTime.UtcNow;
        container.Resolve<IQuestManager>().Initialize(CreateQuests());
        container.Resolve<IScoringManager>().Initialize();
        container.Resolve<IVisualUserProfile>().Initialize();
        container.Resolve<IPurchasingContext>().Initialize();
        // The slots cover different states: open, about to switch in 2.7 hours (2 hours and 42
        // minutes), with a reward time that has passed, locked by reputation and locked by time.
        container.Resolve<IGameModeController>().SetInitialGameModeSlots(
            [
                Slot(GameModeCode.BattleForKrobles),
                Slot(GameModeCode.BattleForKroblesHardcore, slot => slot.SwitchTime = now.AddHours(2.7)),
                Slot(GameModeCode.FlagCapture, slot => slot.RewardExpireTime = now.AddDays(-1)),
                Slot(GameModeCode.CoopHotSpot, static slot =>
                {
                    // The profile of CreateProfile has a reputation of 58, which is below the 120
                    // needed here, so the lock agrees with the player's progress.
                    slot.IsAvailable = false;
                    slot.UnlockCondition = ClientGmSlotUnlockConditionType.Reputation;
                    slot.UnlockAmount = 120;
                    slot.NextModes = [new() { GameMode = GameModeCode.CoopLama }];
                }),
                Slot(GameModeCode.CoopLama, slot =>
                {
                    slot.IsAvailable = false;
                    slot.UnlockCondition = ClientGmSlotUnlockConditionType.Timer;
                    // A lock by timer needs a real time here, since the default is the largest
                    // date. 27 hours are one day and three hours.
                    slot.LockOrUnlockTime = now.AddHours(27);
                }),
            ],
            new() { Amount = 50 },
            GameModeCode.BattleForKrobles);
        // The room asks for its contexts by type, and the container creates them. A type that
        // isn't registered, or is no ICommunicationContext, throws an exception at that point.
        Room = CreateRoom(container.Resolve<IGameServerApi>(), new ContextsManager(type => (ICommunicationContext)container.Resolve(type)));
        Room.Initialize();
        // Follows the initialization of the room and is left out for others, such as the one for
        // matchmaking.
        if (Room is MetaRoom)
            container.Resolve<IGameModeController>().Initialize();

        // Starts from an open slot whose lock and switch times never come and whose reward is
        // valid for a day. The index is the number of the mode, so two slots of the same mode
        // would share it.
        GameModeSlotDto Slot(GameModeCode mode, Action<GameModeSlotDto>? change = null)
        {
            var slot = new GameModeSlotDto
            {
                Index = (int)mode,
                CurrentGameMode = mode,
                IsAvailable = true,
                LockOrUnlockTime = DateTime.MaxValue,
                SwitchTime = DateTime.MaxValue,
                RewardExpireTime = now.AddDays(1),
            };
            // Comes last, so that the caller's values replace the defaults.
            change?.Invoke(slot);
            return slot;
        }
    }

    private sealed class Subscription(List<Delegate> handlers, Delegate handler) : IDisposable
    {
        /// <summary>
        /// Delegates are equal if their target and method are. For a handler that was subscribed
        /// twice, each call takes out one entry, and with none left it does nothing.
        /// </summary>
        public void Dispose() => handlers.Remove(handler);
    }
}

internal sealed class Links : IDeepLinkSettings
{
    public string GetDeepLinkUrl() => "https://example.org/dl/teamfight/";
}

/// <summary>
/// Puts lower priorities first and keeps the given order among equals: 5, 1, 5 becomes 1, 5, 5.
/// Null stays null. The sorting happens when the result is enumerated.
/// </summary>
internal sealed class OffersByPriority : IOfferOrderingSettings
{
    public IEnumerable<SpecialOffer>? OrderOffersDueToSettings(IEnumerable<SpecialOffer>? notSortedOffers) =>
        notSortedOffers?.OrderBy(static offer => offer.Priority);
}
