/*
 * Checks in a one-player match how the activatable objects of the yard react to damage, touch and
 * time. xUnit creates a new instance for each test, so each one begins with its own match, which
 * the constructor has already run for two ticks. Tests pick an object by its YardObject value,
 * which serves as the index in the list read by the constructor, so the enum must keep the order
 * of that list. GoTo and Shoot act on the object, and its StateIndex, its node state or the
 * player's krobles and health then show the result.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Activatables;
using Game.Server.Fight.Actors.Activatables.Activator;
using Game.Server.Fight.Actors.InteractiveObjects;

namespace Fight.Tests.Matches;

public sealed class ActivatableTests : IDisposable
{
    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 1, location: TestGame.Yard);
    private readonly List<ActivatableObject> _objects;

    public ActivatableTests()
    {
        _objects = _match.Match.Core.Domain.ByInterface<ActivatableObject>();
        _match.Run(2);
    }

    private Player Player => _match.Players[0];

    /// <summary>
    /// Dead pickups are left out, so collecting one lowers the count.
    /// </summary>
    private int PickupsCount => _match.Match.Core.Domain.All<Pickup>().Count(static pickup => !pickup.IsDead);

    public void Dispose() => _match.Dispose();

    [Fact]
    public void AJarWithoutHealthIsDestroyedAndDropsPickups()
    {
        // The first hit of 20 must leave the jar whole and the second must destroy it, so its
        // health lies above 20 and at most at 40. No tick runs in between, because a hit takes
        // effect at once.
        Shoot(YardObject.Jar, 20);
        Assert.Equal(0, PickupsCount);
        Shoot(YardObject.Jar, 20);
        Assert.Equal(3, PickupsCount);
        Assert.True(IsGone(YardObject.Jar));
    }

    [Fact]
    public void AChestGivesKroblesToThePlayerWhoTouchesIt()
    {
        GoTo(YardObject.Chest);
        _match.Run(2);
        Assert.Equal(7, Player.Krobles);
        Assert.True(IsGone(YardObject.Chest));
    }

    [Theory]
    [InlineData(0f, 15)]
    [InlineData(1.5f, 0)]
    public void ATimeBombDamagesNearbyPlayersOnce(float distance, int damage)
    {
        GoTo(YardObject.TimeBomb);
        Player.ApplyTeleport(Player.Position + new Vector2(distance, 0f));
        // 40 ticks leave time for a second explosion, which would raise the damage above the
        // expected 15.
        _match.Run(40);
        Assert.Equal(damage, Player.MaxHealth - Player.Health);
    }

    [Fact]
    public void AFireDamagesPlayersRepeatedly()
    {
        GoTo(YardObject.Fire);
        _match.Run(20);
        Assert.Equal(Player.MaxHealth - 20, Player.Health);
    }

    [Fact]
    public void APlateActivatesOnlyAfterAnUninterruptedStay()
    {
        GoTo(YardObject.Plate);
        _match.Run(8);
        Player.ApplyTeleport(Vector2.zero);
        // Both waits add up to 16 ticks, more than the 14 that suffice below. If the time went on
        // counting after the player left, the plate would already be active here.
        _match.Run(8);
        Assert.Equal(0, StateOf(YardObject.Plate));
        GoTo(YardObject.Plate);
        _match.Run(14);
        Assert.Equal(1, StateOf(YardObject.Plate));
    }

    [Fact]
    public void APlateGivesKroblesOncePerVisit()
    {
        GoTo(YardObject.PayingPlate);
        _match.Run(60);
        Assert.Equal(3, Player.Krobles);
        Player.ApplyTeleport(Vector2.zero);
        // The ticks away from the plate end the visit. Without them the second stay would be part
        // of the first and pay nothing.
        _match.Run(3);
        GoTo(YardObject.PayingPlate);
        _match.Run(60);
        Assert.Equal(6, Player.Krobles);
    }

    [Fact]
    public void ACompoundActivatorNeedsOnlyOneOfItsChildren()
    {
        GoTo(YardObject.PlateOrTime);
        _match.Run(2);
        Assert.Equal(1, StateOf(YardObject.PlateOrTime));
    }

    /// <summary>The explosion also hits the barrel itself.</summary>
    [Fact]
    public void ABarrelExplodesOnce()
    {
        // The player stands on the barrel so that its explosion kills him.
        GoTo(YardObject.Barrel);
        Shoot(YardObject.Barrel, 30);
        Assert.True(Player.IsDead);
        Assert.True(IsGone(YardObject.Barrel));
    }

    [Fact]
    public void AGateBlocksPlayersUntilItsTimeIsOver()
    {
        GoTo(YardObject.Gate);
        _match.Steer(Player, 20, static input => input.WalkAxis = Vector2.right);
        Assert.InRange(Player.Position.x, -5.8f, -5.4f);
        // The same walk of 20 ticks is stopped near x = -5.6 at first and gets past -4 after this
        // wait.
        _match.Run(40);
        _match.Steer(Player, 20, static input => input.WalkAxis = Vector2.right);
        Assert.True(Player.Position.x > -4f);
    }

    [Fact]
    public void OneOfTheBoxesHasTheJackpotAndOpensTheOthers()
    {
        var jackpots = 0;
        // The jackpot opens the remaining boxes, so the next one has a state other than 0 and the
        // loop ends. If the last box has the jackpot, the size of the list ends it.
        for (var box = YardObject.FirstBox; (int)box < _objects.Count && StateOf(box) == 0; box++)
        {
            var before = PickupsCount;
            Shoot(box, 30);
            // An ordinary box drops exactly 3 pickups, for example from 3 to 6. A different
            // increase counts as the jackpot.
            jackpots += PickupsCount - before == 3 ? 0 : 1;
        }
        Assert.Equal(1, jackpots);
        Assert.All(_objects[(int)YardObject.FirstBox..], static box => Assert.Equal(1, box.StateIndex));
    }

    private ActivatableObject Find(YardObject yardObject) => _objects[(int)yardObject];

    private int StateOf(YardObject yardObject) => Find(yardObject).StateIndex;

    private bool IsGone(YardObject yardObject) => Find(yardObject).Node.State == NodeState.Destroyed;

    private void GoTo(YardObject yardObject) => Player.ApplyTeleport(Find(yardObject).Position);

    /// <summary>
    /// Hits the activator directly, without a bullet, so neither aim nor distance matters. The
    /// object's current activator must be an ActivatorHealth, or the cast throws.
    /// </summary>
    private void Shoot(YardObject yardObject, int damage) =>
        ((ActivatorHealth)Find(yardObject).CurrentActivator!).Impact(new DamageImpactData(ActorType.Player, damage, null, Player.PlayerNetId, 0f));
}
