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
/// <param name="StaticLocale">The texts that come with the program.</param>
/// <param name="Preferences">What the user's machine remembers.</param>
/// <param name="Assemblies">Where modules, steps, rooms, contexts and views of the game are, besides this one.</param>
public sealed record GameClientSetup(ViewLibrary Views, string StaticLocale, Preferences Preferences, IRxFacade RxFacade, params Assembly[] Assemblies)
{
    /// <summary>Where pictures and sounds come from.</summary>
    public ContentConfig Content { get; init; } = new();

    /// <summary>The looks of things and texts; without the file all are plain.</summary>
    public string? ThemesFile { get; init; }

    /// <summary>Those outside that the game may speak to; none unless somebody has entered them.</summary>
    public ServiceSettings Services { get; init; } = new();
}

/// <summary>The client put together: one container, one event bus, one set of layers.</summary>
/// <example><code>
/// using var client = new GameClient(setup);
/// client.ShowLoading();
/// client.Launch(new GameConfig("http://127.0.0.1:8080", "http://127.0.0.1:8080"));
/// game.Run();
/// </code></example>
public sealed class GameClient : IDisposable
{
    // Over everything that a match shows.
    private const float CanvasDepth = 200f;

    // That of the lobby: it is seen for a moment while the lobby opens behind its first present.
    private static readonly Color Sky = new(0.72f, 0.91f, 1f);

    private readonly VellumCoroutineManager _coroutines = new(null, 64, 600, LogManager.GetLogger<ICoroutineManager>());
    private readonly ScreenStage _stage;
    private readonly string _staticLocale;
    private ILifetimeScope _container = null!;
    private GameConfig? _config;
    private AppController? _controller;

    /// <summary>What screens lie on, from below; those with a mark take no focus from others.</summary>
    public static IReadOnlyList<string> Layers { get; } =
    [
        "Main", "Starting!", "Vignette!", "Hatred!", "MessageContainer!", "Hints!", "Fingers!", "Sound!", "Stack", "Top!", "Flights!", "StackPopups", "Notices!", "Lessons!", "Waiting!", "Theatre!", "Loading",
        "Privacy", "StackDialogs", "Console",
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
            // Known only when a server has been found or started.
            builder.Register(_ => _config ?? throw new InvalidOperationException("Nobody has said where the game is served"));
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
        // It hears what comes from nowhere. What happens in an arena is heard by the next one, which comes with the match.
        new SceneObject("SoundListener").AddComponent<SoundListener>();
        Registry.RegistryAdd<IService>(localizer);
        GameEventSystemExtensions.Initialize(_container.Resolve<IGameEventBus>);
        Button.Clicked += ButtonSounds.OnClicked;
    }

    public IRoomController RoomController => _container.Resolve<IRoomController>();

    /// <summary>Anything that the client is made of.</summary>
    public T Get<T>()
        where T : notnull => _container.Resolve<T>();

    /// <returns>Whether there are any yet.</returns>
    public bool LoadTexts()
    {
        if (!File.Exists(_staticLocale))
            return false;
        _container.Resolve<ILocaleTables>().LoadStaticLocale();
        return true;
    }

    public void ShowLoading()
    {
        // A start without texts ends with an error of its own.
        LoadTexts();
        _container.Resolve<GamePreloader>().ShowAtLaunch();
    }

    public void Launch(GameConfig config)
    {
        _config = config;
        _controller = _container.Resolve<AppController>();
        // Accounts change before anybody asks for them.
        _container.Resolve<IUserAccountContext>();
        DeviceIdLayoutRenderer.DeviceId = _container.Resolve<IClientIdentity>().UniqueId;
        new SceneObject("App").AddComponent<Pauses>().Controller = _controller;
        _controller.Launch();
    }

    public void Dispose()
    {
        Button.Clicked -= ButtonSounds.OnClicked;
        _controller?.Shutdown();
        _stage.Dispose();
        _coroutines.Dispose();
    }

    /// <summary>Tells the client when nobody can see it.</summary>
    private sealed class Pauses : Component
    {
        public AppController? Controller { get; set; }

        protected override void OnApplicationPause(bool isPaused) => Controller?.Pause(isPaused);
    }
}
