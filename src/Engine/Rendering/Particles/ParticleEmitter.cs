/*
 * Simulates the particles of one effect in a reused array. Each Step first moves the living
 * particles and drops the expired ones, then, while emitting, adds those due from bursts and from
 * the steady rate. Start and Stop control only the births, so particles outlive a stop. Settings
 * are read anew in each step, and the birth matrix affects only particles added in that step.
 */
using System.Numerics;

namespace Engine.Rendering;

/// <summary>Gives birth to particles and moves them, without knowing how they are drawn.</summary>
internal sealed class ParticleEmitter
{
    private const float DegreesToRadians = MathF.PI / 180f;
    private const float ShortestDuration = 0.01f;

    private readonly Random _random = new();
    /// <summary>
    /// The living particles fill the first Count places; what lies behind them is stale.
    /// </summary>
    private Particle[] _particles = [];
    /// <summary>
    /// The fraction of a particle carried over between steps. At a rate of 10 and steps of 0.016 s
    /// it grows by 0.16, so the seventh step gives birth and keeps 0.12.
    /// </summary>
    private float _due;

    public int Count { get; private set; }

    /// <summary>Since it was started.</summary>
    public float Time { get; private set; }

    public bool IsEmitting { get; private set; }

    public ReadOnlySpan<Particle> Particles => _particles.AsSpan(0, Count);

    public void Start()
    {
        if (IsEmitting)
            return;
        IsEmitting = true;
        Time = 0f;
        _due = 0f;
    }

    /// <summary>Living particles go on.</summary>
    public void Stop() => IsEmitting = false;

    public void Clear() => Count = 0;

    /// <param name="settings">They may change at any time.</param>
    /// <param name="seconds">Since the last step.</param>
    /// <param name="birth">From the effect to the space of the particles: where and how large those born now are.</param>
    public void Step(ParticleSettings settings, float seconds, in Matrix3x2 birth)
    {
        // Moving comes first, so that newborn particles are shown where they were born and don't
        // age in the same step.
        Move(settings, seconds);
        if (IsEmitting)
            Emit(settings, seconds, birth);
    }

    private void Move(ParticleSettings settings, float seconds)
    {
        // The limit keeps strong drag from reversing the flight: a drag of 3 over 0.5 s would give
        // -0.5.
        var speedLeft = Math.Max(0f, 1f - settings.Drag * seconds);
        var living = 0;
        for (var i = 0; i < Count; i++)
        {
            var particle = _particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Lifetime)
                continue;
            particle.Velocity = (particle.Velocity + settings.Acceleration * seconds) * speedLeft;
            particle.Position += particle.Velocity * seconds;
            particle.Rotation += particle.Spin * seconds;
            // Closes the gaps in place. The write index never passes the read index, so no unread
            // particle is overwritten, and the order stays.
            _particles[living++] = particle;
        }
        Count = living;
    }

    private void Emit(ParticleSettings settings, float seconds, in Matrix3x2 birth)
    {
        // With a duration of 0, a looping effect would never use up its seconds and the loop below
        // wouldn't end.
        var duration = Math.Max(settings.Duration, ShortestDuration);
        while (IsEmitting && seconds > 0f)
        {
            // Cuts the step at the end of a cycle. At time 4.9 of 5, a step of 0.3 s becomes 0.1 s
            // here and 0.2 s in the next cycle.
            var step = Math.Min(seconds, duration - Time);
            foreach (var burst in settings.Bursts)
            {
                // The start of the interval is included and its end is not, so a burst on the
                // border of two steps fires once, and one at time 0 fires in the first.
                for (var i = 0; i < burst.Count && burst.Time >= Time && burst.Time < Time + step; i++)
                    Add(settings, birth);
            }
            // The debt is paid even if Add refuses because of MaxParticles, so no backlog bursts
            // out later.
            for (_due += settings.Rate * step; _due >= 1f; _due--)
                Add(settings, birth);

            Time += step;
            seconds -= step;
            if (Time < duration)
                continue;
            Time = 0f;
            IsEmitting = settings.IsLooping;
        }
    }

    private void Add(ParticleSettings settings, in Matrix3x2 birth)
    {
        if (Count >= settings.MaxParticles)
            return;
        if (Count == _particles.Length)
            Array.Resize(ref _particles, Math.Max(16, Count * 2));

        var (position, direction) = PickPlace(settings);
        var speed = settings.StartSpeed.Pick(_random);
        var width = settings.StartSizeX.Pick(_random);
        var height = settings.StartSizeY?.Pick(_random) ?? width;
        // The lengths of the transformed axes give the scale without the rotation, which is added
        // to Rotation separately.
        var scale = new Vector2(
            new Vector2(birth.M11, birth.M12).Length(),
            new Vector2(birth.M21, birth.M22).Length());
        _particles[Count++] = new Particle
        {
            Position = Vector2.Transform(position, birth),
            Velocity = Vector2.TransformNormal(direction * speed, birth),
            Size = new Vector2(width, height) * scale,
            Lifetime = settings.StartLifetime.Pick(_random),
            Rotation = settings.StartRotation.Pick(_random) * DegreesToRadians + MathF.Atan2(birth.M12, birth.M11),
            Spin = settings.Spin.Pick(_random) * DegreesToRadians,
            Color = settings.StartColor,
        };
    }

    private (Vector2 Position, Vector2 Direction) PickPlace(ParticleSettings settings)
    {
        switch (settings.Shape)
        {
            case ParticleShape.Circle or ParticleShape.Ring:
                var outward = Direction(_random.NextSingle() * 360f);
                // The square root spreads particles evenly over the area: a quarter of them land
                // within half the radius.
                var distance = settings.Shape == ParticleShape.Ring ? 1f : MathF.Sqrt(_random.NextSingle());
                return (outward * distance * settings.ShapeRadius, outward);

            case ParticleShape.Box:
                var place = new Vector2(_random.NextSingle() - 0.5f, _random.NextSingle() - 0.5f);
                return (place * settings.ShapeSize, Vector2.UnitX);

            case ParticleShape.Cone:
                // One number picks both the starting height and the angle, so particles at the
                // upper edge also fly along the upper side.
                var side = _random.NextSingle() * 2f - 1f;
                var away = Direction(side * settings.ShapeAngle);
                // A cone has more room far out.
                var depth = MathF.Sqrt(_random.NextSingle()) * settings.ShapeLength;
                return (new Vector2(0f, side * settings.ShapeRadius) + away * depth, away);

            default:
                return (Vector2.Zero, Vector2.UnitX);
        }

        static Vector2 Direction(float degrees)
        {
            var (sin, cos) = MathF.SinCos(degrees * DegreesToRadians);
            return new Vector2(cos, sin);
        }
    }
}
