using System.Numerics;
using Engine;
using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;

namespace KrobleView.MatchView.Helpers;

/// <summary>
/// Moves a view smoothly to where its actor will be at the next tick. The view jumps if it has fallen too far behind, and when the actor
/// dies or respawns.
/// </summary>
/// <param name="prepareUpdate">Sets <see cref="ViewPosition"/> and <see cref="ViewVelocity"/> before each update.</param>
/// <param name="transform">The transform to move.</param>
/// <param name="model">The actor; the view jumps when it dies or respawns.</param>
/// <param name="smoothMovement">Whether to interpolate; the view snaps to the actor if not.</param>
public sealed class ViewForwardMoveHelper(Action<ViewForwardMoveHelper> prepareUpdate, Transform transform, Actor model, bool smoothMovement)
{
    private const float SpeedRate = 15f;
    private const float PositionRate = 10f;

    // An actor below this share of its top speed counts as stopped.
    private const float Standstill = 0.1f;

    private readonly float _tickTime = GlobalConfiguration.Shared.TickSeconds;
    private float _speed;
    private float _speedMax;
    private Vector3 _hardPosition;
    private int _viewIncarnation;
    private bool _isTeleport;

    public Vector2 ViewPosition { get; set; }

    /// <summary>The velocity of the actor, in units per second.</summary>
    public Vector2 ViewVelocity { get; set; }

    public void SetStart(Vector2 position) => _hardPosition = transform.Position = new Vector3(position, 0f);

    /// <summary>Makes the next update jump to the actor.</summary>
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
        _speed = float.Lerp(_speed, speedTarget, GetLerpFactor(SpeedRate));
        _hardPosition = Vector3.Lerp(_hardPosition, target, GetLerpFactor(PositionRate));
        var offset = _hardPosition - position;
        var (length, step) = (offset.Length(), _speed * Time.DeltaTime);
        transform.Position = length <= step || length == 0f ? _hardPosition : position + offset * (step / length);
    }

    private float GetLerpFactor(float rate) => smoothMovement ? Math.Clamp(rate * Time.DeltaTime, 0f, 1f) : 1f;
}
