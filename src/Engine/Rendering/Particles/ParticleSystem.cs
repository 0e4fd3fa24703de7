/*
 * Connects a particle emitter to the life of a scene object and draws its particles as quads.
 * Animate advances the emitter by the frame's time, Measure and Draw read the particles it holds,
 * and enabling or disabling the component starts or empties it. Particles live either in world
 * units or in those of the object, and Animate, Measure and Draw must agree on which: the object's
 * matrix is applied either at birth or when drawing, not both.
 */
using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>Shows a particle effect at its object, as large as the object's scale makes it.</summary>
public sealed class ParticleSystem : Renderer
{
    private readonly ParticleEmitter _emitter = new();
    private ParticleSettings _settings = new();

    /// <summary>May change at any time. Each system has its own, so what is set here is copied.</summary>
    public ParticleSettings Settings
    {
        get => _settings;
        // The clone is shallow: Bursts, Sprites and the curves are still shared with the given
        // settings. Later changes to the caller's object itself have no effect here.
        set => _settings = value.Clone();
    }

    public int ParticleCount => _emitter.Count;

    /// <summary>Whether new particles come, or will when the object becomes active.</summary>
    public bool IsPlaying => _emitter.IsEmitting;

    /// <summary>Whether there is anything to see, now or soon.</summary>
    public bool IsAlive => _emitter.IsEmitting || _emitter.Count > 0;

    /// <summary>Starts, also before the object is active: it then begins with its first frame.</summary>
    public void Play(bool withChildren = true) => ForEach(withChildren, static system => system._emitter.Start());

    /// <summary>Ends the birth of particles; living ones play out.</summary>
    public void Stop(bool withChildren = true) => ForEach(withChildren, static system => system._emitter.Stop());

    /// <summary>Removes all particles.</summary>
    public void Clear(bool withChildren = true) => ForEach(withChildren, static system => system._emitter.Clear());

    /// <summary>Begins anew, without the particles there are.</summary>
    public void Restart(bool withChildren = true)
    {
        // Start does nothing while the emitter is running, so without the stop its time and the
        // fraction due would carry on.
        Stop(withChildren);
        Clear(withChildren);
        Play(withChildren);
    }

    protected internal override Rect Measure(in Matrix3x2 world)
    {
        if (_emitter.Count == 0)
            return new Rect(world.M31, world.M32, 0f, 0f);
        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (ref readonly var particle in _emitter.Particles)
        {
            // The whole diagonal reaches past the corners at any rotation, with room to spare for
            // a size curve that enlarges the particle.
            var reach = new Vector2(particle.Size.Length());
            (min, max) = (Vector2.Min(min, particle.Position - reach), Vector2.Max(max, particle.Position + reach));
        }
        var area = Rect.FromMinMax(min, max);
        return Settings.IsInWorldSpace ? area : area.Transform(world);
    }

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        var settings = Settings;
        var space = settings.IsInWorldSpace ? Matrix3x2.Identity : world;
        var tint = Tint(Color.White);
        foreach (ref readonly var particle in _emitter.Particles)
        {
            // The share of life that is over: 1 s of 4 s gives 0.25, which is also the time for
            // the gradient and the curve.
            var age = particle.Age / particle.Lifetime;
            var color = settings.ColorOverLifetime is { } colors ? particle.Color * colors.Evaluate(age) : particle.Color;
            var size = settings.SizeOverLifetime is { } sizes ? particle.Size * sizes.Evaluate(age) : particle.Size;
            var angle = settings.IsAlignedToFlight ? MathF.Atan2(particle.Velocity.Y, particle.Velocity.X) : particle.Rotation;
            var (sin, cos) = MathF.SinCos(angle);
            var right = new Vector2(cos, sin) * size.X;
            var up = new Vector2(-sin, cos) * size.Y;
            // Each sprite gets an equal share of the life: with four, an age of 0.6 shows index 2.
            // The limit keeps an age of 1 on the last one.
            var sprite = settings.Sprites.Count == 0
                ? null
                : settings.Sprites[Math.Min((int)(age * settings.Sprites.Count), settings.Sprites.Count - 1)];
            // The quad starts at a corner, so half of both sides is subtracted to centre it on the
            // particle.
            batcher.Quad(
                sprite?.Texture ?? Texture2D.White,
                Vector2.Transform(particle.Position - (right + up) * 0.5f, space),
                Vector2.TransformNormal(right, space),
                Vector2.TransformNormal(up, space),
                sprite?.Uv ?? new Vector4(0f, 0f, 1f, 1f),
                (Color32)color * tint,
                dark: Dark);
        }
    }

    /// <summary>
    /// If Play was called earlier, the emitter is already running and this start changes nothing.
    /// </summary>
    protected internal override void OnEnable()
    {
        if (Settings.PlayOnAwake)
            _emitter.Start();
    }

    protected internal override void OnDisable()
    {
        // Both are needed: stopping alone would keep the living particles for the next time the
        // component is enabled.
        _emitter.Stop();
        _emitter.Clear();
    }

    protected internal override void Animate()
    {
        // Particles in the object's space are born untransformed, because Draw applies the
        // object's matrix to them in each frame.
        var birth = Settings.IsInWorldSpace ? Transform.ToPlane() : Matrix3x2.Identity;
        _emitter.Step(Settings, Time.DeltaTime, birth);
    }

    private void ForEach(bool withChildren, Action<ParticleSystem> action)
    {
        action(this);
        if (!withChildren)
            return;
        foreach (var child in Transform.Children)
            ForEach(child, action);
    }

    /// <summary>
    /// Objects without a particle system are passed through, so systems deeper in the tree are
    /// reached too.
    /// </summary>
    private static void ForEach(Transform transform, Action<ParticleSystem> action)
    {
        if (transform.SceneObject.GetComponent<ParticleSystem>() is { } system)
            action(system);
        foreach (var child in transform.Children)
            ForEach(child, action);
    }
}
