/*
 * Lets one player use a perk on another and checks effects, created objects, enemies and counters
 * over time. A test calls Start, which builds the match with the wanted perk, waits for its
 * cooldown and places the players, and then Throw, which steers the owner's perk input for the
 * length of the animation. Tests that begin this way can go on counting ticks from the moment the
 * perk takes effect. Two small helper classes at the end stand in for the processing of one perk
 * component, to observe how its result is undone.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Entities.GameNodes;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;
using Game.Common.Fight.PerkSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.PerkSystem;

namespace Fight.Tests.Matches;

/// <summary>Tests in which a player uses a perk on an opponent.</summary>
public sealed class PerkTests : IDisposable
{
    private const int CooldownTicks = 50;
    private const int AnimationTicks = 4;
    /// <summary>
    /// How long effects and objects last in these tests, give or take two ticks.
    /// </summary>
    private const int DurationTicks = 30;

    private static readonly Vector2 OpponentPosition = new(3f, 0f);

    /// <summary>
    /// Null until Start has run, so a test must call Start before it touches the players.
    /// </summary>
    private TestMatch _match = null!;

    private Player Owner => _match.Players[0];

    private Player Opponent => _match.Players[1];

    public void Dispose() => _match.Dispose();

    [Theory]
    [InlineData(AbilityLogic.Bait, "Bait", "", "")]
    [InlineData(AbilityLogic.Bedwetter, "Sleep", "", "BedwetterPuddle")]
    [InlineData(AbilityLogic.Lollipop, "", "", "LolipopTrapPuddle")]
    [InlineData(AbilityLogic.Freezie, "Freeze", "", "FreezePuddle")]
    [InlineData(AbilityLogic.Pooper, "Ink", "", "")]
    [InlineData(AbilityLogic.Dislike, "", "", "Magnet")]
    [InlineData(AbilityLogic.Chakra, "Wall", "", "Wall")]
    [InlineData(AbilityLogic.Nemo, "NetTrap", "", "NetTrapPuddle")]
    [InlineData(AbilityLogic.Sodapop, "Weaknesses", "Vigour", "SodapopTrapPuddle")]
    [InlineData(AbilityLogic.Tweech, "", "", "StealZone")]
    [InlineData(AbilityLogic.Crafter, "", "", "")]
    [InlineData(AbilityLogic.Barista, "", "", "BaristaPerkPuddle")]
    [InlineData(AbilityLogic.StealCloudPlayers, "", "", "StealCloud")]
    [InlineData(AbilityLogic.StealCloudAll, "", "", "StealCloud")]
    [InlineData(AbilityLogic.Teleporter, "Weaknesses", "ShieldAfterTeleport", "")]
    public void PerksHaveTheirEffectsAndObjectsForTheirDuration(AbilityLogic ability, string onOpponent, string onOwner, string expectedObjects)
    {
        Start(ability);
        Throw();
        Assert.Equal(onOpponent, EffectsOn(Opponent));
        Assert.Equal(onOwner, EffectsOn(Owner));
        var created = _match.Match.Core.Domain.ByInterface<IInteractiveObject>().FindAll(static item => !item.IsDead);
        // Traps share one class, so they are told apart by the name in their definition; other
        // objects go by their class name.
        Assert.Equal(expectedObjects, string.Join(' ', created.Select(static item => item is Trap trap ? trap.TrapDef.Name : item.GetType().Name)));
        // The steal zone is the exception because it belongs to its owner's surroundings and isn't
        // thrown. The other objects must lie within 0.1 units of the opponent.
        Assert.All(created, static item => Assert.True(item is StealZone || Vector2.Distance(item.Position, OpponentPosition) < 0.1f));

        // Still present 28 ticks after the throw and gone after 32, which pins the end to about
        // 30.
        _match.Run(DurationTicks - 2);
        Assert.Equal((onOpponent, onOwner), (EffectsOn(Opponent), EffectsOn(Owner)));
        Assert.DoesNotContain(created, static item => item.Node.State == NodeState.Destroyed);
        _match.Run(4);
        Assert.Equal(("", ""), (EffectsOn(Opponent), EffectsOn(Owner)));
        Assert.All(created, static item => Assert.Equal(NodeState.Destroyed, item.Node.State));
    }

    [Theory]
    [InlineData(AbilityLogic.Lollipop, 3)]
    [InlineData(AbilityLogic.Crafter, 1)]
    public void ChasersExplodeAtTheOpponent(AbilityLogic ability, int count)
    {
        Start(ability);
        Throw();
        var chasers = new HashSet<ChaserEnemyBase>();
        for (var tick = 0; tick < 60; tick++)
        {
            // Collected before each tick, since chasers that exploded may leave the domain. The
            // set keeps them and counts each one once.
            chasers.UnionWith(_match.Match.Core.Domain.ByInterface<ChaserEnemyBase>());
            _match.Run(1);
        }
        Assert.Equal(count, chasers.Count);
        Assert.All(chasers, static chaser => Assert.True(chaser.IsDead));
        Assert.True(Opponent.Health < Opponent.MaxHealth);
        Assert.Equal(Owner.MaxHealth, Owner.Health);
    }

    [Fact]
    public void BoostedEnemiesFollowTheOpponentInsteadOfTheOwner()
    {
        Start(AbilityLogic.Barista);
        var enemy = _match.Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(2.8f, 1.5f));
        // Sets the target by hand, so that the change to the opponent below must come from the
        // perk.
        enemy.AggrTarget = Owner;
        var speed = enemy.AttributeSet.GetCurrentValue(AttributeType.EnemySpeed);
        Throw();
        Assert.Equal(Opponent, enemy.AggrTarget);
        // The boost is half as much speed again, and 30 ticks later the old value must be back
        // exactly.
        Assert.Equal(speed * 1.5f, enemy.AttributeSet.GetCurrentValue(AttributeType.EnemySpeed));
        _match.Run(30);
        Assert.Equal(speed, enemy.AttributeSet.GetCurrentValue(AttributeType.EnemySpeed));
    }

    [Fact]
    public void TheTeleportSwapsPositionsAndPassesHarmfulEffectsOn()
    {
        Start(AbilityLogic.Teleporter);
        Owner.StatusEffectHolder.ApplyStatusEffect(Opponent.PlayerNetId, StatusEffectType.Ink, 100);
        _match.Run(50);
        Throw();
        Assert.Equal((OpponentPosition, Vector2.zero), (Owner.Position, Opponent.Position));
        Assert.False(Owner.StatusEffectHolder.IsActive(StatusEffectType.Ink));
        // Ink was applied for 100 ticks, and 50 passed before the throw. At most 50 left shows
        // that the effect moved with its remaining time and didn't start anew.
        Assert.InRange(Opponent.StatusEffectHolder.StatusEffects[StatusEffectType.Ink].DestroyTimer.Remained, 1, 50);
        _match.Run(20);
        Assert.True(Opponent.Health < Opponent.MaxHealth);
    }

    [Fact]
    public void PerksReleasedWithoutAimingHitTheOpponent()
    {
        Start(AbilityLogic.Pooper);
        Opponent.ApplyTeleport(new Vector2(0f, -5f));
        // Sets the state but no axis, so the direction must come from the opponent's place, which
        // is below the owner here and not to the right as elsewhere.
        _match.Steer(Owner, AnimationTicks + 1, static input => input.PerkAxisState = InputAxisState.AutoShoot);
        Assert.Equal("Ink", EffectsOn(Opponent));
    }

    [Theory]
    [InlineData(AbilityLogic.Lollipop)]
    [InlineData(AbilityLogic.Crafter)]
    public void ChasersStartInsideTheArena(AbilityLogic ability)
    {
        Start(ability);
        // Puts both players 0.3 units from x = 12, which living chasers must not reach.
        Owner.ApplyTeleport(new Vector2(11.7f, 0f));
        Opponent.ApplyTeleport(new Vector2(11.7f, 3f));
        _match.Steer(Owner, AnimationTicks, static input =>
        {
            input.PerkAxis = new Vector2(0f, 0.75f);
            input.PerkAxisState = InputAxisState.ManualShoot;
        });
        for (var tick = 0; tick < 10; tick++)
        {
            // Checked before the tick is run, so the places where the chasers start are covered as
            // well.
            Assert.All(_match.Match.Core.Domain.ByInterface<ChaserEnemyBase>(), static chaser => Assert.True(chaser.IsDead || chaser.Position.x < 12f));
            _match.Run(1);
        }
    }

    [Fact]
    public void PerksCannotBeUsedByDeadPlayersOrDuringTheCooldown()
    {
        Start(AbilityLogic.Pooper);
        Throw();
        // The first throw did hit. Without clearing its ink, the next check couldn't tell whether
        // the second throw had worked.
        Opponent.StatusEffectHolder.ClearAllEffects();
        Throw();
        Assert.Equal("", EffectsOn(Opponent));
        // Waits until the cooldown is over, so that the owner's death is what must stop the third
        // throw.
        _match.Run(CooldownTicks);
        Owner.ImpactHealth(-1000, null);
        Throw();
        Assert.Equal("", EffectsOn(Opponent));
    }

    [Fact]
    public void PerksStartTheMatchWithTheirCooldown()
    {
        // Start then runs just 3 ticks and the throw 4 more, far fewer than the 50 of the
        // cooldown.
        Start(AbilityLogic.Pooper, waitTicks: 0);
        Throw();
        Assert.Equal("", EffectsOn(Opponent));
    }

    [Theory]
    [InlineData(AbilityLogic.Tweech, 0)]
    [InlineData(AbilityLogic.Dislike, 1)]
    public void TheOwnersDeathCancelsPerksAroundThemButNotThrownOnes(AbilityLogic ability, int count)
    {
        Start(ability);
        // One tick of input leaves the perk in the middle of its animation, and the owner dies at
        // that point.
        Throw(1);
        Assert.True(Owner.InLaunching);
        Owner.ImpactHealth(-1000, null);
        _match.Run(AnimationTicks);
        // The zone around the owner must not count as used, while the thrown object does, although
        // its thrower is dead.
        Assert.Equal(count, _match.Match.Mode.GameActivityCounter.GetActiveCountersByNetId(Owner.PlayerNetId).PerkUsages);
    }

    [Fact]
    public void PerkResultsAreUndoneAfterTheirLifetime()
    {
        Start(AbilityLogic.Dislike);
        var undoing = new Undoing();
        // All three registrations must be in place before the throw, since they decide how the
        // component is applied, timed and released.
        Owner.GetSingleton<PerkApplyProcessorFacade>().RegisterPerkProcessor(undoing);
        Owner.GetSingleton<PerkReleaseProcessorFacade>().RegisterPerkProcessor(undoing);
        Owner.GetSingleton<PerkLiveTimeTrackerProvider>().RegisterLiveTimeTrackerType<Tracker>(undoing.ComponentType);
        Throw();
        Assert.Empty(undoing.Released);
        _match.Run(10);
        // A list with a single entry shows that the release happened exactly once and named the
        // owner.
        Assert.Equal([Owner.EntityId], undoing.Released);
    }

    private static string EffectsOn(Player player) => string.Join(' ', player.StatusEffectHolder.StatusEffects.Keys);

    private void Start(AbilityLogic ability, int waitTicks = CooldownTicks)
    {
        // The first player gets the character with the perk under test, the opponent always
        // character 1.
        _match = new TestMatch(GameModeCode.DevMode, players: 2, character: i => i == 0 ? TestGame.CharacterWith(ability) : 1);
        // The wait comes before the teleports, so the players are put in place at the end and have
        // little time to be moved.
        _match.Run(waitTicks + 2);
        Owner.ApplyTeleport(Vector2.zero);
        Opponent.ApplyTeleport(OpponentPosition);
        _match.Run(1);
    }

    /// <summary>
    /// By default the input is held for the whole animation, so the perk has been released when
    /// this returns.
    /// </summary>
    private void Throw(int ticks = AnimationTicks) => _match.Steer(Owner, ticks, static input =>
    {
        // Three quarters of the axis reach 3 units, which is where the opponent stands.
        input.PerkAxis = new Vector2(0.75f, 0f);
        input.PerkAxisState = InputAxisState.ManualShoot;
    });

    private sealed class Undoing : IPerkApplyProcessor, IPerkReleaseProcessor, IPerkComponentResult
    {
        public PerkComponentTypes ComponentType => PerkComponentTypes.ObjectMagnet;

        public List<int> Released { get; } = [];

        public bool TryProcessPerk(in PerkApplication application, IPerkComponent component, out IPerkComponentResult? result)
        {
            // Reports success with itself as the result, so the perk has something that can be
            // released later.
            result = this;
            return true;
        }

        public void ReleasePerk(int perkOwnerId, IPerkComponentResult perkComponentResult) => Released.Add(perkOwnerId);
    }

    private sealed class Tracker : BaseZaridoroGameNode, IPerkLiveTimeTracker
    {
        private int _ticksLeft = 5;

        public PerkComponentTypes ComponentType => PerkComponentTypes.ObjectMagnet;

        public IPlayerPerkEntity? PerkEntity { get; set; }

        public IPerkComponentResult? ComponentResult { get; set; }

        /// <summary>
        /// Counts down with each call: five calls return false, and from the sixth on the result is
        /// true.
        /// </summary>
        public bool IsLiveTimeFinished() => --_ticksLeft < 0;
    }
}
