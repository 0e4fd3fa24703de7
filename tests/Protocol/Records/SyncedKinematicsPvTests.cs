/*
 * Checks how positions and velocities are rounded to integers, restored and sent as bytes.
 */
using Game.Common.Base;
using Game.Common.Protocol;
using Game.Common.Protocol.SyncOptimizations;

namespace Protocol.Tests.Records;

public class SyncedKinematicsPvTests
{
    /// <summary>
    /// Positions have steps of 0.01, speeds of 0.1. The velocity (3, 4) has speed 5, so 50, and its
    /// angle of 53.13° gives (53.13 + 180) / 360 * 127, rounded to 82.
    /// </summary>
    [Theory]
    [InlineData(1.234f, -5.678f, 3f, 4f, "(123; -568), Velocity = (50; 82)")]
    [InlineData(0f, 0f, 0f, 0f, "(0; 0), Velocity = (0; 64)")]
    [InlineData(0.635f, -0.005f, 0f, -1f, "(64; 0), Velocity = (10; 32)")]
    [InlineData(0f, 0f, -1f, 0f, "(0; 0), Velocity = (10; 127)")]
    public void PositionAndVelocityAreRoundedToSteps(float x, float y, float speedX, float speedY, string text) =>
        Assert.Equal($"Position = {text}", SyncedKinematicsPv.FromVectors(new Vector2(x, y), new Vector2(speedX, speedY)).ToString());

    /// <summary>
    /// The angles span a full turn from -180° to 180°, so both ends point left.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(127)]
    public void FirstAndLastAnglePointLeft(int angle)
    {
        var (position, velocity) = new SyncedKinematicsPv(100, -250, 25, angle).ToVectors();
        Assert.Equal(new Vector2(1f, -2.5f), position);
        Assert.Equal(-2.5f, velocity.x, 5);
        Assert.Equal(0f, velocity.y, 5);
    }

    [Fact]
    public void KinematicsAreSentAsFourNumbersAndNeverAsNil()
    {
        // D1FDC8 is -568, 19 is 25 and 7F is 127.
        Assert.Equal("94D1FDC801197F", Convert.ToHexString(Proto.ToBytes(new SyncedKinematicsPv(-568, 1, 25, 127))));
        Assert.Throws<InvalidDataException>(() => Proto.FromBytes<SyncedKinematicsPv>([0xC0]));
        Assert.True(new SyncedKinematicsPv(1, 2, 3, 4) != new SyncedKinematicsPv(1, 2, 3, 5));
    }
}
