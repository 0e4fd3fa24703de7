/*
 * Checks GameReset and AppController with a real connection, state machine, game controller and
 * coroutine manager, while their other services are proxies. Create builds a proxy for an
 * interface, and its calls end up in Answer, which returns a prepared value or records the call in
 * a shared list. The tests then compare that list, often after clearing it to drop the calls made
 * during the setup. Fields for the ping and the video must be set before the calls that read them.
 */
using System.Reflection;
using Client.App;
using Client.Features;
using Client.Platform;
using Client.Profile;
using Client.Server;
using Core.Client.UI;
using Core.Client.Vellum.SoundSystem;
using Core.Coroutines;
using Microsoft.Extensions.Logging.Abstractions;
using TestServer = Client.Tests.Server.TestServer;

namespace Client.Tests.App;

/// <summary>Tests how the program as a whole is paused and restarted.</summary>
public sealed class ResetTests : IDisposable
{
    private readonly TestServer _server = new();
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly ConnectionAdapter _connection;
    private readonly GameStateMachine _machine;
    private readonly GameController _controller;
    private readonly List<string> _calls = [];
    private readonly GameReset _reset;
    /// <summary>
    /// Answers IsInitialized, which tells the app on a pause whether a ping was running.
    /// </summary>
    private bool _isPinging;
    private bool _isVideoPlaying;
    /// <summary>
    /// Collects the handlers for AdvertisingPlaying, so that a test can raise the event itself.
    /// </summary>
    private Action<bool>? _videoPlaying;

    public ResetTests()
    {
        _connection = new ConnectionAdapter(_server);
        _connection.SetServerHost(_server.Host);
        _machine = new GameStateMachine(_connection);
        _controller = new GameController(_connection, Create<IRoomController>(), NullLogger.Instance);
        _reset = new GameReset(
            _controller, _coroutines, _machine, Create<IGamePreloader>(), Create<IServerDiscoveryEndpoint>(), Create<IDevicePermissionsManager>(),
            Create<IUserProfileController>(), Create<ISeenEntitiesManager>(), Create<IMetaTutorialStateModel>(), [Create<IProfileFeature>()],
            Create<IUserRuntimeProfile>(), Create<IAdvertisingManager>(), Create<IAdRewardsInfo>(), Create<IViewCache>(), NullLogger.Instance);
    }

    [Fact]
    public void GoingToTheLobbyFailsWithoutAConnection()
    {
        Assert.False(_reset.GoToDefaultRoom());
        // The attempt must stop before it asks for a room, not just return false.
        Assert.DoesNotContain("IRoomController.RoomJoin", _calls);
        _server.Connect(_machine);
        Assert.True(_reset.GoToDefaultRoom());
        Assert.Contains("IRoomController.RoomJoin", _calls);
    }

    [Fact]
    public void AHardResetDisposesThePlayersStateBeforeTheGameRestarts()
    {
        // Recorded in the same list as the calls, so its place there shows that it comes after all
        // the cleanup.
        _reset.OnHardReset += () => _calls.Add("start");
        _reset.HardReset();
        Assert.Equal("start", _calls[^1]);
        // Checks presence, not order. The profile controller throws when disposed, so the other
        // entries also prove that one failure doesn't stop the cleanup.
        Assert.Superset(
            new HashSet<string> { "IUserProfileController.Dispose", "IProfileFeature.Dispose", "IAdvertisingManager.Dispose", "IViewCache.Clear" },
            _calls.ToHashSet());
    }

    /// <summary>The player may have clicked "Retry" after a lost connection. Screens that aren't prepared stutter when they open.</summary>
    [Fact]
    public void ScreensAreStillPreparedAfterARestart()
    {
        var rooms = Create<IRoomController>();
        new LobbyCollections(_coroutines, rooms).Initialize();
        new LobbyWarmup(_coroutines, null!, [], rooms, Create<IGamePreloader>()).Initialize();
        new ScreenWarmup(_coroutines, null!, [], Create<IGameStateMachine>(), rooms, Create<IGamePreloader>()).Initialize();
        // The three services have already started their coroutines, and these must survive the
        // reset.
        _reset.HardReset();
        _calls.Clear();
        _coroutines.Update(0f);
        // Each service checks in every frame which room the player is in.
        Assert.Equal(3, _calls.Count(static call => call == "IRoomController.get_Room"));
    }

    [Theory]
    [InlineData(true, true, false, "sound, ping")]
    [InlineData(true, false, false, "sound")]
    [InlineData(false, true, false, "sound")]
    [InlineData(true, true, true, "ping")]
    public void SoundAndPingResumeAfterAPauseIfTheyWereActiveBefore(bool isConnected, bool wasPinging, bool isVideoPlaying, string expected)
    {
        // Without a connection the ping must not resume, even if it was running before the pause.
        if (isConnected)
            _server.Connect(_machine);
        (_isPinging, _isVideoPlaying) = (wasPinging, isVideoPlaying);
        var app = CreateApp();
        app.Pause(true);
        // Holds in all four cases, even while a video already plays.
        Assert.Contains("silence", _calls);
        Assert.Contains("IPingHandler.Dispose", _calls);
        _calls.Clear();
        app.Pause(false);
        // Sound comes back unless a video is playing, and the ping comes back only if it ran
        // before and the connection exists. Other calls are filtered out.
        Assert.Equal(expected, string.Join(", ", _calls.Where(static entry => entry is "ping" or "sound")));
    }

    [Fact]
    public void TheGameStaysMutedIfAVideoEndsWhileTheWindowIsMinimized()
    {
        var app = CreateApp();
        // Launch subscribes to the video event, so without it there would be no handler to call
        // below.
        app.Launch();
        app.Pause(true);
        _calls.Clear();
        // The video ends during the pause, so the app must silence the sounds again instead of
        // resuming them. They return with the end of the pause.
        _videoPlaying!(false);
        app.Pause(false);
        Assert.Equal("silence, sound", string.Join(", ", _calls.Where(static entry => entry is "silence" or "sound")));
    }

    public void Dispose()
    {
        // The reverse of the order of creation, so each object goes before those it was built on.
        _reset.Dispose();
        _connection.Dispose();
        _coroutines.Dispose();
        _server.Dispose();
    }

    /// <summary>
    /// Shares the controller, state machine and reset with the test, so connecting the server's
    /// machine also affects the app.
    /// </summary>
    private AppController CreateApp() => new(
        new AppInit(_coroutines, Create<IInitStepsProvider>(), Create<IErrorHandler>(), NullLogger.Instance), _controller, _machine,
        Create<IErrorHandler>(), _reset, Create<IGlobalMessagesListener>(), Create<IGameViewController>(), Create<IUIManager>(),
        Create<IGameServerApi>(), Create<IPingHandler>(),
        Create<INativeButtonsHandler>(), Create<IAdvertisingManager>(), Create<IGameNotificationManager>(), [], NullLogger.Instance, Create<ISoundManager>());

    private T Create<T>()
        where T : class
    {
        // The generated object implements T and derives from Service. The compiler knows no
        // conversion between the two, hence the cast through object.
        var service = DispatchProxy.Create<T, Service>();
        ((Service)(object)service).Answer = (method, arguments) => Answer($"{typeof(T).Name}.{method}", method, arguments);
        return service;
    }

    /// <summary>
    /// Cases match by the method name alone, so a member of that name gets the same answer on any
    /// interface. Only the default case records the name of the interface too.
    /// </summary>
    private object? Answer(string call, string method, object?[] arguments)
    {
        switch (method)
        {
            case "get_State":
                return GameState.RoomJoined;
            case "get_IsVisible":
                return true;
            case "get_IsInitialized":
                return _isPinging;
            case "get_IsAdvertisingPlaying":
                return _isVideoPlaying;
            case "get_Mapper":
                return Create<ISoundEventMapper>();
            case "PauseAllSounds":
                // True pauses the sounds and false resumes them.
                _calls.Add((bool)arguments[0]! ? "silence" : "sound");
                break;
            case "GetSteps":
                return new Dictionary<Type, InitStepBase>();
            case "add_AdvertisingPlaying":
                _videoPlaying += (Action<bool>)arguments[0]!;
                break;
            case "Initialize":
                // Any service's Initialize is recorded as "ping", so a test must clear or filter
                // the list to be sure which one it sees.
                _calls.Add("ping");
                break;
            default:
                // Recorded before the throw, so the failing call still counts as made.
                _calls.Add(call);
                // A service that fails must not prevent the restart.
                if (call == "IUserProfileController.Dispose")
                    throw new InvalidOperationException("on purpose");
                break;
        }
        return null;
    }

    /// <summary>
    /// Can't be sealed, because DispatchProxy derives the generated class from it.
    /// </summary>
    public class Service : DispatchProxy
    {
        /// <summary>
        /// Set after creation, since DispatchProxy calls the parameterless constructor itself. No
        /// member of the proxy may be used before that.
        /// </summary>
        internal Func<string, object?[], object?>? Answer { get; set; }

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args) => Answer!(targetMethod!.Name, args!);
    }
}
