/*
 * Places interactive objects, pickups and enemies near two players and checks what they give, take
 * or damage after a number of ticks. The test framework builds a new instance for each test case,
 * so each case has its own match, and the constructor puts the players where the tests expect
 * them. Tests then move the players or set their Krobles, create objects with Create, advance time
 * with Run and read the results from the players, the counters and the domain. Most expected
 * numbers depend on the exact count of ticks, so an added Run or a changed order can break them.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.MatchLogic.PickupsGeneration;

namespace Fight.Tests.Matches;

/// <summary>Two opponents who stand still, and an object near them.</summary>
public sealed class ObjectTests : IDisposable
{
    /// <summary>
    /// The rewards and the death share explain numbers further down: a kill brings 8, and a victim
    /// with 9 Krobles drops 4 of them, half rounded down.
    /// </summary>
    private readonly TestMatch _match = new(
        GameModeCode.BattleForKrobles, players: 2, location: TestGame.Yard,
        config: new BattleForKrobleConfig { KroblesToCollect = 1000, FinalTimers = [], KillAssistKrobleRewards = [8, 4], DropKroblesOnDeath = [0.5f] });

    public ObjectTests()
    {
        _match.Run(2);
        // First stands at the origin and Second six units away. Tests that don't move Second rely
        // on that distance to keep it out of what happens around First.
        First.ApplyTeleport(Vector2.zero);
        Second.ApplyTeleport(new Vector2(0f, -6f));
    }

    private Player First => _match.Players[0];

    private Player Second => _match.Players[1];

    public void Dispose() => _match.Dispose();

    [Fact]
    public void CollectorsTakeKroblesInPacksUntilTheyAreFull()
    {
        First.Krobles = 20;
        // Slightly out of reach.
        Second.ApplyTeleport(new Vector2(2.5f, 0f));
        Second.Krobles = 20;
        var collector = Create<Collector>(new CollectorDescriptor(new Vector2(1f, 0f), 1));
        var packs = new List<int>();
        // Looking at the amount after each single tick shows the size of the packs, which a longer
        // run would merge into one sum.
        for (var i = 0; i < 30; i++)
        {
            var before = First.Krobles;
            _match.Run(1);
            if (First.Krobles != before)
                packs.Add(before - First.Krobles);
        }
        // The packs add up to 10, which is also the transferred amount, so First keeps 10 of 20
        // and the last pack is just the rest of 2.
        Assert.Equal([4, 4, 2], packs);
        Assert.Equal((10, 20), (First.Profile!.Results!.TransferredKrobles, Second.Krobles));
        Assert.Equal(NodeState.Destroyed, collector.Node.State);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PlayersWithAHigherKrobleSpeedTransferMore(bool isGrave)
    {
        // First alone gets the modifier, so Second serves as the measure. Both stand half a unit
        // from the object, which rules out distance as a reason for a difference.
        First.Profile!.AttributeSet!.AddModifiers(
            [new(0, new AttributeModifierDef
            {
                AttributeType = AttributeType.PlayerKrobleSpeed,
                ModifierType = AttributeModifierType.FinalMultiplier,
                LevelValues = [4f],
            })]);
        Second.ApplyTeleport(new Vector2(1f, 0f));
        var position = new Vector2(0.5f, 0f);
        if (isGrave)
            Create<Grave>(new GraveDescriptor(position, 40, 5001, First));
        else
            Create<Collector>(new CollectorDescriptor(position, 2));
        First.Krobles = Second.Krobles = 30;
        _match.Run(12);
        // These are changes from the starting 30. A grave gives, so the quicker player has the
        // larger positive number; a collector takes, so the quicker player has the lower negative
        // one.
        var (quick, slow) = (First.Krobles - 30, Second.Krobles - 30);
        Assert.True(isGrave ? quick > slow && slow > 0 : quick < slow && slow < 0, $"{quick} and {slow}");
    }

    [Fact]
    public void KillsAreRewardedAndTheVictimLeavesAGraveWithKrobles()
    {
        First.Krobles = 9;
        // The deadly impact below gets null as its second argument, so this effect, applied in
        // Second's name, is the link by which the test expects Second to be rewarded.
        First.StatusEffectHolder.ApplyStatusEffect(Second.PlayerNetId, StatusEffectType.Freeze, 100);
        First.ImpactHealth(-1000, null);
        Assert.True(First.IsDead);
        Assert.Equal(8, Second.Krobles);
        Assert.Equal([0, 1], _match.Players.Select(player => _match.Match.Mode.GameActivityCounter.GetActiveCountersByNetId(player.PlayerNetId).KillAssists));
        // Half of 9 is 4.5: 4 go into the grave and 5 stay with the victim.
        Assert.Equal(5, First.Krobles);
        var grave = _match.Match.Core.Domain.All<Grave>().Single();
        Assert.Equal(4, grave.ResourceAmount);

        Second.ApplyTeleport(grave.Position);
        var packs = new List<int>();
        for (var i = 0; i < 25; i++)
        {
            var before = Second.Krobles;
            _match.Run(1);
            if (Second.Krobles != before)
                packs.Add(Second.Krobles - before);
        }
        // A quarter of the initial amount each time.
        Assert.Equal([1, 1, 1, 1], packs);
        Assert.Equal(NodeState.Destroyed, grave.Node.State);
        // With the 25 ticks above, 40 have passed since the death, enough for First to be back and
        // to carry the shield of a revived player.
        _match.Run(15);
        Assert.False(First.IsDead);
        Assert.True(First.StatusEffectHolder.IsActive(StatusEffectType.Shield));
    }

    [Fact]
    public void APlayerHasOneGraveAtMost()
    {
        var positions = new[] { Vector2.zero, new Vector2(4f, 0f) };
        foreach (var position in positions)
        {
            First.ApplyTeleport(position);
            // In the second pass First has just been revived and may still have its shield, which
            // could stop the impact that has to kill it.
            First.StatusEffectHolder.ClearAllEffects();
            First.Krobles = 8;
            First.ImpactHealth(-1000, null);
            // Single throws if the first grave still exists, and the position proves that the
            // remaining grave is the new one.
            Assert.Equal(position, _match.Match.Core.Domain.All<Grave>().Single().Position);
            // Gives First time to revive, because the next pass needs a living player who can die
            // again.
            _match.Run(35);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PlayersCannotTakeMoreKroblesThanTheirCapacity(bool isGrave)
    {
        var capacity = First.Profile!.KrobleCapacity;
        // Leaves room for exactly one Kroble, while Second has far more to offer.
        First.Krobles = capacity - 1;
        Second.ApplyTeleport(new Vector2(1f, 0f));
        Second.Krobles = 20;
        if (isGrave)
            Second.ImpactHealth(-1000, null);
        else
            Create<StealCloud>(new StealCloudDescriptor(Second.Position, First, TestGame.Perk(TestGame.CharacterWith(AbilityLogic.StealCloudPlayers)), 100));
        _match.Run(25);
        var counters = _match.Match.Mode.GameActivityCounter.GetActiveCountersByNetId(First.PlayerNetId);
        Assert.Equal(capacity, First.Krobles);
        Assert.Equal(isGrave ? (1, 0) : (0, 1), (counters.KroblesFromGraves, counters.KroblesByPerk));
        // The cloud takes from Second just the one Kroble that First had room for, so 19 of 20
        // remain.
        Assert.Equal(isGrave ? 0 : 19, Second.Krobles);
    }

    [Fact]
    public void MagnetsCollectPickupsOnlyForTheirOwner()
    {
        Second.ApplyTeleport(new Vector2(3f, 0f));
        Create<Pickup>(new PickupDescriptor(new Vector2(4.5f, 0f), 1, true));
        // The pickup is 3.3 units from the magnet, within its 4. On the straight way there it
        // passes x = 3, where Second stands, and must still go to First.
        Create<Magnet>(new MagnetDescriptor(new Vector2(1.2f, 0f), First, 4f, 30));
        _match.Run(20);
        Assert.Equal((1, 0), (First.Krobles, Second.Krobles));
    }

    [Theory]
    [InlineData(false, 4)]
    [InlineData(true, 0)]
    public void StealZonesStealFromOpponentsWithoutAShield(bool isShielded, int stolen)
    {
        Second.ApplyTeleport(new Vector2(1f, 0f));
        Second.Krobles = 20;
        if (isShielded)
            Second.StatusEffectHolder.ApplyStatusEffect(Second.PlayerNetId, StatusEffectType.Shield, 100);
        Create<StealZone>(new StealZoneDescriptor(First, TestGame.Perk(TestGame.CharacterWith(AbilityLogic.Tweech)), 100));
        _match.Run(22);
        // The sum stays 20: what First gains is exactly what Second loses, 4 and 16 without a
        // shield, 0 and 20 with one.
        Assert.Equal((stolen, 20 - stolen), (First.Krobles, Second.Krobles));
    }

    [Theory]
    [InlineData(AbilityLogic.StealCloudPlayers, 5, 0)]
    [InlineData(AbilityLogic.StealCloudAll, 4, 1)]
    public void StealCloudsStealAroundThemselvesAndOneVariantAlsoTakesPickups(AbilityLogic ability, int stolen, int pickedUp)
    {
        // Second and the pickup are 1 and 1.5 units from the centre of the cloud, while its owner
        // is 5 units away and can't collect the pickup by touch.
        Second.ApplyTeleport(new Vector2(6f, 0f));
        Second.Krobles = 20;
        var pickup = Create<Pickup>(new PickupDescriptor(new Vector2(5f, 1.5f), 1, true));
        Create<StealCloud>(new StealCloudDescriptor(new Vector2(5f, 0f), First, TestGame.Perk(TestGame.CharacterWith(ability)), 100));
        _match.Run(30);
        // With StealCloudAll, First has 4 stolen and 1 picked up, so 5, and Second keeps 16. With
        // StealCloudPlayers all 5 are stolen and Second keeps 15.
        Assert.Equal((stolen + pickedUp, 20 - stolen), (First.Krobles, Second.Krobles));
        Assert.Equal(pickedUp == 1, pickup.IsDead);
    }

    [Fact]
    public void WallsKeepEnemiesAwayUntilTheirTimeIsOver()
    {
        var wall = Create<Wall>(new WallDescriptor(First.Position, 2f, First.PlayerNetId, 60));
        var enemy = _match.Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(5f, 0f));
        _match.Run(55);
        // Without this check the test could pass because the enemy had no interest in First, and
        // not because of the wall.
        Assert.Equal(First, enemy.AggrTarget);
        Assert.False(wall.ContainsPoint(enemy.Position));
        Assert.Equal(First.MaxHealth, First.Health);
        // The wall was made for 60 ticks. It had to hold at tick 55, and by tick 85 it must be
        // gone and the enemy must have reached First.
        _match.Run(30);
        Assert.Equal(NodeState.Destroyed, wall.Node.State);
        Assert.True(First.Health < First.MaxHealth);
    }

    [Fact]
    public void TrapsDamagePlayersAfterADelay()
    {
        Create<Trap>(new TrapDescriptor(First.Position, 1, Second.PlayerNetId, 100));
        _match.Run(5);
        Assert.Equal(First.MaxHealth, First.Health);
        // No damage after 5 ticks and 5 points after 9 put the delay between the two.
        _match.Run(4);
        Assert.Equal(First.MaxHealth - 5, First.Health);
        _match.Run(100);
        Assert.Empty(_match.Match.Core.Domain.All<Trap>());
    }

    /// <summary>A health pickup restores a share of the player's maximum health.</summary>
    [Fact]
    public void PickupsAreOnlyTakenWhenThePlayerNeedsThem()
    {
        // A raised maximum shows which value the share is taken from: 200 after the bonus of 100.
        First.Profile!.AttributeSet!.AddModifiers(
            [new(0, new AttributeModifierDef
            {
                AttributeType = AttributeType.PlayerMaxHealth,
                ModifierType = AttributeModifierType.ValueSum,
                LevelValues = [100f],
            })]);
        // Fills the health up to the new maximum, so that the pickup, which lies right under the
        // player, has nothing to restore.
        First.ImpactHealth(First.MaxHealth, null);
        var pickup = Create<Pickup>(new PickupDescriptor(First.Position, 2, true));
        _match.Run(5);
        Assert.False(pickup.IsDead);
        First.ImpactHealth(-90, null);
        _match.Run(1);
        Assert.True(pickup.IsDead);
        // The loss of 90 leaves 110 and the pickup restores 60, which is 30 percent of 200.
        Assert.Equal((200, 170), (First.MaxHealth, First.Health));
    }

    [Fact]
    public void PickupsDisappearAfterTheirLifetime()
    {
        // Lies far from both players, so nobody can take it and its age alone can end it, after
        // 290 to 310 ticks.
        var pickup = Create<Pickup>(new PickupDescriptor(new Vector2(8f, 4f), 2, true));
        _match.Run(290);
        Assert.False(pickup.IsDead);
        _match.Run(20);
        Assert.True(pickup.IsDead);
    }

    /// <summary>Without the cooldown, a player who waits next to an empty zone would get everything.</summary>
    [Theory]
    [InlineData(20, 0, new[] { 11, 32, 53 })]
    [InlineData(0, 20, new[] { 11, 33, 55, 77, 99 })]
    public void PickupZonesWaitForTheirCooldownAfterTheyWereCleared(int cooldown, int cooldownAfterClear, int[] expected)
    {
        // The first pickups come at tick 11, after a start cooldown of 10. From then on the gaps
        // between the expected ticks are 21 with the normal cooldown of 20, and 22 with the same
        // number as cooldown after clearing.
        _match.Match.Core.Container.Create<PickupGenerationSystem>().Init(
        [
            new()
            {
                SpawnArea = new Rect(8f, 4f, 1f, 1f), PickupTypeId = 1, StartCooldown = 10,
                Cooldown = cooldown, CooldownAfterWaveClear = cooldownAfterClear, SpawnTimes = 3,
            },
        ]);
        var ticks = new List<int>();
        for (var tick = 1; tick <= 100; tick++)
        {
            _match.Run(1);
            // Pickups killed in an earlier tick may still be in the domain and must not count as
            // new ones.
            var pickups = _match.Match.Core.Domain.All<Pickup>().FindAll(static pickup => !pickup.IsDead);
            if (pickups.Count > 0)
                ticks.Add(tick);
            // Emptying the zone in the tick in which something appears makes each listed tick the
            // start of a new appearance.
            pickups.ForEach(static pickup => pickup.Die());
        }
        Assert.Equal(expected, ticks);
    }

    [Fact]
    public void RageEnergyAccumulatesUpToItsMaximum()
    {
        var rage = First.Profile!.RageModel!;
        rage.CurrentEnergyCount = 5;
        // One pickup adds 20 to the initial 5. A second one would lead to 45, so the cap shows as
        // long as the maximum is not above that.
        foreach (var energy in new[] { 25, rage.MaxEnergyCount })
        {
            Create<Pickup>(new PickupDescriptor(First.Position, 3, true));
            _match.Run(2);
            Assert.Equal(energy, rage.CurrentEnergyCount);
        }
    }

    [Fact]
    public void KillsWithAnExplodingEnemyAreRewarded()
    {
        var bomb = _match.Spawn(EnemyBehaviorTypes.Black, Second.Position + new Vector2(0f, 1f));
        // Takes all but one point from a player with full health, so that the explosion is sure to
        // be what kills Second.
        Second.ImpactHealth(1 - Second.MaxHealth, null);
        // The damage equals the bomb's health and carries First's id, so First must get the 8
        // Krobles for a death that the explosion causes.
        bomb.Impact(new DamageImpactData(ActorType.Player, bomb.Health, null, First.PlayerNetId, 0f));
        for (var tick = 0; tick < 20 && !Second.IsDead; tick++)
            _match.Run(1);
        Assert.Equal((true, 8), (Second.IsDead, First.Krobles));
    }

    /// <summary>
    /// Asks the match's own facade, reached through First, to build the object. A descriptor that
    /// yields another type than T fails right here in the cast.
    /// </summary>
    private T Create<T>(IInteractiveObjectDescriptor descriptor)
        where T : class => (T)First.GetSingleton<IInteractiveObjectFacade>().Create(descriptor)!;
}
