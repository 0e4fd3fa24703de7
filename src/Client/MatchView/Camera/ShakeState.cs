using System.Numerics;

namespace KrobleView.MatchView;

/// <summary>Something that has happened at a place and shakes the picture while its time lasts.</summary>
internal struct ShakeState
{
    /// <summary>Units, however much happens at once.</summary>
    public const float MaxShakeForce = 0.3f;

    /// <summary>Units from which on nothing is felt.</summary>
    public const float MaxShakeDistance = 7.5f;

    private readonly Vector2 _position;
    private readonly float _force;
    private readonly float _duration;

    private ShakeState(Vector2 position, float force, float duration) =>
        (_position, _force, _duration, CurrentTime) = (position, force, duration, duration);

    public float CurrentTime { get; private set; }

    public static ShakeState MakeSoft(Vector2 position) => new(position, 0.1f, 0.1f);

    public static ShakeState MakeMedium(Vector2 position) => new(position, 0.2f, 0.15f);

    public static ShakeState MakeHard(Vector2 position) => new(position, 0.3f, 0.2f);

    /// <returns>How far it moves the picture after that time, seen from a place.</returns>
    public float Pass(float time, Vector2 camera)
    {
        CurrentTime -= time;
        var nearness = 1f - Math.Clamp(Vector2.Distance(_position, camera) / MaxShakeDistance, 0f, 1f);
        return _force * (CurrentTime / _duration) * nearness;
    }
}
