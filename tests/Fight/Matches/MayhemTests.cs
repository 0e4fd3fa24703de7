/*
 * Stress-tests a match with reproducible random events. In a tick, Mayhem first changes the match
 * through its public server calls, then the match runs, then MatchMirror follows as a client, and
 * finally both report what is inconsistent. This order matters: the checks look at the state after
 * the tick has processed the events. The events share one seeded generator, so adding a case or a
 * draw changes everything that follows. Mayhem also remembers between ticks how long enemies have
 * been dying.
 */
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.Bot;
using Game.Server.Fight.GameModes.FlagCapture;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.PerkSystem;
using Game.Server.Fight.PerkSystem.PerksGameNodes;
using Game.Server.Fight.SpawnSystem;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;
using Game.Server.Fight.StatusEffectsSystem;
using GameServer.Matches;

namespace Fight.Tests.Matches;

/// <summary>
/// Lets many things happen in a match, at random and at the same time. After each tick the state has to be consistent, and the same on a client.
/// With another seed or more ticks, this test can search for bugs.
/// </summary>
public sealed class MayhemTests
{
    private const int Ticks = 700;
    /// <summary>
    /// Ten seconds in which an enemy without health may play out its death before it counts as
    /// stuck.
    /// </summary>
    private const int TicksToDie = 100;
    /// <summary>
    /// Users get the first ids, so an id up to this number marks a user and a higher one a bot.
    /// Mayhem relies on that when it lets users leave and return.
    /// </summary>
    private const int UserCount = 3;

    [Theory]
    [MemberData(nameof(GameModeTests.Modes), MemberType = typeof(GameModeTests))]
    public void MatchesStayConsistentWithManyRandomEvents(GameModeCode mode, GameModeConfigBase config)
    {
        // A fixed seed per mode makes a failure repeatable.
        var seed = (int)mode;
        var errors = MatchLog.CollectErrors();
        // The remainder plus 1 keeps the character ids between 1 and CharacterCount. With a seed
        // of 1 and a count of 5, i = 2 gives 7 % 5 + 1 = 3.
        using var match = new TestMatch(
            mode, UserCount, bots: 5, config, TestGame.Location, seed: seed, character: i => (i * 3 + seed) % TestGame.CharacterCount + 1);
        using var mirror = new MatchMirror(match.Host);
        var mayhem = new Mayhem(match, new Rnd(seed));
        for (var tick = 1; tick <= Ticks && !match.Host.IsOver; tick++)
        {
            var acts = mayhem.Act();
            match.Run(1);
            mirror.Step();
            // Both sources are gathered before the assertion, so one failure shows the broken
            // server state together with the differences on the client.
            string[] problems = [.. mayhem.FindProblems(), .. mirror.FindDifferences()];
            Assert.True(problems.Length == 0, $"Tick {tick}, after {string.Join(", ", acts)}:\n{string.Join('\n', problems)}");
        }
        // The destruction of a cart is logged as an error.
        Assert.DoesNotContain(errors, static error => !error.StartsWith("PushedCollector", StringComparison.Ordinal));
    }

    private sealed class Mayhem(TestMatch match, Rnd rnd)
    {
        /// <summary>
        /// How many ticks an enemy has spent without health, and in which incarnation. The
        /// incarnation is part of it because the same object can live again, and its next death has
        /// to be counted from 1.
        /// </summary>
        private readonly Dictionary<Enemy, (int Incarnation, int Ticks)> _dying = [];

        private Domain Domain => match.Match.Core.Domain;

        private Player AnyPlayer => rnd.GetAny(match.Players);

        public List<string> Act()
        {
            var acts = new List<string>();
            // Half of the ticks get no event, a quarter get one, an eighth two and so on, which is
            // one per tick on average but sometimes a burst.
            while (rnd.Value < 0.5f)
            {
                var player = AnyPlayer;
                // Forms phrases such as "a hit on 4" for the failure message.
                acts.Add($"{Act(player)} {player.PlayerNetId}");
            }
            return acts;
        }

        /// <summary>
        /// The sequence is lazy, and checking an enemy advances its count in _dying. It must
        /// therefore be enumerated once per tick, as the test does by copying it into an array.
        /// </summary>
        public IEnumerable<string> FindProblems() =>
            match.Players.SelectMany(FindProblems)
                .Concat(Domain.All<Enemy>().SelectMany(FindProblems))
                .Concat(Domain.All<Pickup>().Where(IsLost).Select(static pickup => $"{pickup} is pulled by nobody"));

        private static int PerkOf(AbilityLogic ability) => BaseDataFacade.Instance.PerkDefs.Values.First(perk => perk.AbilityLogic == ability).Id;

        /// <summary>
        /// Written as a negated comparison so that NaN counts as outside too: a comparison with NaN
        /// is false, and position.magnitude &gt;= 40f would let it pass.
        /// </summary>
        private static bool IsOutside(Vector2 position) => !(position.magnitude < 40f);

        private string Act(Player player)
        {
            var objects = player.GetSingleton<IInteractiveObjectFacade>();
            // Up to 2 units away on both axes. This and the duration are drawn even for events
            // that don't use them.
            var near = player.Position + new Vector2(rnd.Value * 4f - 2f, rnd.Value * 4f - 2f);
            var ticks = rnd.GetNext(60);
            var isUser = player.PlayerNetId <= UserCount;
            switch (rnd.GetNext(14))
            {
                case 0:
                    // FlagOwner is the bound of the draw, so the order of the enum decides which
                    // effects can occur.
                    player.StatusEffectHolder.ApplyStatusEffect(AnyPlayer.PlayerNetId, (StatusEffectType)rnd.GetNext((int)StatusEffectType.FlagOwner), ticks);
                    return "an effect on";
                case 1:
                    // Find returns null when no enemy is alive; the hit then has no attacker.
                    player.ImpactHealth(-ticks, Domain.All<Enemy>().Find(static enemy => !enemy.IsDead));
                    return "a hit on";
                case 2:
                    player.Krobles += rnd.GetNext(10);
                    return "krobles for";
                case 3:
                    objects.Create(new MagnetDescriptor(near, player, 3f, ticks));
                    return "a magnet of";
                case 4:
                    objects.Create(new StealCloudDescriptor(near, player, PerkOf(AbilityLogic.StealCloudAll), ticks));
                    return "a cloud of";
                case 5:
                    objects.Create(new StealZoneDescriptor(player, PerkOf(AbilityLogic.Tweech), ticks));
                    return "a steal zone of";
                case 6:
                    objects.Create(new WallDescriptor(near, 1.5f, player.PlayerNetId, ticks));
                    return "a wall of";
                case 7:
                    objects.Create(new PickupDescriptor(near, rnd.GetAny([.. BaseDataFacade.Instance.PickupDefs.Keys]), true));
                    return "a pickup near";
                case 8:
                    var kind = rnd.GetAny(Enum.GetValues<EnemyBehaviorTypes>());
                    player.GetSingleton<ISpawnSystem>().CreateEnemyBySpawnWave(new EnemySettingsInfo(EnemySettingsSources.Wave, 1, 1, (int)kind + 1), near);
                    return "an enemy near";
                case 9:
                    // FindAll builds a separate list, so enemies that die from the hit don't
                    // disturb the loop.
                    foreach (var enemy in Domain.ByInterface<Enemy>().FindAll(enemy => (enemy.Position - player.Position).magnitude < 3f))
                        enemy.Impact(new DamageImpactData(ActorType.Player, ticks, null, player.PlayerNetId, 10f));
                    return "a hit on all around";
                case 10:
                    player.GetSingleton<IPerksLaunchSystem>().LaunchPerk(player, player, near);
                    return "the perk of";
                case 11:
                    player.ApplyTeleport(AnyPlayer.Position);
                    return "a jump of";
                // Bots fail this guard and the next one, and fall through to the default. A user
                // may be drawn here twice in a row, or return without having left, so both calls
                // have to cope with repetition.
                case 12 when isUser:
                    match.Match.ReplaceByBot(player.PlayerNetId, new BotParameters());
                    return "the leaving of";
                case 13 when isUser:
                    match.Match.Connect(player.PlayerNetId);
                    return "the return of";
                default:
                    return "nothing for";
            }
        }

        private IEnumerable<string> FindProblems(Player player)
        {
            var name = $"Player {player.PlayerNetId}, {(player.IsDead ? "dead" : "alive")},";
            BaseStatusEffect[] effects = [.. player.StatusEffectHolder.StatusEffects.Values.Cast<BaseStatusEffect>()];
            // Unites what the active effects block. If two effects block movement and one ends,
            // movement must stay blocked; without effects the full set is expected.
            var blocked = effects.Aggregate(Capabilities.None, static (all, effect) => all | effect.BlockedCapabilities);
            if (player.CurrentCapabilities != (Capabilities.PlayerCapabilitySet & ~blocked))
                yield return $"{name} can {player.CurrentCapabilities} with {string.Join(' ', effects.Select(static effect => effect.StatusEffectType))}";
            // Modes without the flag logic give null here, which equals no player, so 0 is
            // expected there.
            if (player.ExtraMaxPassiveEnemies != (Domain.Get<FlagCaptureGameModeLogic>()?.FlagOwner == player ? 5 : 0))
                yield return $"{name} attracts {player.ExtraMaxPassiveEnemies} more enemies";
            // The comparison with 0 binds tighter than !=, so this demands that no health and
            // being dead coincide. The body has to be enabled exactly while the player lives.
            if (player.Health <= 0 != player.IsDead || player.ServerPhysicBody!.IsEnabled == player.IsDead)
                yield return $"{name} has a health of {player.Health} and a body that is {player.ServerPhysicBody!.IsEnabled}";
            if (player.Krobles < 0 || IsOutside(player.Position))
                yield return $"{name} has {player.Krobles} krobles at {player.Position}";
            // The launch entity is what finishes a launch; a player left in launching without one
            // would stay so.
            if (player.InLaunching && !Domain.All<PerkLaunchServerDTO>().Exists(launch => launch.Owner == player))
                yield return $"{name} launches a perk for ever";
            var aggression = player.GetSingleton<ZaridoroEntityControllersHolder>().AggressionController;
            foreach (var followers in new[] { aggression.GetAggressiveEnemiesForTarget(player), aggression.GetPassiveEnemiesForTarget(player) })
            {
                // Catches an enemy that is listed twice, or that stayed in the list after it died
                // or turned to another target.
                if (followers.Distinct().Count() != followers.Count || followers.Exists(enemy => enemy.IsDead || enemy.AggrTarget != player))
                    yield return $"{name} is followed by {string.Join(", ", followers)}";
            }
        }

        private IEnumerable<string> FindProblems(Enemy enemy)
        {
            if (IsOutside(enemy.Position))
                yield return $"{enemy} is at {enemy.Position}";
            if (enemy.Health > 0)
                yield break;
            // An unknown enemy yields zeros, so its count starts at 1. The check below uses the
            // count before this tick: the report comes at the 102nd tick without health, when 101
            // were stored.
            var (incarnation, ticks) = _dying.GetValueOrDefault(enemy);
            _dying[enemy] = (enemy.Incarnation, incarnation == enemy.Incarnation ? ticks + 1 : 1);
            if (ticks > TicksToDie)
                yield return $"{enemy} cannot die: {enemy.State}";
        }

        /// <summary>
        /// A moving pickup needs a puller. The check asks whether one exists at all, not whether it
        /// is near or pulls this pickup.
        /// </summary>
        private bool IsLost(Pickup pickup) =>
            !pickup.IsDead && (pickup.IsPulledByMagnet || pickup.Velocity != Vector2.zero) && Domain.All<IPickupPuller>().Count == 0;
    }
}
