/*
 * Quantizes an enemy's position and velocity to four integers for sending and turns them back into
 * vectors. FromVectors scales and rounds, ToVectors divides by the same constants, so both sides
 * must share them. Equality compares the integers, which makes two states equal when they round to
 * the same steps.
 */
using Game.Common.Base;

namespace Game.Common.Protocol.SyncOptimizations;

/// <summary>The position and velocity of an enemy as integers. Changes below one step aren't sent.</summary>
[ProtoRecord]
public partial struct SyncedKinematicsPv(int positionX, int positionY, int velocityMg, int velocityAngle) : IEquatable<SyncedKinematicsPv>
{
    private const float PositionSteps = 100f;
    private const float SpeedSteps = 10f;
    /// <summary>
    /// One step is 360 / 127, or about 2.83 degrees.
    /// </summary>
    private const float AngleSteps = 127f;

    /// <summary>In hundredths of a unit.</summary>
    public int PositionX = positionX;

    /// <summary>In hundredths of a unit.</summary>
    public int PositionY = positionY;

    /// <summary>In tenths of a unit per second.</summary>
    public int VelocityMg = velocityMg;

    /// <summary>The direction, with 127 steps for the full circle, starting at the left.</summary>
    public int VelocityAngle = velocityAngle;

    public static bool operator ==(SyncedKinematicsPv left, SyncedKinematicsPv right) => left.Equals(right);

    public static bool operator !=(SyncedKinematicsPv left, SyncedKinematicsPv right) => !left.Equals(right);

    /// <summary>
    /// Adding 180 shifts the angle so that -180 degrees becomes step 0. An angle of 90 degrees
    /// gives 270 / 360 * 127 = 95.25, stored as 95.
    /// </summary>
    public static SyncedKinematicsPv FromVectors(Vector2 position, Vector2 velocity) => new(
        FloatToSynced(position.x),
        FloatToSynced(position.y),
        Mathf.RoundToInt(velocity.magnitude * SpeedSteps),
        Mathf.RoundToInt((velocity.AngleInDegrees() + 180f) / 360f * AngleSteps));

    /// <summary>
    /// Rounds to the nearest step: 1.234 becomes 123, which SyncedToFloat returns as 1.23.
    /// </summary>
    public static int FloatToSynced(float value) => Mathf.RoundToInt(value * PositionSteps);

    public static float SyncedToFloat(int value) => value / PositionSteps;

    /// <summary>
    /// Rotates the unit vector to the right by the decoded angle and scales it by the speed. Step
    /// 95 comes back as about 89.3 degrees; a speed of 0 gives a zero velocity whatever the angle.
    /// </summary>
    public readonly (Vector2 Position, Vector2 Velocity) ToVectors()
    {
        var direction = Vector2.right.Rotate(VelocityAngle / AngleSteps * 360f - 180f);
        return (new Vector2(SyncedToFloat(PositionX), SyncedToFloat(PositionY)), direction * (VelocityMg / SpeedSteps));
    }

    public readonly bool Equals(SyncedKinematicsPv other) =>
        PositionX == other.PositionX && PositionY == other.PositionY
        && VelocityMg == other.VelocityMg && VelocityAngle == other.VelocityAngle;

    public override readonly bool Equals(object? obj) => obj is SyncedKinematicsPv other && Equals(other);

    /// <summary>
    /// Uses the same four fields as Equals, so equal values have equal hashes. The products may
    /// overflow, which unchecked allows.
    /// </summary>
    public override readonly int GetHashCode() =>
        unchecked((((((PositionX * 397) ^ PositionY) * 397) ^ VelocityMg) * 397) ^ VelocityAngle);

    public override readonly string ToString() =>
        $"Position = ({PositionX}; {PositionY}), Velocity = ({VelocityMg}; {VelocityAngle})";
}
