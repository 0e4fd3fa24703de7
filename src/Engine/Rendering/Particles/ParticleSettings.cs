using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

public enum ParticleShape
{
    Point,

    /// <summary>Anywhere in a circle, flying outward.</summary>
    Circle,

    /// <summary>The rim of a circle, flying outward.</summary>
    Ring,

    /// <summary>Anywhere in a box, flying to the right.</summary>
    Box,

    /// <summary>Opening to the right from the origin, flying away from it.</summary>
    Cone,
}

/// <summary>A number of particles at one moment.</summary>
public readonly record struct ParticleBurst(float Time, int Count);

/// <summary>What a particle effect is made of. Lengths are in units, angles in degrees, times in seconds.</summary>
public sealed class ParticleSettings
{
    public float Duration { get; set; } = 5f;

    public bool IsLooping { get; set; } = true;

    public bool PlayOnAwake { get; set; } = true;

    /// <summary>Particles stay where they were born when the effect moves on.</summary>
    public bool IsInWorldSpace { get; set; }

    public int MaxParticles { get; set; } = 1000;

    /// <summary>Particles per second.</summary>
    public float Rate { get; set; } = 10f;

    public IReadOnlyList<ParticleBurst> Bursts { get; set; } = [];

    public ParticleShape Shape { get; set; } = ParticleShape.Cone;

    /// <summary>Of circles, rings and the narrow end of cones.</summary>
    public float ShapeRadius { get; set; }

    /// <summary>Between a cone's middle and its side.</summary>
    public float ShapeAngle { get; set; } = 25f;

    /// <summary>How far into a cone particles are born.</summary>
    public float ShapeLength { get; set; }

    public Vector2 ShapeSize { get; set; } = Vector2.One;

    public FloatRange StartLifetime { get; set; } = 5f;

    public FloatRange StartSpeed { get; set; } = 5f;

    public FloatRange StartSizeX { get; set; } = 1f;

    /// <summary>As wide as high when it isn't set.</summary>
    public FloatRange? StartSizeY { get; set; }

    public FloatRange StartRotation { get; set; }

    public Color StartColor { get; set; } = Color.White;

    /// <summary>Degrees per second.</summary>
    public FloatRange Spin { get; set; }

    /// <summary>Units per second squared, in the space of the particles.</summary>
    public Vector2 Acceleration { get; set; }

    /// <summary>The share of speed lost per second.</summary>
    public float Drag { get; set; }

    /// <summary>Particles turn their right side to where they fly.</summary>
    public bool IsAlignedToFlight { get; set; }

    /// <summary>Multiplies the start colour over the life of a particle.</summary>
    public Gradient? ColorOverLifetime { get; set; }

    /// <summary>Multiplies the start size over the life of a particle, from 0 to 1.</summary>
    public AnimationCurve? SizeOverLifetime { get; set; }

    /// <summary>One picture, or several that follow each other over the life of a particle.</summary>
    public IReadOnlyList<Sprite> Sprites { get; set; } = [];

    public ParticleSettings Clone() => (ParticleSettings)MemberwiseClone();
}
