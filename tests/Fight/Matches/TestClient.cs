/*
 * Runs a real client match against a TestMatch in the same process, on a clock that moves only in
 * Run. Each step runs the server, delivers the messages that are due, updates the client and its
 * coroutines, and then calls play. Input set by play therefore takes effect in the next step at
 * the earliest. The match belongs to the caller and has to outlive the client.
 */
using Core.Coroutines;
using Game.Client.Fight;
using Game.Common.Base;
using Game.Common.Fight.Input;
using Game.Common.Fight.PvpCore;
using GameServer.Matches;
using Microsoft.Extensions.Logging.Abstractions;

namespace Fight.Tests.Matches;

/// <summary>A client with a slow connection, which runs at the normal speed.</summary>
internal sealed class TestClient : IDisposable
{
    private const int TickMs = 100;

    private readonly TestMatch _match;
    private readonly SlowLink _link;
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly ClientMatch _client;
    private long _now = 1000;

    public TestClient(TestMatch match, int delayMs, float lateShare)
    {
        _match = match;
        // The link joins as net player 1, and the setup below has to name the same player.
        _link = new SlowLink(InMemoryLink.Join(match.Host, 1), delayMs, lateShare);
        var setup = new ClientMatchSetup { UserId = 1, NetPlayerId = 1, LocationId = match.Location };
        _client = new ClientMatch(setup, _link, _coroutines);
        _client.Start(_now);
    }

    /// <summary>The number of server ticks per client tick.</summary>
    public int ServerTicks { get; set; } = 1;

    /// <summary>The position at which the player is drawn.</summary>
    public Vector2 ViewPosition => _client.ControlledPlayer?.CurrentStateToView?.Position ?? default;

    /// <summary>The position at which the player will be drawn in the next tick.</summary>
    public Vector2 Body => _client.ControlledPlayer?.ClientPhysicBody?.Position ?? default;

    /// <summary>
    /// False while the client has no player yet, and not only when the player is dead.
    /// </summary>
    public bool IsAlive => _client.ControlledPlayer?.IsDead == false;

    public ZariDoro Core => _client.Core;

    public InputManagerEntity? Input => _client.Input;

    public bool HasShot => _client.ControlledPlayer?.Profile?.Input?.ShootWasMade == true;

    public void Run(int ticks, Action<InputManagerEntity, int> play)
    {
        for (var tick = 0; tick < ticks; tick++)
        {
            _now += TickMs;
            // Zero server ticks imitate a stall, and several let the server catch up.
            _match.Run(ServerTicks);
            _link.Deliver(_now);
            _client.Update(_now);
            _coroutines.Update(TickMs / 1000f);
            // Until the client has an input, play is skipped, but tick still counts on.
            if (_client.Input is { } input)
                play(input, tick);
        }
    }

    public void Dispose()
    {
        _client.Dispose();
        _coroutines.Dispose();
    }
}
