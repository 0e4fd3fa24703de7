using System.Numerics;

namespace Formats.Skeletons;

/// <summary>
/// A figure as the game loads it: bones, the pictures on them, and how they move. One side of it; lengths are units of the drawing,
/// y up, around the point between its feet.
/// </summary>
public sealed record SkeletonData
{
    /// <summary>The look before any other is chosen: the first one.</summary>
    public const string DefaultSkin = "default";

    /// <summary>Parents come before their children.</summary>
    public required BoneData[] Bones { get; init; }

    /// <summary>From the back to the front.</summary>
    public required PieceData[] Pieces { get; init; }

    /// <summary>The looks it can have; without any there is only one.</summary>
    public required string[] Skins { get; init; }

    public required ClipData[] Clips { get; init; }

    /// <summary>None: nothing of it aims.</summary>
    public AimData? Aim { get; init; }
}

/// <param name="Name">Clips and code know it by this name. Looks may share it.</param>
/// <param name="Parent">-1 for the first one.</param>
/// <param name="Joint">What it turns around, in the drawing.</param>
/// <param name="Stance">What the drawing does to it and its children while they rest.</param>
/// <param name="Fade">How opaque it is at rest.</param>
/// <param name="Skins">A bit for every look that has it.</param>
public sealed record BoneData(string Name, int Parent, Vector2 Joint, Matrix3x2 Stance, float Fade, uint Skins)
{
    public const uint AllSkins = uint.MaxValue;
}

/// <summary>What a bone itself draws between two of its children.</summary>
/// <param name="Bone">Carries it.</param>
/// <param name="Name">Shown while its bone wears what has this name; the bone's own name unless it is to be swapped.</param>
/// <param name="Picture">Its place among the pictures of the atlas.</param>
/// <param name="Min">The lower left corner.</param>
/// <param name="Size">In units of the drawing.</param>
/// <param name="Kind">How it is drawn.</param>
public sealed record PieceData(int Bone, string Name, int Picture, Vector2 Min, Vector2 Size, PieceKind Kind);

public enum PieceKind : byte
{
    Plain,

    /// <summary>Adds light.</summary>
    Additive,

    /// <summary>Lies on the ground, below everybody's feet.</summary>
    Shadow,

    /// <summary>Darkens what is behind it, as coloured glass does.</summary>
    Multiply,

    /// <summary>Adds light that never burns out.</summary>
    Screen,
}

/// <summary>One bone points at another, whatever those around it do.</summary>
/// <param name="Bone">Its drawing points to the right.</param>
/// <param name="Target">Moved by code.</param>
/// <param name="Arm">Helps by a share of the angle when it points up; -1 for none.</param>
/// <param name="ArmShare">From 0 to 1.</param>
public sealed record AimData(int Bone, int Target, int Arm, float ArmShare);

/// <summary>Changes to the pose at rest.</summary>
public sealed record ClipData
{
    /// <summary>It may be known by several.</summary>
    public required string[] Names { get; init; }

    /// <summary>In seconds.</summary>
    public required float Length { get; init; }

    /// <summary>Whether it is made to be played in rounds.</summary>
    public bool IsLoop { get; init; }

    /// <summary>How long the pose before it is blended into its beginning.</summary>
    public float Mix { get; init; }

    /// <summary>Whether the figure points at its target meanwhile.</summary>
    public bool IsAiming { get; init; } = true;

    /// <summary>Takes over the step of the clip before it, if that one has steps too.</summary>
    public bool HasSteps { get; init; }

    public required TrackData[] Tracks { get; init; }
}

public enum TrackChannel : byte
{
    /// <summary>Is added.</summary>
    Move,

    /// <summary>In degrees, counter-clockwise; is added.</summary>
    Turn,

    /// <summary>Multiplies.</summary>
    Scale,

    /// <summary>Replaces how opaque the bone is.</summary>
    Fade,
}

/// <param name="Bone">What moves.</param>
/// <param name="Channel">What of it changes. Turns and fades use x alone.</param>
/// <param name="Curves">In the order of time; each holds until the next begins, the first also before it begins.</param>
public sealed record TrackData(int Bone, TrackChannel Channel, CurveData[] Curves);

/// <summary>A + B t + C t² + D t³, t seconds after its beginning.</summary>
public readonly record struct CurveData(float Start, Vector2 A, Vector2 B, Vector2 C, Vector2 D);
