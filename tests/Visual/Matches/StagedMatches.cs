using System.Text.Json;
using Autofac;
using Client.App;
using Client.Battle;
using Client.Profile;
using Client.Server;
using ContentBuilder;
using ContentBuilder.Assets;
using Core.Client.UI;
using Core.Rx;
using Engine.Hosting;
using Engine.Storage;
using Engine.Views;
using Fight.Tests.Matches;
using Game.Client;
using Game.Client.Fight;
using Game.Common.Definitions;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Game.Server.Definitions;
using GameServer.Matches;
using KrobleView.MatchView;
using Lobby.App;
using Screens.Events;
using Screens.Resources;

namespace Visual.Matches;

/// <summary>
/// The client as players have it, in matches that run in this process: no faster or slower than asked for, and the same each time.
/// Its window needs a screen.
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

    /// <param name="window">Without one everything goes on but the drawing.</param>
    public StagedMatches(WindowKind window = WindowKind.Hidden)
    {
        var source = ContentCompiler.FindFolder(AppContext.BaseDirectory);
        var compiled = Path.Combine(AppContext.BaseDirectory, "content");
        var content = ContentCompiler.CompileTo(source, compiled);
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        _factory = new MatchFactory(Table = content.Host);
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

    public HostTable Table { get; }

    public GameClient Client { get; }

    public MatchHost? Match { get; private set; }

    /// <summary>Milliseconds to the server and back, and the share of packets that are lost and sent again. For the matches that begin after it.</summary>
    public (int DelayMs, float LostShare) Line { get; set; }

    /// <summary>The match can be seen.</summary>
    public bool IsShown => !Client.Get<IGamePreloader>().IsVisible;

    public ClientMatch Own => ((BattleRoom)Client.RoomController.Room!).Match!;

    /// <summary>Joins a new match of bots and waits until it is shown. The own player stands still unless keys are pressed.</summary>
    /// <param name="mode">Its number.</param>
    /// <param name="players">As many as usual unless given.</param>
    /// <param name="seed">Another one gives another match.</param>
    /// <param name="character">Of the own player.</param>
    public void Begin(long mode, int? players = null, int seed = 1, string character = "flurry")
    {
        var hostMode = _factory.GetMode(mode);
        var def = BaseDataFacade.Instance.CharacterDefs.Values.First(def => string.Equals(def.Name, character, StringComparison.OrdinalIgnoreCase));
        Match?.Dispose();
        Match = _factory.Create(hostMode, players ?? hostMode.PlayerCount, seed, MatchFactory.CreateParticipant(UserId, hostMode.GetTeamId(0), "Sleepyhead", def));
        _server.Join(Match, UserId, Line);
        WaitUntilShown(() => Step(FrameTime));
    }

    /// <summary>Leaves and joins the same match again. The others wait while he loads, and move only as much as he needs to see them.</summary>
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

    /// <summary>Goes home without waiting for the end.</summary>
    public void Leave()
    {
        Client.RoomController.RoomExit();
        Step(FrameTime);
        Match?.Dispose();
        Match = null;
    }

    /// <summary>Lets the camera go with a bot instead of the own player.</summary>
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

    /// <summary>The server's part of a step.</summary>
    public void Tick()
    {
        _server.Deliver(_clock.Now);
        var isTold = _server.Link?.ReadAtServer() == true;
        // However long a machine loads, the match waits for the player and begins as it always does.
        if (Match is { IsOver: false } && (isTold || !Match.IsWaitingForUsers))
            Match.Tick();
    }

    /// <summary>The client reads what has come, as it does on another thread otherwise.</summary>
    public void Receive()
    {
        _server.Deliver(_clock.Now);
        _server.Link?.ReadAtClient();
    }

    /// <summary>The client's part of a step.</summary>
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

/// <summary>Puts the parts of a client in their places that reach the server and tell the time.</summary>
public sealed class StageModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<StageServer>().As<IGameServerApi>().SingleInstance();
        // Nobody listens there.
        builder.RegisterInstance(new GameConfig("http://127.0.0.1:9", "http://127.0.0.1:9"));
        builder.RegisterType<StageClock>().As<TimeProvider>().SingleInstance();
    }
}

internal sealed class StageClock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = DateTimeOffset.UnixEpoch.AddYears(50);

    public override DateTimeOffset GetUtcNow() => Now;
}

/// <summary>Knows one match and answers nothing else.</summary>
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
        // That a packet is lost is noticed when the next one has arrived. All that follow wait for it.
        _line = line == default ? null : new SlowLink(Link, line.DelayMs, line.LostShare, lateMs: line.DelayMs + 100);
        ((IMatchLink?)_line ?? Link).Subscribe<PlayerMessage>(Deliver);
        Deliver(new PlayerMessage.JoinRoomS2C { Descriptor = match.Descriptor });
    }

    public void Init()
    {
    }

    public IOperation<TResponse> Request<TResponse>(RpcRequestPlayerMessage<TResponse> request)
        where TResponse : RpcPlayerMessage => new Unanswered<TResponse>();

    public void Message(PlayerMessage message, Action<Exception>? errorHandler = null) => Send(message);

    public void Send(PlayerMessage message)
    {
        // A client that has got the whole match anew says it again.
        if (message is PlayerMessage.EnterRoomC2S)
        {
            if (!_hasEntered)
                Deliver(new PlayerMessage.EnterRoomS2C());
            _hasEntered = true;
        }
        else if (message is not PlayerMessage.JoinRoomC2S)
            ((IMatchLink?)_line ?? Link)?.Send(message);
    }

    /// <summary>What has been on its way for long enough arrives.</summary>
    public void Deliver(DateTimeOffset now) => _line?.Deliver(now.ToUnixTimeMilliseconds());

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage
    {
        Action<PlayerMessage> call = message => handler((TMessage)message);
        _subscribers = [.. _subscribers, (typeof(TMessage), call)];
        return new Subscription(() => _subscribers = Array.FindAll(_subscribers, known => known.Handler != call));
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

    private sealed class Unanswered<TResponse> : IOperation<TResponse>
    {
        public IOperation<TResponse> SetBlocking(bool isBlocking) => this;

        public IDisposable? Send(Action<TResponse>? onResponse, Action<Exception>? onError = null) => null;
    }
}
