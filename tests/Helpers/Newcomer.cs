using Core.Coroutines;
using Game.Client.Fight;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Base;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors.InteractiveObjects;
using Game.Common.Fight.Input;
using Game.Common.Fight.WeaponSystem;
using GameServer.Matches;
using Microsoft.Extensions.Logging.Abstractions;

namespace Helpers;

/// <summary>How a new player behaves. Times are in ticks.</summary>
public sealed record Habits(string Name)
{
    public static readonly Habits Child = new("a child of eight") { Reading = 80, Reaction = 7, Miss = 1.1f, Attention = 80, DodgesFrom = 6 };

    public static readonly Habits NonPlayer = new("somebody who never plays") { Reading = 60, Reaction = 6, Miss = 0.8f, Attention = 120, DodgesFrom = 4 };

    public static readonly Habits Gamer =
        new("somebody who plays other games") { Reading = 30, Reaction = 4, Miss = 0.5f, Attention = 250, WalksAndShoots = true };

    /// <summary>How long the player reads the goal before doing anything.</summary>
    public int Reading { get; init; }

    /// <summary>The time between seeing something and reacting.</summary>
    public int Reaction { get; init; }

    /// <summary>How far the player first aims beside an enemy, in units.</summary>
    public float Miss { get; init; }

    /// <summary>The average time between two pauses to look around.</summary>
    public int Attention { get; init; }

    /// <summary>Whether the player can walk and shoot at the same time, which others learn much later.</summary>
    public bool WalksAndShoots { get; init; }

    /// <summary>After how many matches the player avoids enemies that come too close.</summary>
    public int DodgesFrom { get; init; }
}

/// <summary>
/// Plays through a client like a new player: sees only what the window and its arrows show, walks in eight directions, aims imprecisely, and never
/// uses the perk.
/// </summary>
public sealed class Newcomer : IDisposable
{
    private const int TickMs = 100;
    private const int ThinkingTicks = 5;
    private const int KroblesToBringHome = 20;
    private const int MatchesToMissByHalf = 20;
    private const float StrongShotChance = 0.3f;

    // The visible area around the player, without the part that the clock covers.
    private const float HalfWidth = 5.8f;
    private const float Above = 2.3f;
    private const float Below = 4.4f;

    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly ClientMatch _client;
    private readonly Habits _habits;
    private readonly Rnd _rnd;
    private readonly int _matchesBefore;
    private readonly Queue<Plan> _plans = [];
    private Plan _plan;
    private int _ticks;
    private int _looksUntil;
    private int _nextLook;
    private Enemy? _target;
    private Vector2 _miss;
    private Vector2 _lastPosition;
    private int _detour;
    private bool _isDelivering;

    public Newcomer(MatchHost host, Habits habits, int seed, int matchesBefore)
    {
        _habits = habits;
        _rnd = new Rnd(seed);
        _matchesBefore = matchesBefore;
        _nextLook = habits.Reading + habits.Attention;
        var descriptor = host.Descriptor;
        var id = host.Participants[0].PlayerId;
        var setup = new ClientMatchSetup { UserId = id, NetPlayerId = 1, LocationId = descriptor.Descriptor!.LocationId, Config = descriptor.Config };
        _client = new ClientMatch(setup, InMemoryLink.Join(host, id), _coroutines);
        _client.Start(0);
    }

    /// <summary>How long the player has seen nothing to shoot, collect or deliver.</summary>
    public int IdleTicks { get; private set; }

    /// <summary>Plays one tick. Call it after each tick of the match.</summary>
    public void Play()
    {
        _ticks++;
        _client.Update(_ticks * TickMs);
        _coroutines.Update(TickMs / 1000f);
        if (_client.Input is not { } input || _client.ControlledPlayer is not { IsDead: false } own)
        {
            _plans.Clear();
            _plan = default;
            return;
        }
        var weapons = own.GetRageModel()!;
        if (_ticks % ThinkingTicks == 0)
            _plans.Enqueue(Think(own, weapons.MainWeapon!.RangeOfAction) with { Due = _ticks + _habits.Reaction });
        while (_plans.TryPeek(out var next) && next.Due <= _ticks)
            _plan = _plans.Dequeue();

        input.SetWalkRawAxis(_plan.Walk);
        if (_plan.Aim is not { } aim || (_plan.IsStrong && !weapons.IsRageWeaponBlocked))
            input.SetMainWeaponAxisState(InputAxisState.None);
        if (_plan.Aim is not { } point)
            return;
        if (_plan.IsStrong && !weapons.IsRageWeaponBlocked)
        {
            input.SetRageWeaponRawAxis(Aim(weapons.RageWeapon!, point - own.Position));
            input.SetRageWeaponAxisState(InputAxisState.ManualShoot);
        }
        else
        {
            input.SetMainWeaponRawAxis(Aim(weapons.MainWeapon!, point - own.Position));
            input.SetMainWeaponAxisState(InputAxisState.ManualShootHold);
        }
    }

    public void Dispose()
    {
        _client.Dispose();
        _coroutines.Dispose();
    }

    private static Vector2 Aim(ZaridoroWeaponModel weapon, Vector2 way) =>
        weapon.AimingType == AimingType.InPointRelease ? way / weapon.RangeOfAction : way.normalized;

    private Plan Think(Player own, float range)
    {
        if (_ticks < _habits.Reading || _ticks < _looksUntil)
            return default;
        if (_ticks > _nextLook)
        {
            // A second or two.
            _looksUntil = _ticks + (int)_rnd.InsideInterval(10f, 20f);
            _nextLook = _looksUntil + (int)(_habits.Attention * _rnd.InsideInterval(0.5f, 1.5f));
            return default;
        }

        var domain = _client.Core.Domain;
        var toys = domain.All<Enemy>().Where(static toy => toy is { Enabled: true, CanReceiveDamage: true }).OrderBy(toy => DistanceTo(toy.Position)).ToArray();
        var toy = Array.Find(toys, toy => Sees(toy.Position));
        var toyDistance = toy is null ? float.MaxValue : DistanceTo(toy.Position);
        var pickups = domain.All<Pickup>().Where(static pickup => pickup is { IsDead: false, Enabled: true }).Select(static pickup => pickup.Position)
            .Concat(domain.All<Grave>().Where(static grave => grave is { IsDead: false, Enabled: true, ResourceAmount: > 0 })
                .Select(static grave => grave.Position))
            .Where(Sees).OrderBy(DistanceTo).ToArray();
        var aim = toyDistance < range ? PointAt(toy!) : default(Vector2?);

        _isDelivering = own.Krobles >= (_isDelivering ? 1 : KroblesToBringHome);
        if (toy is null && pickups.Length == 0 && !_isDelivering)
            IdleTicks += ThinkingTicks;
        var goal = own.Position;
        if (_isDelivering && FindTube(own) is { } tube)
            goal = DistanceTo(tube) < 0.7f ? own.Position : tube;
        else if (_matchesBefore >= _habits.DodgesFrom && toyDistance < (own.Health * 2 < own.MaxHealth ? 3f : 1.5f))
            goal = own.Position + (own.Position - toy!.Position).normalized * 3f;
        else if (pickups.Length > 0 && (_habits.WalksAndShoots || aim is null || DistanceTo(pickups[0]) < toyDistance))
            (goal, aim) = (pickups[0], _habits.WalksAndShoots ? aim : null);
        else if (aim is null && toys.Length > 0)
            // Arrows lead to enemies outside of the window.
            goal = (toy ?? toys[0]).Position;
        return new Plan(Walk(own, goal), aim, _rnd.Value < StrongShotChance);

        float DistanceTo(Vector2 position) => (position - own.Position).magnitude;

        bool Sees(Vector2 position) => Math.Abs(position.x - own.Position.x) < HalfWidth && position.y - own.Position.y is > -Below and < Above;
    }

    /// <summary>Returns the point to aim at, which gets closer to the enemy with each call.</summary>
    private Vector2 PointAt(Enemy toy)
    {
        if (toy == _target)
        {
            _miss *= 0.75f;
        }
        else
        {
            _miss = (_rnd.Value * 360f).DegreeToVector2()
                * (_habits.Miss * _rnd.InsideInterval(0.5f, 1.5f) / (1f + (float)_matchesBefore / MatchesToMissByHalf));
        }
        _target = toy;
        return toy.Position + _miss;
    }

    /// <summary>Returns the nearest open collector. Arrows lead there, too.</summary>
    private Vector2? FindTube(Player own)
    {
        var domain = _client.Core.Domain;
        var open = domain.All<HotSpotCollectorTeamScore>()
            .Where(score => score.TeamId == own.Profile!.Team!.Id && !score.IsDone)
            .Select(static score => score.CollectorId)
            .ToArray();
        var positions = domain.All<Collector>().Where(static tube => !tube.IsDead).Select(static tube => tube.Position)
            .Concat(domain.All<HotSpotCollector>().Where(spot => open.Contains(spot.Node.Id)).Select(static spot => spot.Position))
            .ToArray();
        return positions.Length == 0 ? null : positions.MinBy(position => (position - own.Position).magnitude);
    }

    /// <summary>Returns the direction to a goal. A player who is stuck walks in another direction for a while.</summary>
    private Vector2 Walk(Player own, Vector2 goal)
    {
        var displacement = goal - own.Position;
        if (displacement.magnitude < 0.2f)
        {
            _lastPosition = default;
            return Vector2.zero;
        }
        if ((own.Position - _lastPosition).magnitude < 0.3f && _detour == 0)
            _detour = 3;
        _lastPosition = own.Position;
        var eighths = MathF.Round(displacement.AngleInDegrees() / 45f) + (_detour > 0 ? 2f : 0f);
        _detour = Math.Max(0, _detour - 1);
        return (eighths * 45f).DegreeToVector2();
    }

    private readonly record struct Plan(Vector2 Walk, Vector2? Aim, bool IsStrong)
    {
        public int Due { get; init; }
    }
}
