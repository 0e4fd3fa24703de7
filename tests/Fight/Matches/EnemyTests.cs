/*
 * Checks how enemies find targets, attack, get pushed, die and are spawned in waves. Most tests
 * use the fixture's dev mode match, whose player is moved to the origin, so the position of an
 * enemy also gives its distance from the player. Spawn and Hit act at once, and Run then advances
 * the ticks in which enemies move, strike or finish dying. Tests that need another location or a
 * second player create their own match. Several reach into the server's aggression controller to
 * see who follows whom.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.Providers;
using Game.Server.Fight.SpawnSystem;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;

namespace Fight.Tests.Matches;

/// <summary>Tests of all types of enemies, with one player who stands still.</summary>
public sealed class EnemyTests : IDisposable
{
    /// <summary>
    /// Ticks within which an enemy in reach is expected to have struck, or a chaser to have
    /// exploded.
    /// </summary>
    private const int LongEnough = 60;

    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 1);

    public EnemyTests()
    {
        _match.Run(2);
        Player.ApplyTeleport(Vector2.zero);
    }

    private Player Player => _match.Players[0];

    public void Dispose() => _match.Dispose();

    /// <summary>
    /// The same kind of enemy strikes from 1 unit but not from 3, which shows that the reach
    /// depends on the type. The bomb does nothing even at 1 unit, because its timer hasn't been
    /// started.
    /// </summary>
    [Theory]
    [InlineData(EnemyBehaviorTypes.CommonEnemy, 3f, true)]
    [InlineData(EnemyBehaviorTypes.Malvor, 3f, true)]
    [InlineData(EnemyBehaviorTypes.Fat, 3f, true)]
    [InlineData(EnemyBehaviorTypes.BrannikZombie, 1f, true)]
    [InlineData(EnemyBehaviorTypes.BrannikZombie, 3f, false)]
    [InlineData(EnemyBehaviorTypes.InstantDeathBomb, 1f, false)]
    public void EnemiesAttackAPlayerInReachOfTheirType(EnemyBehaviorTypes kind, float distance, bool strikes)
    {
        Spawn(kind, new Vector2(0f, distance));
        _match.Run(LongEnough);
        Assert.Equal(strikes, Player.Health < Player.MaxHealth);
    }

    [Fact]
    public void EnemiesWithoutATargetFollowThePlayerWhoHitsThem()
    {
        // At 6.5 units the enemy finds no target by itself, as the check after 5 ticks confirms.
        // The hit must then set the target immediately, without another tick.
        var toy = Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(6.5f, 0f));
        _match.Run(5);
        Assert.Null(toy.AggrTarget);
        Hit(toy, 1);
        Assert.Equal(Player, toy.AggrTarget);
    }

    /// <summary>Tutorial matches use passive enemies.</summary>
    [Fact]
    public void ReusedEnemiesAreNoLongerPassive()
    {
        var toy = Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(0f, 3f));
        toy.IsPassive = true;
        toy.Die();
        // The dead enemy needs these ticks to get back into the pool. The next check makes sure
        // that the same object is handed out again, as a new one would prove nothing about the
        // reset.
        _match.Run(2);
        Assert.Same(toy, Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(0f, 3f)));
        _match.Run(LongEnough);
        Assert.True(Player.Health < Player.MaxHealth);
    }

    /// <summary>If enemies overlapped, players couldn't see how many there are.</summary>
    [Fact]
    public void EnemiesThatFollowTheSamePlayerDoNotOverlap()
    {
        // All four start on the same spot, so they can only end up apart if they push or steer
        // away from each other.
        Enemy[] enemies = [.. Enumerable.Range(0, 4).Select(_ => Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(0f, -3f)))];
        _match.Run(LongEnough);
        // Shows that the enemies have really come to the player and weren't just standing apart
        // somewhere.
        Assert.True(Player.Health < Player.MaxHealth);
        foreach (var enemy in enemies)
        {
            // Requires a distance of more than one radius between centres, so slight overlaps of
            // the outlines are tolerated.
            Assert.All(enemies, other => Assert.True(other == enemy || Vector2.Distance(other.Position, enemy.Position) > enemy.Radius));
        }
    }

    [Fact]
    public void PooledPartsAreReturnedIfAnEnemyCannotBeCreated()
    {
        var errors = MatchLog.CollectErrors();
        var pathAgents = Player.GetSingleton<IProviderContainerEntity>().PathAgentProvider;
        // Takes an agent and gives it back to learn which one the pool hands out next. If the
        // failed creation kept it, the last check would get a different one.
        var pathAgent = pathAgents.GetPathAgent(Vector2.zero)!;
        pathAgents.ReturnPathAgent(pathAgent);
        var result = Player.GetSingleton<ISpawnSystem>().CreateEnemyByPerk(
            EnemyBehaviorTypes.Fat, new EnemySettingsInfo(EnemySettingsSources.Perk, 1, 999, 999), Vector2.zero, 0, null);
        _match.Run(2);
        // The failure is logged and yields a null result instead of an exception, and no half-made
        // enemy stays in the domain.
        Assert.Equal(2, errors.Count);
        Assert.Null(result.Result);
        Assert.Empty(_match.Match.Core.Domain.All<Enemy>());
        Assert.Same(pathAgent, pathAgents.GetPathAgent(Vector2.zero));
    }

    /// <summary>
    /// After the kind come the trap left behind, the effect on the player with its duration, and
    /// the health that the player loses. CommonEnemy is the case in which nothing happens.
    /// </summary>
    [Theory]
    [InlineData(EnemyBehaviorTypes.Black, "FirePuddle", null, 0, 40)]
    [InlineData(EnemyBehaviorTypes.BlackFly, "FirePuddle", null, 0, 40)]
    [InlineData(EnemyBehaviorTypes.Cop, null, StatusEffectType.Bait, 15, 0)]
    [InlineData(EnemyBehaviorTypes.Icecream, "FrostPuddle", StatusEffectType.Freeze, 10, 0)]
    [InlineData(EnemyBehaviorTypes.CommonEnemy, null, null, 0, 0)]
    public void DyingEnemiesHaveTheEffectsOfTheirType(
        EnemyBehaviorTypes kind, string? trap, StatusEffectType? effect, int duration, int damage)
    {
        var enemy = Spawn(kind, new Vector2(0f, 1.5f));
        Hit(enemy, enemy.Health);
        // A lethal hit only starts the dying, so the test waits for its end before it looks for
        // traps and effects.
        while (!enemy.IsDead)
            _match.Run(1);
        // SingleOrDefault gives null if there is no trap and throws if there are several, so this
        // also checks that at most one is left.
        Assert.Equal(trap, _match.Match.Core.Domain.All<Trap>().SingleOrDefault()?.TrapDef.Name);
        var onPlayer = Player.StatusEffectHolder.StatusEffects.Values.SingleOrDefault();
        Assert.Equal((effect, duration, damage), (onPlayer?.StatusEffectType, onPlayer?.Duration ?? 0, Player.MaxHealth - Player.Health));
    }

    /// <summary>The number of followers per player is limited, so an enemy that follows nobody must not take a place for ever.</summary>
    [Theory]
    [InlineData(EnemyBehaviorTypes.BrannikZombie)]
    [InlineData(EnemyBehaviorTypes.Beetle)]
    public void EnemiesThatDoNotFollowAreNotCountedAsFollowers(EnemyBehaviorTypes kind)
    {
        // If the enemy is a chaser, it is also sent after the player explicitly. Even then it must
        // appear in neither of the two lists of followers.
        var enemy = Spawn(kind, new Vector2(0f, 3f));
        (enemy as ChaserEnemyBase)?.RunForTarget(Player.PlayerNetId, ActorType.Player, Player, default);
        _match.Run(LongEnough);
        var aggression = Player.GetSingleton<ZaridoroEntityControllersHolder>().AggressionController;
        Assert.Empty(aggression.GetPassiveEnemiesForTarget(Player));
        Assert.Empty(aggression.GetAggressiveEnemiesForTarget(Player));
    }

    [Fact]
    public void RedirectingAnEnemyToItsOwnTargetUsesUpAPlace()
    {
        Enemy[] enemies = [.. Enumerable.Range(0, 8).Select(i => Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(0f, 1f + 0.2f * i)))];
        _match.Run(5);
        var aggression = Player.GetSingleton<ZaridoroEntityControllersHolder>().AggressionController;
        // Enemies may have chosen the player during the 5 ticks. Clearing all targets gives the
        // controller a known start, with seven followers set by hand and the eighth without a
        // target.
        Array.ForEach(enemies, aggression.EnemyLoseTarget);
        foreach (var chaser in enemies[..7])
            aggression.SetNewTarget(chaser, Player);
        // All eight stand within 5 units. The seven that already follow the player are redirected
        // too and use up the places, so the eighth gets none.
        aggression.ReaggrToPlayersInCircle([Player], Player.ServerPosition, 5f);
        // The order of the followers doesn't matter, but strict forbids any beyond the seven.
        Assert.Equivalent(enemies[..7], aggression.GetAggressiveEnemiesForTarget(Player), strict: true);
    }

    [Fact]
    public void OnlyEnemiesNearTheCentreOfSeveralPlayersAreRedirectedToThem()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 2);
        match.Run(2);
        match.Players[0].ApplyTeleport(new Vector2(-2f, 0f));
        match.Players[1].ApplyTeleport(new Vector2(2f, 0f));
        // The players stand at -2 and 2, so their centre is the origin. The enemies at -3.4 and
        // 3.4 are redirected, each to the player on its side, while those at -4.5 and 4.5 are left
        // alone.
        Enemy[] enemies = [.. new[] { -4.5f, -3.4f, 3.4f, 4.5f }.Select(x => match.Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(x, 0f)))];
        match.Run(1);
        var aggression = match.Players[0].GetSingleton<ZaridoroEntityControllersHolder>().AggressionController;
        aggression.ReaggrToPlayers(match.Players, 3f);
        Assert.Equal([enemies[1]], aggression.GetAggressiveEnemiesForTarget(match.Players[0]));
        Assert.Equal([enemies[2]], aggression.GetAggressiveEnemiesForTarget(match.Players[1]));
    }

    [Fact]
    public void FatEnemiesCounterattackAtOnce()
    {
        var enemy = (FatEnemy)Spawn(EnemyBehaviorTypes.Fat, new Vector2(0f, 3f));
        _match.Run(5);
        Hit(enemy, 1);
        // No tick passes after the hit, so the counterattack must begin within the call itself,
        // and with its own weapon instead of the usual one.
        Assert.True(enemy.CounterAttackWeapon!.IsAttackInProgress);
        Assert.False(enemy.Weapon!.IsAttackInProgress);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void EnemiesThatDieDuringAnAttackDoNoDamage(bool isThrown)
    {
        var enemy = Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(0f, 1f));
        // Waits until the attack is under way and then lets 3 more ticks pass, so the enemy dies
        // in the middle of it. Dying before the attack would make the test meaningless.
        while (!enemy.Weapon!.IsAttackInProgress)
            _match.Run(1);
        _match.Run(3);
        if (isThrown)
            enemy.Impact(new PushAndDamageImpactData(ActorType.Player, enemy.Health, null, Player.PlayerNetId, 0f, Vector2.up, 0.4f, 0.95f));
        else
            Hit(enemy, enemy.Health);
        // Time in which the interrupted attack would have landed if death hadn't cancelled it.
        _match.Run(20);
        Assert.Equal(Player.MaxHealth, Player.Health);
    }

    /// <summary>Enemies far from all players are deactivated.</summary>
    [Fact]
    public void DeactivatedEnemiesLoseTheirTargetAndFinishDying()
    {
        var (hunter, thrown) = (Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(0f, 3f)), Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(1f, 3f)));
        _match.Run(5);
        hunter.SetAggressiveTarget(Player);
        var aggression = Player.GetSingleton<ZaridoroEntityControllersHolder>().AggressionController;
        Assert.Contains(hunter, aggression.GetAggressiveEnemiesForTarget(Player));
        // Puts the player more than 13 units away from both enemies, far enough for them to be
        // deactivated.
        Player.ApplyTeleport(new Vector2(10f, -6f));
        // Keeps the hunter from running after the player and so staying active.
        hunter.StatusEffectHolder.ApplyStatusEffect(1, StatusEffectType.Stun, 100);
        while (thrown.Enabled)
        {
            // Pushes the enemy again whenever the last throw is over, so that the deactivation
            // happens during a throw. The pushes do 0 damage and can't kill it.
            if (!thrown.DyingFromThrow && thrown.State != EnemyState.Dying)
                thrown.Impact(new PushAndDamageImpactData(ActorType.Player, 0, null, Player.PlayerNetId, 0f, Vector2.up, 0.2f, 0.999f));
            // Set by hand because a push without damage doesn't mark the enemy as dying. When
            // deactivated in this state, it must still end up dead.
            thrown.DyingFromThrow = true;
            _match.Run(1);
        }
        _match.Run(10);
        Assert.False(hunter.Enabled);
        Assert.DoesNotContain(hunter, aggression.GetAggressiveEnemiesForTarget(Player));
        Assert.True(thrown.IsDead);
    }

    [Fact]
    public void IceCreamEnemiesFreezeOnlyLivingOnes()
    {
        var enemy = Spawn(EnemyBehaviorTypes.Icecream, new Vector2(0f, 3f));
        // Both stand 0.7 units from the ice cream enemy, one on each side, so distance can't
        // explain a different result.
        var (dying, living) = (Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(0.7f, 3f)), Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(-0.7f, 3f)));
        _match.Run(5);
        // Hit first, so that this enemy is already dying when the ice cream enemy bursts.
        Hit(dying, dying.Health);
        Hit(enemy, enemy.Health);
        var effects = new[] { enemy, dying, living }.ToDictionary(static spawned => spawned, static spawned => spawned.StatusEffectHolder);
        while (!enemy.IsDead)
            _match.Run(1);
        Assert.Equal([living], effects.Where(static pair => pair.Value.IsActive(StatusEffectType.Freeze)).Select(static pair => pair.Key));
    }

    /// <summary>A fast chaser may circle around its goal.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ChasersThatNeverReachTheirGoalExplodeNevertheless(bool isAfterPlayer)
    {
        // Tries eight start positions from (2, 0) to (2.91, 2.1), because whether a chaser circles
        // its goal can depend on the angle and distance of the approach.
        for (var index = 0; index < 8; index++)
        {
            var chaser = (ChaserEnemyBase)Spawn(EnemyBehaviorTypes.Beetle, new Vector2(2f + index * 0.13f, index * 0.3f));
            chaser.AttributeSet.AddModifiers(
                [new(1, new() { AttributeType = AttributeType.EnemySpeed, ModifierType = AttributeModifierType.FinalMultiplier, LevelValues = [2.5f] })]);
            // With a null target the chaser runs to the fixed point near the origin instead of
            // after the player.
            chaser.RunForTarget(Player.PlayerNetId, ActorType.Player, isAfterPlayer ? Player : null, new Vector2(0.1f, 0.05f));
            for (var tick = 0; tick < LongEnough && !chaser.IsDead; tick++)
                _match.Run(1);
            Assert.True(chaser.IsDead, $"{chaser.Position}");
            // Undoes the damage of the explosion, so that the player doesn't die from several of
            // them in a row.
            Player.Health = Player.MaxHealth;
        }
    }

    [Fact]
    public void EnemiesKilledByAPushDieWhereTheyLand()
    {
        var enemy = Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(0f, 3f));
        _match.Run(5);
        var from = enemy.Position;
        // The damage equals the whole health, so the enemy is marked as dying from the throw at
        // once. It must nevertheless fly first: still thrown after 3 ticks, dying after 9.
        enemy.Impact(new PushAndDamageImpactData(ActorType.Player, enemy.Health, null, Player.PlayerNetId, 0f, Vector2.up, 8f, 0.5f));
        Assert.True(enemy.DyingFromThrow);
        _match.Run(3);
        Assert.Equal(EnemyState.Throwing, enemy.State);
        _match.Run(6);
        Assert.Equal(EnemyState.Dying, enemy.State);
        // Dying more than 1 unit further up proves that the enemy didn't fall where it was hit.
        Assert.True(enemy.Position.y > from.y + 1f);
    }

    [Fact]
    public void DeliveryEnemiesAppearAboveAPuddleThatLaterDisappears()
    {
        var enemy = Spawn(EnemyBehaviorTypes.DeliveryZombie, new Vector2(0f, 3f));
        var puddle = _match.Match.Core.Domain.All<Trap>().Single();
        Assert.Equal("DeliveryZombieSpawnPuddle", puddle.TrapDef.Name);
        Assert.Equal(EnemyState.Appearing, enemy.State);
        // The puddle must still exist after 295 ticks and be gone after 305, so its life ends
        // within these 10 ticks.
        _match.Run(295);
        Assert.Equal(NodeState.Managed, puddle.Node.State);
        _match.Run(10);
        Assert.Equal(NodeState.Destroyed, puddle.Node.State);
    }

    [Theory]
    [InlineData(EnemyBehaviorTypes.Beetle, false)]
    [InlineData(EnemyBehaviorTypes.Creeper, true)]
    public void ChasersExplodeAtTheirGoal(EnemyBehaviorTypes kind, bool leavesTrap)
    {
        // Stands 0.6 units from the chaser's goal, so it is hit if the explosion happens there. It
        // also shows that chasers hurt other enemies, unlike the bombs tested below.
        var bystander = Spawn(EnemyBehaviorTypes.BrannikZombie, new Vector2(5f, 0.6f));
        var chaser = (ChaserEnemyBase)Spawn(kind, new Vector2(2f, 0f));
        chaser.RunForTarget(Player.PlayerNetId, ActorType.Player, null, new Vector2(5f, 0f));
        // The limit keeps the test from hanging if the chaser never explodes; the check after the
        // loop then fails.
        for (var i = 0; i < 100 && !chaser.IsDead; i++)
            _match.Run(1);
        Assert.True(chaser.IsDead);
        Assert.Equal(TestGame.EnemyDamage, bystander.MaxHealth - bystander.Health);
        Assert.Equal(leavesTrap, _match.Match.Core.Domain.All<Trap>().Count == 1);
    }

    [Fact]
    public void BombsDamageOnlyPlayers()
    {
        var bystander = Spawn(EnemyBehaviorTypes.BrannikZombie, new Vector2(0f, 5f));
        var bomb = (InstantDeathBombEnemy)Spawn(EnemyBehaviorTypes.InstantDeathBomb, new Vector2(0f, 1.5f));
        bomb.StartSelfExplodeTimer(Player.PlayerNetId, ActorType.Player, 500, 30, 5f);
        // The timer must not have run out after 5 ticks, but the bomb must have exploded after 15
        // and cost the player exactly 30 health.
        _match.Run(5);
        Assert.Equal(Player.MaxHealth, Player.Health);
        _match.Run(10);
        Assert.Equal(Player.MaxHealth - 30, Player.Health);
        Assert.Equal(bystander.MaxHealth, bystander.Health);
    }

    [Fact]
    public void ANewWaveStartsAfterEachDelay()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1, location: TestGame.Broken);
        var waves = new SortedSet<int>();
        for (var i = 0; i < 10; i++)
        {
            match.Run(40);
            foreach (var enemy in match.Match.Core.Domain.ByInterface<Enemy>())
            {
                // The level of an enemy serves as the number of its wave. The set drops repeats
                // and sorts, so the 400 ticks in total must give exactly the waves 1 to 4.
                waves.Add(enemy.EnemyDescriptor.EnemyLevel);
                enemy.Die();
            }
        }
        Assert.Equal([1, 2, 3, 4], waves);
    }

    /// <summary>
    /// Players who have killed nearly all enemies don't have to wait ten seconds for the next wave, and players who don't shoot aren't overwhelmed.
    /// </summary>
    [Theory]
    [InlineData(true, 6, 1)]
    [InlineData(false, 2, 30)]
    public void WavesWaitForFreeCapacityAndStartEarlyWhenFewEnemiesAreLeft(bool shoots, int waves, int maxAtOnce)
    {
        // If everything is killed at once, six waves come within 150 ticks and one enemy lives at
        // a time. Without shooting there are just two waves, and the crowd stops at 30.
        using var match = new TestMatch(GameModeCode.DevMode, players: 2, location: TestGame.Location);
        var (lastWave, largestCrowd) = (0, 0);
        for (var tick = 0; tick < 150; tick++)
        {
            match.Run(1);
            // Enemies only appear near players.
            match.Players[0].ApplyTeleport(Vector2.zero);
            // Repeated in every tick, so that neither damage nor a respawn can move the players
            // away from their places for long.
            match.Players[1].ApplyTeleport(new Vector2(-10f, 10f));
            var living = match.Match.Core.Domain.ByInterface<Enemy>().FindAll(static enemy => !enemy.IsDead);
            foreach (var enemy in living)
            {
                lastWave = Math.Max(lastWave, enemy.EnemyDescriptor.EnemyLevel);
                if (shoots)
                    enemy.Die();
            }
            // Counts the enemies found at the start of this tick, including those that were just
            // killed above.
            largestCrowd = Math.Max(largestCrowd, living.Count);
        }
        Assert.Equal((waves, maxAtOnce), (lastWave, largestCrowd));
    }

    [Fact]
    public void EventZonesSpawnEnemiesWhenPlayersEnterThem()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1, location: TestGame.Yard);
        // Fetched once and read again after each run, so the checks rely on this list following
        // the domain.
        var enemies = match.Match.Core.Domain.All<Enemy>();
        match.Run(30);
        Assert.Empty(enemies);
        match.Players[0].ApplyTeleport(new Vector2(8f, -6f));
        match.Run(9);
        Assert.Single(enemies);
        // Far longer than a second spawn needs, so the count of 2 also shows that the zone stops
        // there. After a death, the free place is filled again within 16 ticks.
        match.Run(50);
        Assert.Equal(2, enemies.Count);
        enemies[0].Die();
        match.Run(1);
        Assert.Single(enemies);
        match.Run(15);
        Assert.Equal(2, enemies.Count);
    }

    /// <summary>
    /// Damages the enemy in the player's name, without life steal and without a push.
    /// </summary>
    private void Hit(Enemy enemy, int damage) =>
        enemy.Impact(new DamageImpactData(ActorType.Player, damage, null, Player.PlayerNetId, 0f));

    private Enemy Spawn(EnemyBehaviorTypes kind, Vector2 position) => _match.Spawn(kind, position);
}
