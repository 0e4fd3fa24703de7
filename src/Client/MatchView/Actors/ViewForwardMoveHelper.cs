using System.Numerics;
using Engine;
using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;

namespace KrobleView.MatchView.Helpers;

/// <summary>
/// Lets a view glide to where its actor will be at the next tick. It jumps there when it has fallen behind, and when the actor has died
/// or come back.
/// </summary>
/// <param name="prepareUpdate">Writes where the actor is and how it moves.</param>
/// <param name="transform">What glides.</param>
/// <param name="model">Whose lives count.</param>
/// <param name="smoothMovement">Otherwise it is always there at once.</param>
public sealed class ViewForwardMoveHelper(Action<ViewForwardMoveHelper> prepareUpdate, Transform transform, Actor model, bool smoothMovement)
{
    private const float SpeedRate = 15f;
    private const float PositionRate = 10f;

    // Of the highest speed so far: slower than that, it has stopped.
    private const float Standstill = 0.1f;

    private readonly float _tickTime = GlobalConfiguration.Shared.TickSeconds;
    private float _speed;
    private float _speedMax;
    private Vector3 _hardPosition;
    private int _viewIncarnation;
    private bool _isTeleport;

    public Vector2 ViewPosition { get; set; }

    /// <summary>Units a second.</summary>
    public Vector2 ViewVelocity { get; set; }

    public void SetStart(Vector2 position) => _hardPosition = transform.Position = new Vector3(position, 0f);

    /// <summary>The next update jumps.</summary>
    public void ForceTeleport() => _isTeleport = true;

    public void Update()
    {
        prepareUpdate(this);
        var position = transform.Position;
        var velocity = ViewVelocity.Length();
        _speedMax = Math.Max(_speedMax, velocity);
        var target = new Vector3(ViewPosition + ViewVelocity * _tickTime, 0f);
        _isTeleport |= model.IsDead || Vector3.Distance(position, target) > _speedMax;
        if (model.Incarnation != _viewIncarnation)
        {
            _viewIncarnation = model.Incarnation;
            _isTeleport = true;
        }
        if (_isTeleport)
        {
            SetStart(ViewPosition);
            _speed = 0f;
            _isTeleport = false;
            return;
        }
        var speedTarget = position != target && velocity < Standstill * _speedMax ? _speedMax : velocity;
        _speed = float.Lerp(_speed, speedTarget, Share(SpeedRate));
        _hardPosition = Vector3.Lerp(_hardPosition, target, Share(PositionRate));
        var way = _hardPosition - position;
        var (length, step) = (way.Length(), _speed * Time.DeltaTime);
        transform.Position = length <= step || length == 0f ? _hardPosition : position + way * (step / length);
    }

    private float Share(float rate) => smoothMovement ? Math.Clamp(rate * Time.DeltaTime, 0f, 1f) : 1f;
}
