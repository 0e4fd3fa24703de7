using System.Numerics;

namespace Engine.Skeletons;

/// <summary>Moves and rotates its object with a bone of a figure in the world.</summary>
public sealed class BoneFollower : Component
{
    private int _bone;
    private string _boneName = "";

    [Authored(false)]
    public SkeletonAnimation? Figure { get; private set; }

    public string BoneName => _boneName;

    /// <summary>Whether the object is mirrored with the figure. Its rotation follows the bone in either case.</summary>
    public bool FollowsFlip { get; set; }

    public void Follow(SkeletonAnimation figure, string boneName)
    {
        _boneName = boneName;
        _bone = figure.Skeleton!.FindBone(boneName);
        Figure = figure;
        LateUpdate();
    }

    /// <summary>Looks up the bone again, after the figure's drawing was changed.</summary>
    internal void Renew()
    {
        if (Figure?.Skeleton is { } skeleton)
            _bone = Array.Exists(skeleton.Model.Data.Bones, bone => bone.Name == _boneName) ? skeleton.FindBone(_boneName) : 0;
    }

    protected internal override void LateUpdate()
    {
        if (Figure is not { Skeleton: { } skeleton } || !Figure.IsAlive())
            return;
        var world = Figure.Transform.LocalToWorld;
        Transform.Position = Vector3.Transform(new Vector3(skeleton.GetBonePosition(_bone), 0f), world);
        var direction = Vector3.TransformNormal(new Vector3(skeleton.GetBoneDirection(_bone), 0f), world);
        Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(direction.Y, direction.X));
        if (!FollowsFlip)
            return;
        var scale = Transform.LocalScale;
        var isMirrored = skeleton.IsFlipped != world.M11 * world.M22 - world.M12 * world.M21 < 0f;
        Transform.LocalScale = scale with { Y = isMirrored ? -MathF.Abs(scale.Y) : MathF.Abs(scale.Y) };
    }
}
