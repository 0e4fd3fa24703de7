using System.Text.Json;
using Autofac;
using Client.App;
using Client.Battle;
using Client.Profile;
using Client.Server;
using ContentBuilder;
using ContentBuilder.Assets;
using Core.Rx;
using Engine.Hosting;
using Engine.Storage;
using Engine.Views;
using Game.Client;
using Game.Client.Fight;
using Game.Common.Definitions;
using Game.Common.Entities.Account;
using Game.Common.Protocol;
using Game.Server.Definitions;
using GameServer.Matches;
using KrobleView.MatchView;
using Lobby.App;
using Screens.Events;
using Screens.Resources;

namespace Visual.Matches;

/// <summary>
/// The complete client with matches that run in this process. They advance only on request and are the same each time. The window needs a
/// screen.
/// </summary>
/// <example><code>
/// using var matches = new StagedMatches();
/// matches.Begin(mode: 20);
/// matches.Run(seconds: 30f);
/// </code></example>
public sealed class StagedMatches : IDisposable
{
    public const float FrameTime = 1f / 60f;

    private const int UserId = 1;
    private const float TickTime = 0.1f;

    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly MatchFactory _factory;
    private readonly InterfacePictures _pictures;
    private readonly Preferences _preferences;
    private readonly StageServer _server;
    private readonly StageClock _clock;
    private float _untilTick;

    /// <param name="window">Without a window, everything works except for the drawing.</param>
    public StagedMatches(WindowKind window = WindowKind.Hidden)
    {
        var source = ContentCompiler.FindFolder(AppContext.BaseDirectory);
        var compiled = Path.Combine(AppContext.BaseDirectory, "content");
        var content = ContentCompiler.CompileTo(source, compiled);
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        _factory = new MatchFactory(Rules = content.Host);
        var assets = Path.Combine(compiled, AssetCompiler.Folder);
        AssetCompiler.CompileTo(source, assets, content.Definitions);

        UserFolder.Path = _folder;
        var rxFacade = new RxFacade();
        RxExtensions.Initialize(rxFacade);
        ViewTypes.Add(typeof(GameClient).Assembly);
        ViewTypes.Add(typeof(MetaRoom).Assembly);
        Host = new GameHost(new HostOptions { Title = "Matches", Window = window });
        _pictures = new InterfacePictures(assets);
        _preferences = new Preferences(Path.Combine(_folder, "preferences.json"));
        Client = new GameClient(new GameClientSetup(
            ViewLibrary.Load(Path.Combine(source, "views")),
            Path.Combine(compiled, GameContent.TextsFile),
            _preferences,
            rxFacade,
            typeof(MetaRoom).Assembly,
            typeof(StagedMatches).Assembly)
        {
            Content = new ContentConfig { IsLocal = true, TestPacksDirPath = assets },
        });
        Client.ShowLoading();
        Client.Get<ResourceManager>().Initialize(
            ResourceSystemMode.ContentDeliveryNetwork,
            "http://127.0.0.1/",
            "",
            1,
            Read<PhysicalFile>(AssetCompiler.PhysicalFiles),
            Read<LogicalFile>(AssetCompiler.LogicalFiles));
        Client.Get<IEmbeddedResources>().Initialize(static _ => { });
        Client.Get<IPrivateUserProfileData>().Initialize(UserId, UserRoleCode.User);
        Client.Get<IGameEventBus>().Initialize();
        Client.Get<IGameViewController>();
        Client.Get<IRoomController>();
        (_server, _clock) = ((StageServer)Client.Get<IGameServerApi>(), (StageClock)Client.Get<TimeProvider>());

        T[] Read<T>(string name) => JsonSerializer.Deserialize<T[]>(File.ReadAllBytes(Path.Combine(assets, name)), JsonSerializerOptions.Web)!;
    }

    public GameHost Host { get; }

    public HostTable Rules { get; }

    public GameClient Client { get; }

    public MatchHost? Match { get; private set; }

    /// <summary>The round-trip time in milliseconds, and the share of packets that are lost and resent. Applies to later matches.</summary>
    public (int DelayMs, float LostShare) Line { get; set; }

    /// <summary>Whether the match is visible.</summary>
    public bool IsShown => !Client.Get<IGamePreloader>().IsVisible;

    public ClientMatch Own => ((BattleRoom)Client.RoomController.Room!).Match!;

    /// <summary>Joins a new match of bots and waits until it is visible. The own player stands still unless keys are pressed.</summary>
    /// <param name="mode">The number of the game mode.</param>
    /// <param name="players">The number of players; by default that of the mode.</param>
    /// <param name="seed">The seed, which determines the course of the match.</param>
    /// <param name="character">The character of the own player.</param>
    public void Begin(long mode, int? players = null, int seed = 1, string character = "flurry")
    {
        var hostMode = _factory.GetMode(mode);
        var def = BaseDataFacade.Instance.CharacterDefs.Values.First(def => string.Equals(def.Name, character, StringComparison.OrdinalIgnoreCase));
        Match?.Dispose();
        Match = _factory.Create(
            hostMode, players ?? hostMode.PlayerCount, seed,
            MatchFactory.CreateParticipant(UserId, hostMode.GetTeamId(0), "Sleepyhead", def));
        _server.Join(Match, UserId, Line);
        WaitUntilShown(() => Step(FrameTime));
    }

    /// <summary>Leaves the match and joins it again. While the client is loading, the match only advances as far as necessary.</summary>
    public void ComeBack()
    {
        Client.RoomController.RoomExit();
        _server.Join(Match!, UserId, Line);
        var framesUntilTick = -1;
        WaitUntilShown(() =>
        {
            if (_server.Link!.ReadAtServer())
                framesUntilTick = 0;
            if (framesUntilTick-- == 0)
            {
                Match!.Tick();
                framesUntilTick = 12;
            }
            Show(FrameTime);
        });
    }

    /// <summary>Leaves the match and disposes it, whether it is over or not.</summary>
    public void Leave()
    {
        Client.RoomController.RoomExit();
        Step(FrameTime);
        Match?.Dispose();
        Match = null;
    }

    /// <summary>Lets the camera follow a player. 0 is the own one.</summary>
    public void Watch(int player)
    {
        var views = Own.Core.Domain.All<PlayerView>();
        Own.Core.Domain.All<GameCamera>()[0].PlayerView = views[player % views.Count];
    }

    public void Run(float seconds)
    {
        for (var time = 0f; time < seconds; time += FrameTime)
            Step(FrameTime);
    }

    public void Step(float deltaTime)
    {
        _untilTick -= deltaTime;
        if (_untilTick <= 0f)
        {
            _untilTick += TickTime;
            Tick();
        }
        Show(deltaTime);
    }

    /// <summary>Advances the server's side of the match.</summary>
    public void Tick()
    {
        _server.Deliver(_clock.Now);
        var isTold = _server.Link?.ReadAtServer() == true;
        // The match waits for the player, so that it begins the same however long the client is loading.
        if (Match is { IsOver: false } && (isTold || !Match.IsWaitingForUsers))
            Match.Tick();
    }

    /// <summary>Reads the messages that have arrived at the client. Normally this happens on another thread.</summary>
    public void Receive()
    {
        _server.Deliver(_clock.Now);
        _server.Link?.ReadAtClient();
    }

    /// <summary>Advances the client.</summary>
    public void Show(float deltaTime)
    {
        _clock.Now += TimeSpan.FromSeconds(deltaTime);
        Receive();
        Host.Step(deltaTime);
    }

    private void WaitUntilShown(Action step)
    {
        for (var end = DateTime.UtcNow.AddMinutes(3); !IsShown; Thread.Sleep(1))
        {
            if (DateTime.UtcNow > end)
                throw new TimeoutException("The match is never shown");
            step();
        }
    }

    public void Dispose()
    {
        if (Match is not null)
            Leave();
        Client.Dispose();
        _pictures.Dispose();
        _preferences.Dispose();
        Host.Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}

/// <summary>Replaces the client's connection to the server and its clock.</summary>
public sealed class StageModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<StageServer>().As<IGameServerApi>().SingleInstance();
        // There is no server at this address.
        builder.RegisterInstance(new GameConfig("http://127.0.0.1:9", "http://127.0.0.1:9"));
        builder.RegisterType<StageClock>().As<TimeProvider>().SingleInstance();
    }
}

internal sealed class StageClock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = DateTimeOffset.UnixEpoch.AddYears(50);

    public override DateTimeOffset GetUtcNow() => Now;
}

/// <summary>The client's connection to a single match. Other requests get no reply.</summary>
internal sealed class StageServer : IGameServerApi
{
    private (Type Type, Action<PlayerMessage> Handler)[] _subscribers = [];
    private SlowLink? _line;
    private bool _hasEntered;

    public InMemoryLink? Link { get; private set; }

    public bool RequestBlocked => false;

    public void Join(MatchHost match, long userId, (int DelayMs, float LostShare) line)
    {
        Link = InMemoryLink.Join(match, userId);
        Link.IsHeld = true;
        _hasEntered = false;
        // A lost packet is only noticed when the next one has arrived, and delays all that follow.
        _line = line == default ? null : new SlowLink(Link, line.DelayMs, line.LostShare, lateMs: line.DelayMs + 100);
        ((IMatchLink?)_line ?? Link).Subscribe<PlayerMessage>(Deliver);
        Deliver(new PlayerMessage.JoinRoomS2C { Descriptor = match.Descriptor });
    }

    public void Init()
    {
    }

    public IOperation<TResponse> Request<TResponse>(RpcRequestPlayerMessage<TResponse> request)
        where TResponse : RpcPlayerMessage => new UnansweredOperation<TResponse>();

    public void Message(PlayerMessage message, Action<Exception>? errorHandler = null) => Send(message);

    public void Send(PlayerMessage message)
    {
        // The client repeats this message after a new full snapshot.
        if (message is PlayerMessage.EnterRoomC2S)
        {
            if (!_hasEntered)
                Deliver(new PlayerMessage.EnterRoomS2C());
            _hasEntered = true;
        }
        else if (message is not PlayerMessage.JoinRoomC2S)
            ((IMatchLink?)_line ?? Link)?.Send(message);
    }

    /// <summary>Delivers the messages whose delay is over.</summary>
    public void Deliver(DateTimeOffset now) => _line?.Deliver(now.ToUnixTimeMilliseconds());

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage
    {
        Action<PlayerMessage> call = message => handler((TMessage)message);
        _subscribers = [.. _subscribers, (typeof(TMessage), call)];
        return new Subscription(() => _subscribers = Array.FindAll(_subscribers, subscriber => subscriber.Handler != call));
    }

    public IDisposable SubscribeUnsafe<TMessage>(Action<TMessage> onMessage)
        where TMessage : PlayerMessage => Subscribe(onMessage);

    public void Reset()
    {
    }

    public void Dispose()
    {
    }

    private void Deliver(PlayerMessage message)
    {
        foreach (var (type, handler) in _subscribers)
        {
            if (type == message.GetType())
                handler(message);
        }
    }

    private sealed class Subscription(Action end) : IDisposable
    {
        public void Dispose() => end();
    }

    private sealed class UnansweredOperation<TResponse> : IOperation<TResponse>
    {
        public IOperation<TResponse> SetBlocking(bool isBlocking) => this;

        public IDisposable? Send(Action<TResponse>? onResponse, Action<Exception>? onError = null) => null;
    }
}
