/*
 * Steps a headless game host once and checks that a follower object takes over the position and
 * direction of the gun bone, also when the figure is mirrored by a flip or a negative scale.
 */
using System.Numerics;
using Engine.Hosting;
using Engine.Skeletons;

namespace Engine.Tests.Skeletons;

public sealed class BoneFollowerTests
{
    [Theory]
    [InlineData(false, 1f, 0f)]
    [InlineData(true, 1f, 180f)]
    [InlineData(false, -1f, 180f)]
    public void FollowersHaveThePositionAndDirectionOfTheirBone(bool isFlipped, float scale, float angle)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var figure = SkeletonAnimation.Create(SampleFigure.CreateModel());
        figure.Skeleton!.IsFlipped = isFlipped;
        figure.Transform.Position = new Vector3(5f, 3f, 0f);
        figure.Transform.LocalScale = new Vector3(scale, 1f, 1f);
        var follower = new SceneObject("Muzzle").AddComponent<BoneFollower>();
        follower.Follow(figure, "gun");
        host.Step(0.02f);
        // Read after the step, because the pose may change in it. TransformPoint applies the
        // figure's position and scale, so a scale of -1 mirrors the expected x around 5.
        var gunPosition = figure.Transform.TransformPoint(new Vector3(figure.Skeleton.GetBonePosition("gun"), 0f));
        Assert.Equal(gunPosition, follower.Transform.Position);
        // Compares the absolute value, since 180 and -180 degrees are the same direction.
        Assert.Equal(angle, MathF.Abs(follower.Transform.EulerAngles.Z), 0.01f);
    }
}
