using System.Net;
using GameServer.Players;
using GameServer.Serving;

namespace GameServer.Tests;

/// <summary>
/// A server in the process of the tests: it is there at once, and its clock stands still until a test moves it. Clients speak to it over the
/// network all the same.
/// </summary>
internal sealed class InnerServer : TestServer, IAsyncDisposable
{
    private readonly NetworkFace _face;
    private readonly PlayerStore _players;
    private readonly GameWorld _world;
    private readonly TestClock _clock;

    private InnerServer(NetworkFace face, PlayerStore players, GameWorld world, TestClock clock)
        : base(new Uri($"http://{IPAddress.Loopback}:{face.HttpPort}"), face.TcpPort) => (_face, _players, _world, _clock) = (face, players, world, clock);

    /// <summary>Some Wednesday: a championship is on, and no season ends.</summary>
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
        var (clock, players, thread) = (new TestClock { Now = now }, PlayerStore.Open(store), new ServerThread());
        var world = new GameWorld(players, TestContent.Files, TestContent.Host, thread, ServeOptions.Parse(["--lessons", "off", .. options])) { Time = clock };
        return new InnerServer(await NetworkFace.OpenAsync(IPAddress.Loopback, 0, 0, world), players, world, clock);
    }

    public async ValueTask DisposeAsync()
    {
        await _face.DisposeAsync();
        _world.Thread.Post(_world.Stop);
        _world.Thread.Dispose();
        _players.Dispose();
    }
}
