/*
 * Compares the ranges and sizes in the content with what happens in a simulated match. For each
 * weapon that fires bullets, Hits starts a match with one player, puts an enemy at a given
 * distance and shoots until it is hurt or the time is up. The weapon has to hit at its stated
 * range and miss a little beyond it. A separate test compares the radius of puddle perks with the
 * size of their traps.
 */
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.Input;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.PerkSystem;
using Game.Server.Fight.SpawnSystem;
using GameServer.Matches;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace GameServer.Tests;

/// <summary>Tests the range of weapons, which clients show on cards and while aiming.</summary>
public sealed class ReachTests
{
    /// <summary>
    /// Limits how long a shot may take to arrive, and is also the length of the stun that holds the
    /// target.
    /// </summary>
    private const int Ticks = 60;

    // More than half the width of an enemy and half that of the thickest bullet together.
    private const float HitTolerance = 1.2f;

    /// <summary>
    /// xUnit may call this before it creates any test, so it loads the content itself. Names
    /// identify the cases, and for a shared name the first definition is used, as in the test.
    /// </summary>
    public static IEnumerable<TheoryDataRow<string>> Weapons()
    {
        TestContent.Load();
        return BaseDataFacade.Instance.WeaponDefs.Values
            .Where(static def => def.Projectile is ProjectileType.Bullet or ProjectileType.PenetratingBullet or ProjectileType.CumulativeBullet)
            .DistinctBy(static def => def.Name)
            .Select(static def => new TheoryDataRow<string>(def.Name));
    }

    [Theory]
    [MemberData(nameof(Weapons))]
    public void WeaponsHitAsFarAsTheirRangeAndHardlyFurther(string name)
    {
        var def = BaseDataFacade.Instance.WeaponDefs.Values.First(def => def.Name == name);
        var range = def.AttributeBaseValues[AttributeType.WeaponShootDistance];
        Assert.True(Hits(def, range), $"misses at {range}");
        // With a range of 10 and an area of 3, for example, the weapon has to miss at 10 + 1.2 +
        // 1.5 = 12.7. Weapons without an area add 0.
        var beyond = range + HitTolerance + def.AttributeBaseValues.GetValueOrDefault(AttributeType.WeaponAoeSize) / 2f;
        Assert.False(Hits(def, beyond), $"hits at {beyond}");
    }

    /// <summary>Clients draw a puddle with the radius of its perk.</summary>
    [Fact]
    public void PuddlesHurtInTheirVisibleArea()
    {
        var factory = TestContent.Load();
        var definitions = BaseDataFacade.Instance;
        var mode = factory.GetMode((long)GameModeCode.DevMode);
        using var host = factory.CreateFor(
            [.. definitions.CharacterDefs.Values
                .Select(static (character, i) => MatchFactory.CreateParticipant(i + 1, (byte)(i + 1), character.Name, character))],
            mode,
            mode.LocationId,
            seed: 1);
        var puddles = host.Match.Core.Domain.All<Player>()
            .Select(static player => player[0]!)
            .SelectMany(perk => perk.PerkComponents.OfType<ObjectTrapPerkComponent>(), static (perk, puddle) => (puddle.TrapDefName, perk.Radius))
            .ToArray();
        // Assert.All passes on an empty list, so without this check the test could succeed without
        // comparing anything.
        Assert.NotEmpty(puddles);
        Assert.All(
            puddles,
            puddle => Assert.Equal(2f * puddle.Radius, definitions.TrapDefs.Values.Single(def => def.Name == puddle.TrapDefName).Size.x, 0.01f));
    }

    /// <summary>
    /// Returns true as soon as the target has lost health. A miss only counts if the target was
    /// there and kept its distance, otherwise the assertions at the end fail.
    /// </summary>
    private static bool Hits(WeaponDef def, float distance)
    {
        var factory = TestContent.Load();
        var user = MatchFactory.CreateParticipant(1, 1, "", BaseDataFacade.Instance.CharacterDefs[def.CharacterId]);
        var isMain = def.WeaponType == WeaponType.Main;
        user = isMain ? user with { MainWeaponDefId = def.Id } : user with { RageWeaponDefId = def.Id };
        using var host = factory.Create(factory.GetMode((long)GameModeCode.DevMode), 1, 1, user);
        host.Match.Connect(1);
        host.Tick();
        var domain = host.Match.Core.Domain;
        var player = domain.All<Player>().Single();
        player.ApplyTeleport(FindClearRow(player, distance));

        var toy = player.GetSingleton<ISpawnSystem>().CreateEnemyBySpawnWave(
            new EnemySettingsInfo(EnemySettingsSources.Wave, 1, 1, 1), player.Position + new Vector2(distance, 0f));
        for (var tick = 0; tick < Ticks; tick++)
        {
            // Other enemies could stop the bullets before they reach the target.
            foreach (var other in domain.Living<Enemy>())
            {
                if (other != toy.Result)
                    other.Die();
            }
            if (toy.Result is { } target)
            {
                // Renewed in each tick so that the target doesn't walk and change the distance
                // that is being measured.
                target.StatusEffectHolder.ApplyStatusEffect(1, StatusEffectType.Stun, Ticks);
                if (target.Health < target.MaxHealth)
                    return true;
            }
            var (input, rage) = (player.Profile!.Input!, player.Profile.RageModel!);
            // Refilled in each tick, so that a rage weapon never lacks the energy to shoot.
            rage.CurrentEnergyCount = rage.MaxEnergyCount;
            // Shooting starts only when the target exists and can be hurt, as earlier hits would
            // leave its health unchanged.
            input.ShootWasMade = toy.Result is { CanReceiveDamage: true };
            input.AttackAxisCurrentType = isMain ? ActiveAttackAxis.Main : ActiveAttackAxis.Rage;
            input.AttackAxisState = InputAxisState.ManualShootHold;
            input.AttackAxis = Vector2.right;
            host.Match.Session.UpdatePredictionDependent(player.PlayerNetId);
            host.Tick();
        }
        Assert.NotNull(toy.Result);
        Assert.InRange(toy.Result.Position.x - player.Position.x, distance - 0.1f, distance + 0.1f);
        return false;
    }

    /// <summary>
    /// Looks for a row centred on x = 0 where nothing blocks two rays, 1 above and 1 below it. For
    /// a length of 8 they run from x = -4 to 4. It tries 25 heights and throws if none is free,
    /// since an obstacle would make a weapon seem too short.
    /// </summary>
    private static Vector2 FindClearRow(Player player, float length)
    {
        var physics = player.GetSingleton<IPhysicWorldAdapter>();
        for (var y = -6f; y <= 6f; y += 0.5f)
        {
            var start = new Vector2(-length / 2f, y);
            if (physics.Raycast(start + Vector2.down, start + new Vector2(length, -1f)).Count == 0
                && physics.Raycast(start + Vector2.up, start + new Vector2(length, 1f)).Count == 0)
            {
                return start;
            }
        }
        throw new InvalidOperationException("There is no way that is free");
    }
}
