/*
 * Runs real matches tick by tick to find content whose numbers make weapons, perks, enemies or
 * waves behave wrongly, and checks some definitions directly without a match. Most tests create
 * participants with CreateUser, pass them to Start, which connects them and runs the first ticks,
 * and then advance the match with Run or Steer. Steer acts on the match in _host, so it only works
 * for players of the one started last. Loops over all weapons, characters or enemies name the
 * culprit in their failure message or list.
 */
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.Input;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Common.Fight.WeaponSystem;
using Game.Server.Fight;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.MatchLogic;
using Game.Server.Fight.SpawnSystem;
using GameServer.Matches;

namespace GameServer.Tests;

/// <summary>Tests the numbers of the game's content, mostly in real matches.</summary>
public sealed class ContentInPlayTests : IDisposable
{
    private readonly MatchFactory _factory;
    /// <summary>
    /// The match created last. It stays null in tests that only read definitions.
    /// </summary>
    private MatchHost _host = null!;

    public ContentInPlayTests()
    {
        _factory = TestContent.Load();
    }

    /// <summary>
    /// Tests that hold their host with a using declaration have disposed it already, so disposing a
    /// MatchHost twice must be allowed.
    /// </summary>
    public void Dispose() => _host?.Dispose();

    /// <summary>When an interrupted wave continues, the zones drop the enemies that they haven't spawned yet, which leaves the arena nearly empty.</summary>
    [Theory]
    [InlineData(GameModeCode.BattleForKrobles)]
    [InlineData(GameModeCode.BattleForKroblesHardcore)]
    [InlineData(GameModeCode.FlagCapture)]
    [InlineData(GameModeCode.CoopHotSpot)]
    [InlineData(GameModeCode.CoopLama)]
    [InlineData(GameModeCode.CoopTrain)]
    [InlineData(GameModeCode.BattleNewbieLocation0)]
    public void ThereIsAlwaysRoomForAWholeWave(GameModeCode mode)
    {
        // No participants are passed or connected here, so the match runs to its end without any
        // input.
        _host = _factory.Create(_factory.GetMode((long)mode), 4, 1);
        var waves = _host.Match.Core.Domain.All<WaveGenerator>().Single();
        while (!_host.IsOver)
        {
            _host.Tick();
            // The tick may have ended the match, and then the capacity doesn't matter any more.
            Assert.True(_host.IsOver || waves.GetCapacity() > 0);
        }
    }

    [Fact]
    public void MainWeaponsFireWithoutAPauseWhileTheyAreHeld()
    {
        // Short enough that no magazine becomes empty, because weapons pause then.
        const int Ticks = 10;
        foreach (var weaponDef in BaseDataFacade.Instance.WeaponDefs.Values.Where(static def => def.WeaponType == WeaponType.Main))
        {
            // Each weapon gets its own match, so no state is carried over from the one before.
            using var host = Start(CreateUser(1, weaponDef));
            var player = host.Match.Core.Domain.All<Player>().Single();
            for (var tick = 0; tick < Ticks; tick++)
            {
                // The input is set again for each tick, and the state is checked after each, so a
                // single idle tick fails the test.
                Steer(player, static input =>
                {
                    input.ShootWasMade = true;
                    input.AttackAxisState = InputAxisState.ManualShootHold;
                    input.AttackAxis = Vector2.right;
                });
                Assert.True(player.Profile!.RageModel!.MainWeapon!.CurrentServerState != WeaponServerStates.Idle, $"{weaponDef.Name} rests in tick {tick}");
            }
        }
    }

    [Fact]
    public void EveryDamageUpgradeHasAnEffect()
    {
        const int Levels = 10;
        foreach (var weaponDef in BaseDataFacade.Instance.WeaponDefs.Values)
        {
            // One match holds ten players with the same weapon, one for each level. Their numbers
            // equal their levels, so sorting by PlayerNetId puts level n at index n - 1.
            using var host = Start([.. System.Linq.Enumerable.Range(1, Levels).Select(level => CreateUser(level, weaponDef) with { Level = level })]);
            var weapons = host.Match.Core.Domain.All<Player>().OrderBy(static player => player.PlayerNetId)
                .Select(player => weaponDef.WeaponType == WeaponType.Main ? player.Profile!.RageModel!.MainWeapon! : player.Profile!.RageModel!.RageWeapon!)
                .ToArray();
            // Indexed by the level itself, unlike the weapons array: at level 2, bonus[2] and
            // bonus[1] belong to weapons[1] and weapons[0].
            var bonus = weaponDef.AttributeModifierDefs[AttributeType.WeaponDamage].LevelValues;
            for (var level = 2; level <= Levels; level++)
            {
                var (before, after) = (weapons[level - 2], weapons[level - 1]);
                // Compares two truths, so it works both ways: if the bonus rises, the damage or
                // the damage over time must rise, and if it doesn't, neither may. This catches
                // upgrades that are lost to rounding.
                Assert.True(
                    bonus[level] > bonus[level - 1] == (after.Damage > before.Damage || after.DotDamage > before.DotDamage),
                    $"{weaponDef.Name} at level {level}: {before.Damage} and {before.DotDamage}, then {after.Damage} and {after.DotDamage}");
            }
        }
    }

    /// <summary>The first shot takes the damage of its puddle from one attribute, and all later shots from the other.</summary>
    [Fact]
    public void PuddlesOfWeaponsHaveTheSameDamageForEveryShot() => Assert.All(
        BaseDataFacade.Instance.WeaponDefs.Values.Where(static def => def.AttackTypesFlag.HasFlag(WeaponDef.AttackTypes.EnemyTrapAttack)),
        static def => Assert.Equal(def.AttributeBaseValues[AttributeType.WeaponDamage], def.AttributeBaseValues[AttributeType.WeaponDotDamage]));

    /// <summary>Detects numbers with a digit too many or too few.</summary>
    [Fact]
    public void AttributesOfWeaponsAndPerksAreCloseToTheMedian()
    {
        var definitions = BaseDataFacade.Instance;
        (string Kind, string Name, Dictionary<AttributeType, float> Values)[] all =
        [
            .. definitions.WeaponDefs.Values.Select(static def => (def.WeaponType.ToString(), def.Name, def.AttributeBaseValues)),
            .. definitions.PerkDefs.Values.Select(static def => ("Perk", def.Name, def.AttributeBaseValues)),
        ];
        // Groups by kind and attribute, so main weapons are only compared with main weapons, and
        // perks with perks.
        var numbers = all.SelectMany(static item => item.Values, static (item, value) => (item.Kind, item.Name, Type: value.Key, value.Value))
            .Where(static number => number.Type is AttributeType.WeaponDamage or AttributeType.WeaponShootDistance
                or AttributeType.WeaponRageEnergyForActivation
                or AttributeType.PerkCooldown or AttributeType.PerkDuration or AttributeType.PerkRadius)
            .GroupBy(static number => (number.Kind, number.Type));
        Assert.All(numbers, static group =>
        {
            // With an even number of values this is the upper of the two in the middle: of four,
            // the third.
            var median = group.Select(static number => number.Value).Order().ElementAt(group.Count() / 2);
            // For a median of 70, values from 10 to 280 pass. Damage may go down to 1 whatever the
            // median is, but has the same upper limit.
            Assert.All(group, number => Assert.InRange(number.Value, group.Key.Type == AttributeType.WeaponDamage ? 1f : median / 7f, median * 4f));
        });
    }

    [Fact]
    public void EveryEnemyHurtsPlayersWhoStandNextToIt()
    {
        using var host = Start(CreateUser(1, "nappo"));
        var player = host.Match.Core.Domain.All<Player>().Single();
        var waves = BaseDataFacade.Instance.Location.GetEnemySettings(_factory.GetMode((long)GameModeCode.DevMode).LocationId).Raw;
        var harmless = new List<string>();
        foreach (var (type, kind) in waves.EnemyTypes.SelectMany(static type => type.SubTypes, static (type, subType) => (type, subType)))
        {
            // Healing by the full maximum undoes what the previous enemy did. The comparisons with
            // MaxHealth rely on health stopping there.
            player.ImpactHealth(player.MaxHealth, null);
            var spawned = player.GetSingleton<ISpawnSystem>().CreateEnemyBySpawnWave(
                new EnemySettingsInfo(EnemySettingsSources.Wave, 1, type.Id, kind.Id), player.Position + new Vector2(1f, 0f));
            // The match runs for a few ticks before the result of the spawn is read.
            Run(host, 8);
            var enemy = spawned.Result!;
            // Ends at the first damage, or after 150 ticks without any.
            for (var tick = 0; tick < 150 && player.Health == player.MaxHealth; tick++)
            {
                // Other enemies are removed before each tick, since the match may keep spawning
                // them and their hits would hide a harmless one.
                foreach (var other in host.Match.Core.Domain.Living<Enemy>())
                {
                    if (other != enemy)
                        other.Die();
                }
                host.Tick();
            }
            if (player.Health == player.MaxHealth)
                harmless.Add(kind.Name);
            // The enemy is removed and the match runs on, so that it doesn't take part in the test
            // of the next one.
            enemy.Die();
            Run(host, 10);
        }
        // Names are collected instead of failing at once, so one run reports all harmless enemies.
        Assert.Equal([], harmless);
    }

    /// <summary>Damage is rounded down, also after the player's armour has reduced it, so weak hits could do nothing.</summary>
    [Fact]
    public void EveryHitOfAnEnemyTakesHealthFromEveryCharacter()
    {
        // Modes can have two locations and share them with others. IDs of 0 or less are dropped,
        // and the set keeps each location once.
        var locations = TestContent.Rules.Modes
            .SelectMany(static mode => new[] { mode.LocationId, mode.FirstLocationId }).Where(static id => id > 0).ToHashSet();
        var harmless = new List<string>();
        foreach (var character in BaseDataFacade.Instance.CharacterDefs.Values)
        {
            using var host = Start(CreateUser(1, character.Name));
            var player = host.Match.Core.Domain.All<Player>().Single();
            foreach (var location in locations)
            {
                var waves = BaseDataFacade.Instance.Location.GetEnemySettings(location).Raw;
                foreach (var kind in waves.EnemyTypes.SelectMany(static type => type.SubTypes))
                {
                    // Positive values heal and negative ones hurt. Each kind starts from full
                    // health, so even one lost point shows. The cast cuts off fractions: 7.9
                    // becomes 7, and 0.9 becomes 0 and would be reported as harmless.
                    player.ImpactHealth(player.MaxHealth, null);
                    // The first wave is the weakest.
                    player.ImpactHealth(-(int)kind.GetDamagePerHit(waves, 1), null);
                    if (player.Health == player.MaxHealth)
                        harmless.Add($"{kind.Name} can't hurt {character.Name} at location {location}");
                }
            }
        }
        Assert.Equal([], harmless);
    }

    [Fact]
    public void TheFatEnemyStrikesBackAtOnceWhenItIsHit()
    {
        using var host = Start(CreateUser(1, "nappo"));
        var player = host.Match.Core.Domain.All<Player>().Single();
        var waves = BaseDataFacade.Instance.Location.GetEnemySettings(_factory.GetMode((long)GameModeCode.DevMode).LocationId).Raw;
        var (type, fat) = waves.EnemyTypes
            .SelectMany(static type => type.SubTypes, static (type, subType) => (type, subType))
            .First(static pair => pair.subType.Name == "Fat");
        // Spawned 3 units away, and the player is only moved next to it once the other enemies are
        // dead.
        var enemy = player.GetSingleton<ISpawnSystem>().CreateEnemyBySpawnWave(
            new EnemySettingsInfo(EnemySettingsSources.Wave, 1, type.Id, fat.Id), player.Position + new Vector2(3f, 0f));
        Run(host, 8);
        foreach (var other in host.Match.Core.Domain.Living<Enemy>())
        {
            if (other != enemy.Result)
                other.Die();
        }
        // The player must be close before the hit, so that the enemy's answer can reach them.
        player.ApplyTeleport(enemy.Result!.Position - new Vector2(0.8f, 0f));
        enemy.Result.Impact(new DamageImpactData(ActorType.Player, 1, null, player.PlayerNetId, 0f));
        // Only four ticks follow, so an attack that comes later doesn't let the test pass.
        Run(host, 4);
        Assert.True(player.Health < player.MaxHealth);
    }

    /// <summary>A perk that isn't thrown only reaches as far as its radius.</summary>
    [Fact]
    public void AnAutoAimedColdSnapHitsARivalInRange()
    {
        using var host = Start(CreateUser(1, "flurry"), CreateUser(2, "nappo"), CreateUser(3, "nappo"));
        // Sorted by number, so index 0 is flurry, who uses the perk, and 1 and 2 are the rivals at
        // distances of 1.8 and 5.
        var players = host.Match.Core.Domain.All<Player>().OrderBy(static player => player.PlayerNetId).ToArray();
        players[0].ApplyTeleport(Vector2.zero);
        players[1].ApplyTeleport(new Vector2(0f, 1.8f));
        players[2].ApplyTeleport(new Vector2(0f, -5f));
        // Auto-aim would prefer the weaker rival, who is out of range.
        players[2].ImpactHealth(-50, null);
        ((BasePerk)players[0][0]!).CooldownTickTimer.Stop();
        for (var tick = 0; tick < 6; tick++)
            Steer(players[0], static input => input.PerkAxisState = InputAxisState.AutoShoot);
        Assert.True(players[1].StatusEffectHolder.IsActive(StatusEffectType.Freeze));
    }

    private static MatchParticipant CreateUser(int number, string character) => MatchFactory.CreateParticipant(
        number, (byte)number, character, BaseDataFacade.Instance.CharacterDefs.Values.First(def => def.Name == character));

    /// <summary>
    /// Creates a player of the character that the weapon belongs to, and replaces only the slot for
    /// its type. Any type other than Main goes to the rage weapon.
    /// </summary>
    private static MatchParticipant CreateUser(int number, WeaponDef weaponDef)
    {
        var user = MatchFactory.CreateParticipant(number, (byte)number, weaponDef.Name, BaseDataFacade.Instance.CharacterDefs[weaponDef.CharacterId]);
        return weaponDef.WeaponType == WeaponType.Main ? user with { MainWeaponDefId = weaponDef.Id } : user with { RageWeaponDefId = weaponDef.Id };
    }

    private static void Run(MatchHost host, int ticks)
    {
        for (var i = 0; i < ticks; i++)
            host.Tick();
    }

    /// <summary>
    /// Starts a match in DevMode with exactly these users. They must be numbered from 1 without
    /// gaps, because the loop connects the numbers 1 to users.Length. The ticks afterwards let the
    /// match set up its players before a test looks for them.
    /// </summary>
    private MatchHost Start(params MatchParticipant[] users)
    {
        var host = _factory.Create(_factory.GetMode((long)GameModeCode.DevMode), users.Length, 1, users);
        for (var i = 1; i <= users.Length; i++)
            host.Match.Connect((byte)i);
        Run(host, 3);
        // Also kept in the field, because Steer and Dispose use it.
        return _host = host;
    }

    /// <summary>
    /// Changes the player's input, has the session process it for this player, and then advances
    /// the whole match by one tick. The order matters: the input has to be in place before the tick
    /// that should react to it.
    /// </summary>
    private void Steer(Player player, Action<InputDTO> steer)
    {
        steer(player.Profile!.Input!);
        _host.Match.Session.UpdatePredictionDependent(player.PlayerNetId);
        _host.Tick();
    }
}
