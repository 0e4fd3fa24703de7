using Core.Coroutines;
using Game.Client;
using Game.Client.Fight;
using Game.Common.Base;
using Game.Common.Fight.Input;
using Game.Common.Fight.PvpCore;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Protocol;
using GameServer.Matches;
using Microsoft.Extensions.Logging.Abstractions;

namespace Fight.Tests.Matches;

/// <summary>A client behind a slow line, at the pace of a real one.</summary>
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
        _link = new SlowLink(InMemoryLink.Join(match.Host, 1), delayMs, lateShare);
        var setup = new ClientMatchSetup { UserId = 1, NetPlayerId = 1, LocationId = match.Location };
        _client = new ClientMatch(setup, _link, _coroutines);
        _client.Start(_now);
    }

    /// <summary>How far the server gets in one tick of the client.</summary>
    public int ServerTicks { get; set; } = 1;

    /// <summary>Where the player would be drawn.</summary>
    public Vector2 Place => _client.ControlledPlayer?.CurrentStateToView?.Position ?? default;

    /// <summary>Where the player will be drawn next.</summary>
    public Vector2 Body => _client.ControlledPlayer?.ClientPhysicBody?.Position ?? default;

    public bool IsAlive => _client.ControlledPlayer?.IsDead == false;

    public ZariDoro Core => _client.Core;

    public InputManagerEntity? Input => _client.Input;

    public BaseWeaponSyncModel Weapon => _client.ControlledPlayer!.ClientWeaponsAdapter!.MainWeapon!;

    public bool HasShot => _client.ControlledPlayer?.Profile?.Input?.ShootWasMade == true;

    public void Run(int ticks, Action<InputManagerEntity, int> play)
    {
        for (var tick = 0; tick < ticks; tick++)
        {
            _now += TickMs;
            _match.Run(ServerTicks);
            _link.Deliver(_now);
            _client.Update(_now);
            _coroutines.Update(TickMs / 1000f);
            if (_client.Input is { } input)
                play(input, tick);
        }
    }

    /// <summary>A frame within the tick that ran last.</summary>
    public void Show(float seconds)
    {
        _client.Update(_now + 1);
        _coroutines.Update(seconds);
    }

    public void Dispose()
    {
        _client.Dispose();
        _coroutines.Dispose();
    }
}

/// <summary>Holds messages back in both directions and keeps their order, as a connection does.</summary>
internal sealed class SlowLink(IMatchLink link, int delayMs, float lateShare) : IMatchLink
{
    private const int LateMs = 200;

    private readonly Queue<(long Due, Action Deliver)> _toClient = new();
    private readonly Queue<(long Due, Action Deliver)> _toServer = new();
    private readonly Rnd _rnd = new(9);
    private readonly PlayerMessageProtoFormatter _formatter = new();
    private long _now = 1000;

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage => link.Subscribe<TMessage>(message => Hold(_toClient, () => handler(message)));

    public void Send(PlayerMessage message)
    {
        var packet = _formatter.Format(message);
        Hold(_toServer, () => link.Send(_formatter.ReadMessages(packet)[0].Message!));
    }

    public void Deliver(long now)
    {
        _now = now;
        foreach (var queue in new[] { _toServer, _toClient })
        {
            while (queue.TryPeek(out var next) && next.Due <= now)
                queue.Dequeue().Deliver();
        }
    }

    private void Hold(Queue<(long, Action)> queue, Action deliver) =>
        queue.Enqueue((_now + delayMs / 2 + (_rnd.Value < lateShare ? LateMs : 0), deliver));
}
