using System.Numerics;
using System.Runtime.CompilerServices;
using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>The difference between a bone's pose and its pose at rest.</summary>
internal struct BonePose
{
    public static readonly BonePose Rest = new() { Scale = Vector2.One };

    public Vector2 Move;
    public Vector2 Scale;
    public float Turn;

    /// <summary>The opacity. It replaces that of lower tracks as far as it has weight.</summary>
    public float Fade;
    public float FadeWeight;

    public void Set(TrackChannel channel, Vector2 value)
    {
        switch (channel)
        {
            case TrackChannel.Move:
                Move = value;
                break;
            case TrackChannel.Turn:
                Turn = value.X;
                break;
            case TrackChannel.Scale:
                Scale = value;
                break;
            default:
                (Fade, FadeWeight) = (value.X, 1f);
                break;
        }
    }

    /// <summary>Adds the pose of a higher track.</summary>
    public void Add(in BonePose above)
    {
        Move += above.Move;
        Scale *= above.Scale;
        Turn += above.Turn;
        Fade += (above.Fade - Fade) * above.FadeWeight;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static BonePose Mix(in BonePose from, in BonePose to, float share)
    {
        var (left, right) = (from.FadeWeight * (1f - share), to.FadeWeight * share);
        var weight = left + right;
        return new BonePose
        {
            Move = Vector2.Lerp(from.Move, to.Move, share),
            Scale = Vector2.Lerp(from.Scale, to.Scale, share),
            // Take the shorter way, so that an interrupted spin doesn't unwind.
            Turn = to.Turn + MathF.IEEERemainder(from.Turn - to.Turn, 360f) * (1f - share),
            Fade = weight > 0f ? (from.Fade * left + to.Fade * right) / weight : 0f,
            FadeWeight = weight,
        };
    }
}
