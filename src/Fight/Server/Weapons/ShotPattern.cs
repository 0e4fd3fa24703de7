using Game.Common.Definitions.Models;
using Game.Common.Fight.WeaponSystem;

namespace Game.Server.Fight.WeaponSystem.Weapons;

/// <summary>Calculates the start and direction of a weapon's shots. They scatter according to a fixed table.</summary>
public sealed class ShotPattern(ZaridoroWeaponModel weapon)
{
    // In seconds. A bullet without speed would never end.
    private const float MaxFlightTime = 60f;

    // The last number is never used.
    private static readonly int[] SpreadTable =
        [22, 16, 84, 47, 79, 2, 15, 40, 72, 97, 6, 80, 1, 68, 81, 27, 11, 29, 13, 60, 71, 71, 57, 1, 60, 46, 77, 51, 62, 14];

    private int _currentRndIdx;
    private float? _tickFriendlyVelocity;

    /// <summary>The velocity, adjusted so that a bullet covers its distance in a whole number of ticks.</summary>
    private float TickFriendlyVelocity => _tickFriendlyVelocity ??= CalculateVelocity();

    /// <summary>Returns the flight time in seconds.</summary>
    public float GetFlightTime(float distance) => Math.Min(distance / weapon.BulletVelocity, MaxFlightTime);

    /// <param name="shooter">The position of the shooter.</param>
    /// <param name="aim">The direction.</param>
    /// <param name="index">The index of the shot among those that are fired together.</param>
    /// <param name="count">The number of shots that are fired together.</param>
    public (Vector2 Start, Vector2 Velocity) DrawStraight(Vector2 shooter, Vector2 aim, int index, int count)
    {
        var shift = DrawShift();
        var direction = Turn(aim, DrawAngle(index, count));
        var start = shooter + Vector2.up * weapon.BulletSpawnOffset.y + direction * (shift + weapon.BulletSpawnOffset.x);
        return (start, direction * TickFriendlyVelocity);
    }

    /// <param name="shooter">The position of the shooter.</param>
    /// <param name="aim">The offset from the shooter to the target point.</param>
    /// <param name="index">The index of the shot among those that are fired together.</param>
    /// <param name="count">The number of shots that are fired together.</param>
    public (Vector2 Start, Vector2 Target) DrawThrow(Vector2 shooter, Vector2 aim, int index, int count)
    {
        var offset = Turn(aim, DrawAngle(index, count));
        var start = shooter + Vector2.up * offset.normalized * DrawShift();
        return (start, start + offset);
    }

    private static Vector2 Turn(Vector2 direction, float degrees) => Mathf.Approximately(degrees, 0f) ? direction : direction.Rotate(degrees);

    private float DrawShift() => weapon.StartPositionShiftRange > 0f ? weapon.StartPositionShiftRange * (NextRnd() - 0.5f) : 0f;

    /// <summary>Returns the angle in degrees. Shots that are fired together form a fan, others scatter.</summary>
    private float DrawAngle(int index, int count)
    {
        if (weapon.BurstCount >= 2 && count >= 2)
        {
            var share = weapon.ScatterRnd ? NextRnd() : 1f;
            return weapon.BurstAngle * index / (weapon.BurstCount - 1) - share * weapon.BurstAngle / 2f;
        }
        return weapon.BurstCount >= 1 ? weapon.BurstAngle * (NextRnd() - 0.5f) : 0f;
    }

    private float NextRnd()
    {
        if (_currentRndIdx >= SpreadTable.Length - 1)
            _currentRndIdx = 0;
        return SpreadTable[_currentRndIdx++] / 100f;
    }

    private float CalculateVelocity()
    {
        var tickMs = GlobalConfiguration.Shared.TickDurationMs;
        var distance = weapon.ShootDistance - weapon.BulletSpawnOffset.x;
        var ticks = Math.Max(1, Mathf.RoundToInt(GetFlightTime(distance) * 1000f / tickMs));
        return distance / (ticks * tickMs / 1000f);
    }
}
