using System.Numerics;

namespace KrobleView.MatchView;

/// <summary>A shake of the camera, caused by an event in the arena.</summary>
internal struct ShakeState
{
    /// <summary>The maximum camera offset in units, however many shakes overlap.</summary>
    public const float MaxShakeForce = 0.3f;

    /// <summary>The distance in units from which on a shake has no effect.</summary>
    public const float MaxShakeDistance = 7.5f;

    private readonly Vector2 _position;
    private readonly float _force;
    private readonly float _duration;

    private ShakeState(Vector2 position, float force, float duration)
    {
        _position = position;
        _force = force;
        _duration = duration;
        CurrentTime = duration;
    }

    public float CurrentTime { get; private set; }

    public static ShakeState MakeSoft(Vector2 position) => new(position, 0.1f, 0.1f);

    public static ShakeState MakeMedium(Vector2 position) => new(position, 0.2f, 0.15f);

    public static ShakeState MakeHard(Vector2 position) => new(position, 0.3f, 0.2f);

    /// <returns>The camera offset that the shake causes, in units.</returns>
    public float Advance(float time, Vector2 camera)
    {
        CurrentTime -= time;
        var proximity = 1f - Math.Clamp(Vector2.Distance(_position, camera) / MaxShakeDistance, 0f, 1f);
        return _force * (CurrentTime / _duration) * proximity;
    }
}
