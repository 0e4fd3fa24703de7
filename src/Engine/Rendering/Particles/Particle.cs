/*
 * Holds one particle's state, which ParticleEmitter advances in its array and ParticleSystem reads
 * to draw.
 */
using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

internal struct Particle
{
    public Vector2 Position;
    public Vector2 Velocity;
    public Vector2 Size;
    public float Age;
    public float Lifetime;

    /// <summary>Radians.</summary>
    public float Rotation;
    public float Spin;
    public Color Color;
}
