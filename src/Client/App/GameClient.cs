using System.Reflection;
using Autofac;
using Client.App.Composition;
using Client.Platform;
using Client.Platform.Logging;
using Client.Results;
using Client.Rewards;
using Client.Server;
using Client.Themes;
using Client.Widgets;
using Core.Client.Utilities;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Logging;
using Core.Rx.IoC;
using Engine;
using Engine.Coroutines;
using Engine.Graphics;
using Engine.Sound;
using Engine.Storage;
using Engine.Ui;
using Engine.Views;
using Screens.Composition;
using Screens.Events;
using Screens.Resources;
using Screens.Storage;
using Screens.Widgets.Tweens;

namespace Client.App;

/// <param name="Views">All view files.</param>
/// <param name="StaticLocale">The path of the texts that come with the program.</param>
/// <param name="Preferences">The settings that are stored on this machine.</param>
/// <param name="Assemblies">Further assemblies with modules, start-up steps, rooms, contexts and views.</param>
public sealed record GameClientSetup(ViewLibrary Views, string StaticLocale, Preferences Preferences, IRxFacade RxFacade, params Assembly[] Assemblies)
{
    /// <summary>Where images and sounds are loaded from.</summary>
    public ContentConfig Content { get; init; } = new();

    /// <summary>The path of the file with colour themes and text effects, or null for plain ones.</summary>
    public string? ThemesFile { get; init; }

    /// <summary>The keys and addresses of external services. All are off by default.</summary>
    public ServiceSettings Services { get; init; } = new();
}

/// <summary>The composed client, with one container, one event bus and one set of layers.</summary>
/// <example><code>
/// using var client = new GameClient(setup);
/// client.ShowLoading();
/// client.Launch(new GameConfig("http://127.0.0.1:8080", "http://127.0.0.1:8080"));
/// game.Run();
/// </code></example>
public sealed class GameClient : IDisposable
{
    // Above everything that a match draws.
    private const float CanvasDepth = 200f;

    // The colour of the lobby's sky, visible while no screen covers the window.
    private static readonly Color Sky = new(0.72f, 0.91f, 1f);

    private readonly VellumCoroutineManager _coroutines = new(null, 64, 600, LogManager.GetLogger<ICoroutineManager>());
    private readonly ScreenStage _stage;
    private readonly string _staticLocale;
    private ILifetimeScope _container = null!;
    private GameConfig? _config;
    private AppController? _controller;

    /// <summary>The layers of the screens, from bottom to top. <c>CloseLastView</c> and the focus skip those with an exclamation mark.</summary>
    public static IReadOnlyList<string> Layers { get; } =
    [
        "Main", "Starting!", "Vignette!", "Hatred!", "MessageContainer!", "Hints!", "Fingers!", "Sound!", "Stack", "Top!", "Flights!", "StackPopups",
        "Notices!", "Lessons!", "Waiting!", "Theatre!", "Loading", "Privacy", "StackDialogs", "Console",
    ];

    public GameClient(GameClientSetup setup)
    {
        ArgumentNullException.ThrowIfNull(setup);
        _staticLocale = setup.StaticLocale;
        var preferences = new VellumLocalPlayerPrefs(setup.Preferences);
        var json = new JsonAdapter();
        var localizer = new Localizer(json, preferences, setup.StaticLocale);
        var resources = new ScreenResources(setup.Views, localizer, setup.RxFacade);
        _stage = new ScreenStage("Game", resources, [.. Layers], builder =>
        {
            builder.RegisterInstance<ICoroutineManager>(_coroutines).ExternallyOwned();
            builder.RegisterInstance<ILocalPlayerPrefs>(preferences);
            builder.RegisterInstance<IJsonFacade>(json);
            builder.RegisterInstance<ILocaleTables>(localizer).ExternallyOwned();
            builder.RegisterInstance(resources);
            // Registered as a factory, because the address is known only once a server has been found or started.
            builder.Register(_ => _config ?? throw new InvalidOperationException("The address of the game isn't known yet"));
            builder.RegisterType<GameEventBus>().As<IGameEventBus>().SingleInstance().AsResettable();
            builder.RegisterType<TweenManager>().As<ITweenManager>().SingleInstance().AsResettable();
            builder.RegisterModule(new ResourcesModule(setup.Content));
            builder.RegisterModule<SoundModule>();
            builder.RegisterModule(new PlatformModule(setup.Services));
            builder.RegisterModule(new ThemesModule(setup.ThemesFile));
            builder.RegisterModule<ServerModule>();
            builder.RegisterModule<ProfileModule>();
            builder.RegisterModule<ResultsModule>();
            builder.RegisterModule<RewardsModule>();
            builder.RegisterModule<WidgetsModule>();
            builder.RegisterModule(new AppModule([typeof(GameClient).Assembly, .. setup.Assemblies]));
            builder.RegisterAssemblyModules(setup.Assemblies);
            builder.RegisterBuildCallback(container => _container = container);
        });
        (_stage.Canvas.Camera!.Depth, _stage.Canvas.Camera.BackgroundColor) = (CanvasDepth, Sky);
        // The first listener is for 2D sounds. Each match adds a second one, which hears its 3D sounds.
        new SceneObject("SoundListener").AddComponent<SoundListener>();
        Registry.RegistryAdd<IService>(localizer);
        GameEventSystemExtensions.Initialize(_container.Resolve<IGameEventBus>);
        Button.Clicked += ButtonSounds.OnClicked;
    }

    public IRoomController RoomController => _container.Resolve<IRoomController>();

    /// <summary>Resolves a service from the client's container.</summary>
    public T Get<T>()
        where T : notnull => _container.Resolve<T>();

    /// <returns>Whether the file with the texts exists yet.</returns>
    public bool LoadTexts()
    {
        if (!File.Exists(_staticLocale))
            return false;
        _container.Resolve<ILocaleTables>().LoadStaticLocale();
        return true;
    }

    public void ShowLoading()
    {
        // If the texts are missing, the start-up reports it as an error.
        LoadTexts();
        _container.Resolve<GamePreloader>().ShowAtLaunch();
    }

    public void Launch(GameConfig config)
    {
        _config = config;
        _controller = _container.Resolve<AppController>();
        // Created before the launch, because it has to receive account changes from the start.
        _container.Resolve<IUserAccountContext>();
        DeviceIdLayoutRenderer.DeviceId = _container.Resolve<IClientIdentity>().UniqueId;
        new SceneObject("App").AddComponent<PauseListener>().Controller = _controller;
        _controller.Launch();
    }

    public void Dispose()
    {
        Button.Clicked -= ButtonSounds.OnClicked;
        _controller?.Shutdown();
        _stage.Dispose();
        _coroutines.Dispose();
    }

    /// <summary>Forwards the pause event of the window to the controller.</summary>
    private sealed class PauseListener : Component
    {
        public AppController? Controller { get; set; }

        protected override void OnApplicationPause(bool isPaused) => Controller?.Pause(isPaused);
    }
}
