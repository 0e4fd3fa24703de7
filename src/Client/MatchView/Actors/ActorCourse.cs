using System.Numerics;
using Engine;
using Game.Client.Fight;
using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;

namespace KrobleView.MatchView.Helpers;

/// <summary>
/// Tells in every frame where an actor is that is heard of ten times a second at best. It goes on evenly between two ticks and while nothing is
/// heard, and what turns out otherwise is made up for on the way. Views glide after it.
/// </summary>
public sealed class ActorCourse(Actor model)
{
    // Of the way to where it should be, a second. Whoever lets go of his stick doesn't want to slide for long.
    private const float CorrectionRate = 6f;
    private const float OwnStopRate = 12f;

    /// <summary>Of the highest speed so far: whoever catches up is seen to hurry, and not to jump.</summary>
    private const float CorrectionSpeed = 0.75f;

    /// <summary>Units a second. Less comes from rounding.</summary>
    private const float LeastHindrance = 0.35f;

    private readonly float _tickTime = GlobalConfiguration.Shared.TickSeconds;
    private readonly ServerPace? _pace = model.Node.Domain.Get<ServerPace>();
    private (int Tick, Vector2 Position, Vector2 Velocity) _last;
    private Vector2 _course;
    private Vector2 _hindrance;
    private float _speedMax;
    private int? _incarnation;

    /// <summary>The actor is moved here, and the server agrees later.</summary>
    public bool IsForeseen { get; init; }

    /// <summary>Own shots are to meet it where it is seen.</summary>
    public bool IsTarget { get; init; }

    public Vector2 Position { get; private set; }

    /// <summary>Units a second.</summary>
    public Vector2 Velocity { get; private set; }

    /// <summary>It begins anew where the actor is then.</summary>
    public void Jump() => _incarnation = null;

    /// <summary>Call once a frame.</summary>
    /// <param name="position">Where the actor was at the last tick that is known.</param>
    /// <param name="velocity">How it moved then.</param>
    /// <param name="next">How it will move from the next tick on, when that is known already.</param>
    public void Follow(Vector2 position, Vector2 velocity, Vector2? next = null)
    {
        _speedMax = Math.Max(_speedMax, velocity.Length());
        FindHindrance(velocity);
        velocity += _hindrance;
        var (seconds, share) = _pace is null ? default : IsForeseen ? (_pace.SinceStep, 1f) : _pace.Progress;
        var goal = position + velocity * (IsTarget && _pace is not null ? seconds + _pace.Lead : seconds);
        if (model.IsDead || model.Incarnation != _incarnation || Vector2.Distance(Position, goal) > _speedMax)
        {
            (Position, Velocity, _course, _hindrance, _incarnation) = (position, default, default, default, model.Incarnation);
            return;
        }
        // The part of this frame before the step still belongs to the course before.
        var after = Math.Min(Time.DeltaTime, _pace?.SinceStep ?? 0f);
        Position += _course * (Time.DeltaTime - after);
        _course = next is { } ahead ? (velocity + ahead) / 2f : velocity * share;
        Position += _course * after;
        Velocity = _course;
        // What it does ahead of the next tick is right by then.
        if (next is not null || Time.DeltaTime == 0f)
            return;
        var correction = GetCorrection(goal - Position);
        Position += correction * Time.DeltaTime;
        Velocity += correction;
    }

    private Vector2 GetCorrection(Vector2 error)
    {
        var speed = error * Math.Min(IsForeseen && _course == default ? OwnStopRate : CorrectionRate, 1f / Time.DeltaTime);
        var most = CorrectionSpeed * _speedMax;
        return speed.Length() > most ? speed * (most / speed.Length()) : speed;
    }

    /// <summary>Whoever walks against a wall or is pushed by others goes on like that.</summary>
    private void FindHindrance(Vector2 velocity)
    {
        if (IsForeseen || _pace is null || _pace.Tick == _last.Tick)
            return;
        var position = model.Position.ToVellum();
        var real = (position - _last.Position) / _tickTime;
        var hindrance = real - _last.Velocity;
        _hindrance = _pace.Tick > _last.Tick + 1 || hindrance.Length() < LeastHindrance || real.Length() > _speedMax ? default : hindrance;
        _last = (_pace.Tick, position, velocity);
    }
}
