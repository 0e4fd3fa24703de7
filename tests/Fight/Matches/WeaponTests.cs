/*
 * Checks how the weapons and attack descriptors of one player damage enemies in a running match. A
 * test calls Start to build the match for one projectile type, places enemies with SpawnAt and
 * then steers the player tick by tick with the input that Fire prepares. Results are read from the
 * health, position and status effects of the actors. The attack descriptor test passes its
 * descriptors straight to the resolver instead of firing. All helpers work on the shared match
 * field, so Start has to come before them.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.AttributeSystem;
using Game.Common.Fight.Input;
using Game.Common.Fight.WeaponSystem.AttackDescriptors;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.WeaponSystem;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Fight.Tests.Matches;

/// <summary>Tests with one player who fires at enemies.</summary>
public sealed class WeaponTests : IDisposable
{
    /// <summary>
    /// Stays null until Start runs, because the character of the match depends on the projectile of
    /// each case. Player and Dispose both read it.
    /// </summary>
    private TestMatch _match = null!;

    private Player Player => _match.Players[0];

    public void Dispose() => _match.Dispose();

    [Theory]
    [InlineData(ProjectileType.Bullet, 20, 0, "FlamethrowerBurning")]
    [InlineData(ProjectileType.PenetratingBullet, 20, 10, "FlamethrowerBurning")]
    [InlineData(ProjectileType.CumulativeBullet, 20, 0, "FlamethrowerBurning")]
    [InlineData(ProjectileType.DamageInSector, 20, 20, "FlamethrowerBurning")]
    [InlineData(ProjectileType.Hammer, 20, 0, "Stun FlamethrowerBurning")]
    [InlineData(ProjectileType.Flamethrower, 20, 20, "FlamethrowerBurning")]
    [InlineData(ProjectileType.BallisticProjectile, 20, 0, "FlamethrowerBurning")]
    [InlineData(ProjectileType.DelayedEffect, 20, 0, "FlamethrowerBurning")]
    [InlineData(ProjectileType.SelfHeal, 0, 0, "")]
    public void WeaponsDamageEnemiesAccordingToTheirType(ProjectileType projectile, int near, int far, string effects)
    {
        // The two enemies stand in one line to the right, where Fire aims: a penetrating or area
        // weapon must reach the one at 3, the others only the one at 1.4.
        Start(projectile);
        Enemy[] enemies = [SpawnAt(1.4f), SpawnAt(3f)];
        // Wounds the player first, since a heal would not show at full health. Health falls from
        // 100 to 50, and only SelfHeal brings it to 70.
        Player.ImpactHealth(-50, null);
        _match.Steer(Player, 1, Fire(ActiveAttackAxis.Main));
        var hits = new int[enemies.Length];
        for (var tick = 0; tick < 9; tick++)
        {
            _match.Steer(Player, 1, static _ => { });
            // Keeps the first loss of health that is seen and ignores later ones. Without this,
            // the damage of the burning effect in the following ticks would be added to the 20 of
            // the hit.
            for (var i = 0; i < hits.Length; i++)
                hits[i] = hits[i] == 0 ? enemies[i].MaxHealth - enemies[i].Health : hits[i];
        }
        Assert.Equal([near, far], hits);
        Assert.Equal(effects, string.Join(' ', enemies[0].StatusEffectHolder.StatusEffects.Keys));
        Assert.Equal(projectile == ProjectileType.SelfHeal ? 70 : 50, Player.Health);
    }

    [Fact]
    public void TheFirstHammerBlowAlreadyHitsInFrontOfThePlayer()
    {
        Start(ProjectileType.Hammer);
        var enemy = SpawnAt(2.7f);
        // Allows only two ticks, so a hit that comes with a later blow would fail the test.
        _match.Steer(Player, 2, Fire(ActiveAttackAxis.Main));
        Assert.True(enemy.Health < enemy.MaxHealth);
    }

    /// <summary>A modifier, such as that of the flag, affects every shot while it is active, and none afterwards.</summary>
    [Theory]
    [InlineData(ProjectileType.Bullet)]
    [InlineData(ProjectileType.PenetratingBullet)]
    [InlineData(ProjectileType.CumulativeBullet)]
    public void ShotsUseTheCurrentDamageOfTheWeapon(ProjectileType projectile)
    {
        Start(projectile);
        // At the height at which bullets start, so that no shot misses.
        var enemy = _match.Spawn(EnemyBehaviorTypes.BrannikZombie, new Vector2(1.2f, 0.4f));
        // Halves the final weapon damage: 20 * 0.5 = 10. The same array is used to add and to
        // remove the modifier.
        AttributeModifier[] tired =
        [
            new(1, new() { AttributeType = AttributeType.WeaponDamage, ModifierType = AttributeModifierType.FinalMultiplier, LevelValues = [0.5f] }),
        ];
        var attributes = Player.Profile!.RageModel!.MainWeapon!.AttributeSet!;
        Assert.Equal(20, ShootOnce());
        attributes.AddModifiers(tired);
        Assert.Equal(10, ShootOnce());
        attributes.RemoveModifiers(tired);
        Assert.Equal(20, ShootOnce());

        // Fires one shot and returns its damage. Effects are cleared and health is refilled first,
        // because burning left from the previous shot would count as damage. The loop ends in the
        // tick in which health drops, or after nine ticks with a result of 0. Nine idle ticks then
        // separate this shot from the next.
        int ShootOnce()
        {
            enemy.StatusEffectHolder.ClearAllEffects();
            enemy.Health = enemy.MaxHealth;
            _match.Steer(Player, 1, Fire(ActiveAttackAxis.Main));
            for (var tick = 0; tick < 9 && enemy.Health == enemy.MaxHealth; tick++)
                _match.Steer(Player, 1, static _ => { });
            var damage = enemy.MaxHealth - enemy.Health;
            _match.Steer(Player, 9, static _ => { });
            return damage;
        }
    }

    [Theory]
    [InlineData(29, false)]
    [InlineData(30, true)]
    public void TheRageWeaponFiresAtFullEnergyAndUsesAllOfIt(int energy, bool fires)
    {
        // The rage weapon of this character heals.
        Start(ProjectileType.DelayedEffect);
        var rage = Player.Profile!.RageModel!;
        rage.CurrentEnergyCount = energy;
        Player.ImpactHealth(-50, null);
        _match.Steer(Player, 5, Fire(ActiveAttackAxis.Rage));
        // With 30 energy the weapon fires, which leaves 0 energy and heals from 50 to 70. With 29
        // nothing happens, so both energy and health keep their values.
        Assert.Equal(fires ? (0, 70) : (energy, 50), (rage.CurrentEnergyCount, Player.Health));
    }

    /// <summary>The attack takes effect where a bullet ends. Its player stands there, too, and must not be damaged.</summary>
    [Theory]
    [InlineData(AttackTypes.StraightAttack, 5, 0)]
    [InlineData(AttackTypes.AOEAttack, 5, 5)]
    [InlineData(AttackTypes.RangePush, 5, 0)]
    [InlineData(AttackTypes.EnemyTrapAttack, 10, 10)]
    [InlineData(AttackTypes.MeleeAttack, 0, 0)]
    public void AttacksDamageTheTouchedTargetOrTheirArea(AttackTypes type, int touched, int near)
    {
        Start(ProjectileType.Bullet);
        // The attack is resolved at the origin with the first enemy as the touched one. The
        // second, at distance 2, has to be inside the areas of size 4 and 3.5, and the third, at
        // 2.5, outside them.
        Enemy[] enemies = [SpawnAt(2f), SpawnAt(-2f), SpawnAt(-2.5f)];
        _match.Run(5);
        // Starts collecting after the match has settled, so that only errors from the resolver and
        // the ticks after it count.
        var errors = MatchLog.CollectErrors();
        var resolver = new AttackDescriptorResolver(Player.GetSingleton<IInteractiveObjectFacade>(), Player.Node.Domain);
        resolver.Resolve(Describe(type), Vector2.zero, [Player, enemies[0]]);
        _match.Run(8);
        // The trap deals 5 per hit, so 10 means two hits within the eight ticks, which fits its
        // TickDuration of 5.
        Assert.Equal([touched, near, 0], enemies.Select(static enemy => enemy.MaxHealth - enemy.Health));
        // Only the push moves the touched enemy, from 2 to beyond 2.5.
        Assert.Equal(type == AttackTypes.RangePush, enemies[0].Position.x > 2.5f);
        Assert.Equal(Player.MaxHealth, Player.Health);
        // A descriptor of an unknown class must be logged as an error and do no damage.
        Assert.Equal(type == AttackTypes.MeleeAttack, !errors.IsEmpty);
    }

    private static IAttackDescriptor Describe(AttackTypes type) => type switch
    {
        AttackTypes.StraightAttack => new StraightAttackDescriptor { BaseDamageValue = 5 },
        AttackTypes.AOEAttack => new AoeAttackDescriptor { BaseDamageValue = 5, AoeSize = 4f },
        AttackTypes.RangePush => new RangePushDescriptor
        {
            BaseDamageValue = 5,
            AttackDirection = Vector2.right,
            ThrowOffVelocity = 8f,
            ThrowOffDecelerationVelocity = 0.5f,
        },
        AttackTypes.EnemyTrapAttack => new EnemyTrapAttackDescriptor { BaseDamageValue = 5, AoeSize = 3.5f, TickDuration = 5, TrapLiveTime = 20 },
        _ => new UnknownAttackDescriptor(),
    };

    private Enemy SpawnAt(float x) => _match.Spawn(EnemyBehaviorTypes.BrannikZombie, new Vector2(x, 0f));

    /// <summary>
    /// Builds the match and puts the player at the origin, from which the tests measure their
    /// distances. The match runs two ticks before the teleport and two idle ones after it, so tests
    /// begin with a player already in place.
    /// </summary>
    private void Start(ProjectileType projectile)
    {
        _match = new TestMatch(GameModeCode.DevMode, players: 1, character: _ => TestGame.CharacterWith(projectile));
        _match.Run(2);
        Player.ApplyTeleport(Vector2.zero);
        _match.Steer(Player, 2, static _ => { });
    }

    /// <summary>
    /// Returns a callback that fills the input of a tick with a manual shot to the right along the
    /// given axis. Enemies that should be hit therefore need a positive x.
    /// </summary>
    private static Action<InputDTO> Fire(ActiveAttackAxis axis) => input =>
    {
        input.ShootWasMade = true;
        input.AttackAxisCurrentType = axis;
        input.AttackAxisState = InputAxisState.ManualShoot;
        input.AttackAxis = new Vector2(0.28f, 0f);
    };

    /// <summary>
    /// Belongs to none of the descriptor classes used above, although its type is a value of the
    /// enum. This takes the resolver to its error case.
    /// </summary>
    private sealed class UnknownAttackDescriptor : AttackDescriptor
    {
        public override AttackTypes Type => AttackTypes.MeleeAttack;
    }
}
