/*
 * Checks combat rules on the server by running whole matches tick by tick. Each test creates its
 * own TestMatch, lets it run before touching the players, and then sets up a situation with
 * teleports, effects, modifiers or Krobles. Actions come either from direct calls, such as
 * ImpactHealth, or from input that Steer feeds in for a number of ticks. Tests that need the main
 * weapon use Shoot, which fires to the right, so their targets stand on that side of the shooter.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight;
using Game.Common.Fight.AttributeSystem;
using Game.Common.Fight.Input;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes.PlaceCalculator;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Fight.Tests.Matches;

/// <summary>Rules of combat. Most of them apply in every mode.</summary>
public class CombatRuleTests
{
    public static TheoryData<int> Characters => [.. Enumerable.Range(1, TestGame.CharacterCount)];

    /// <summary>
    /// The second value is the health lost to a hit of 10. Null is the case without an effect, and
    /// Freeze shows that an unrelated effect changes nothing.
    /// </summary>
    [Theory]
    [InlineData(null, 10)]
    [InlineData(StatusEffectType.Weaknesses, 20)]
    [InlineData(StatusEffectType.Freeze, 10)]
    [InlineData(StatusEffectType.Shield, 0)]
    [InlineData(StatusEffectType.ShieldAfterTeleport, 0)]
    [InlineData(StatusEffectType.Vigour, 0)]
    public void ShieldsBlockAllDamageAndWeaknessDoublesIt(StatusEffectType? effect, int lost)
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        match.Run(2);
        var player = match.Players[0];
        if (effect is { } type)
            player.StatusEffectHolder.ApplyStatusEffect(1, type, 100);
        player.ImpactHealth(-10, null);
        Assert.Equal(player.MaxHealth - lost, player.Health);
        // Healing is neither blocked nor doubled.
        player.ImpactHealth(lost / 2, null);
        // With Weaknesses the hit costs 20 and the healing is 20 / 2 = 10, so the player ends 10
        // below the maximum. Doubled healing would end at the maximum.
        Assert.Equal(player.MaxHealth - lost + lost / 2, player.Health);
    }

    [Fact]
    public void ArmourReducesDamage()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        match.Run(2);
        var player = match.Players[0];
        // Doubling the armour halves the damage: the hit of 40 below costs 20.
        player.Profile!.AttributeSet!.AddModifiers(
            [new(0, new AttributeModifierDef
            {
                AttributeType = AttributeType.PlayerArmor,
                ModifierType = AttributeModifierType.FinalMultiplier,
                LevelValues = [2f],
            })]);
        player.ImpactHealth(-40, null);
        Assert.Equal(player.MaxHealth - 20, player.Health);
    }

    [Fact]
    public void ResistanceShortensOnlyHarmfulEffects()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        match.Run(2);
        var player = match.Players[0];
        // Doubling this attribute halves the duration of Ink from 20 to 10, while Vigour keeps its
        // 20.
        player.Profile!.AttributeSet!.AddModifiers(
            [new(0, new AttributeModifierDef
            {
                AttributeType = AttributeType.PlayerOthersPerkDuration,
                ModifierType = AttributeModifierType.FinalMultiplier,
                LevelValues = [2f],
            })]);
        // The player is the initiator of both effects, so the difference can't come from who
        // applied them. The order matters, because the expected durations are listed in the same
        // order.
        foreach (var effect in new[] { StatusEffectType.Ink, StatusEffectType.Vigour })
            player.StatusEffectHolder.ApplyStatusEffect(player.PlayerNetId, effect, 20);
        Assert.Equal([10, 20], player.StatusEffectHolder.StatusEffects.Values.Select(static effect => effect.Duration));
    }

    /// <summary>Fires each main weapon at a player who stands right in front of it.</summary>
    [Theory]
    [MemberData(nameof(Characters))]
    public void MainWeaponsDoNotDamageOtherPlayers(int character)
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 2, character: _ => character);
        match.Run(2);
        var (shooter, other) = (match.Players[0], match.Players[1]);
        shooter.ApplyTeleport(Vector2.zero);
        // Near enough to be hit, and to the right because Shoot aims there.
        other.ApplyTeleport(new Vector2(1.5f, 0f));
        Shoot(match, shooter, 40);
        Assert.Equal(other.MaxHealth, other.Health);
        // Health alone would miss weapons that do no damage but leave a status effect behind.
        Assert.False(other.StatusEffectHolder.IsAnyActive);
    }

    [Fact]
    public void LifeStealHealsForKillsButNotForHits()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        match.Run(2);
        var player = match.Players[0];
        // Leaves exactly 1 health, so that the healing isn't cut off at the maximum and can be
        // measured in full.
        player.ImpactHealth(1 - player.MaxHealth, null);
        var enemy = match.Spawn(EnemyBehaviorTypes.CommonEnemy, player.Position + new Vector2(5f, 0f));
        Hit(1);
        Assert.Equal(1, player.Health);
        // Reads the health that the first hit has left, so this hit is exactly lethal. The player
        // then gains 20 percent of the maximum, rounded up: with a maximum of 101 that would be
        // 21.
        Hit(enemy.Health);
        Assert.Equal(1 + (int)MathF.Ceiling(0.2f * player.MaxHealth), player.Health);
        // The enemy has already been killed, so a further hit must not heal a second time.
        Hit(10);
        Assert.Equal(1 + (int)MathF.Ceiling(0.2f * player.MaxHealth), player.Health);

        // The last argument is the life steal in percent, which the checks above expect as the
        // factor 0.2.
        void Hit(int damage) => enemy.Impact(new DamageImpactData(ActorType.Player, damage, null, player.PlayerNetId, 20f));
    }

    /// <summary>
    /// Freeze and Sleep block both actions, NetTrap and Stun block walking, and Ink and Wall block
    /// shooting. The null case proves that the player can do both without an effect.
    /// </summary>
    [Theory]
    [InlineData(null, true, true)]
    [InlineData(StatusEffectType.Freeze, false, false)]
    [InlineData(StatusEffectType.Sleep, false, false)]
    [InlineData(StatusEffectType.NetTrap, false, true)]
    [InlineData(StatusEffectType.Stun, false, true)]
    [InlineData(StatusEffectType.Ink, true, false)]
    [InlineData(StatusEffectType.Wall, true, false)]
    public void StatusEffectsBlockWalkingOrShooting(StatusEffectType? effect, bool walks, bool shoots)
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 2);
        match.Run(2);
        var player = match.Players[0];
        player.ApplyTeleport(Vector2.zero);
        // The duration of 100 outlasts the 10 ticks of walking and the 20 ticks of shooting, so
        // the effect is active during both checks.
        if (effect is { } type)
            player.StatusEffectHolder.ApplyStatusEffect(2, type, 100);
        match.Steer(player, 10, static input => input.WalkAxis = Vector2.up);
        Assert.Equal(walks, player.ServerPosition.y > 1f);
        // Spawned after the walk and relative to where the player ended, so the distance to the
        // target is the same whether or not the player could move.
        var enemy = match.Spawn(EnemyBehaviorTypes.CommonEnemy, player.ServerPosition + new Vector2(1.5f, 0f));
        Shoot(match, player, 20);
        Assert.Equal(shoots, enemy.Health < enemy.MaxHealth);
    }

    [Fact]
    public void DeadPlayersCannotActAndRespawnHealedShieldedAndFarFromOthers()
    {
        const int RespawnTicks = 30;
        using var match = new TestMatch(
            GameModeCode.CoopHotSpot, players: 3, config: new CoopHotSpotConfig { TargetScore = 1000 }, location: TestGame.Location);
        match.Run(2);
        // The player's team can spawn on the left, or at the bottom like every team.
        var (player, other) = (match.Players[0], match.Players[1]);
        // The other two players stand at the bottom in the first round and on the left in the
        // second. The player must respawn at the opposite choice each time: first with x below
        // -10, then not.
        foreach (var (near, isLeft) in new[] { (new Vector2(0f, -10f), true), (new Vector2(-16f, 0f), false) })
        {
            match.Players[2].ApplyTeleport(near);
            other.ApplyTeleport(near);
            // Removes the shield that the respawn of the previous round has given. It would block
            // the lethal hit below, and the second round would fail.
            player.StatusEffectHolder.ClearAllEffects();
            player.ImpactHealth(-player.MaxHealth, null);
            Assert.True(player.IsDead);
            var positionAtDeath = player.ServerPosition;
            // After 28 of the 30 ticks the player must still be dead and, despite the upward
            // input, in the same place. The 5 ticks that follow pass the limit.
            match.Steer(player, RespawnTicks - 2, static input => input.WalkAxis = Vector2.up);
            Assert.True(player.IsDead);
            Assert.Equal(positionAtDeath, player.ServerPosition);
            match.Run(5);
            Assert.False(player.IsDead);
            Assert.Equal(player.MaxHealth, player.Health);
            Assert.Equal(isLeft, player.ServerPosition.x < -10f);
            // The new shield must absorb this hit completely, so the health stays at the maximum.
            player.ImpactHealth(-10, null);
            Assert.Equal(player.MaxHealth, player.Health);
        }
    }

    [Fact]
    public void StealingMovesTheCartBackAndStunnedEnemiesCannotSteal()
    {
        using var match = new TestMatch(GameModeCode.CoopTrain, players: 1, config: new CoopTrainConfig(), location: TestGame.Location);
        match.Run(2);
        match.Players[0].ApplyTeleport(new Vector2(0f, 10f));
        var cart = match.Match.Core.Domain.All<PushedCollector>().Single();
        cart.LoadKrobles(match.Players[0], 40);
        // Gives the cart time to come to rest after loading. If it still moved, the position noted
        // next would be no usable start for the comparison below.
        match.Run(300);
        var (startPosition, startCount) = (cart.Position, cart.CollectedCount);
        Assert.True(cart.StealKrobles(10));
        match.Run(300);
        Assert.Equal(startCount - 10, cart.CollectedCount);
        // Ten stolen Krobles move the cart back along x by ten times MovePerKroble. The tolerance
        // allows for small errors of the movement.
        Assert.Equal(startPosition.x - 10 * cart.Info.MovePerKroble, cart.Position.x, 0.05f);

        var thief = match.Spawn(EnemyBehaviorTypes.CommonEnemy, cart.Position + Vector2.up);
        // The stun outlasts the next 30 ticks, so it ends when the test clears it. The same thief
        // in the same place must then steal, which shows that the stun was what held it back.
        thief.StatusEffectHolder.ApplyStatusEffect(1, StatusEffectType.Stun, 1000);
        match.Run(30);
        Assert.Equal(startCount - 10, cart.CollectedCount);
        thief.StatusEffectHolder.ClearAllEffects();
        match.Run(30);
        Assert.True(cart.CollectedCount < startCount - 10);
    }

    [Fact]
    public void TeamsAreRankedByScoreAndThenById()
    {
        using var match = new TestMatch(GameModeCode.CoopHotSpot, players: 2, config: new CoopHotSpotConfig { TargetScore = 100 }, location: TestGame.Location);
        match.Run(2);
        var placeCalculator = match.Match.Core.Domain.All<TeamPlaceCalculator>().Single();
        // Places count from 0. Both scores are equal here, so the id decides and the first player
        // leads.
        Assert.Equal([0, 1], Places());
        // Loading 20 Krobles for the second player gives that player's team the higher score,
        // which must outweigh the order by id and swap the places.
        match.Match.Core.Domain.All<HotSpotCollector>().Single().LoadKrobles(match.Players[1], 20);
        match.Run(1);
        Assert.Equal([1, 0], Places());

        // A local function, so each call asks the calculator again and sees the scores of that
        // moment.
        IEnumerable<int> Places() => match.Players.Select(player => placeCalculator.CalculatePlace(player.Profile!));
    }

    [Fact]
    public void KroblesOfDeadPlayersDoNotCountForTheScore()
    {
        // With drop shares of 0 the dead player keeps all 10 Krobles. The score of 0 below
        // therefore comes from the death itself and not from lost Krobles.
        using var match = new TestMatch(
            GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 100, DropKroblesOnDeath = [0f, 0f] });
        match.Run(2);
        var player = match.Players[0];
        player.Krobles = 10;
        match.Run(1);
        Assert.Equal(10, player.Profile!.Team!.Score);
        player.ImpactHealth(-player.MaxHealth, null);
        match.Run(1);
        Assert.Equal((10, 0), (player.Krobles, player.Profile.Team.Score));
        match.Match.End();
        // The rule must also hold for the final results: the dead player's 10 Krobles appear in no
        // row, and the other player never had any.
        Assert.All(match.Match.Results!, static row => Assert.Equal((0, 0), (row.Score, row.KroblesTakenAway)));
    }

    [Fact]
    public void FrozenPlayersCannotDeliverKrobles()
    {
        using var match = new TestMatch(GameModeCode.CoopHotSpot, players: 2, config: new CoopHotSpotConfig { TargetScore = 100 }, location: TestGame.Location);
        match.Run(2);
        var player = match.Players[0];
        player.Krobles = 20;
        // Applied before the teleport, so the player is already frozen on arrival at the
        // collector.
        player.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Freeze, 40);
        player.ApplyTeleport(match.Match.Core.Domain.All<HotSpotCollector>().Single().Position);
        // After 35 of the 40 ticks the freeze still holds and nothing may be delivered. The next
        // 35 ticks pass its end, and the delivery must begin without any further action.
        match.Run(35);
        Assert.Equal(20, player.Krobles);
        match.Run(35);
        Assert.True(player.Krobles < 20);
    }

    [Fact]
    public void MeleeAttacksPushEnemiesAwayFromThePlayer()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1, character: static _ => TestGame.CharacterWith(ProjectileType.DamageInSector));
        match.Run(2);
        var player = match.Players[0];
        player.ApplyTeleport(Vector2.zero);
        // Adds the push to the weapon explicitly, so the result doesn't depend on the values that
        // the weapon is defined with.
        player.Profile!.RageModel!.MainWeapon!.AttributeSet!.AddModifiers(
            [Add(AttributeType.WeaponThrowOffVelocity, 5f), Add(AttributeType.WeaponThrowOffDecelerationVelocity, 0.5f)]);
        var enemy = match.Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(1.5f, 0f));
        Shoot(match, player, 8);
        // The enemy starts at 1.5, so it must have been pushed at least 0.3 to the right. The
        // upper limit catches a push that doesn't slow down.
        Assert.InRange(enemy.Position.x, 1.8f, 20f);

        static AttributeModifier Add(AttributeType type, float value) =>
            new(0, new AttributeModifierDef { AttributeType = type, ModifierType = AttributeModifierType.ValueSum, LevelValues = [value] });
    }

    [Fact]
    public void StealCloudsDoNotStealFromTeammates()
    {
        const int CooldownTicks = 50;
        using var match = new TestMatch(
            GameModeCode.CoopHotSpot, players: 3, config: new CoopHotSpotConfig { TargetScore = 1000 }, location: TestGame.Location,
            character: static _ => TestGame.CharacterWith(AbilityLogic.StealCloudPlayers));
        // Waits for the cooldown of the perk to pass, as the thief couldn't use it before.
        match.Run(CooldownTicks + 2);
        var thief = match.Players[0];
        var opponent = match.Players[1];
        var mate = match.Players[2];
        thief.ApplyTeleport(new Vector2(-3f, 8f));
        foreach (var player in new[] { opponent, mate })
        {
            // Opponent and mate stand on the same spot with equal Krobles, so the cloud reaches
            // both and the team is what makes the difference.
            player.ApplyTeleport(new Vector2(0f, 8f));
            player.StatusEffectHolder.ClearAllEffects();
            player.Krobles = 20;
        }
        match.Steer(thief, 4, static input =>
        {
            input.PerkAxis = new Vector2(0.75f, 0f);
            input.PerkAxisState = InputAxisState.ManualShoot;
        });
        // Leaves time for the thrown cloud to land and take effect before the Krobles are
        // compared.
        match.Run(30);
        Assert.True(opponent.Krobles < 20);
        Assert.Equal(20, mate.Krobles);
    }

    /// <summary>
    /// Holds the main attack towards positive x for the given number of ticks.
    /// </summary>
    private static void Shoot(TestMatch match, Player player, int ticks) => match.Steer(player, ticks, static input =>
    {
        input.AttackAxis = Vector2.right;
        input.AttackAxisCurrentType = ActiveAttackAxis.Main;
        input.AttackAxisState = InputAxisState.ManualShootHold;
        input.ShootWasMade = true;
    });
}
