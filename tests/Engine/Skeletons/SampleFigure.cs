/*
 * Builds a small skeleton in code, so that tests can calculate each expected pose by hand. Create
 * makes the raw data, CreateModel adds a one-pixel atlas and a scale, and CreateSkeleton wraps the
 * model for tests that need no scene object. Clip makes the matching animations.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Skeletons;
using Formats.Skeletons;

namespace Engine.Tests.Skeletons;

/// <summary>A body with an arm that holds a gun, and a hat that only one skin has. All pieces are 10 × 10 units.</summary>
internal static class SampleFigure
{
    /// <summary>
    /// These numbers are positions in the Bones list below, which names parents by index. Whoever
    /// reorders the bones must change them too.
    /// </summary>
    public const int Body = 1;
    public const int Arm = 2;
    public const int Gun = 3;
    public const int Hat = 4;

    /// <summary>
    /// The hat's mask 0b10 has only bit 1 set, the index of "king" in Skins, so "bare" lacks the
    /// hat. "gun" and "flower" share one bone.
    /// </summary>
    public static SkeletonData Create(params ClipData[] clips) => new()
    {
        Skins = ["bare", "king"],
        Bones =
        [
            new("root", -1, default, Matrix3x2.Identity, 1f, BoneData.AllSkins),
            new("body", 0, new Vector2(0f, 10f), Matrix3x2.Identity, 1f, BoneData.AllSkins),
            new("arm", Body, new Vector2(10f, 20f), Matrix3x2.CreateRotation(0.3f), 1f, BoneData.AllSkins),
            new("gun", Arm, new Vector2(20f, 20f), Matrix3x2.Identity, 1f, BoneData.AllSkins),
            new("hat", Body, new Vector2(0f, 40f), Matrix3x2.Identity, 0.5f, 0b10),
            new("target", 0, new Vector2(20f, 20f), Matrix3x2.Identity, 1f, BoneData.AllSkins),
        ],
        Pieces =
        [
            new(0, "root", 0, default, new Vector2(10f), PieceKind.Shadow),
            Piece(Body, "body"), Piece(Arm, "arm"), Piece(Gun, "gun"), Piece(Gun, "flower"), Piece(Hat, "hat"),
        ],
        Aim = new AimData(Gun, 5, -1, 0f),
        Clips = clips,
    };

    public static Skeleton CreateSkeleton(params ClipData[] clips) => new(CreateModel(clips));

    /// <summary>
    /// The scale of 0.1 applies to bone positions: the body, placed 10 units above the root, is
    /// found at y = 1.
    /// </summary>
    public static SkeletonModel CreateModel(params ClipData[] clips) =>
        new(Create(clips), new AtlasData(1, 1, [new AtlasRect(0, 0, 1, 1)]), Texture2D.White, 0.1f);

    /// <summary>Creates a clip that changes one property of one bone at constant speed.</summary>
    public static ClipData Clip(
        string name, float length, int bone, TrackChannel channel, Vector2 from, Vector2 to, float mix = 0f) => new()
        {
            Names = [name],
            Length = length,
            Mix = mix,
            Tracks =
        [
            new TrackData(bone, channel, [new(0f, from, (to - from) / length, default, default), new(length, to, default, default, default)]),
        ],
        };

    private static PieceData Piece(int bone, string name) => new(bone, name, 0, default, new Vector2(10f), PieceKind.Plain);
}
