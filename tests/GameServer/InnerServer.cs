/*
 * Puts a whole game server together inside the test process: store, world, server thread and
 * network listener. StartAsync builds them in this order and hands them to the private
 * constructor, since the base class needs ports that are known only once the listener is open.
 * DisposeAsync takes them apart from the outside in. The clock is shared with the world, so
 * setting Now moves the server's time.
 */
using System.Net;
using GameServer.Players;
using GameServer.Serving;

namespace GameServer.Tests;

/// <summary>A server in the test process, which starts at once. Its clock only changes when a test sets it. Clients still use the network.</summary>
internal sealed class InnerServer : TestServer, IAsyncDisposable
{
    private readonly NetworkListener _listener;
    private readonly PlayerStore _players;
    private readonly GameWorld _world;
    private readonly TestClock _clock;

    private InnerServer(NetworkListener listener, PlayerStore players, GameWorld world, TestClock clock)
        : base(new Uri($"http://{IPAddress.Loopback}:{listener.HttpPort}"), listener.TcpPort)
    {
        _listener = listener;
        _players = players;
        _world = world;
        _clock = clock;
    }

    /// <summary>A Wednesday during a championship, not at the end of a season.</summary>
    public static DateTime UsualTime { get; } = new(2027, 2, 10, 18, 0, 0, DateTimeKind.Utc);

    public DateTime Now
    {
        get => _clock.Now;
        set => _clock.Now = value;
    }

    public static Task<InnerServer> StartAsync(string store, params string[] options) => StartAsync(store, UsualTime, options);

    public static async Task<InnerServer> StartAsync(string store, DateTime now, params string[] options)
    {
        TestContent.Load();
        Directory.CreateDirectory(store);
        var clock = new TestClock { Now = now };
        var players = PlayerStore.Open(store);
        var thread = new ServerThread();
        // The test's options follow the default, which turns the lessons off.
        var world = new GameWorld(players, TestContent.Files, TestContent.Rules, thread, ServeOptions.Parse(["--lessons", "off", .. options])) { Time = clock };
        // Port 0 lets the system choose free ports, so several servers can run side by side.
        return new InnerServer(await NetworkListener.OpenAsync(IPAddress.Loopback, 0, 0, world), players, world, clock);
    }

    public async ValueTask DisposeAsync()
    {
        await _listener.DisposeAsync();
        // Posted, not called, so that the world is stopped on its own thread. The store is closed
        // last, because the world uses it.
        _world.Thread.Post(_world.Stop);
        _world.Thread.Dispose();
        _players.Dispose();
    }
}
