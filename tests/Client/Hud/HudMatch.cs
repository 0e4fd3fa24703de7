/*
 * Drives a battle HUD by hand: a room with its match, a UI stage and a windowless engine host all
 * advance when the test says so. The constructor enters the room, binds the facade to its core and
 * builds the stage, whose Autofac container gets the same facade, room, coroutines and tweens that
 * the match view uses later. A test then calls Open for the main HUD or ShowMatch for a match
 * view, and moves time with Run, Wait or PassUntil, which differ in whether frames, ticks or both
 * pass. The object is also the HUD's mouse cursor. Dispose comes last.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Autofac;
using Client.App;
using Client.Hud;
using Client.Hud.Main;
using Client.Hud.Sticks;
using Client.Platform;
using Client.Profile;
using Client.Server;
using Client.Tests.Battle;
using Client.Tests.Profile;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Reactive;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Storage;
using Engine.Ui;
using Engine.Views;
using Game.Client.Fight.Actors;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.Room;
using KrobleView;
using KrobleView.MatchView;
using KrobleView.Services;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;
using Screens.Resources;
using Screens.Skeletons;
using Screens.Storage;
using Screens.Widgets.Tweens;

namespace Client.Tests.Hud;

/// <summary>The HUD of a running match, without a window. The test sets the position of the mouse in the match.</summary>
internal sealed class HudMatch : IMatchCursor, IDisposable
{
    /// <summary>
    /// Elapsed time handed to the coroutines and the host for each frame. With five frames per
    /// tick, 0.1 of frame time passes for every tick that Run makes.
    /// </summary>
    private const float Frame = 0.02f;
    private const int FramesPerTick = 5;

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly TestRoom _room;
    private readonly ScreenStage _stage;
    private readonly RoomIdentity _identity = new();
    /// <summary>
    /// Counts the frames of Run over the whole life of the object, so that ticks keep their rhythm
    /// across calls: Run(3) followed by Run(2) makes one tick, at the end of the second call. Wait
    /// and PassUntil leave it as it is.
    /// </summary>
    private int _frames;

    /// <param name="match">The match.</param>
    /// <param name="mode">The game mode that the HUD is shown for.</param>
    /// <param name="isBegun">Whether to run the match until the current player can be controlled.</param>
    /// <param name="texts">The localized texts for view-models. Without them, keys are shown.</param>
    public HudMatch(TestMatch match, GameModeCode mode, bool isBegun = true, ILocalizer? texts = null)
    {
        Match = match;
        _room = new TestRoom(match).Enter();
        // Input stays null until the current player can be controlled. The loop ends as soon as it
        // is set, or after 20 ticks without raising an error, so a match that needs longer is
        // handed over without input. With isBegun false no tick runs here.
        for (var i = 0; i < 20 && isBegun && _room.Room.Match!.Input is null; i++)
            _room.Run(1);
        // Needs the core that exists once the room has been entered, and comes before the stage is
        // built, because the stage's screens are given this facade.
        Facade.SetCore(_room.Room.Core!);
        // The factory captures this object's coroutine manager, which this class updates in Run
        // and Wait but not in PassUntil. Whatever an event bus leaves to coroutines therefore
        // waits for frames, not ticks.
        GameEventSystemExtensions.Initialize(() => new GameEventBus(_coroutines));
        // The view types are registered before the stage is constructed, since the view files are
        // loaded while its arguments are evaluated.
        ViewTypes.Add(typeof(GameClient).Assembly);
        // The stage also needs the view-models of these assemblies, because their screens are on the same layers.
        ViewTypes.Add(typeof(Visual.VisualStage).Assembly);
        ViewTypes.Add(typeof(global::Lobby.App.MetaRoom).Assembly);
        // The location comes from the match but the mode from the parameter, and the two modes may
        // differ. A test can run a DevMode match and still have the HUD behave as in FlagCapture.
        _identity.Set(match.Location, RoomTypeCode.Battle, mode, new GameModeIdent(mode, GameModeConfigSlot.Default));
        _stage = new ScreenStage(
            "Game",
            new ScreenResources(
                Views = ViewLibrary.Load(Path.Combine(AppContext.BaseDirectory, "views")), texts ?? new LocalizerStub(), new RxFacade()),
            GameClient.Layers,
            builder =>
            {
                // Autofac disposes registered instances together with their container unless they
                // are marked as externally owned. The facade, the room and the coroutines outlive
                // the stage and are disposed one by one in Dispose, so they carry the mark;
                // without it they would be disposed twice.
                builder.RegisterInstance<IRxZaridoroFacade>(Facade).ExternallyOwned();
                builder.RegisterInstance<IRoomIdentity>(_identity);
                builder.RegisterInstance<IUserProfileController>(Profile).ExternallyOwned();
                builder.RegisterInstance<IRoomController>(_room).ExternallyOwned();
                builder.RegisterInstance<ICoroutineManager>(_coroutines).ExternallyOwned();
                builder.RegisterInstance(Tweens).ExternallyOwned();
                builder.RegisterInstance<IPingHandler>(Ping).ExternallyOwned();
                builder.RegisterInstance<IAnalyticSystem>(new AnalyticSystem()).ExternallyOwned();
                builder.RegisterInstance<IAtlasProvider>(new AtlasProvider());
                builder.RegisterInstance<IResourcesLocator>(new WhitePictures());
                builder.RegisterInstance<ISkeltaSkeletonManager>(new NoFigures()).ExternallyOwned();
                builder.RegisterInstance<ILocalPlayerPrefs>(new VellumLocalPlayerPrefs(new Preferences()));
            });
        // Localizes the texts in view files.
        Label.Translate = new Visual.WrittenTexts().Localize;
    }

    public TestMatch Match { get; }

    public UserProfileController Profile { get; } = TestProfile.Create();

    /// <summary>
    /// Created on first use, because an initializer can't refer to the instance field _coroutines.
    /// The stage, the match's container and the tests then share one manager, whose tweens run on
    /// the same coroutines that Run and Wait update.
    /// </summary>
    public ITweenManager Tweens => field ??= new TweenManager(_coroutines, NullLogger.Instance);

    public RxZaridoroFacade Facade { get; } = new();

    public Connection Ping { get; } = new();

    public LoadingScreen Loading { get; } = new();

    public ViewLibrary Views { get; }

    public Player? ControlledPlayer => _room.Room.Match!.ControlledPlayer;

    public IUIManager Manager => _stage.Manager;

    public Canvas Canvas => _stage.Canvas;

    /// <summary>The position of the mouse relative to the current player.</summary>
    public Vector2 Offset { get; set; } = new(2f, 0f);

    /// <summary>Whether a part of the window shows a player or enemy.</summary>
    public Predicate<Rect> IsCrowded { get; set; } = static _ => false;

    bool IMatchCursor.IsAnybodyIn(Rect part) => IsCrowded(part);

    bool IMatchCursor.IsOwnNameIn(Rect part) => false;

    /// <summary>The window shows ten by ten units around the middle of the arena.</summary>
    Vector2 IMatchCursor.ToWindow(Vector2 place) => place / 10f + new Vector2(0.5f);

    /// <summary>Creates an entity on the client side of the match.</summary>
    public T CreateEntity<T>()
        where T : class, IEntity
    {
        // This is the container of the room's core, separate from the Autofac container of the
        // stage. What the stage was given isn't known here, so pictures, atlases, tweens and texts
        // are registered again before the entity is created.
        var container = _room.Room.Core!.Container;
        container.AddResolver<IResourcesLocator>(_ => new WhitePictures());
        container.AddResolver<IAtlasProvider>(_ => new AtlasProvider());
        container.AddResolver(_ => Tweens);
        container.AddResolver<ILocalizer>(_ => new LocalizerStub());
        return container.Create<T>();
    }

    /// <summary>Creates the view of the match, which opens and closes the screens as in the game. There are no figures.</summary>
    public TView ShowMatch<TView>()
        where TView : GameViewBase
    {
        var container = _room.Room.Core!.Container;
        var views = new ViewManager(_room.Room.Core);
        // The team colors are read from a component in the BattleColors view file, so Views has to
        // be loaded by now, which the constructor has done.
        var colors = Views.Instantiate("BattleColors").GetComponent<PlayerTeamInfoServiceSettings>()!;
        container.AddResolver<IResourcesLocator>(_ => new WhitePictures());
        container.AddResolver<IAtlasProvider>(_ => new AtlasProvider());
        container.AddResolver<ISkeltaSkeletonManager>(_ => new NoFigures());
        container.AddResolver<IRoomIdentity>(_ => _identity);
        container.AddResolver<IRxZaridoroFacade>(_ => Facade);
        container.AddResolver<IGamePreloader>(_ => Loading);
        container.AddResolver<IPlayerTeamInfoService>(_ => new DefaultPlayerTeamInfoService(_room.Room.Core!.Domain, colors));
        // Hands over the stage's own UI manager, so screens that the match view opens appear on
        // the same Canvas that the test inspects and can be found through Manager.
        container.AddResolver(_ => Manager);
        container.AddResolver(_ => Tweens);
        container.AddResolver(_ => Views);
        container.AddResolver(_ => views);
        // Lets the container make views through the view manager above. Both this and the
        // resolvers have to be in place before CreateSingleton builds the match view at the end.
        container.AddCtor<View>(views.CreateView);
        container.AddResolver<IViewBattleLayerInfo>(_ => new BattleLayersInstaller(Canvas, NullLogger.Instance));
        container.AddResolver<ILocalizer>(_ => new LocalizerStub());
        return views.CreateSingleton<TView>();
    }

    public MainHUDModel Open()
    {
        // Shows the view first and then fills in its model. The tuple assigns from left to right,
        // so the cursor is set before the model turns visible, and the HUD doesn't become visible
        // without a source for the mouse position.
        var model = Manager.ShowView<MainHUDViewModel, MainHUDModel>()!;
        (model.Cursor, model.IsVisible) = (this, true);
        return model;
    }

    /// <param name="frames">The number of frames. The match runs one tick every five frames.</param>
    public void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            _coroutines.Update(Frame);
            _host.Step(Frame);
            // The tick comes after the coroutines and the host of the same frame, so what a tick
            // changes is first seen by the frame after it. When a call ends exactly on a tick, as
            // Run(10) does on a fresh object, the widgets have not yet had a frame with that last
            // tick.
            if (++_frames % FramesPerTick == 0)
                _room.Run(1);
        }
    }

    /// <summary>Runs frames without a tick of the match.</summary>
    public void Wait(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            _coroutines.Update(Frame);
            _host.Step(Frame);
        }
    }

    /// <summary>Runs ticks of the match without frames in between.</summary>
    public void PassUntil(Func<bool> isReached)
    {
        while (!isReached())
        {
            // Fails the test when the match ends before the condition holds; otherwise the loop
            // could go on forever. The condition is checked before each tick, so nothing runs if
            // it already holds.
            Assert.False(Match.Host.IsOver);
            _room.Run(1);
        }
    }

    public void Dispose()
    {
        // Input devices are static, so a key or finger that a test still holds would otherwise
        // stay down for the next one.
        InputDevices.ReleaseAll();
        // The stage goes before the facade, the room and the coroutines, because its screens use
        // them. The coroutines and the host, which drive everything else, go last.
        _stage.Dispose();
        Facade.Dispose();
        _room.Dispose();
        Match.Dispose();
        _coroutines.Dispose();
        _host.Dispose();
    }

    /// <summary>A connection whose quality the test sets.</summary>
    public sealed class Connection : ReactiveObject<IPingHandler>, IPingHandler
    {
        private bool _isBad;

        public bool IsInitialized => true;

        public bool IsBadConnection
        {
            get => _isBad;
            // Goes through SetField of the reactive base instead of writing the field, so that a
            // bound view can notice the change.
            set => SetField(ref _isBad, value);
        }

        public bool IsCriticalPing => false;

        public int BadConnectionDurationMs => 0;

        public int PingValueMs => 0;

        public void Initialize()
        {
        }

        public void Reset()
        {
        }

        public void Dispose()
        {
        }
    }

    /// <summary>A loading screen that the test shows and hides.</summary>
    public sealed class LoadingScreen : IGamePreloader
    {
        private readonly ISubject<bool> _changes = RxExtensions.CreateSubject<bool>();

        public bool IsVisible { get; private set; }

        public IObservable<bool> PreloaderState => _changes;

        public void Enable() => Show(true);

        public void Disable() => Show(false);

        public void SetProgressView(bool isShown, string textKey)
        {
        }

        public void SetProgress(float value, bool force = false)
        {
        }

        public void PushPreloader(IPreloaderController preloader, Action onReady, bool updateViewOnError)
        {
        }

        public void Dispose() => _changes.Dispose();

        private void Show(bool isVisible)
        {
            // Set before the observers are called, so that one that reads IsVisible in its handler
            // sees the new state.
            IsVisible = isVisible;
            _changes.OnNext(isVisible);
        }
    }

    /// <summary>Returns white sprites. Of all resources that are loaded, only atlases exist.</summary>
    private sealed class WhitePictures : IResourcesLocator
    {
        private readonly ResourcesLocator _locator = new(new AtlasesLoad());

        public string GetSceneObstaclesAtlasId(int locationId) => "";

        public string GetSceneHugeBackId(int locationId) => "";

        public string GetSceneMusicId(int roomIdentityLocationId) => "";

        public int GetGraphicalLocationId(int actual) => actual;

        public bool IsInitialPackLocation(int locationId) => false;

        /// <summary>
        /// The atlas is ignored, but the sprite keeps the requested name, so a lookup can still be
        /// told apart by it although every picture is the same white texture.
        /// </summary>
        public Sprite GetSprite(string atlasResourceId, string spriteName) => new(spriteName, Texture2D.White, new Rect(0f, 0f, 1f, 1f), Vector2.Zero);

        public T Get<T>(string resourceId)
            where T : class => throw new NotSupportedException();

        /// <summary>
        /// Goes through a real ResourcesLocator on top of AtlasesLoad, so the normal request path
        /// is used and just the loading is replaced. Get, in contrast, throws, which reveals code
        /// that expects a resource at once.
        /// </summary>
        public ResourceRequest<T> Request<T>(string resourceId, ICompositeDisposable disposable)
            where T : class => _locator.Request<T>(resourceId, disposable);

        public void Free(string resourceId)
        {
        }

        public void SetResourceIdConverter(Func<string, string>? converter)
        {
        }

        public string ConvertResourceId(string resourceId) => resourceId;
    }

    private sealed class AtlasesLoad : IResourceManager
    {
        public IResourceResolver Resolver => throw new NotSupportedException();

        public bool IsCached(IEnumerable<string> resources) => false;

        public bool IsCached(string resourceId) => false;

        /// <summary>
        /// An atlas request succeeds before this call returns, with an atlas that has no sprites in
        /// it. For other types the notifier is not called at all: neither success nor failure is
        /// reported, and the request stays pending. T has to be exactly SpriteAtlasAsset; a base
        /// type doesn't match.
        /// </summary>
        public void LoadAsync<T>(string resourceId, IResourceNotifier notifier)
            where T : class
        {
            if (typeof(T) == typeof(SpriteAtlasAsset))
                notifier.Success(new SpriteAtlasAsset(resourceId, []));
        }

        public void PreloadAsync(IEnumerable<string> resourceIds, IResourceNotifier notifier)
        {
        }

        public void Unload(IEnumerable<string> resourcesId)
        {
        }

        public void Unload(string resourceId)
        {
        }

        public void UnloadUnused()
        {
        }

        public T PickFromCache<T>(string resourceId)
            where T : class => throw new NotSupportedException();

        public IResourceNotifier GetNotifier(ICompositeDisposable compositeDisposable) => new ResourceNotifier(NullLogger.Instance);

        public void Reset()
        {
        }

        public void Dispose()
        {
        }
    }

    private sealed class NoFigures : ISkeltaSkeletonManager
    {
        /// <summary>
        /// The notifier is not called, so a caller that waits for its skeleton goes on waiting and
        /// shows no figure.
        /// </summary>
        public void Create<T>(T descriptor, ISkeltaNotifier notifier)
            where T : ISkeltaSkeletonDescriptor
        {
        }

        public void Release(ISkeltaSkeletonDescriptor descriptor)
        {
        }

        public void LockResources(IEnumerable<string> resourceIds)
        {
        }

        public void UnlockResources(IEnumerable<string> resourceIds)
        {
        }

        /// <summary>
        /// Returning false with a null result keeps the promise of NotNullWhen: callers may use the
        /// result without a check only after true.
        /// </summary>
        public bool TryCreateNow(ISkeltaSkeletonDescriptor descriptor, [NotNullWhen(true)] out ISkeltaSkeletonBuilderResult? result)
        {
            result = null;
            return false;
        }

        public ISkeltaNotifier GetNotifier(ICompositeDisposable compositeDisposable) => new SkeltaNotifier(NullLogger.Instance);

        public void Reset()
        {
        }

        public void Dispose()
        {
        }
    }
}
