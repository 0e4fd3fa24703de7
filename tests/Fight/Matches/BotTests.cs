/*
 * Checks the decisions of a single bot: what it walks to, when it shoots and when it pauses. Each
 * test must call Start first, which creates the match and puts the bot at (0, -3). The test then
 * places pickups, a collector or enemies relative to the bot, runs ticks and judges by the bot's
 * position, krobles, energy or input. In the empty location a bot without another goal goes to the
 * centre, which the path tests rely on.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Input;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.Bot;
using Game.Server.Fight.InteractiveObjects;
using Microsoft.Extensions.Logging;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Fight.Tests.Matches;

/// <summary>Tests with a single bot.</summary>
public sealed class BotTests : IDisposable
{
    /// <summary>
    /// Used by Start unless a test passes its own. The delivery test depends on the 8: a bot with 9
    /// krobles must go to the collector.
    /// </summary>
    private static readonly BotParameters Parameters = new() { KroblesAmountToPass = 8, SearchCollectorRange = 8f };

    /// <summary>
    /// Set by Start. A test that doesn't call it fails in Dispose too.
    /// </summary>
    private TestMatch _match = null!;

    /// <summary>
    /// The bot comes after the users, so it is the last player with or without a user in the match.
    /// </summary>
    private Player Bot => _match.Players[^1];

    public void Dispose() => _match.Dispose();

    [Fact]
    public void BotsWithEnoughKroblesDeliverThemFirst()
    {
        Start(TestGame.Yard);
        Bot.Krobles = 9;
        Create(new CollectorDescriptor(Bot.Position + new Vector2(3f, 0f), 2));
        // A pickup behind the collector, which must not distract the bot.
        Create(new PickupDescriptor(Bot.Position + new Vector2(6f, 0f), 1, true));
        // Ends at the delivery, when the pickup is gone or after 100 ticks. If the bot takes the
        // pickup first, it still has at least 8 krobles and the assertion fails.
        for (var tick = 0; tick < 100 && Bot.Krobles >= 8 && _match.Match.Core.Domain.All<Pickup>().Exists(static pickup => !pickup.IsDead); tick++)
            _match.Run(1);
        Assert.True(Bot.Krobles < 8);
    }

    [Fact]
    public void BotsAtFullCapacityDoNotGoToKrobles()
    {
        Start(TestGame.Empty);
        Bot.Krobles = Bot.Profile!.KrobleCapacity;
        var pickupPosition = Bot.Position + new Vector2(-2f, 0f);
        Create(new PickupDescriptor(pickupPosition, 1, true));
        _match.Run(60);
        Assert.True(Vector2.Distance(pickupPosition, Bot.Position) > 1f);
    }

    /// <summary>The goal stays the same, but the old path is invalid. This also happens after deaths and with the teleport perk.</summary>
    [Fact]
    public void BotsPlanANewPathAfterATeleport()
    {
        Start(TestGame.Empty);
        // The second teleport comes when the bot has already reached the centre, the first one
        // shortly after the start. Both corners must lead back there within 60 ticks.
        foreach (var start in new Vector2[] { new(-8f, -5f), new(8f, 5f) })
        {
            Bot.ApplyTeleport(start);
            _match.Run(60);
            Assert.InRange(Bot.Position.magnitude, 0f, 1f);
        }
    }

    /// <summary>A bot that is pushed beyond its goal is nearer to the end of its path than to any other point of it.</summary>
    [Fact]
    public void BotsReturnWhenTheyArePushedBeyondTheirGoal()
    {
        Start(TestGame.Empty);
        Bot.ApplyTeleport(new Vector2(-8f, -5f));
        for (var step = 0; step < 20; step++)
        {
            _match.Run(1);
            // The pushes add up to (15, 9), which alone would move the bot from (-8, -5) to (7,
            // 4), well beyond the centre.
            Bot.ApplyTeleport(Bot.Position + new Vector2(0.75f, 0.45f));
        }
        // Makes sure that the pushes were stronger than the bot's own steps. Otherwise the return
        // below would prove nothing.
        Assert.True(Bot.Position.x > 5f, $"{Bot.Position}");
        _match.Run(60);
        Assert.InRange(Bot.Position.magnitude, 0f, 1f);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(50, true)]
    public void OnlyInjuredBotsFetchHealthPickups(int damage, bool isFetched)
    {
        Start(TestGame.Empty);
        // The change is signed: -50 injures the bot, and 0 leaves it at full health.
        Bot.ImpactHealth(-damage, null);
        var pickupPosition = Bot.Position + new Vector2(-5f, -2f);
        Create(new PickupDescriptor(pickupPosition, 2, true));
        var minDistance = float.MaxValue;
        for (var tick = 0; tick < 60; tick++)
        {
            _match.Run(1);
            // The nearest approach counts, not the last position, because the bot may walk away
            // again after fetching the pickup. It starts about 5.4 away.
            minDistance = Math.Min(minDistance, Vector2.Distance(pickupPosition, Bot.Position));
        }
        Assert.Equal(isFetched, minDistance < 1.5f);
    }

    [Theory]
    [InlineData(EnemyBehaviorTypes.CommonEnemy, 2, false)]
    [InlineData(EnemyBehaviorTypes.CommonEnemy, 3, true)]
    [InlineData(EnemyBehaviorTypes.BrannikZombie, 1, true)]
    public void BotsUseTheRageWeaponAgainstManyOrDangerousEnemies(EnemyBehaviorTypes kind, int enemies, bool fires)
    {
        Start(TestGame.Empty, TestGame.CharacterWith(ProjectileType.DelayedEffect));
        for (var i = 0; i < enemies; i++)
            _match.Spawn(kind, Bot.Position + new Vector2(0f, 2f));
        var rage = Bot.Profile!.RageModel!;
        // Firing uses up the full charge, so an energy of 0 after the ticks shows that the bot
        // fired.
        rage.CurrentEnergyCount = rage.MaxEnergyCount;
        _match.Run(15);
        Assert.Equal(fires, rage.CurrentEnergyCount == 0);
    }

    /// <summary>
    /// The rivals of new players pause after salvos, for longer if they are ahead. With a held stick, a weapon would continue to fire.
    /// </summary>
    [Theory]
    [InlineData(0, 20, 50)]
    [InlineData(100, 4, 12)]
    public void BotsReleaseTheStickInShootingPauses(int score, int minShots, int maxShots)
    {
        Start(TestGame.Empty, parameters: new() { ShootingTimeMax = 300, WeaponShotFrequency = 1500, PauseForLead = 600 }, users: 1);
        // The user's team has no points yet, so this score is the lead of the bot.
        Bot.Profile!.Team!.Score = score;
        var enemy = _match.Spawn(EnemyBehaviorTypes.BrannikZombie, Bot.Position + new Vector2(0f, 2f));
        var shots = 0;
        for (var tick = 0; tick < 140; tick++)
        {
            (enemy.Health, Bot.Health) = (enemy.MaxHealth, Bot.MaxHealth);
            _match.Run(1);
            // Counts ticks with an attacking stick, not bullets. A stick held all the time would
            // give 140 and exceed both limits.
            shots += Bot.Profile!.Input!.AttackAxisState.IsAttack() ? 1 : 0;
        }
        Assert.InRange(shots, minShots, maxShots);
    }

    /// <summary>Without these pauses, bots would leave no krobles for new players.</summary>
    [Theory]
    [InlineData(0, 4)]
    [InlineData(100, 1)]
    public void BotsTooFarAheadOfAUserPauseAfterEachKroble(int score, int krobles)
    {
        Start(TestGame.Empty, parameters: new() { PauseForLead = 600 }, users: 1);
        Bot.Profile!.Team!.Score = score;
        // The pickups lie in a row at x = -4, -1, 2 and 5. In the same 130 ticks a bot without a
        // lead takes all 4, and one that is far ahead takes 1.
        for (var i = 0; i < 4; i++)
            Create(new PickupDescriptor(Bot.Position + new Vector2(3f * i - 4f, 2f), 1, true));
        _match.Run(130);
        Assert.Equal(krobles, Bot.Krobles);
    }

    [Fact]
    public void TheTraceLogShowsTheGoalsOfBots()
    {
        Start(TestGame.Empty);
        // Collecting must begin before the pickup exists, or the message about the new target
        // could be missed.
        var lines = MatchLog.Collect(LogLevel.Trace);
        Create(new PickupDescriptor(Bot.Position + new Vector2(-4f, 1f), 1, true));
        for (var tick = 0; tick < 50 && Bot.Krobles == 0; tick++)
            _match.Run(1);
        var messages = lines.Select(static line => line.Trim()).ToArray();
        Assert.Contains("MOVING TARGET WAS CHANGED : krobles", messages);
        Assert.Contains(messages, static line => line.StartsWith("Resource found ::: krobles - ", StringComparison.Ordinal));
        Assert.Contains(messages, static line => line.StartsWith("MOVING TO ::: $", StringComparison.Ordinal));
    }

    private void Start(int location, int character = 1, BotParameters? parameters = null, int users = 0)
    {
        _match = new TestMatch(
            GameModeCode.DevMode, users, bots: 1, location: location, character: _ => character, bot: parameters ?? Parameters);
        _match.Run(2);
        // The teleport gives all tests the same start. Positions that they compute from the bot's
        // position depend on it.
        Bot.ApplyTeleport(new Vector2(0f, -3f));
    }

    private void Create(IInteractiveObjectDescriptor descriptor) => Bot.GetSingleton<IInteractiveObjectFacade>().Create(descriptor);
}
