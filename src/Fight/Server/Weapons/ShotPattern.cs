using Game.Common.Definitions.Models;
using Game.Common.Fight.WeaponSystem;

namespace Game.Server.Fight.WeaponSystem.Weapons;

/// <summary>Where the shots of one weapon go. They scatter by a fixed table.</summary>
public sealed class ShotPattern(ZaridoroWeaponModel weapon)
{
    // Seconds. A bullet without speed would stay for ever.
    private const float LongestFlight = 60f;

    // The last number is never drawn.
    private static readonly int[] SpreadTable =
        [22, 16, 84, 47, 79, 2, 15, 40, 72, 97, 6, 80, 1, 68, 81, 27, 11, 29, 13, 60, 71, 71, 57, 1, 60, 46, 77, 51, 62, 14];

    private int _currentRndIdx;
    private float? _tickFriendlyVelocity;

    /// <summary>Such that the bullet covers its distance in whole ticks.</summary>
    private float TickFriendlyVelocity => _tickFriendlyVelocity ??= CalculateVelocity();

    /// <summary>Seconds.</summary>
    public float GetFlightTime(float distance) => Math.Min(distance / weapon.BulletVelocity, LongestFlight);

    /// <param name="shooter">Where he stands.</param>
    /// <param name="aim">A direction.</param>
    /// <param name="place">Its number among those that leave together, from 0.</param>
    /// <param name="together">How many leave together.</param>
    public (Vector2 Start, Vector2 Velocity) DrawStraight(Vector2 shooter, Vector2 aim, int place, int together)
    {
        var shift = DrawShift();
        var direction = Turn(aim, DrawAngle(place, together));
        var start = shooter + Vector2.up * weapon.BulletSpawnOffset.y + direction * (shift + weapon.BulletSpawnOffset.x);
        return (start, direction * TickFriendlyVelocity);
    }

    /// <param name="shooter">Where he stands.</param>
    /// <param name="aim">The way to the point that is aimed at.</param>
    /// <param name="place">Its number among those that leave together, from 0.</param>
    /// <param name="together">How many leave together.</param>
    public (Vector2 Start, Vector2 Target) DrawThrow(Vector2 shooter, Vector2 aim, int place, int together)
    {
        var way = Turn(aim, DrawAngle(place, together));
        var start = shooter + Vector2.up * way.normalized * DrawShift();
        return (start, start + way);
    }

    private static Vector2 Turn(Vector2 direction, float degrees) => Mathf.Approximately(degrees, 0f) ? direction : direction.Rotate(degrees);

    private float DrawShift() => weapon.StartPositionShiftRange > 0f ? weapon.StartPositionShiftRange * (NextRnd() - 0.5f) : 0f;

    /// <summary>Degrees: bullets that leave together make a fan, others scatter.</summary>
    private float DrawAngle(int place, int together)
    {
        if (weapon.BurstCount >= 2 && together >= 2)
        {
            var share = weapon.ScatterRnd ? NextRnd() : 1f;
            return weapon.BurstAngle * place / (weapon.BurstCount - 1) - share * weapon.BurstAngle / 2f;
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
