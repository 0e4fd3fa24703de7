/*
 * Checks how status effects and attribute boosts overlap, replace each other and end. The fixture
 * creates a dev mode match with one player and runs two ticks before each test. Time passes only
 * through Run, so durations in ticks can be checked closely. Apply puts effects on the player,
 * with the player as initiator, while burning and boosts are tested on a spawned enemy.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.AttributeBoosters;
using Game.Server.Fight.StatusEffectsSystem.StatusEffects;

namespace Fight.Tests.Matches;

public sealed class EffectTests : IDisposable
{
    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 1);

    public EffectTests() => _match.Run(2);

    private Player Player => _match.Players[0];

    public void Dispose() => _match.Dispose();

    [Fact]
    public void ACapabilityIsBlockedUntilAllEffectsOnItHaveEnded()
    {
        Apply(StatusEffectType.Freeze, 10);
        Apply(StatusEffectType.NetTrap, 20);
        // After 12 ticks the freeze of 10 has ended and the main weapon is free again, but the net
        // of 20 still blocks movement. After 22 ticks both are over and the full set must be back.
        _match.Run(12);
        Assert.True(Player.IsBlocked(Capabilities.Movement));
        Assert.False(Player.IsBlocked(Capabilities.UseMainWeapon));
        _match.Run(10);
        Assert.Equal(Capabilities.PlayerCapabilitySet, Player.CurrentCapabilities);
    }

    /// <summary>Players who sleep or are frozen must not be able to save themselves with a perk.</summary>
    [Theory]
    [InlineData(StatusEffectType.Sleep, true)]
    [InlineData(StatusEffectType.Freeze, true)]
    [InlineData(StatusEffectType.Ink, false)]
    [InlineData(StatusEffectType.NetTrap, false)]
    public void SleepAndFreezeAlsoBlockThePerk(StatusEffectType effect, bool isBlocked)
    {
        Apply(effect, 10);
        _match.Run(2);
        Assert.Equal(isBlocked, Player.IsBlocked(Capabilities.UsePerk));
    }

    [Fact]
    public void ASecondEffectOfTheSameTypeReplacesTheFirst()
    {
        Apply(StatusEffectType.Stun, 30);
        _match.Run(5);
        // The new stun ends 5 ticks from now although the first had 25 left. If the longer one
        // were kept, it would still be active at the check.
        Apply(StatusEffectType.Stun, 5);
        _match.Run(7);
        Assert.False(Player.StatusEffectHolder.IsActive(StatusEffectType.Stun));
        Assert.Equal(Capabilities.PlayerCapabilitySet, Player.CurrentCapabilities);
    }

    /// <summary>This happens when a perk is thrown shortly before the death and lands after it.</summary>
    [Theory]
    [InlineData(StatusEffectType.Vigour)]
    [InlineData(StatusEffectType.Shield)]
    [InlineData(StatusEffectType.Sleep)]
    public void EffectsOnDeadPlayersEndAtTheRespawnAndTheShieldWorks(StatusEffectType effect)
    {
        Player.ImpactHealth(-Player.MaxHealth, null);
        // Applied to a player who is already dead, and long enough to outlast the respawn by far
        // if it weren't removed.
        Apply(effect, 1000);
        while (Player.IsDead)
            _match.Run(1);
        // The shield from the respawn must absorb this hit, even if the old effect was itself a
        // shield.
        Player.ImpactHealth(-10, null);
        Assert.Equal(Player.MaxHealth, Player.Health);
        // Long enough for the respawn shield to end as well. Anything still active would be the
        // effect of 1000 ticks.
        _match.Run(62);
        Assert.False(Player.StatusEffectHolder.IsAnyActive);
        Assert.Equal(Capabilities.PlayerCapabilitySet, Player.CurrentCapabilities);
    }

    [Fact]
    public void RepeatedBurningRestartsTheDelayOfItsDamage()
    {
        var enemy = _match.Spawn(EnemyBehaviorTypes.BrannikZombie, new Vector2(5f, 0f));
        for (var hit = 0; hit < 10; hit++)
        {
            // Each hit sets 1 damage after a delay of 5 ticks. As the next hit comes after 3 ticks
            // and restarts the delay, 30 ticks of burning do no damage.
            enemy.StatusEffectHolder.ApplyStatusEffect(Player.PlayerNetId, StatusEffectType.FlamethrowerBurning, 20, static effect =>
                (((FlamethrowerBurningStatusEffect)effect).Damage, ((FlamethrowerBurningStatusEffect)effect).DamageDelayInTicks) = (1, 5));
            _match.Run(3);
        }
        Assert.Equal(enemy.MaxHealth, enemy.Health);
        // Now 6 ticks have passed since the last hit, so the delay has run out exactly once.
        _match.Run(3);
        Assert.Equal(enemy.MaxHealth - 1, enemy.Health);
    }

    [Fact]
    public void BoostsAccumulateAndEndSeparately()
    {
        var enemy = _match.Spawn(EnemyBehaviorTypes.BrannikZombie, new Vector2(5f, 0f));
        var boosters = Player.GetSingleton<IAttributeBoosterSystem>();
        boosters.StartNewBoost(enemy, 1, 1, 5);
        boosters.StartNewBoost(enemy, 1, 1, 10);
        boosters.StartNewBoost(enemy, TestGame.Nothing, 1, 10);
        _match.Run(1);
        // While the boost of 5 ticks runs, the speed is 3.375. Once it has ended, one factor of
        // 1.5 is gone and 2.25 remains, so the second boost with the same arguments runs on by
        // itself.
        Assert.Equal(1.5f * 1.5f * 1.5f, Speed(), 0.001f);
        _match.Run(5);
        Assert.Equal(1.5f * 1.5f, Speed(), 0.001f);
        // Death must end a running boost at once; no tick passes before the next check.
        enemy.Die();
        Assert.Equal(1.5f, Speed(), 0.001f);

        float Speed() => enemy.AttributeSet.GetCurrentValue(AttributeType.EnemySpeed);
    }

    private void Apply(StatusEffectType type, int duration) =>
        Player.StatusEffectHolder.ApplyStatusEffect(Player.PlayerNetId, type, duration);
}
