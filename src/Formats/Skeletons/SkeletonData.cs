using System.Numerics;

namespace Formats.Skeletons;

/// <summary>
/// One side of a figure as the game loads it: bones, the pictures on them, and clips that move them. Lengths are in units of the drawing,
/// with y up. The origin is the position in the world: for characters, the point between the feet.
/// </summary>
public sealed record SkeletonData
{
    /// <summary>Selects the first skin, which a figure has until another one is chosen.</summary>
    public const string DefaultSkin = "default";

    /// <summary>The bones, parents before their children.</summary>
    public required BoneData[] Bones { get; init; }

    /// <summary>The pieces, from back to front.</summary>
    public required PieceData[] Pieces { get; init; }

    /// <summary>The names of the skins. Empty if the figure has only one look.</summary>
    public required string[] Skins { get; init; }

    public required ClipData[] Clips { get; init; }

    /// <summary>Null if the figure doesn't aim.</summary>
    public AimData? Aim { get; init; }
}

/// <param name="Name">The name that clips and code use. Bones of different skins may share it.</param>
/// <param name="Parent">The index of the parent bone, or -1 for the root.</param>
/// <param name="Joint">The point in the drawing around which the bone turns.</param>
/// <param name="Stance">The transformation of the bone and its children at rest.</param>
/// <param name="Fade">The opacity at rest, from 0 to 1.</param>
/// <param name="Skins">The skins that have the bone, one bit each.</param>
public sealed record BoneData(string Name, int Parent, Vector2 Joint, Matrix3x2 Stance, float Fade, uint Skins)
{
    public const uint AllSkins = uint.MaxValue;
}

/// <summary>A picture on a bone. What the bone shows in front of a child and what it shows behind it are separate pieces.</summary>
/// <param name="Bone">The index of the bone.</param>
/// <param name="Name">The piece is shown while its bone's picture has this name: that of the bone, unless code has put another one there.</param>
/// <param name="Picture">The index in <see cref="AtlasData.Pictures"/>.</param>
/// <param name="Min">The lower left corner, in units of the drawing.</param>
/// <param name="Size">The size, in units of the drawing.</param>
/// <param name="Kind">How the piece is blended.</param>
public sealed record PieceData(int Bone, string Name, int Picture, Vector2 Min, Vector2 Size, PieceKind Kind);

public enum PieceKind : byte
{
    Plain,

    /// <summary>Adds its colours to those behind it.</summary>
    Additive,

    /// <summary>A shadow on the ground, below all figures.</summary>
    Shadow,

    /// <summary>Darkens what is behind it, like coloured glass.</summary>
    Multiply,

    /// <summary>Brightens what is behind it without overexposing it.</summary>
    Screen,
}

/// <summary>Makes a bone point at another one, however its parents are turned.</summary>
/// <param name="Bone">The bone that aims. Its drawing points to the right.</param>
/// <param name="Target">The bone to aim at, which code moves.</param>
/// <param name="Arm">A bone that follows by a share of the angle when aiming upwards, or -1 for none.</param>
/// <param name="ArmShare">The share of the angle, from 0 to 1.</param>
public sealed record AimData(int Bone, int Target, int Arm, float ArmShare);

/// <summary>An animation: changes to the pose at rest.</summary>
public sealed record ClipData
{
    /// <summary>All names of the clip.</summary>
    public required string[] Names { get; init; }

    /// <summary>The duration in seconds.</summary>
    public required float Length { get; init; }

    /// <summary>Whether the clip is made to be looped.</summary>
    public bool IsLoop { get; init; }

    /// <summary>How long the previous pose is blended into the clip, in seconds.</summary>
    public float Mix { get; init; }

    /// <summary>Whether the figure aims while the clip is playing.</summary>
    public bool IsAiming { get; init; } = true;

    /// <summary>Whether the clip has steps. After another clip with steps, it then continues with the same step.</summary>
    public bool HasSteps { get; init; }

    public required TrackData[] Tracks { get; init; }
}

public enum TrackChannel : byte
{
    /// <summary>An offset that is added to the position.</summary>
    Move,

    /// <summary>An angle that is added to the rotation, in degrees, counter-clockwise.</summary>
    Turn,

    /// <summary>Factors for the size.</summary>
    Scale,

    /// <summary>The opacity, which replaces the one at rest.</summary>
    Fade,
}

/// <param name="Bone">The index of the bone.</param>
/// <param name="Channel">What is changed. Angles and opacity only use x.</param>
/// <param name="Curves">The curves in the order of time. Each applies until the next one starts, and the first one also before its start.</param>
public sealed record TrackData(int Bone, TrackChannel Channel, CurveData[] Curves);

/// <summary>The curve A + B t + C t² + D t³, where t is the time since its start in seconds.</summary>
public readonly record struct CurveData(float Start, Vector2 A, Vector2 B, Vector2 C, Vector2 D);
