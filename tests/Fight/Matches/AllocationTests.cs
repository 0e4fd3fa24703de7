/*
 * Measures how much managed memory a tick of a running match allocates while four players walk to
 * and fro among enemies. The match first plays 100 ticks, so that one-time allocations stay out of
 * the result, and the allocation counter is then compared around 200 more.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.InteractiveObjects;

namespace Fight.Tests.Matches;

public class AllocationTests
{
    /// <summary>
    /// Enemies surround players who walk behind walls. No entities are created or destroyed, so a tick allocates little more than its report of
    /// statistics.
    /// </summary>
    [Fact]
    public void ATickWithoutNewEntitiesAllocatesAlmostNothing()
    {
        const int Ticks = 200;
        using var match = new TestMatch(GameModeCode.DevMode, players: 4);
        match.Run(2);
        var facade = match.Players[0].GetSingleton<IInteractiveObjectFacade>();
        for (var i = 0; i < match.Players.Count; i++)
        {
            var player = match.Players[i];
            // The players stand at x = -9, -3, 3 and 9, each with two enemies above and two below.
            player.ApplyTeleport(new Vector2(i * 6f - 9f, 0f));
            facade.Create(new WallDescriptor(player.ServerPosition, 2f, player.PlayerNetId, 10000));
            for (var enemy = 0; enemy < 4; enemy++)
                match.Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(i * 6f - 9f, enemy < 2 ? 4f : -4f));
        }

        Play(100);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Play(Ticks);
        // The counter covers the current thread only. The integer division drops the remainder, so
        // 40199 bytes in 200 ticks still count as 200.
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / Ticks, 0, 200);
        // Full health shows that the walls kept the enemies away.
        Assert.All(match.Players, static player => Assert.Equal(player.MaxHealth, player.Health));

        void Play(int ticks)
        {
            for (var tick = 0; tick < ticks; tick++)
            {
                foreach (var player in match.Players)
                {
                    // Two ticks right and two ticks left keep the players near their walls.
                    player.Profile!.Input!.WalkAxis = tick % 4 < 2 ? Vector2.right : Vector2.left;
                    match.Match.Session.UpdatePredictionDependent(player.PlayerNetId);
                }
                match.Run(1);
            }
        }
    }
}
