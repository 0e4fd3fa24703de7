/*
 * Plays a whole match in a location with invalid objects, in which one of the two bots also has an
 * unusable character. It first checks what exists after 50 ticks and then lets the match run to
 * its results.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Activatables;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.MatchLogic.SpawnZones;

namespace Fight.Tests.Matches;

public class BrokenLocationTests
{
    /// <summary>Objects that can't be created are missing, and everything else exists.</summary>
    [Fact]
    public void InvalidObjectsOfALocationAreSkippedAndTheMatchGoesOn()
    {
        // Must come before the match is created, since errors are already logged during its
        // creation.
        var errors = MatchLog.CollectErrors();
        using var match = new TestMatch(
            GameModeCode.BattleNewbieLocation0, bots: 2, config: new NewbieKillZombiesConfig { ZombiesToKill = 10 }, location: TestGame.Broken,
            character: static i => i == 0 ? TestGame.Nothing : 1);
        match.Run(50);
        var domain = match.Match.Core.Domain;
        Assert.Single(domain.All<Obstacle>());
        Assert.Single(domain.All<EnemySpawnZone>());
        Assert.Single(domain.All<ActivatableObject>());
        Assert.NotEmpty(domain.All<Enemy>());
        Assert.Contains(domain.All<Pickup>(), static pickup => !pickup.IsDead);
        Assert.All(match.Players, static player => Assert.False(player.IsDead));

        match.Run(3000);
        Assert.Equal(2, match.Match.Results!.Count);
        // The best score equals ZombiesToKill, so the match was won by its regular goal.
        Assert.Equal(10, match.Match.Results.Max(static row => row.Score));
        // The number covers the whole match, so an error repeated in each tick would fail here.
        // The message lists the errors found.
        Assert.True(errors.Count == 7, string.Join('\n', errors));
    }
}
