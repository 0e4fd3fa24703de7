/*
 * Runs an enemy's attack as a chain of named timers and damages the players it reaches. The holder
 * calls SetParameters, sets Damage and AttackCooldownMs separately, and then calls TryStartAttack,
 * which only starts the delay. Step does the rest: when the delay ends it starts the cooldown,
 * animation and damage timers together, and Attack later picks the players by AttackType. With a
 * delay of 200 ms, damage after 300, an animation of 500 and a cooldown of 1000, damage comes
 * about 500 ms after the start, AttackEnded at 700, and the next attack is possible from 1200.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;

/// <summary>The body of the attacker.</summary>
public interface IWeaponHolderBody
{
    Vector2 Position { get; }

    Vector2 Direction { get; }

    float Radius { get; }
}

/// <summary>
/// The attack of an enemy. After a delay, the cooldown and the animation start together, and the damage is done at a certain time of the animation.
/// Enemies take their weapons from a pool.
/// </summary>
public sealed partial class EnemyWeapon : Entity, ISteppable
{
    private const string AttackDelay = "AttackDelay";
    private const string AttackAnimationTimer = "AttackAnimationTimer";
    private const string InflictDamageTimer = "InflictDamageTimer";
    private const string CooldownTimer = "CooldownTimer";

    /// <summary>
    /// Passed along with each damage, so that the player's side can tell whom to credit.
    /// </summary>
    private IKillAssistance<IEntity>? _ownerKillAssistance;
    private IWeaponHolderBody? _weaponHolderBody;

    /// <summary>Raised when the animation of an attack is over.</summary>
    public event Action? AttackEnded;

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    public EnemyAttackType AttackType { get; set; }

    public float Range { get; set; }

    /// <summary>The whole angle in degrees.</summary>
    public float SectorAngle { get; set; }

    public int AttackDelayMs { get; set; }

    public int AnimationDurationMs { get; set; }

    public int InflictDamageDelayMs { get; set; }

    public int AttackCooldownMs { get; set; }

    public int Damage { get; set; }

    public bool IsAttackInProgress => NamedTimers.IsInProgress(AttackDelay) || NamedTimers.IsInProgress(AttackAnimationTimer);

    /// <summary>
    /// The delay counts too, because the cooldown timer starts only when the delay is over.
    /// </summary>
    public bool IsCooldownInProgress => NamedTimers.IsInProgress(AttackDelay) || NamedTimers.IsInProgress(CooldownTimer);

    public void SetParameters(
        IKillAssistance<IEntity> ownerKillAssistance,
        IWeaponHolderBody weaponHolderBody,
        EnemyAttackType attackType,
        float range,
        float sectorAngle,
        int attackDelayMs,
        int animationDurationMs,
        int inflictDamageDelayMs)
    {
        _ownerKillAssistance = ownerKillAssistance;
        _weaponHolderBody = weaponHolderBody;
        AttackType = attackType;
        Range = range;
        SectorAngle = sectorAngle;
        AttackDelayMs = attackDelayMs;
        AnimationDurationMs = animationDurationMs;
        InflictDamageDelayMs = inflictDamageDelayMs;
    }

    public bool TryStartAttack()
    {
        // Both are checked because either can last longer: an animation of 1200 ms outlasts a
        // cooldown of 800 ms.
        if (IsCooldownInProgress || IsAttackInProgress)
            return false;
        NamedTimers.Start(AttackDelay);
        return true;
    }

    public void Step()
    {
        if (NamedTimers.TryEnd(AttackDelay, AttackDelayMs))
        {
            NamedTimers.Start(CooldownTimer);
            NamedTimers.Start(AttackAnimationTimer);
            NamedTimers.Start(InflictDamageTimer);
        }
        // Position and direction are read now, not when the attack began, so a player can still
        // step out of reach. This check comes before the end of the animation, so damage precedes
        // AttackEnded if both are due in one step.
        if (NamedTimers.TryEnd(InflictDamageTimer, InflictDamageDelayMs) && _weaponHolderBody is { } body)
            Attack(body.Position, body.Direction);
        if (NamedTimers.TryEnd(AttackAnimationTimer, AnimationDurationMs))
            AttackEnded?.Invoke();
        // Called only to end the timer, since nothing has to happen when the cooldown is over.
        NamedTimers.TryEnd(CooldownTimer, AttackCooldownMs);
    }

    public void ResetTimers()
    {
        // Clears the cooldown and the delay as well, so a new attack can start at once.
        // AttackEnded isn't raised for the cancelled one.
        NamedTimers.Reset(InflictDamageTimer);
        NamedTimers.Reset(AttackAnimationTimer);
        NamedTimers.Reset(CooldownTimer);
        NamedTimers.Reset(AttackDelay);
    }

    /// <summary>Resets the weapon for its next holder.</summary>
    public void Reset()
    {
        ResetTimers();
        // Drops the subscribers, or the attacks of the next holder would still call the previous
        // one. Each holder has to subscribe anew.
        AttackEnded = null;
        _ownerKillAssistance = null;
        _weaponHolderBody = null;
        SectorAngle = 0f;
        AttackCooldownMs = AnimationDurationMs = InflictDamageDelayMs = 0;
    }

    private void Attack(Vector2 origin, Vector2 direction)
    {
        if (AttackType == EnemyAttackType.Sector)
        {
            // Hits one player at most, while the area types below hit everyone in reach.
            FindNearestInSector(origin, direction)?.ImpactHealth(-Damage, _ownerKillAssistance);
            return;
        }
        foreach (var player in this.Living<Player>())
        {
            // AoE ignores the direction and measures to the edge of the player's body. With a body
            // radius of 0.5 and a range of 2, a centre 2.4 away is hit, as 1.9 is less than 2.
            var isHit = AttackType switch
            {
                EnemyAttackType.AoE => Vector2.Distance(player.ServerPosition, origin) - PlayerCommon.Radius < Range,
                EnemyAttackType.SectorAoE => IsInSector(player, origin, direction),
                _ => false,
            };
            if (isHit)
                player.ImpactHealth(-Damage, _ownerKillAssistance);
        }
    }

    private Player? FindNearestInSector(Vector2 origin, Vector2 direction)
    {
        var (nearest, least) = (default(Player), float.MaxValue);
        foreach (var player in this.GetAll<Player>())
        {
            // Squared distances are enough for comparing. On a tie, the player found first stays.
            if (IsInSector(player, origin, direction) && (player.Position - origin).SqrMagnitude() is var distance && distance < least)
                (nearest, least) = (player, distance);
        }
        return nearest;
    }

    // The corner of the sector is at the back of the holder's body.
    private bool IsInSector(Player player, Vector2 origin, Vector2 direction)
    {
        // Moving the corner back by the radius and adding it to the range cancel out straight
        // ahead. With radius 1 and range 3, the sector starts 1 behind the centre, has radius 4
        // and ends 3 in front. The body must be set, which Step checks before it calls Attack.
        var radius = _weaponHolderBody!.Radius;
        var sector = new Circle(origin - direction.normalized * radius, radius + Range);
        return !player.IsDead && new Circle(player.Position, PlayerCommon.Radius).IntersectsSector(sector, direction, SectorAngle);
    }
}
