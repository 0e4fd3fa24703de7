using System.Numerics;

namespace Engine.Sound;

/// <summary>Hears spatial sounds at the position of its object.</summary>
public sealed class SoundListener : Component
{
    private static readonly List<SoundListener> Active = [];

    /// <summary>The number of active listeners.</summary>
    public static int Count => Active.Count;

    /// <summary>Returns the volume of a sound on both sides, for the nearest listener that can hear it.</summary>
    internal static (float Left, float Right) Hear(SoundInstance sound)
    {
        var (nearest, distance) = (Vector2.Zero, float.PositiveInfinity);
        for (var i = 0; i < Active.Count; i++)
        {
            if ((sound.Listeners & 1 << i) == 0)
                continue;
            // Ignore z, which only determines the drawing order. A listener on a camera isn't further away.
            var between = sound.Position - Active[i].Transform.Position;
            var offset = new Vector2(between.X, between.Y);
            if (offset.Length() < distance)
                (nearest, distance) = (offset, offset.Length());
        }
        var (near, far) = (sound.Event.Near, Math.Max(sound.Event.Far, sound.Event.Near + 0.01f));
        if (distance >= far)
            return (0f, 0f);
        var volume = distance <= near ? 1f : (far - distance) / (far - near);
        // A sound is never completely silent on the far side, and centred if it is close.
        var side = nearest.X / (distance + near) * 0.8f;
        return (volume * MathF.Sqrt(1f - Math.Max(side, 0f)), volume * MathF.Sqrt(1f + Math.Min(side, 0f)));
    }

    protected internal override void OnEnable() => Active.Add(this);

    protected internal override void OnDisable() => Active.Remove(this);
}
